// @vitest-environment happy-dom
import { expect, it, vi } from 'vitest';
import { type ChainActions, ChainCanvas } from './chain-canvas';
import type { ChainTable } from './chain-table';

vi.mock('./chain-surface', () => ({
  ChainSurface: class {
    align() {}
    rewrite() {}
    draw() {
      return false;
    }
  },
}));

const COLUMNS = [{ key: 'bid', label: '买价' }];
const quotesByCode = new Map(
  ['m-C-3000', 'm-C-3050'].map((code) => [code, { contract_code: code, bid: 12 }]),
);
const table = {
  rows: [3000, 3050].map((strike) => ({ kind: 'option', row: { strike, callCode: `m-C-${strike}` } })),
  callColumns: COLUMNS,
  putColumns: COLUMNS,
  source: { getSnapshot: () => ({ quotesByCode }) },
} as unknown as ChainTable;

it('names the price that a click would take after the wheel has moved the rows under a resting pointer', () => {
  vi.useFakeTimers();
  const canvas = document.createElement('canvas');
  const actions = { pointAt: vi.fn(), activate: vi.fn() };
  const chain = new ChainCanvas(canvas, document.createElement('canvas'), table, {
    ...actions,
  } as unknown as ChainActions);
  const view = { firstRow: 0, scroller: null };
  const viewport = { offsetX: 0, scrollTop: 0, sideViewportWidth: 64, viewportHeight: 64 };
  chain.paint(viewport, view);
  const at = { clientX: 10, clientY: 10 };
  canvas.dispatchEvent(new PointerEvent('pointermove', at));
  expect(actions.pointAt).toHaveBeenLastCalledWith(expect.objectContaining({ rowIndex: 0 }));

  chain.paint({ ...viewport, scrollTop: 32 }, view);
  expect(actions.pointAt).toHaveBeenLastCalledWith(null);
  vi.runAllTimers();
  expect(actions.pointAt).toHaveBeenLastCalledWith(expect.objectContaining({ rowIndex: 1 }));
  vi.advanceTimersByTime(300);
  canvas.dispatchEvent(new MouseEvent('click', at));
  expect(actions.activate.mock.lastCall?.[0].payload.strike).toBe(3050);
  chain.dispose();
});

it('takes no half of a double click, nor a click for what has just come under a resting pointer', () => {
  vi.useFakeTimers();
  const canvas = document.createElement('canvas');
  const actions = { pointAt: vi.fn(), activate: vi.fn() };
  const chain = new ChainCanvas(canvas, document.createElement('canvas'), table, {
    ...actions,
  } as unknown as ChainActions);
  const viewport = { offsetX: 0, scrollTop: 0, sideViewportWidth: 64, viewportHeight: 64 };
  chain.paint(viewport, { firstRow: 0, scroller: null });
  const at = { clientX: 10, clientY: 10 };
  const click = (detail = 1) => {
    actions.activate.mockClear();
    canvas.dispatchEvent(new MouseEvent('click', { ...at, detail }));
    return actions.activate.mock.lastCall?.[0].payload.strike;
  };
  // It may stand in the place of another month's.
  expect(click()).toBeUndefined();
  vi.advanceTimersByTime(300);
  expect(click()).toBe(3000);
  canvas.dispatchEvent(new PointerEvent('pointermove', at));
  chain.setTable({ ...table, rows: [...table.rows] });
  expect(click()).toBe(3000);
  // The second half of a double click would take the leg out again.
  expect([click(2), click(3)]).toEqual([undefined, 3000]);

  chain.setTable({ ...table, rows: table.rows.toReversed() });
  vi.advanceTimersByTime(1000);
  expect(click()).toBeUndefined();
  canvas.dispatchEvent(new PointerEvent('pointermove', at));
  expect(click()).toBe(3050);
  chain.dispose();
});
