import { beforeEach, describe, expect, test, vi } from 'vitest';
import type { Overlay, PaneLayout, Point } from '../contract';
import { CanvasOverlayHost } from '../layers/canvas-overlay-host';
import type { Mark } from '../marks/mark';
import { CanvasInteractionController, wheelZoomFactor } from './canvas-interaction-controller';
import type { InteractionHost } from './interaction-host';
import { type InteractionOptions, resolveInteractionOptions } from './interaction-options';

type FakeElement = HTMLElement & { style: { cursor?: string } };

function element(): FakeElement {
  return Object.assign(new EventTarget(), {
    style: {},
    clientLeft: 0,
    clientTop: 0,
    getBoundingClientRect: () => ({ left: 0, top: 0 }),
    closest: () => null,
    setPointerCapture() {},
  }) as unknown as FakeElement;
}

/** Plot from 0 to 200, axis beyond; the main pane ends at 100, the lower one at 200. */
function chart(options: InteractionOptions = {}) {
  const done: string[] = [];
  const note =
    (name: string) =>
    (...given: unknown[]) =>
      void done.push(
        [name, ...given.map((one) => (typeof one === 'number' ? Math.round(one * 100) / 100 : one))].join(
          ' ',
        ),
      );
  const pane = (id: string, top: number): PaneLayout =>
    ({ pane: { id, priceScales: [{ id: `${id}-right` }] }, top, height: 100 }) as unknown as PaneLayout;
  const layouts = [pane('main', 0), pane('lower', 100)];
  const root = element();
  const state = {
    pointer: undefined as Point | undefined,
    autoButton: undefined as string | undefined,
    isManual: false,
  };
  const overlayHost = new CanvasOverlayHost(({ error }) => {
    throw error;
  });
  const marks = { at: undefined as number | undefined, shown: { id: 'm' } as Mark };
  const host: InteractionHost = {
    root,
    interaction: resolveInteractionOptions(options),
    wheelZoomSensitivity: 0.15,
    timeScale: { panByPixels: note('pan'), zoomAt: note('zoom') } as never,
    geometry: {
      paneLayouts: () => layouts,
      paneBoundaryAt: (y) =>
        Math.abs(y - 100) <= 8 ? { upper: layouts[0]!, lower: layouts[1]! } : undefined,
      axisScaleAt: (x, y) => {
        const layout = layouts[y < 100 ? 0 : 1]!;
        return x > 200 && y <= 200 ? { layout, scaleId: layout.pane.priceScales[0]!.id } : undefined;
      },
    },
    overlayHost,
    marksHost: {
      hitTest: (_, { x }) => (marks.at === x ? { mark: marks.shown, x, y: 0, cursor: 'help' } : undefined),
      emitHit: (hit) => note('mark')(hit?.mark.id ?? 'none'),
    },
    primitiveHost: { emitHit: (hit) => note('primitive')(hit?.primitiveId ?? 'none') },
    plan: () => ({ plotLeft: 0, plotWidth: 200, plotHeight: 200 }),
    overlayCoordinates: () => ({}) as never,
    requireScale: (id) =>
      ({
        allowsAxisDrag: true,
        allowsVerticalPan: state.isManual,
        zoomAtCoordinate: (y: number, factor: number) => note('price zoom')(id, y, factor),
        panByPixels: note('price pan'),
      }) as never,
    setAutoScale: note('auto'),
    priceAxisAutoButtonAt: () => state.autoButton,
    paneWeight: (id) => (id === 'main' ? 7 : 3),
    setPaneWeights: (weights) => note('weights')(...Object.values(weights)),
    notifyPaneLayoutChange: note('layout'),
    pointer: () => state.pointer,
    setPointer: (point) => {
      state.pointer = point;
    },
    invalidate() {},
    emitVisibleRangeChange: note('range'),
    emitCrosshairChange() {},
    clearCrosshair: (reason) => {
      state.pointer = undefined;
      note('clear')(reason);
    },
    fitContent: note('fit'),
    scrollToRealtime: note('latest'),
    markInteractionStarted() {},
  };
  const controller = new CanvasInteractionController(host);
  const fire = (type: string, fields: object) => {
    const event = Object.assign(new Event(type, { cancelable: true }), fields);
    root.dispatchEvent(event);
    return event.defaultPrevented;
  };
  const pointer = (type: string, x: number, y: number, fields: object = {}) =>
    fire(type, { pointerId: 1, pointerType: 'mouse', button: 0, clientX: x, clientY: y, ...fields });
  const drag = (from: [number, number], to: [number, number], fields: object = {}) => {
    pointer('pointerdown', ...from, fields);
    pointer('pointermove', ...to, fields);
    pointer('pointerup', ...to, fields);
    pointer('lostpointercapture', ...to, fields);
    for (const frame of frames.splice(0)) frame(0);
  };
  return { controller, root, host, state, marks, done, fire, pointer, drag, overlayHost };
}

