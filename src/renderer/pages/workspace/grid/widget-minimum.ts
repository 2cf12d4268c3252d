import { findWidgetFacts } from '../../../ground/desk/catalogue/widget-catalogue';
import { findWidgetMember, isWidgetGroup } from '../../../ground/desk/tabs/widget-members';
import { getActiveTab } from '../../../ground/desk/tabs/workspace-state';
import { useWorkspaceStore } from '../../../ground/desk/tabs/workspace-store';

export interface LeastSize {
  readonly minW?: number;
  readonly minH?: number;
}

const toWhole = (size = 1) => Math.max(1, Math.floor(size));

/** The least size of an item of the active tab: the grid's own, else that of its layout, else that of its type. */
export function resolveWidgetMin(widgetId: string, nodeMin: LeastSize = {}): Required<LeastSize> {
  const widgets = getActiveTab(useWorkspaceStore.getState())?.widgets ?? [];
  const item = widgets.find(({ id }) => id === widgetId);
  const layout: LeastSize = item && !isWidgetGroup(item) ? item.layout : {};
  const type = findWidgetFacts(findWidgetMember(widgets, widgetId)?.type ?? '')?.minSize;
  return {
    minW: toWhole(nodeMin.minW ?? layout.minW ?? type?.w),
    minH: toWhole(nodeMin.minH ?? layout.minH ?? type?.h),
  };
}
