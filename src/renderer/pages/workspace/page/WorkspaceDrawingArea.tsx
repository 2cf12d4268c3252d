import { memo, useEffect } from 'react';
import { Loading } from '@/components/query-state/Loading';
import { useWorkspaceStore } from '../../../ground/desk/tabs/workspace-store';
import { DETACHED_TAB_ID } from '../../../ground/window/detached-tab';
import { OpenQuestions } from '../../../shared/order-tickets/questions/OpenQuestions';
import type { AddWidget } from '../grid/add-widget';
import { WidgetGrid } from '../grid/WidgetGrid';
import { WorkspaceOrderTicket } from '../orders/WorkspaceOrderTicket';
import { WorkspaceStopOrder } from '../orders/WorkspaceStopOrder';
import { NoteUnsentOrders } from '../windows/NoteUnsentOrders';
import { DotField } from './DotField';
import { WidgetOrderShortcuts } from './WidgetOrderShortcuts';

interface Props {
  previewWidgetType: string | null;
  mergeIntoWidgetId: string | null;
  /** Something is about to be placed, or there is nothing else to see. */
  showsCells: boolean;
  onAddWidgetReady: (addWidget: AddWidget) => void;
}

/** The widgets of the tab, and what floats above them. */
export const WorkspaceDrawingArea = memo(function WorkspaceDrawingArea({ showsCells, ...grid }: Props) {
  const isArranging = useWorkspaceStore((state) => state.arranging);
  const setArranging = useWorkspaceStore((state) => state.setArranging);
  const activeTabId = useWorkspaceStore((state) => state.activeTabId);
  // A tab that goes away takes its gesture along.
  // biome-ignore lint/correctness/useExhaustiveDependencies: the tab is what it follows
  useEffect(() => () => setArranging(false), [activeTabId, setArranging]);
  const isLoading = useWorkspaceStore(({ tabsHydrated }) => !tabsHydrated);
  return (
    // A widget that is being moved is lifted above all others, but not above the panels of the page.
    <div id="workspace-drawing-area" className="relative isolate min-h-0 flex-1">
      {(showsCells || isArranging) && <DotField />}
      {isLoading && (
        <Loading
          text="正在加载工作区"
          className="animate-fade-in [animation-delay:300ms] [animation-fill-mode:backwards]"
        />
      )}
      <WidgetGrid {...grid} onLayoutInteractionChange={setArranging} />
      <WidgetOrderShortcuts />
      <WorkspaceOrderTicket />
      <WorkspaceStopOrder />
      <OpenQuestions />
      {DETACHED_TAB_ID !== null && <NoteUnsentOrders tabId={DETACHED_TAB_ID} />}
    </div>
  );
});
