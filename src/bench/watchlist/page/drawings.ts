/*
 * Counts how often React draws components inside the rows of a table. It tells whoever has left this hook before it
 * is loaded: import this module first.
 */

/** What we read of React's own record of a component. */
interface Fiber {
  readonly tag: number;
  readonly flags: number;
  readonly child: Fiber | null;
  readonly sibling: Fiber | null;
  readonly alternate: Fiber | null;
  readonly stateNode: unknown;
}

const FUNCTIONS = [0, 11, 15];
const HAS_DRAWN = 1;

const drawn = new Map<string, number>();

function visit(fiber: Fiber | null, row: string | undefined): void {
  for (let each = fiber; each; each = each.sibling) {
    const node = each.stateNode;
    const inside = node instanceof HTMLTableRowElement ? node.dataset.index : row;
    if (inside !== undefined && FUNCTIONS.includes(each.tag) && each.flags & HAS_DRAWN) {
      drawn.set(inside, (drawn.get(inside) ?? 0) + 1);
    }
    // The same children as before: nobody has looked at them.
    if (each.child !== each.alternate?.child) visit(each.child, inside);
  }
}

Object.assign(globalThis, {
  __REACT_DEVTOOLS_GLOBAL_HOOK__: {
    supportsFiber: true,
    inject: () => 1,
    onCommitFiberUnmount: () => {},
    onPostCommitFiberRoot: () => {},
    onCommitFiberRoot: (_: number, root: { current: Fiber }) => visit(root.current, undefined),
  },
});

export const hasDrawn = (): boolean => drawn.size > 0;

/** Components drawn by row since the last call. */
export function takeDrawings(): ReadonlyMap<string, number> {
  const taken = new Map(drawn);
  drawn.clear();
  return taken;
}
