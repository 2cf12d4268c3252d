import { describe, expect, test, vi } from 'vitest';
import type { PaneLayout, PriceAxis, TimeAxis } from '../contract';
import type { PointerPlace } from '../input/pointer-party';
import { CanvasDrawingController } from './canvas-drawing-controller';
import {
  DRAWING_TYPES,
  type Drawing,
  type DrawingPoint,
  type DrawingType,
  drawingPointCount,
} from './drawing';
import { DrawingHitTestIndex } from './drawing-hit-test-index';
import { DrawingStateMachine } from './drawing-state-machine';
import { type DrawingProjectionContext, projectDrawing } from './project-drawing';

const at = (time: number, price: number): DrawingPoint => ({ time, price });
const places = { paneId: 'main', priceScaleId: 'main-right' };
const drawing = (type: DrawingType, points: DrawingPoint[], changes: Partial<Drawing> = {}): Drawing => ({
  id: 'd',
  type,
  ...places,
  points,
  zOrder: 0,
  ...changes,
});

describe('DrawingStateMachine', () => {
  const line = { ...places, point: at(1, 1) };

  test('goes back and forth over everything that changed a drawing', () => {
    const machine = new DrawingStateMachine({ historyLimit: 3 });
    machine.beginCreate(line);
    machine.update(at(5, 5));
    machine.commit();
    machine.beginMove(at(0, 0));
    machine.update(at(9, 9));
    machine.update(at(1, 2));
    machine.commit();
    machine.beginPointEdit(0);
    machine.update(at(7, 7));
    machine.cancel();
    machine.beginMove(at(3, 3));
    machine.commit();
    machine.updateDrawing('drawing-1', { style: { color: 'red' } });
    machine.deleteSelected();
    expect([machine.drawings.length, machine.canRedo]).toEqual([0, false]);

    const points = () => machine.drawings.map((one) => one.points.map(({ time, price }) => [time, price]));
    expect([machine.undo(), machine.undo(), machine.undo(), machine.undo()]).toEqual([
      true,
      true,
      true,
      false,
    ]);
    expect(points()).toEqual([
      [
        [1, 1],
        [5, 5],
      ],
    ]);
    machine.redo();
    expect(points()).toEqual([
      [
        [2, 3],
        [6, 7],
      ],
    ]);
    expect(machine.selectedDrawingId).toBe('drawing-1');
    machine.beginCreate(line);
    expect(() => machine.undo()).toThrow('Drawing interaction is already active: creating');
  });

  test('nothing on a pane that is gone stays or comes back', () => {
    const machine = new DrawingStateMachine();
    machine.beginCreate(line);
    machine.commit();
    machine.beginCreate({ ...line, paneId: 'study', priceScaleId: 'study-right' });
    machine.commit();
    machine.select('drawing-1');
    machine.updateDrawing('drawing-1', { style: { color: 'red' } });
    machine.beginCreate({ ...line, paneId: 'study', priceScaleId: 'study-right' });

    machine.removeOnPane('study');
    expect([machine.drawings.map(({ id }) => id), machine.state]).toEqual([['drawing-1'], 'idle']);
    machine.undo();
    machine.undo();
    expect([machine.drawings, machine.canUndo, machine.selectedDrawingId]).toEqual([[], false, undefined]);
    machine.redo();
    expect(machine.drawings).toHaveLength(1);
  });

  test('takes stored drawings all or none, in their order', () => {
    const machine = new DrawingStateMachine();
    machine.beginCreate(line);
    machine.commit();
    const points = [at(1, 1), at(2, 2)];
    const stored = ['a', 'b', 'c'].map((id, rank) =>
      drawing('trend-line', points, { id, zOrder: [5, 5, 2][rank]! }),
    );
    expect(() => machine.replaceAll([...stored, drawing('triangle', points)])).toThrow(
      'Drawing d requires exactly 3 points',
    );
    expect(() => machine.replaceAll([drawing('text', points, { text: 'x' })])).toThrow('exactly 1 point');
    expect(machine.drawings.map(({ id }) => id)).toEqual(['drawing-1']);
    machine.replaceAll(stored);
    expect(machine.drawings.map(({ id }) => id)).toEqual(['c', 'a', 'b']);
    machine.beginCreate(line);
    expect(machine.commit().zOrder).toBe(6);
  });

  test.each([
    [{ lineWidth: 0 }, 'Drawing lineWidth must be positive and finite'],
    [{ lineDash: [-1] }, 'Drawing lineDash entries must be non-negative and finite'],
    [{ textAlign: 'justify' as never }, 'Unsupported drawing textAlign: justify'],
    [{ color: ' ' }, 'Drawing color must not be empty'],
  ])('refuses the style %o', (style, message) => {
    expect(() => new DrawingStateMachine().beginCreate({ ...line, style })).toThrow(message);
  });

  test('only texts have a text', () => {
    const machine = new DrawingStateMachine();
    expect(() => machine.beginCreate({ ...line, text: 'x' })).toThrow('trend-line does not accept text');
    expect(() => machine.beginCreate({ ...line, type: 'text', text: ' ' })).toThrow('must not be empty');
    expect(machine.state).toBe('idle');
  });
});

