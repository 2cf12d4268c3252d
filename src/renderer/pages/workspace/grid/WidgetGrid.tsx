import { getActiveTab } from '../../../ground/desk/tabs/workspace-state';
import { useWorkspaceStore } from '../../../ground/desk/tabs/workspace-store';
import { type DeskProps, DeskTab } from './DeskTab';

/** The widgets of the tab that this window shows. */
export function WidgetGrid(props: DeskProps) {
  const tab = useWorkspaceStore(getActiveTab);
  // Copies of a tab hold widgets with the same ids: nothing of one may live on in the other.
  return tab ? <DeskTab key={tab.id} tab={tab} {...props} /> : null;
}
