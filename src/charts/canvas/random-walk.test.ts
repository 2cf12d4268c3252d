// @vitest-environment happy-dom
import { afterEach, beforeEach, expect, test } from 'vitest';
import type { CanvasChart } from './canvas-chart';
import type { Bar, PricedBar } from './contract';
import type { SeriesType } from './options';
import type { SeriesHandle } from './scene/series';
import type { SeriesOptions } from './scene/series-options';
import { createChartDesk } from './testing/open-chart';
import type { Painted } from './testing/recorded-context';

const MINUTE = 60_000;
const START = Date.UTC(2026, 2, 2, 1, 1);
const STEPS = 1000;
const TYPES: SeriesType[] = [
  'candlestick',
  'hollow-candlestick',
  'bar',
  'line',
  'area',
  'baseline',
  'histogram',
  'columns',
];

function createDice(seed: number) {
  let state = seed;
  const random = () => {
    state = (state * 16807) % 2147483647;
    return state / 2147483647;
  };
  const upTo = (most: number) => Math.floor(random() * (most + 1));
  return {
    random,
    upTo,
    isOneIn: (count: number) => upTo(count - 1) === 0,
    pick: <T>(list: readonly T[]) => list[upTo(list.length - 1)],
  };
}
type Dice = ReturnType<typeof createDice>;

/** What the chart was told, as somebody would keep it who builds the same chart anew. */
type Part =
  | { kind: 'pane'; id: string }
  | {
      kind: 'series';
      id: string;
      add: 'addLine' | 'addHistogram' | 'addCandlestick';
      options: SeriesOptions;
      bars: Bar[];
    }
  | { kind: 'study'; id: string; definitionId: string }
  | { kind: 'price-line'; id: string; price: number };

function makeBars(dice: Dice, from: number, count: number): Bar[] {
  return Array.from({ length: count }, (_, at) => {
    const time = START + (from + at) * MINUTE;
    if (dice.isOneIn(12)) return { time };
    const open = 100 + dice.upTo(40);
    const close = 100 + dice.upTo(40);
    const high = Math.max(open, close) + dice.upTo(5);
    return { time, open, close, high, low: Math.min(open, close) - dice.upTo(5), volume: dice.upTo(900) };
  });
}
const minuteOf = (bar: Bar | undefined) => (bar ? (bar.time - START) / MINUTE : 5000);
const isPriced = (bar: Bar): bar is PricedBar => 'close' in bar;

class Walk {
  readonly chart: CanvasChart;
  readonly parts: Part[] = [];
  bars: Bar[] = [];
  seriesType: SeriesType = 'candlestick';
  readonly #dice: Dice;
  readonly #desk: ReturnType<typeof createChartDesk>;
  #nextId = 0;

  constructor(desk: ReturnType<typeof createChartDesk>, seed: number) {
    this.#desk = desk;
    this.#dice = createDice(seed);
    this.chart = desk.open({ crosshair: { mode: 'normal' } });
  }

  step(): void {
    const steps = [
      this.#changeBars,
      this.#changeBars,
      this.#tick,
      this.#tick,
      this.#addSeries,
      this.#changeSeries,
      this.#changeSeries,
      this.#changePanes,
      this.#move,
      this.#move,
      this.#changeScales,
      this.#changeLook,
      this.#resize,
      this.#addSmallPart,
      this.#removePart,
    ];
    this.#dice.pick(steps)!.call(this);
    if (this.#dice.isOneIn(3)) this.#desk.runFrame();
  }

  #changeBars(): void {
    const { chart, bars } = this;
    const dice = this.#dice;
    const from = dice.upTo(Math.max(0, bars.length - 1));
    const to = Math.min(bars.length - 1, from + dice.upTo(5));
    switch (dice.upTo(4)) {
      case 0: {
        this.bars = makeBars(dice, 5000, dice.isOneIn(4) ? 0 : dice.upTo(400));
        chart.setData(this.bars);
        return;
      }
      case 1: {
        const added = makeBars(dice, minuteOf(bars.at(-1)) + 1, dice.upTo(3));
        chart.appendData(added);
        this.bars = [...bars, ...added];
        return;
      }
      case 2: {
        const count = dice.upTo(40);
        const added = makeBars(dice, minuteOf(bars[0]) - count, count);
        chart.prependData(added);
        this.bars = [...added, ...bars];
        return;
      }
      case 3: {
        if (bars.length === 0) return;
        const changed = makeBars(dice, minuteOf(bars[from]), to - from + 1).map((bar, at) => ({
          ...bar,
          time: bars[from + at]!.time,
        }));
        chart.replaceRange(bars[from]!.time, bars[to]!.time, changed);
        this.bars = bars.with(from, changed[0]!).map((bar, at) => changed[at - from] ?? bar);
        return;
      }
      default: {
        if (bars.length === 0) return;
        chart.removeRange(bars[from]!.time, bars[to]!.time);
        this.bars = bars.filter((_, at) => at < from || at > to);
      }
    }
  }

