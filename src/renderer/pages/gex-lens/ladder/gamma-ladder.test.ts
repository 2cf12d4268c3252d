// @vitest-environment happy-dom
import { afterEach, beforeEach, expect, it } from 'vitest';
import type { CanvasChart } from '@/charts/canvas/canvas-chart';
import { createChartDesk } from '@/charts/canvas/testing/open-chart';
import { MINUTE_MS, shanghaiTime } from '@/shared-core/clock';
import { GammaLadder } from './gamma-ladder';
import type { LadderStrike } from './ladder-scene';

const BARS = Array.from({ length: 60 }, (_, at) => ({
  time: shanghaiTime(2026, 3, 18, 9, 1) + at * MINUTE_MS,
  open: 100,
  high: 104 + (at % 3),
  low: 96 - (at % 5),
  close: 100,
}));
/** Each strike carries its own price as its exposure, so that its figures tell which one it is. */
const STRIKES = Array.from({ length: 60 }, (_, at) => 70 + at).map((k) => ({
  k,
  call_gamma_bn: k / 10,
  put_gamma_bn: -k / 10,
}));
const LEVELS = { callWall: null, putWall: null, gammaFlip: null };

let desk: ReturnType<typeof createChartDesk>;
let chart: CanvasChart;
let ladder: GammaLadder;
let canvas: HTMLCanvasElement;
let priceTicks: readonly { text: string; y: number }[];
let hovered: LadderStrike | undefined;

beforeEach(() => {
  desk = createChartDesk();
  chart = desk.open();
  chart.setData(BARS);
  canvas = document.body
    .appendChild(document.createElement('div'))
    .appendChild(document.createElement('canvas'));
  const onHover = (strike?: LadderStrike) => {
    hovered = strike;
  };
  ladder = new GammaLadder(canvas, chart, { onHover, onSelect() {} });
  ladder.setOverlay({ ...LEVELS, strikes: STRIKES });
  chart.subscribePaint((news) => {
    priceTicks = news.priceTicks;
  });
  desk.runFrame();
});
afterEach(() => {
  ladder.dispose();
  chart.destroy();
  desk.close();
});

/** How far the strikes stand from the same prices on the chart's axis. */
function distances(): number[] {
  const heightOf = new Map(
    desk
      .paintedOn(chart, canvas)
      .flatMap(([name, text, , y]) => (name === 'fillText' ? [[text, y as number]] : [])),
  );
  return priceTicks.flatMap(({ text, y }) => {
    const price = Number(text);
    const [call, put] = [heightOf.get(`+${price}`), heightOf.get(`-${price}`)];
    // Figures stand half a pixel below the middle of their bars.
    return call === undefined || put === undefined ? [] : [Math.abs((call + put) / 2 - 0.5 - y)];
  });
}

it.each<[string, () => void]>([
  ['at first', () => {}],
  ['while it is scrolled', () => chart.setVisibleLogicalRange({ from: 3.4, to: 30.4 })],
  ['while it is zoomed', () => chart.setVisibleLogicalRange({ from: 40, to: 44 })],
  ['at a new high', () => chart.updateData({ ...BARS.at(-1)!, high: 121 })],
  ['when it becomes smaller', () => desk.resize(800, 300)],
])('keeps the strikes level with the chart’s prices %s, in the same frame', (_name, change) => {
  change();
  desk.runFrame();
  expect(distances().length).toBeGreaterThan(1);
  expect(Math.max(...distances())).toBeLessThanOrEqual(1);
});

it('names the strike that is under a resting pointer, also when prices move below it', () => {
  const y = chart.priceToCoordinate(100)!;
  canvas.dispatchEvent(new PointerEvent('pointermove', { clientX: 500, clientY: y }));
  expect(hovered?.row.k).toBe(100);
  ladder.setOverlay({ ...LEVELS, strikes: STRIKES.map((row) => ({ ...row, put_gamma_bn: 0 })) });
  desk.runFrame();
  expect(hovered?.row).toMatchObject({ k: 100, put_gamma_bn: 0 });
  chart.updateData({ ...BARS.at(-1)!, high: 121 });
  desk.runFrame();
  expect(hovered?.row.k).not.toBe(100);
});

it('keeps its scale from refresh to refresh, and takes a new one after there were no strikes', () => {
  const small = [{ k: 100, call_gamma_bn: 0.1, put_gamma_bn: -0.1 }];
  const scaleFor = (strikes: typeof small) => {
    ladder.setOverlay({ ...LEVELS, strikes });
    desk.runFrame();
    const texts = desk
      .paintedOn(chart, canvas)
      .flatMap(([name, text]) => (name === 'fillText' ? [text] : []));
    return Math.max(...texts.map(Number).filter(Number.isFinite));
  };
  expect(scaleFor(small)).toBe(129);
  ladder.setOverlay({ ...LEVELS, strikes: [] });
  expect(scaleFor(small)).toBe(1);
});