let frames: ((now: number) => void)[] = [];
beforeEach(() => {
  frames = [];
  vi.stubGlobal('requestAnimationFrame', (frame: (now: number) => void) => frames.push(frame));
  vi.stubGlobal('cancelAnimationFrame', () => {
    frames = [];
  });
  return () => vi.unstubAllGlobals();
});

describe('a press belongs to one party', () => {
  test.each<[string, [number, number], [number, number], string[]]>([
    ['the plot moves in time', [50, 50], [70, 60], ['pan 20', 'range pan']],
    ['a boundary moves between its panes', [50, 104], [50, 124], ['weights 6 4', 'layout']],
    ['and stops before one is gone', [50, 100], [50, 10], ['weights 2.4 7.6', 'layout']],
    ['an axis stretches its scale', [220, 150], [220, 50], ['price zoom lower-right -50 2.72']],
    ['a click hides the crosshair', [50, 50], [52, 50], ['clear clear']],
  ])('%s', (_, from, to, expected) => {
    const { drag, done } = chart();
    drag(from, to);
    expect(done).toEqual(expected);
  });

  test('a scale set by hand moves with the mouse', () => {
    const { drag, done, state } = chart();
    state.isManual = true;
    drag([50, 50], [50, 70]);
    expect(done).toEqual(['price pan 20', 'range pan']);
  });

  test('a button on the axis fits the scale, and nothing is dragged', () => {
    const { drag, done, state } = chart();
    state.autoButton = 'main-right';
    drag([220, 50], [220, 90]);
    expect(done).toEqual(['auto main-right true']);
  });

  test('an overlay keeps the pointer to the end, also when the browser takes it away', () => {
    const { drag, pointer, overlayHost, done } = chart();
    const phases: string[] = [];
    const overlay: Overlay = {
      id: 'handle',
      draw() {},
      hitTest: (__, { x }) => (x < 60 ? {} : undefined),
      onPointerEvent: ({ phase, point }) => void phases.push(`${phase} ${point.x}`),
    };
    overlayHost.register('p', overlay);
    drag([50, 50], [150, 50]);
    pointer('pointerdown', 50, 50);
    pointer('lostpointercapture', 50, 50);
    pointer('pointerup', 50, 50);
    expect(phases).toEqual(['down 50', 'move 150', 'up 150', 'down 50', 'cancel 50']);
    expect(done).toEqual([]);
  });

  test('other buttons do nothing', () => {
    const { drag, done } = chart();
    drag([50, 50], [90, 50], { button: 2 });
    expect(done).toEqual([]);
  });
});

test('a finger that lets go keeps the chart moving; a mouse does not', () => {
  const fling = (pointerType: string) => {
    const { pointer, done } = chart();
    const at = (type: string, x: number, time: number) => {
      const stamp = vi.spyOn(Event.prototype, 'timeStamp', 'get').mockReturnValue(time);
      pointer(type, x, 50, { pointerType });
      stamp.mockRestore();
    };
    at('pointerdown', 50, 0);
    at('pointermove', 80, 10);
    at('pointermove', 110, 20);
    at('pointerup', 110, 20);
    at('lostpointercapture', 110, 20);
    for (let now = 16; frames.length > 0; now += 16) for (const frame of frames.splice(0)) frame(now);
    return done.filter((one) => one.startsWith('pan')).length;
  };
  expect(fling('touch')).toBeGreaterThan(5);
  expect(fling('mouse')).toBe(1);
});

