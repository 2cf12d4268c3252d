import { toast } from '@/components/toast/toast';
import { findWidgetMember, isWidgetGroup } from '../../../ground/desk/tabs/widget-members';
import { useWorkspaceStore } from '../../../ground/desk/tabs/workspace-store';
import type { WorkspaceItem } from '../../../ground/desk/tabs/workspace-tab';
import type { DeskGrid } from './engine/desk-grid';
import { type FinishedDrag, MergeDrag } from './merge-drag';
import { type MergePreview, planMerge } from './merge-preview';
import { toLayoutPatch } from './placement/merge-plan';

/** What the page is told while the user moves things about. */
export interface DeskView {
  /** The tab's items as they are now; null when another tab is shown. */
  readonly readItems: () => readonly WorkspaceItem[] | null;
  /** True until what the user does has been written to the tab. */
  readonly onInteraction: (active: boolean) => void;
  readonly showDragged: (widgetId: string | null) => void;
  readonly showMergePreview: (preview: MergePreview | null) => void;
}

/** Turns the user's drags and resizes into changes of the tab, one for each gesture. Returns how to stop. */
export function watchGestures(grid: DeskGrid, latest: { readonly current: DeskView }): () => void {
  let drag: MergeDrag | null = null;
  let isActive = false;
  const readItems = () => latest.current.readItems() ?? [];

  const setActive = (active: boolean) => {
    if (active !== isActive) latest.current.onInteraction(active);
    isActive = active;
  };
  const write = () => {
    const places = grid.readPlaces().map(toLayoutPatch);
    if (latest.current.readItems()) useWorkspaceStore.getState().updateAllLayouts(places);
    setActive(false);
  };
  const finishDrag = (): FinishedDrag | null => {
    const finished = drag?.finish() ?? null;
    drag = null;
    latest.current.showDragged(null);
    return finished;
  };

  grid.on('dragstart', (event, element) => {
    setActive(true);
    // Else the kit lays a dragged widget on its side when "r" is typed.
    if (element.gridstackNode) element.gridstackNode.noResize = true;
    const item = readItems().find(({ id }) => id === element.gridstackNode?.id);
    if (!item || isWidgetGroup(item)) return;
    const desk = { grid, readItems, showPreview: latest.current.showMergePreview };
    drag = new MergeDrag(desk, item.id, element, event as unknown as MouseEvent);
    latest.current.showDragged(item.id);
  });
  grid.on('dragstop', (_, element) => {
    delete element.gridstackNode?.noResize;
    const finished = finishDrag();
    if (finished?.targetId == null) return write();
    // The kit is still busy with the drop.
    queueMicrotask(() => {
      if (isActive) merge(grid, latest.current, finished);
      setActive(false);
    });
  });
  grid.on('resizestart', () => setActive(true));
  grid.on('resizestop', write);
  return () => {
    finishDrag();
    setActive(false);
  };
}

/** Joins two widgets in one frame. Whatever comes in the way, the desk is then as it was before the drag. */
function merge(grid: DeskGrid, view: DeskView, { sourceId, targetId, start }: FinishedDrag): void {
  const items = view.readItems();
  if (!items || targetId === null) return;
  grid.engine.place(start);
  if (!findWidgetMember(items, sourceId) || !findWidgetMember(items, targetId)) return;
  const plan = planMerge(items, targetId, sourceId);
  if (!plan.ok) return void toast.error('当前空间不足，无法合并组件');
  const { mergeWidgets } = useWorkspaceStore.getState();
  if (!mergeWidgets(targetId, sourceId, plan.groupLayout, plan.resizedLayouts)) {
    toast.error('组件合并失败，已恢复原布局');
  }
}