describe('projectDrawing', () => {
  const context: DrawingProjectionContext = {
    plotWidth: 100,
    plotHeight: 50,
    plotTop: 10,
    defaultFont: 'axis',
    timeToCoordinate: (time) => (time < 0 ? undefined : time),
    priceToCoordinate: (price) => price,
    measureTextWidth: (text) => text.length * 10,
  };
  const pathOf = (...given: Parameters<typeof drawing>) =>
    projectDrawing(drawing(...given), context)?.path.map(({ x, y }) => [Math.round(x), Math.round(y)]);

  test.each<[DrawingType, DrawingPoint[], number[][]]>([
    [
      'trend-line',
      [at(10, 20), at(30, 40)],
      [
        [10, 20],
        [30, 40],
      ],
    ],
    [
      'horizontal-line',
      [at(10, 20)],
      [
        [0, 20],
        [100, 20],
      ],
    ],
    [
      'horizontal-ray',
      [at(10, 20)],
      [
        [10, 20],
        [100, 20],
      ],
    ],
    [
      'vertical-line',
      [at(10, 20)],
      [
        [10, 10],
        [10, 60],
      ],
    ],
    [
      'ray',
      [at(10, 20), at(20, 30)],
      [
        [10, 20],
        [50, 60],
      ],
    ],
    [
      'extended-line',
      [at(10, 20), at(20, 30)],
      [
        [0, 10],
        [50, 60],
      ],
    ],
    [
      'rectangle',
      [at(10, 20), at(30, 40)],
      [
        [10, 20],
        [30, 20],
        [30, 40],
        [10, 40],
      ],
    ],
    [
      'parallel-channel',
      [at(0, 20), at(20, 20), at(5, 30)],
      [
        [0, 20],
        [20, 20],
        [20, 30],
        [0, 30],
      ],
    ],
    [
      'arrow',
      [at(0, 20), at(20, 20)],
      [
        [0, 20],
        [20, 20],
        [11, 25],
        [20, 20],
        [11, 15],
      ],
    ],
  ])('a %s through %o', (type, points, path) => {
    expect(pathOf(type, points)).toEqual(path);
  });

  test('a right-aligned text ends at its anchor', () => {
    const style = { textAlign: 'right' } as const;
    expect(pathOf('text', [at(80, 30)], { text: '支撑', style })).toEqual([
      [52, 10],
      [80, 10],
      [80, 34],
      [52, 34],
    ]);
  });

  test('six levels divide a Fibonacci ladder', () => {
    const levels = projectDrawing(drawing('fib-retracement', [at(0, 10), at(50, 110)]), context)!.paths!;
    expect(levels.map(([{ y } = { y: 0 }]) => Math.round(y * 10) / 10)).toEqual([
      10, 33.6, 48.2, 60, 71.8, 110,
    ]);
  });

  test('what the axis has no place for is not drawn', () => {
    for (const type of DRAWING_TYPES) {
      const points = Array.from({ length: drawingPointCount(type) }, () => at(-1, 20));
      expect(pathOf(type, points)).toBeUndefined();
    }
    expect(pathOf('ray', [at(10, 5), at(20, 4)])).toBeUndefined();
  });
});

describe('DrawingHitTestIndex', () => {
  const box = [
    { x: 0, y: 0 },
    { x: 100, y: 0 },
    { x: 100, y: 100 },
    { x: 0, y: 100 },
  ];

  test('handles go before bodies, then what lies on top', () => {
    const index = new DrawingHitTestIndex();
    index.upsert({ id: 'low', points: box, closed: true, filled: true });
    index.upsert({
      id: 'top',
      points: [
        { x: -500, y: 53 },
        { x: 500, y: 53 },
      ],
      zOrder: 1,
    });
    const hits = (x: number, y: number) =>
      index.hitTestAll({ x, y }).map((hit) => `${hit.drawingId} ${hit.kind} ${hit.distance}`);
    expect(hits(50, 50)).toEqual(['top body 3', 'low body 0']);
    expect(hits(98, 100)).toEqual(['low handle 2']);
    expect(hits(300, 300)).toEqual([]);
    expect(index.lastQueryCandidateCount).toBe(0);
    index.upsert({ id: 'low', points: box.slice(0, 2) });
    expect(hits(50, 50)).toEqual(['top body 3']);
    expect([index.remove('top'), index.remove('top'), index.size]).toEqual([true, false, 1]);
  });

  test('an outline is hit at its edge, gaps between lines nowhere, and far lines cost no more', () => {
    const index = new DrawingHitTestIndex();
    index.upsert({ id: 'outline', points: box, closed: true, handles: [] });
    expect(index.hitTest({ x: 50, y: 50 })).toBeUndefined();
    expect(index.hitTest({ x: 2, y: 50 })).toMatchObject({ kind: 'body', distance: 2 });
    index.upsert({
      id: 'far',
      points: [
        { x: -1e9, y: 50 },
        { x: 1e9, y: 50 },
      ],
      handles: [],
    });
    expect(index.hitTest({ x: 50, y: 50 })?.drawingId).toBe('far');
    expect(() => index.upsert({ id: 'far', points: box.slice(0, 2), filled: true })).toThrow(
      'closed polygon',
    );
    expect(index.size).toBe(2);
  });
});

