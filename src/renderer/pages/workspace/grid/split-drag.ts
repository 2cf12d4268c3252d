import { toast } from '@/components/toast/toast';
import { boxIn } from '@/ui/page-scale';
import { findWidgetMember, isWidgetGroup } from '../../../ground/desk/tabs/widget-members';
import { useWorkspaceStore } from '../../../ground/desk/tabs/workspace-store';
import type { WorkspaceItem } from '../../../ground/desk/tabs/workspace-tab';
import type { DeskGrid } from './engine/desk-grid';
import { getCellOverlap } from './placement/cell-overlap';
import { type Cell, type CellRect, toPlaced } from './placement/cells';
import { toLayoutPatch } from './placement/merge-plan';
import type { PlacementPlan } from './placement/placement-types';
import { planSplit, toSplitLayout } from './placement/split-plan';

/** A member counts as still in its group while it covers this much of it. */
const SPLIT_LEAVE_RATIO = 0.5;

/** A member on its way out of a group, and where it would land. */
export interface Detaching {
  readonly groupId: string;
  readonly memberId: string;
  readonly place: CellRect | null;
}

export interface SplitView {
  /** The tab's items as they are now; null when another tab is shown. */
  readonly readItems: () => readonly WorkspaceItem[] | null;
  readonly showDetaching: (detaching: Detaching | null) => void;
}

const isStillIn = (group: CellRect, cell: Cell) =>
  getCellOverlap({ ...cell, w: group.w, h: group.h }, group) >= SPLIT_LEAVE_RATIO * group.w * group.h;

/** Takes the member out of its group. */
function split(items: readonly WorkspaceItem[], groupId: string, memberId: string, plan: PlacementPlan) {
  const type = findWidgetMember(items, memberId)?.type ?? '';
  const layout = toSplitLayout(plan.newLayout, type);
  const { splitWidget } = useWorkspaceStore.getState();
  if (!splitWidget(groupId, memberId, layout, plan.resizedLayouts.map(toLayoutPatch))) {
    toast.error('组合状态已变化，无法移出成员');
  }
}

const refuse = () => toast.error('当前空间不足，无法移出组合');

/** Gives the member a place of its own, wherever there is one. */
export function splitSomewhere(view: SplitView, groupId: string, memberId: string): void {
  const items = view.readItems();
  const group = items?.find(({ id }) => id === groupId);
  if (!items || !group || !isWidgetGroup(group)) return;
  const plan = planSplit(items, groupId, memberId);
  if (plan) split(items, groupId, memberId, plan);
  else refuse();
}

/** Follows one member that is dragged out by its tab. The tab itself changes only when it is dropped. */
export class SplitDrag {
  readonly #grid: DeskGrid;
  readonly #view: SplitView;
  readonly #groupId: string;
  readonly #memberId: string;
  #cell: Cell | null = null;
  #plan: PlacementPlan | null = null;
  #lacksRoom = false;

  constructor(grid: DeskGrid, view: SplitView, groupId: string, memberId: string) {
    this.#grid = grid;
    this.#view = view;
    this.#groupId = groupId;
    this.#memberId = memberId;
    this.#show(null);
    document.addEventListener('keydown', this.#giveUp, true);
  }

  /** The picture of the member has moved. */
  move(ghost: Element): void {
    const cell = this.#cellBelow(ghost);
    if (cell && this.#cell && cell.x === this.#cell.x && cell.y === this.#cell.y) return;
    this.#cell = cell;
    const items = this.#view.readItems() ?? [];
    const group = items.find(({ id }) => id === this.#groupId);
    if (!cell || !group || isStillIn(group.layout, cell)) {
      this.#settle(null);
    } else {
      const plan = planSplit(items, this.#groupId, this.#memberId, cell);
      this.#settle(plan, plan === null);
    }
  }

  /** The cell at the picture's corner, or null when the picture has left the grid. */
  #cellBelow(ghost: Element): Cell | null {
    const { left, top, width, height } = boxIn(this.#grid.el, ghost);
    const { clientWidth, clientHeight } = this.#grid.el;
    const isOutside = left + width <= 0 || left >= clientWidth || top + height <= 0 || top >= clientHeight;
    return isOutside ? null : this.#grid.cellAt({ left, top });
  }

  /** The member is dropped. */
  drop(): void {
    const plan = this.#plan;
    const items = this.#view.readItems();
    const lacksRoom = this.#lacksRoom;
    this.cancel();
    if (plan && items) split(items, this.#groupId, this.#memberId, plan);
    else if (lacksRoom) refuse();
  }

  /** Everything stays as it was. */
  cancel(): void {
    document.removeEventListener('keydown', this.#giveUp, true);
    this.#settle(null);
    this.#view.showDetaching(null);
  }

  readonly #giveUp = ({ key }: KeyboardEvent): void => {
    // The kit then ends the drag as if the member had been dropped.
    if (key === 'Escape') this.#settle(null);
  };

  #settle(plan: PlacementPlan | null, lacksRoom = false): void {
    this.#lacksRoom = lacksRoom;
    if (!plan && !this.#plan) return;
    this.#plan = plan;
    const moved = new Map(plan?.resizedLayouts.map((place) => [place.id, place]));
    const items = this.#view.readItems() ?? [];
    this.#grid.engine.place(items.map(({ id, layout }) => moved.get(id) ?? toPlaced(id, layout)));
    this.#show(plan?.newLayout ?? null);
  }

  #show(place: CellRect | null): void {
    this.#view.showDetaching({ groupId: this.#groupId, memberId: this.#memberId, place });
  }
}
