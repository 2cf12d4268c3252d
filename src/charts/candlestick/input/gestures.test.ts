// @vitest-environment happy-dom
import { afterEach, beforeEach, expect, test, vi } from 'vitest';
import type { Bar } from '../bar';
import type { ChartImp } from '../chart';
import { dispose, init } from '../init';

/**
 * The bars are alike in price, so the low of 90 and the high of 110 do not depend on which bars
 * are in view, and a price range can be expected in fixed numbers.
 */
const BARS: Bar[] = Array.from({ length: 500 }, (_, at) => ({
  timestamp: at * 60_000,
  open: 100,
  high: 110,
  low: 90,
  close: 105,
}));

let chart: ChartImp;
let container: HTMLElement;

beforeEach(async () => {
  // The test's DOM does no layout, so the chart gets its size here: 800 by 426. A press at x 795
  // therefore lands on the price axis at the right edge.
  vi.spyOn(HTMLElement.prototype, 'clientWidth', 'get').mockReturnValue(800);
  vi.spyOn(HTMLElement.prototype, 'clientHeight', 'get').mockReturnValue(426);
  container = document.createElement('div');
  document.body.append(container);
  chart = init(container)!;
  chart.setSymbol({ ticker: 'm2605', pricePrecision: 0 });
  chart.setPeriod({ type: 'minute', span: 1 });
  // It answers at once, with a copy of the bars for the first load and with nothing for later
  // ones, so a test may scroll without new bars arriving.
  chart.setDataLoader({ getBars: ({ type, callback }) => callback(type === 'init' ? [...BARS] : []) });
  await Promise.resolve();
});
afterEach(() => {
  dispose(chart);
  container.remove();
  // The spies sit on the prototype that elements share, so they would last into the next test if
  // they were not restored.
  vi.restoreAllMocks();
});

/**
 * The default pointerId makes successive calls the same pointer; a second finger needs an id of
 * its own.
 */
const act = (type: string, clientX: number, clientY: number, pointerType = 'mouse', pointerId = 1) =>
  chart.getDom()!.dispatchEvent(new PointerEvent(type, { clientX, clientY, pointerId, pointerType }));
/**
 * Without places this is a press and a release on one spot, which is a click.
 */
const drag = (from: [number, number], ...places: [number, number][]) => {
  act('pointerdown', ...from);
  for (const place of places) act('pointermove', ...place);
  act('pointerup', ...(places.at(-1) ?? from));
};
const turnWheel = (clientX: number, clientY: number, deltaY: number) => {
  // The test's browser gives a wheel no place.
  const event = Object.assign(new WheelEvent('wheel', { deltaY, cancelable: true }), { clientX, clientY });
  chart.getDom()!.dispatchEvent(event);
};
/**
 * Looked up at each call, so a test sees the axis as it is after its gestures.
 */
const axis = () => chart.getYAxes({})[0]!;

test('the bars follow a drag', () => {
  const place = chart.convertToPixel({ dataIndex: 480 }).x!;
  // The distance counts from the press: 400 - 300 = 100, not the sum of the separate moves. The 10
  // pixels upwards leave the axis automatic.
  drag([300, 200], [320, 200], [400, 190]);
  expect(chart.convertToPixel({ dataIndex: 480 }).x).toBe(place + 100);
  expect(axis().getAutoCalcTickFlag()).toBe(true);
});

test('a fast turn of the wheel is one step, and the bar under the pointer stays', () => {
  const index = chart.getChartStore().coordinateToFloatIndex(300);
  // However large the delta, the step is held to 1, which takes a bar from 10 to 11.
  turnWheel(300, 200, -5000);
  expect(chart.getBarSpace().bar).toBe(11);
  expect(chart.getChartStore().coordinateToFloatIndex(300)).toBeCloseTo(index);
});