  /** The live bar anew, alone or together with other series. */
  #tick(): void {
    const { bars, chart } = this;
    const live = bars.findLastIndex(isPriced);
    const old = bars[live];
    if (!old || !isPriced(old)) return;
    const close = 100 + this.#dice.upTo(60);
    const bar = { ...old, close, high: Math.max(old.high, close), low: Math.min(old.low, close) };
    this.bars = bars.with(live, bar);
    const series = this.#dice.pick(this.parts.filter((part) => part.kind === 'series'));
    if (series?.kind !== 'series') {
      chart.updateData(bar);
      return;
    }
    chart.transaction((change) => {
      change.updateData(bar);
      change.series(series.id).setData(this.bars);
    });
    series.bars = this.bars;
  }

  #addSeries(): void {
    if (this.parts.length > 8) return;
    const dice = this.#dice;
    const places: SeriesOptions[] = [
      {},
      { scale: 'overlay' },
      { scale: 'new-left' },
      { scale: 'new-right' },
      { pane: 'new' },
    ];
    const pane = dice.pick(this.parts.filter(({ kind }) => kind === 'pane'));
    if (pane) places.push({ paneId: pane.id });
    const id = `series-${this.#nextId++}`;
    const add = dice.pick(['addLine', 'addHistogram', 'addCandlestick'] as const)!;
    const valueSource = dice.pick(['close', 'volume'] as const)!;
    const options: SeriesOptions = {
      ...dice.pick(places),
      id,
      valueSource,
      lastValue: { lineVisible: true, markerVisible: true },
    };
    const part: Part = {
      kind: 'series',
      id,
      add,
      options,
      bars: makeBars(dice, 4990 + dice.upTo(50), dice.upTo(200)),
    };
    this.parts.push(part);
    fillSeries(this.chart, part);
  }

  #changeSeries(): void {
    const part = this.#dice.pick(this.parts.filter(({ kind }) => kind === 'series'));
    if (part?.kind !== 'series') return;
    part.bars = makeBars(this.#dice, 4990 + this.#dice.upTo(80), this.#dice.upTo(200));
    this.chart.transaction((change) => change.series(part.id).setData(part.bars));
  }

  #addSmallPart(): void {
    if (this.parts.length > 10) return;
    const { chart } = this;
    const id = `part-${this.#nextId++}`;
    const kind = this.#dice.pick(['pane', 'study', 'price-line'] as const)!;
    const definitionId = this.#dice.pick(['sma', 'macd', 'rsi'])!;
    if (kind === 'pane') chart.panes.add({ id });
    if (kind === 'study') chart.studies.add({ id, definitionId });
    const price = 80 + this.#dice.upTo(90);
    if (kind === 'price-line') chart.priceLines.create({ id, price, includeInAutoscale: true });
    this.parts.push({ kind, id, definitionId, price } as Part);
  }

  #removePart(): void {
    const { chart } = this;
    const part = this.#dice.pick(this.parts);
    if (!part) return;
    const isInUse = chart.panes.list().some(({ id, seriesCount }) => id === part.id && seriesCount > 0);
    if (isInUse) return;
    if (part.kind === 'pane') chart.panes.remove(part.id);
    if (part.kind === 'series') chart.series.remove(part.id);
    if (part.kind === 'study') chart.studies.remove(part.id);
    if (part.kind === 'price-line') chart.priceLines.remove(part.id);
    this.parts.splice(this.parts.indexOf(part), 1);
  }

  #changePanes(): void {
    const { panes } = this.chart;
    const { id } = this.#dice.pick(panes.list())!;
    const actions = [
      () => panes.setCollapsed(id, this.#dice.isOneIn(2)),
      () => panes.setMaximized(this.#dice.isOneIn(2) ? id : undefined),
      () => panes.setHeightWeight(id, 0.5 + this.#dice.upTo(5)),
    ];
    this.#dice.pick(actions)!();
  }

  #move(): void {
    const { chart } = this;
    const from = this.#dice.upTo(300) - 50;
    const actions = [
      () => chart.setVisibleLogicalRange({ from, to: from + 1 + this.#dice.upTo(400) }),
      () => chart.scrollToRealtime(),
      () => chart.fitContent(),
      () => this.bars[0] && chart.setCrosshairPosition({ time: this.bars[0].time }),
      () => chart.setCrosshairPosition(),
    ];
    this.#dice.pick(actions)!();
  }

  #changeScales(): void {
    const { priceScales } = this.chart;
    const { id } = this.#dice.pick(priceScales.list())!;
    const min = this.#dice.upTo(200) - 50;
    const actions = [
      () => priceScales.setAutoScale(id, this.#dice.isOneIn(2)),
      () => priceScales.setRange(id, { min, max: min + 1 + this.#dice.upTo(100) }),
    ];
    this.#dice.pick(actions)!();
  }

  #changeLook(): void {
    if (this.#dice.isOneIn(2)) {
      this.chart.setTheme({});
      return;
    }
    this.seriesType = this.#dice.pick(TYPES)!;
    this.chart.applyOptions({ seriesType: this.seriesType });
  }

  #resize(): void {
    const isHidden = this.#dice.isOneIn(4);
    this.#desk.resize(isHidden ? 0 : 300 + this.#dice.upTo(900), isHidden ? 0 : 200 + this.#dice.upTo(500));
  }

  /** The same chart, built at once. */
  rebuild(): CanvasChart {
    const chart = this.#desk.open({ crosshair: { mode: 'normal' }, seriesType: this.seriesType });
    chart.setData(this.bars);
    for (const part of this.parts) {
      if (part.kind === 'pane') chart.panes.add({ id: part.id });
      if (part.kind === 'series') fillSeries(chart, part);
      if (part.kind === 'study') chart.studies.add(part);
      if (part.kind === 'price-line') chart.priceLines.create({ ...part, includeInAutoscale: true });
    }
    return chart;
  }
}

function fillSeries(chart: CanvasChart, { add, options, bars, id }: Extract<Part, { kind: 'series' }>): void {
  const handle: Pick<SeriesHandle<never>, 'id'> = chart.series[add](options);
  expect(handle.id).toBe(id);
  chart.transaction((change) => change.series(id).setData(bars));
}

/** Everything at rest and in view, each pane with its usual height. */
async function settle(desk: ReturnType<typeof createChartDesk>, chart: CanvasChart): Promise<void> {
  chart.setCrosshairPosition();
  chart.panes.setMaximized();
  for (const { id } of chart.panes.list()) {
    chart.panes.setCollapsed(id, false);
    chart.panes.setHeightWeight(id, id === 'main' ? 7 : 2);
  }
  for (const { id } of chart.priceScales.list()) chart.priceScales.setAutoScale(id, true);
  // Studies answer in their own time.
  await new Promise((resolve) => setTimeout(resolve));
  chart.fitContent();
  desk.runFrame();
}

/** Places may differ by what rounding makes of them. */
function expectSamePicture(one: readonly Painted[], two: readonly Painted[]): void {
  const isSame = (a: unknown, b: unknown) =>
    typeof a === 'number' && typeof b === 'number' ? Math.abs(a - b) <= 1.01 : a === b;
  const at = one.findIndex(
    (entry, index) => !entry.every((value, place) => isSame(value, two[index]?.[place])),
  );
  expect(one.slice(at, at + 3)).toEqual(at < 0 ? [] : two.slice(at, at + 3));
  expect(one.length).toBe(two.length);
}

let desk: ReturnType<typeof createChartDesk>;
beforeEach(() => {
  desk = createChartDesk();
});
afterEach(() => desk.close());

test.each([3, 14, 159])(
  'after a random walk the chart equals one that was built at once (seed %i)',
  async (seed) => {
    const walk = new Walk(desk, seed);
    for (let step = 0; step < STEPS; step++) {
      walk.step();
      if (desk.errors.length > 0) throw new Error(`step ${step}`, { cause: desk.errors[0] });
    }
    desk.resize(900, 500);
    await settle(desk, walk.chart);
    const other = walk.rebuild();
    await settle(desk, other);
    expect(desk.errors).toEqual([]);
    // Panes of studies and series are numbered.
    const placesOf = (chart: CanvasChart) => chart.layout.get().panes.map(({ plot }) => plot);
    expect(placesOf(walk.chart)).toEqual(placesOf(other));
    const rangesOf = (chart: CanvasChart) =>
      chart.priceScales.list().map(({ range }) => [range.min, range.max]);
    expect(rangesOf(walk.chart)).toEqual(rangesOf(other));
    expectSamePicture(desk.paintedOn(walk.chart, 'series'), desk.paintedOn(other, 'series'));
  },
);
