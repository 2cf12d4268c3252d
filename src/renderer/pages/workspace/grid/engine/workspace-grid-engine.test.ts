/*
 * Runs the engine without a page and checks where widgets end up after drags, resizes, removals
 * and placings. openDesk fills a 24 by 24 grid from a table of places and returns functions that
 * call moveNodeCheck as a gesture would. Steps on one desk share its nodes, yet each drag or
 * resize is planned from the places saved when the widgets were added.
 */
import { expect, test } from 'vitest';
import type { KitNode } from './kit-node';
import { WorkspaceGridEngine } from './workspace-grid-engine';

type Place = readonly [x: number, y: number, w: number, h: number];
type Desk = Readonly<Record<string, Place>>;

function openDesk(places: Desk, least: Partial<KitNode> = {}) {
  const drawn = new Set<string>();
  const engine = new WorkspaceGridEngine({
    column: 24,
    maxRow: 24,
    onChange: (nodes) => {
      for (const { id } of nodes) drawn.add(id ?? '');
    },
  });
  for (const [id, [x, y, w, h]] of Object.entries(places)) engine.addNode({ id, x, y, w, h, ...least });
  const read = () =>
    Object.fromEntries(engine.nodes.map(({ id, x, y, w, h }) => [id, [x, y, w, h]])) as unknown as Desk;
  const nodeOf = (id: string) => engine.nodes.find((node) => node.id === id)!;
  const drag = (id: string, x: number, y: number, keys: Partial<KitNode['_event']> = {}) => {
    const node = nodeOf(id);
    // Without this flag moveNodeCheck would leave the step to the kit instead of treating it as a
    // drag.
    node._moving = true;
    node._event = { ctrlKey: false, metaKey: false, ...keys };
    return engine.moveNodeCheck(node, { x, y, w: node.w!, h: node.h! });
  };
  const resize = (id: string, [x, y, w, h]: Place) =>
    engine.moveNodeCheck(nodeOf(id), { x, y, w, h, resizing: true });
  return { engine, read, drag, resize, drawn };
}

// Each row gives the desk, the corner to which a is dragged, and the places that differ
// afterwards. At [5, 0] a covers 5 of the 6 columns of b and they swap; at [2, 0] it covers 2 and
// stays. In the last row b, 8 columns wide, would lie on c, which starts at column 4.
test.each<[string, Desk, readonly [x: number, y: number], Desk]>([
  ['goes where there is room', { a: [0, 0, 6, 4], b: [12, 0, 6, 4] }, [0, 10], { a: [0, 10, 6, 4] }],
  [
    'changes places with one of its size',
    { a: [0, 0, 6, 4], b: [6, 0, 6, 4] },
    [5, 0],
    { a: [6, 0, 6, 4], b: [0, 0, 6, 4] },
  ],
  [
    'goes below a taller one, which moves up',
    { a: [0, 0, 6, 4], b: [0, 4, 6, 8] },
    [0, 5],
    { a: [0, 8, 6, 4], b: [0, 0, 6, 8] },
  ],
  [
    'goes beside a wider one, which moves left',
    { a: [0, 0, 4, 6], b: [4, 0, 8, 6] },
    [5, 0],
    { a: [8, 0, 4, 6], b: [0, 0, 8, 6] },
  ],
  [
    'changes corners with one far away',
    { a: [0, 0, 4, 6], b: [14, 12, 8, 10] },
    [15, 13],
    { a: [14, 12, 4, 6], b: [0, 0, 8, 10] },
  ],
  ['stays while it only touches another', { a: [0, 0, 6, 4], b: [6, 0, 6, 4] }, [2, 0], {}],
  [
    'stays when the other would not fit in its place',
    { a: [0, 0, 4, 4], b: [12, 0, 8, 8], c: [4, 0, 4, 8] },
    [13, 1],
    {},
  ],
])('a dragged widget %s', (_, places, [x, y], moved) => {
  const { read, drag } = openDesk(places);
  drag('a', x, y);
  expect(read()).toEqual({ ...places, ...moved });
});

test('everything springs back while a drag goes on, and stands still while widgets are to be merged', () => {
  const places: Desk = { a: [0, 0, 6, 4], b: [0, 4, 6, 8], c: [12, 0, 6, 4] };
  const { engine, read, drag, drawn } = openDesk(places);
  drag('a', 0, 5);
  expect(engine.getDragDecision()).toEqual({ mode: 'swap', targetId: 'b' });
  expect(drawn).toEqual(new Set(['a', 'b']));
  // The swap with b is undone before this step is decided, and a merge then applies no places.
  drag('a', 12, 1, { ctrlKey: true });
  expect(read()).toEqual(places);
  expect(engine.getDragDecision()).toEqual({ mode: 'merge', targetId: 'c' });
  drag('a', 6, 20);
  expect(read()).toEqual({ ...places, a: [6, 20, 6, 4] });
  expect(engine.getDragDecision()).toEqual({ mode: 'move' });
});

test('a widget that grows moves and shrinks its neighbours, as far as these can', () => {
  const { read, resize } = openDesk({ a: [0, 0, 6, 6], b: [6, 0, 8, 6], c: [18, 0, 6, 6] }, { minW: 4 });
  // Since c starts at 18, b moves to 12 and keeps 6 of its 8 columns.
  resize('a', [0, 0, 12, 6]);
  expect(read()).toEqual({ a: [0, 0, 12, 6], b: [12, 0, 6, 6], c: [18, 0, 6, 6] });
  // With b at its least width of 4, a ends at 18 - 4 = 14 and not at the 20 asked for.
  resize('a', [0, 0, 20, 6]);
  expect(read()).toEqual({ a: [0, 0, 14, 6], b: [14, 0, 4, 6], c: [18, 0, 6, 6] });
  // Planned from the first layout and not from the last step, so b has its 8 columns again.
  resize('a', [0, 0, 7, 6]);
  expect(read()).toEqual({ a: [0, 0, 7, 6], b: [7, 0, 8, 6], c: [18, 0, 6, 6] });
});

test('a tab is shown as it is stored, also where widgets cover each other', () => {
  const places: Desk = { a: [0, 0, 12, 12], b: [6, 6, 12, 18], c: [8, 8, 12, 16] };
  const { engine, read } = openDesk(places);
  expect(read()).toEqual(places);
  engine.removeNode(engine.nodes[0]!);
  // The new place of b still covers part of c, which stays because the list does not name it.
  engine.place([{ id: 'b', x: 0, y: 3, w: 12, h: 18 }]);
  expect(read()).toEqual({ b: [0, 3, 12, 18], c: places.c });
});