test('a mouse that points at a mark hears of it once, and again when the mark has gone', () => {
  const { pointer, marks, root, controller, done } = chart();
  marks.at = 50;
  pointer('pointermove', 50, 50);
  pointer('pointermove', 50, 60);
  expect([root.style.cursor, ...done]).toEqual(['help', 'mark m']);
  marks.at = undefined;
  controller.refreshHover();
  expect([root.style.cursor, ...done]).toEqual(['crosshair', 'mark m', 'mark none']);
  pointer('pointerleave', 300, 60);
  marks.at = 50;
  controller.refreshHover();
  expect(done.slice(2)).toEqual(['clear leave']);
});

test.each([
  [50, 50, 'crosshair'],
  [220, 50, 'ns-resize'],
  [50, 105, 'row-resize'],
])('over %d, %d the cursor is %s', (x, y, cursor) => {
  const { pointer, root } = chart();
  pointer('pointermove', x, y);
  expect(root.style.cursor).toBe(cursor);
});

describe('wheel and keys', () => {
  test.each([
    [{ deltaY: -50, deltaMode: 0 }, 1.075],
    [{ deltaY: 3, deltaMode: 1 }, 1 - 0.96 * 0.15],
    [{ deltaY: 1, deltaMode: 2 }, 0.85],
    [{ deltaY: 0, deltaMode: 0 }, 1],
  ])('a turn of %o zooms by %d', (event, factor) => {
    expect(wheelZoomFactor(event, 0.15)).toBeCloseTo(factor, 10);
  });

  test('the wheel zooms where the pointer is, on the time axis too, and never scrolls the page', () => {
    const { fire, done } = chart();
    const turn = (clientX: number, clientY: number) =>
      fire('wheel', { deltaY: -100, deltaMode: 0, clientX, clientY });
    expect([turn(30, 50), turn(250, 50), turn(60, 210)]).toEqual([true, true, true]);
    expect(done).toEqual(['zoom 30 1.15', 'range zoom', 'zoom 60 1.15', 'range zoom']);
    const off = chart({ handleScale: { mouseWheel: false } });
    expect(off.fire('wheel', { deltaY: -100, clientX: 30, clientY: 50 })).toBe(false);
  });

  test.each([
    [{ key: 'ArrowLeft' }, ['pan 24', 'range pan'], true],
    [{ key: '+' }, ['zoom 100 1.2', 'range zoom'], true],
    [{ key: 'End' }, ['latest'], true],
    [{ key: 'Escape' }, ['clear clear'], false],
    [{ key: 'Delete' }, [], false],
    [{ key: '-', ctrlKey: true }, [], false],
    [{ key: 'a' }, [], false],
  ])('%o', (event, expected, isConsumed) => {
    const { fire, done } = chart();
    expect(fire('keydown', event)).toBe(isConsumed);
    expect(done).toEqual(expected);
  });

  test('a double click shows all bars, or lets a scale fit them', () => {
    const { pointer, done } = chart();
    pointer('dblclick', 50, 50);
    pointer('dblclick', 220, 150);
    pointer('dblclick', 50, 210);
    expect(done).toEqual(['fit', 'auto lower-right true']);
  });
});

test('options out of range are refused', () => {
  expect(() => resolveInteractionOptions({ kineticScroll: { friction: 1 } })).toThrow('must be in (0, 1)');
  expect(() => resolveInteractionOptions({ trackingMode: { longPressMs: 0 } })).toThrow(
    'positive finite number',
  );
  expect(resolveInteractionOptions({ handleScale: { pinch: false } }).handleScale).toEqual({
    mouseWheel: true,
    pinch: false,
    axisDrag: true,
  });
});