test('a finger scrolls the bars; after a tap it leads the crosshair, until it taps elsewhere', () => {
  // The first place is the press, the rest are moves, and the release happens at the last one.
  const touch = (...places: [number, number][]) => {
    act('pointerdown', ...places[0]!, 'touch');
    for (const place of places.slice(1)) act('pointermove', ...place, 'touch');
    act('pointerup', ...places.at(-1)!, 'touch');
  };
  const place = () => chart.convertToPixel({ dataIndex: 480 }).x!;
  const crosshair = () => chart.getChartStore().getCrosshair();
  const before = place();
  touch([300, 200], [320, 200], [400, 190]);
  expect(place()).toBe(before + 100);
  expect(crosshair().x).toBeUndefined();
  // A press and release without a move is a tap, so it places the crosshair that the scroll before
  // it did not.
  touch([300, 200]);
  expect(crosshair()).toMatchObject({ x: 300, y: 200, paneId: 'candle_pane' });
  // The press is 4 pixels from the standing crosshair, within the radius of 10, so the finger
  // leads the crosshair and the bars stay where the first drag left them.
  touch([304, 200], [360, 220]);
  expect(crosshair()).toMatchObject({ x: 360, y: 220 });
  expect(place()).toBe(before + 100);
  // Far from the crosshair at 360, 220, so the touch takes it away, and the tap that ends this
  // touch places no new one.
  touch([100, 100]);
  expect(crosshair().x).toBeUndefined();
});

test('two fingers widen the bars between them', () => {
  act('pointerdown', 300, 200, 'touch', 1);
  act('pointerdown', 400, 200, 'touch', 2);
  // The fingers go from 100 to 120 apart, a scale of 1.2. Times the pinch factor that is (1.2 - 1)
  // * 5 = 1 step, so the bar grows from 10 to 11.
  act('pointermove', 420, 200, 'touch', 2);
  expect(chart.getBarSpace().bar).toBe(11);
});

test('a price axis dragged past the top of the window neither collapses nor turns over', () => {
  const { range } = axis().getRange();
  // The factors are the pointer's place over that of the press: 0.5, 0.005, 0 and -0.4. Those that
  // are not positive are passed over, and one that would make the range too narrow is not applied.
  drag([795, 200], [795, 100], [795, 1], [795, 0], [795, -80]);
  const { from, to, realRange } = axis().getRange();
  expect(to).toBeGreaterThan(from);
  expect(realRange).toBeGreaterThanOrEqual(1);
  expect(realRange).toBeLessThan(range);
  expect(axis().getAutoCalcTickFlag()).toBe(false);
});

test('once scaled by hand the prices follow a drag too, until a double click', async () => {
  // A factor of 260 / 200 = 1.3 ends the automatic range; until then a vertical drag would not
  // move the prices.
  drag([795, 200], [795, 260]);
  const before = chart.convertToPixel({ value: 100 }).y!;
  drag([300, 200], [300, 230]);
  expect(chart.convertToPixel({ value: 100 }).y).toBe(before + 30);
  // Two clicks on the same spot make the double click that gives the axis back its automatic
  // range.
  drag([795, 200]);
  drag([795, 200]);
  await Promise.resolve();
  expect(axis().getAutoCalcTickFlag()).toBe(true);
  // The data's 90 to 110 with 2 of room below and 4 above.
  expect(axis().getRange()).toMatchObject({ from: 88, to: 114 });
});

test('a key acts on the chart that has the focus alone, and on none without', () => {
  const element = document.body.appendChild(document.createElement('div'));
  const other = init(element)!;
  const widths = () => [chart, other].map((one) => one.getBarSpace().bar);
  // With nothing focused the active element is the body, so the key still bubbles up to listeners
  // on the document.
  const press = () =>
    document.activeElement!.dispatchEvent(
      new KeyboardEvent('keydown', { code: 'Equal', shiftKey: true, bubbles: true }),
    );
  press();
  expect(widths()).toEqual([10, 10]);
  chart.getDom()!.focus();
  press();
  // One press scales by 1.05: 10 becomes 10.5 on the focused chart.
  expect(widths()).toEqual([10.5, 10]);
  // The shared cleanup knows the first chart alone, so this one is disposed of here.
  dispose(other);
  element.remove();
});