describe('CanvasDrawingController', () => {
  /** A pixel is a millisecond and a price; the pane reaches from 0 to 100. */
  function controller() {
    const layout = {
      pane: { id: 'main', priceScales: [{ id: 'main-right' }] },
      top: 0,
      height: 100,
    } as unknown as PaneLayout;
    const same = (value: number) => value;
    const onCancelInteraction = vi.fn();
    const drawings = new CanvasDrawingController({
      style: {},
      isDestroyed: () => false,
      invalidate: () => {},
      pointer: () => undefined,
      resolveBinding: () => places,
      onCancelInteraction,
      geometry: { paneLayouts: () => [layout], paneLayout: () => layout },
      timeScale: { coordinateToTime: same, timeToCoordinate: same } as unknown as TimeAxis,
      plan: () => ({ plotWidth: 200 }),
      requireScale: () => ({ coordinateToPrice: same, priceToCoordinate: same }) as unknown as PriceAxis,
      axisFont: () => 'axis',
    });
    const place = (x: number, y: number): PointerPlace => ({ id: 1, kind: 'mouse', x, y, plotX: x, time: 0 });
    const drag = (from: [number, number], ...to: [number, number][]) => {
      const party = drawings.press(place(...from));
      if (typeof party !== 'object') return party;
      for (const next of to) party.move(place(...next));
      party.end(place(...(to.at(-1) ?? from)), false);
      return party.cursor;
    };
    const points = () => drawings.api.list().map((one) => one.points.map(({ time, price }) => [time, price]));
    return { drawings, api: drawings.api, drag, place, points, onCancelInteraction };
  }

  test('a line is drawn by one drag, a channel by a drag and a press', () => {
    const { drawings, api, drag, points } = controller();
    api.beginTrendLine();
    expect(drag([300, 10])).toBe('handled');
    drag([10, 10], [50, 40]);
    expect([drawings.hasTool, api.selected()]).toEqual([false, 'drawing-1']);
    api.begin('parallel-channel');
    drag([0, 90], [100, 90]);
    expect(drawings.hasTool).toBe(true);
    drag([50, 60]);
    expect(points()).toEqual([
      [
        [10, 10],
        [50, 40],
      ],
      [
        [0, 90],
        [100, 90],
        [50, 60],
      ],
    ]);
    expect([drawings.hasTool, api.undo(), api.list().length]).toEqual([false, true, 1]);
  });

  test('a drawing is moved by its body and changed by its points, inside its pane', () => {
    const { drawings, api, drag, place, points } = controller();
    api.create({ type: 'rectangle', points: [at(10, 10), at(50, 50)] });
    expect(drag([30, 30], [40, 35], [40, 300])).toBe('move');
    expect(points()).toEqual([
      [
        [20, 15],
        [60, 55],
      ],
    ]);
    expect(drag([60, 55], [90, 90])).toBe('pointer');
    expect(points()).toEqual([
      [
        [20, 15],
        [90, 90],
      ],
    ]);
    expect(drag([150, 50])).toBeUndefined();
    expect(api.selected()).toBeUndefined();
    expect(drawings.cursorAt(place(60, 60))).toBe('move');
    api.remove('drawing-1');
    expect(drawings.cursorAt(place(60, 60))).toBeUndefined();
  });

  test('what is given up leaves nothing behind', () => {
    const { drawings, api, place, onCancelInteraction } = controller();
    expect(() => api.create({ type: 'triangle', points: [at(1, 1)] })).toThrow(
      'Canvas triangle requires exactly 3 points',
    );
    expect(() => api.create({ type: 'ray', points: [at(1, 1), at(1, Number.NaN)] })).toThrow(
      'must be finite',
    );
    api.begin('ray');
    expect(() => api.undo()).toThrow('A Canvas drawing interaction is already active');
    expect(() => drawings.replaceAll([])).toThrow('Cannot restore Canvas state during a drawing interaction');
    drawings.press(place(10, 10));
    expect([api.cancel(), api.cancel(), api.list()]).toEqual([true, false, []]);
    expect(onCancelInteraction).toHaveBeenCalledTimes(1);
    expect(drawings.deleteSelected()).toBe(false);
  });
});
