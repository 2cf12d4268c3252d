import { GridStackEngine, type GridStackEngineOptions, type GridStackMoveOpts } from 'gridstack';
import { WORKSPACE_GRID } from '../../../../ground/desk/tabs/workspace-tab';
import { type CellRect, isSameRect, overlaps, type PlacedRect } from '../placement/cells';
import { planMakeRoom } from '../placement/make-room';
import { pickSwapTarget } from './drag-target';
import { isRect, type KitNode, placeOf, startOf } from './kit-node';
import { planNeighborSwap, planRemoteSwap } from './swap-plan';

/** What the latest step of a drag means for the widget under the pointer. */
export type DragDecision =
  { readonly mode: 'move' } | { readonly mode: 'swap' | 'merge'; readonly targetId: string };

/** How much of a widget must be covered before it changes places with the dragged one. */
const SWAP_MIN_COVERAGE = 0.5;

/**
 * How the other widgets respond to a drag or a resize. Each step is planned from the layout in which the gesture
 * began, so whoever was pushed aside springs back as soon as the pointer leaves. Nothing else moves a widget: the
 * kit's own packing is switched off, and what the tab holds is shown as it is.
 */
export class WorkspaceGridEngine extends GridStackEngine {
  declare nodes: KitNode[];
  readonly #redraw: NonNullable<GridStackEngineOptions['onChange']>;
  #decision: DragDecision | null = null;

  constructor(options: GridStackEngineOptions = {}) {
    super(options);
    this.#redraw = options.onChange ?? (() => {});
  }

  getDragDecision(): DragDecision | null {
    return this.#decision;
  }

  clearDragDecision(): void {
    this.#decision = null;
  }

  override addNode(node: KitNode): KitNode {
    if (this.nodes.includes(node)) return node;
    this.prepareNode(node);
    saveStart(node);
    this.nodes.push(node);
    return node;
  }

  override removeNode(node: KitNode): this {
    this.nodes = this.nodes.filter((other) => other !== node);
    return this;
  }

  /** Puts items where the tab has them. */
  place(rects: readonly PlacedRect[]): void {
    const byId = new Map(rects.map((rect) => [rect.id, rect]));
    for (const node of this.nodes) {
      const rect = byId.get(node.id ?? '');
      if (!rect) continue;
      moveTo(node, rect);
      saveStart(node);
    }
    this.notify();
  }

  override moveNodeCheck(node: KitNode, options: GridStackMoveOpts): boolean {
    if (!this.changedPosConstrain(node, options)) return false;
    if (options.resizing) return this.#resize(node, this.#startAgain(node, options));
    if (node._moving) return this.#drag(node, this.#startAgain(node, options));
    return super.moveNodeCheck(node, options);
  }

  /** Has the kit draw what has moved. */
  notify(): void {
    const changed = this.nodes.filter((node) => node._dirty);
    if (changed.length === 0) return;
    this.#redraw(changed);
    for (const node of changed) delete node._dirty;
  }

  /** The wanted place, made to fit into the grid, with everything back where the gesture began. */
  #startAgain(node: KitNode, options: GridStackMoveOpts): PlacedRect {
    const { id, x, y, w, h, minW, minH, maxW, maxH } = { ...node, ...definedPlace(options) };
    const wanted: KitNode = { id, x, y, w, h, minW, minH, maxW, maxH };
    this.nodeBoundFix(wanted, options.resizing);
    for (const other of this.nodes) {
      const start = startOf(other);
      if (start) moveTo(other, start);
    }
    return placeOf(wanted) as PlacedRect;
  }

  #resize(node: KitNode, wanted: PlacedRect): boolean {
    const moving = startOf(node);
    const plan = moving && planMakeRoom(moving, wanted, this.#startsWithout(node), WORKSPACE_GRID);
    return this.#apply(plan ? [...plan.blockers, plan.moving] : null);
  }

  #drag(node: KitNode, wanted: PlacedRect): boolean {
    const covered = this.nodes.filter((other) => other !== node && overlaps(other as CellRect, wanted));
    const target = pickSwapTarget(wanted, covered);
    if (!target) {
      this.#decision = { mode: 'move' };
      return this.#apply(covered.length === 0 ? [wanted] : null);
    }
    const isMerge = node._event?.ctrlKey || node._event?.metaKey;
    this.#decision = { mode: isMerge ? 'merge' : 'swap', targetId: target.id ?? '' };
    return this.#apply(isMerge ? [] : this.#planSwap(node, wanted, covered));
  }

  #planSwap(node: KitNode, wanted: PlacedRect, covered: readonly KitNode[]): readonly PlacedRect[] | null {
    const target = pickSwapTarget(wanted, covered, SWAP_MIN_COVERAGE);
    const a = startOf(node);
    const b = target && startOf(target);
    if (!a || !b) return null;
    const others = this.#startsWithout(node, target);
    return planNeighborSwap(a, b, others, WORKSPACE_GRID) ?? planRemoteSwap(a, b, others, WORKSPACE_GRID);
  }

  #startsWithout(...nodes: readonly KitNode[]) {
    return this.nodes
      .filter((other) => !nodes.includes(other))
      .map(startOf)
      .filter(isRect);
  }

  #apply(places: readonly PlacedRect[] | null): boolean {
    for (const place of places ?? []) {
      const node = this.nodes.find(({ id }) => id === place.id);
      if (node) moveTo(node, place);
    }
    this.notify();
    return places !== null;
  }
}

function moveTo(node: KitNode, { x, y, w, h }: CellRect): void {
  const rect = { x, y, w, h };
  if (isSameRect(node as CellRect, rect)) return;
  Object.assign(node, rect);
  node._dirty = true;
}

function saveStart(node: KitNode): void {
  const { x, y, w, h } = node;
  node._orig = { x, y, w, h };
}

/** What the kit asks for; it leaves out what stays as it is. */
const definedPlace = ({ x, y, w, h }: GridStackMoveOpts) =>
  Object.fromEntries(Object.entries({ x, y, w, h }).filter(([, value]) => value !== undefined));
