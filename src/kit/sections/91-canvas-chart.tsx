/*
 * Draws sample charts on made-up minute prices that come out the same at each load. Trading
 * minutes are laid out first, a seeded random walk gives them prices, and the volatility points
 * reuse the times of those bars, so that they line up. Example owns the life of one chart: it
 * creates it, fills it, hands it to a setUp callback for series, studies and overlays, and
 * destroys it on unmount. The section passes showMarket or showOnEmptyAxis as that callback, or
 * none when only the series type differs.
 */
import { useEffect, useRef } from 'react';
import { CanvasChart } from '@/charts/canvas/canvas-chart';
import type { Bar, OverlayScope, PricedBar } from '@/charts/canvas/contract';
import type { CanvasChartOptions, SeriesType } from '@/charts/canvas/options';
import { Sample } from '../Sample';

const MINUTE = 60_000;
const DAY = 24 * 60 * MINUTE;
/** A Monday, 9:01 in Shanghai. */
const START = Date.UTC(2026, 2, 2, 1, 1);
/** Minutes after nine at which the soybean meal's sessions begin and end. */
const SESSIONS = [
  [0, 75],
  [90, 150],
  [270, 360],
  [720, 840],
] as const;

/**
 * Each session's end is exclusive and its offsets count from START, so [0, 75] gives 9:01 to
 * 10:15. A day has 75 + 60 + 90 + 120 = 345 minutes, and five days give 1725 in ascending order.
 */
function sessionMinutes(days: number): number[] {
  return Array.from({ length: days }, (_, day) =>
    SESSIONS.flatMap(([from, to]) =>
      Array.from({ length: to - from }, (__, at) => START + day * DAY + (from + at) * MINUTE),
    ),
  ).flat();
}

/**
 * A multiplicative generator whose results lie between -0.5 and 0.5. The products stay far below
 * 2^53, so the remainder is exact. The seed must not be a multiple of the modulus: a state of 0
 * would stay 0.
 */
function createRandom(seed: number): () => number {
  let state = seed;
  return () => {
    state = (state * 16807) % 2147483647;
    return state / 2147483647 - 0.5;
  };
}

/** A price that wanders, the same at every look. */
function wander(times: readonly number[], start: number, tick: number): PricedBar[] {
  const random = createRandom(7);
  const onTick = (price: number) => Math.round(price / tick) * tick;
  let close = start;
  return times.map((time, at) => {
    const open = close;
    // Four draws are made for each bar, in the order close, high, low, volume; another order would
    // change all the prices. The first draw of seed 7 is about -0.49995, so with start 3346 the
    // close is 3342; the second, about 0.42, puts the high at 3348.
    close = onTick(open + (random() * 8 + Math.sin(at / 40) * 0.6) * tick);
    const high = onTick(Math.max(open, close) + Math.abs(random()) * 5 * tick);
    const low = onTick(Math.min(open, close) - Math.abs(random()) * 5 * tick);
    return { time, open, high, low, close, volume: Math.round(400 + Math.abs(random()) * 3000) };
  });
}

const WEEK = sessionMinutes(5);
export const BARS = wander(WEEK, 3346, 1);
const QUARTER = BARS.slice(-90);

type ExampleProps = {
  options?: CanvasChartOptions;
  bars?: readonly Bar[];
  height?: number;
  setUp?: (chart: CanvasChart) => void;
};

/**
 * The chart is made once, on mount. Later changes to options, bars or setUp do not reach it; only
 * the height follows new props. The options are spread last and shallowly, so a priceScale given
 * there replaces the default one whole.
 */
export function Example({ options, bars = QUARTER, height = 180, setUp }: ExampleProps) {
  const element = useRef<HTMLDivElement>(null);
  // biome-ignore lint/correctness/useExhaustiveDependencies: an example never changes
  useEffect(() => {
    if (!element.current) return;
    const chart = new CanvasChart(element.current, {
      priceScale: { minMove: 1 },
      crosshair: { mode: 'normal' },
      ...options,
    });
    // A change of class on the root element makes the chart take up its theme again.
    const theme = new MutationObserver(() => chart.setTheme({}));
    theme.observe(document.documentElement, { attributeFilter: ['class'] });
    chart.setData(bars);
    chart.fitContent();
    // Comes after setData, so the callback finds the primary series already filled.
    setUp?.(chart);
    return () => {
      // The observer goes first, so that no class change can call setTheme on a destroyed chart.
      theme.disconnect();
      chart.destroy();
    };
  }, []);
  return <div ref={element} className="w-full" style={{ height }} />;
}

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

const impliedVolatility = createRandom(3);
/**
 * Stays between 15.75 and 20.25: 18, plus or minus 2 from the sine and 0.25 from the noise.
 */
const VOLATILITY = BARS.map(({ time }, at) => ({
  time,
  value: 18 + Math.sin(at / 90) * 2 + impliedVolatility() * 0.5,
}));

/** What the gamma page puts on its chart. */
function showMarket(chart: CanvasChart) {
  chart.series.addHistogram({
    id: 'volume',
    name: '成交量',
    scale: 'overlay',
    valueSource: 'volume',
    zOrder: 0,
  });
  chart.series
    .addLine({
      id: 'iv',
      name: 'IV',
      scale: 'new-left',
      priceScale: { precision: 2 },
      // A function, so the colour is read from the theme that holds when it is called.
      color: () => chart.getTheme().study.palette[2]!,
      lastValue: {},
    })
    .setData(VOLATILITY);
  // Finds the histogram by the id given to it above; the two must stay the same.
  chart.transaction((change) => change.series('volume').setData(BARS));
  chart.studies.add({ definitionId: 'sma', parameters: { period: 60 } });
  chart.studies.add({ definitionId: 'macd' });
  chart.studies.add({ definitionId: 'rsi' });
  chart.priceLines.create({ price: 3380, title: 'Call墙', color: chart.getTheme().series.up.body });
  chart.priceLines.create({ price: 3900, title: '远方', outOfRangeHint: true });
  chart.marks.set(
    [300, 304, 900, 1300].map((at, index) => ({
      id: `mark-${index}`,
      time: WEEK[at]!,
      channel: 'event' as const,
      placement: index % 2 === 0 ? ('aboveBar' as const) : ('belowBar' as const),
      icon: { type: 'builtin' as const, name: 'flag' as const },
      text: index === 2 ? '成交' : '',
      color: chart.getTheme().study.palette[0]!,
    })),
  );
  chart.extensions.attach({ id: 'day', layer: 'underlay', draw: (scope) => shadeDay(scope, START + DAY) });
}

function shadeDay({ context, height, timeToCoordinate, theme }: OverlayScope, day: number) {
  // A time without a coordinate counts as 0; if both ends lack one, the width is 0 and nothing is
  // shaded.
  const [from = 0, to = 0] = [day, day + DAY].map(timeToCoordinate);
  context.globalAlpha = 0.06;
  context.fillStyle = theme.series.line;
  context.fillRect(from, 0, to - from, height);
}

/**
 * One slot per calendar day at 15:01 in Shanghai. The first falls after the last minute of WEEK,
 * which keeps SLOTS in ascending order.
 */
const FUTURE = Array.from({ length: 30 }, (_, at) => ({ time: START + (5 + at) * DAY + 6 * 60 * MINUTE }));
const SLOTS = [...WEEK.map((time) => ({ time })), ...FUTURE];

/** The primary series holds nothing but times; all that is seen stands on them, each on a scale of its own. */
function showOnEmptyAxis(chart: CanvasChart, type: 'baseline' | 'candles') {
  const closes = BARS.map(({ time, close }) => ({ time, value: close }));
  const lastValue = { markerVisible: true, lineVisible: true };
  if (type === 'candles') chart.series.addCandlestick({ id: 'price', lastValue }).setData(BARS);
  else {
    const price = chart.series.addBaseline({ id: 'price', baselinePrice: BARS[0]!.open, lastValue });
    // Point 700 is left out here and put in afterwards, to show a late insertion between existing
    // points.
    price.setData(closes.filter((_, at) => at !== 700));
    // A point for a minute that has passed.
    price.replaceRange(closes[700]!.time, closes[700]!.time, [closes[700]!]);
  }
  chart.series.addHistogram({ scale: 'overlay', valueSource: 'volume', zOrder: 0 }).setData(BARS);
  const percent = { format: (value: number) => `${value.toFixed(1)}%` };
  const color = () => chart.getTheme().study.palette[2]!;
  chart.series
    .addLine({ scale: 'new-left', priceScale: { formatter: percent }, color, lastValue: {} })
    .setData(VOLATILITY);
  const paneId = chart.panes.add({ heightWeight: 2 });
  const skew = VOLATILITY.map(({ time, value }) => ({ time, value: (value - 18) / 3 }));
  const line = chart.series.addLine({ paneId, color: () => chart.getTheme().study.palette[3]! });
  line.setData(skew);
  line.createPriceLine({ price: 0, axisLabelVisible: false, includeInAutoscale: true });
  chart.extensions.attach({ id: 'cone', draw: drawCone });
  // The first picture tells how wide the axes are.
  const end = chart.subscribePaint(() => {
    end();
    chart.setCrosshairPosition({ time: FUTURE[12]!.time, y: 90 });
  });
}

/** How far the price may go in the days to come. */
function drawCone({ context, theme, timeToCoordinate, priceToCoordinate }: OverlayScope) {
  const last = BARS.at(-1)!;
  // The index serves as the day count: the last bar has reach 0, the first future day 14, the
  // fourth 28.
  const days = [last, ...FUTURE].map(({ time }, day) => ({
    x: timeToCoordinate(time),
    reach: 14 * Math.sqrt(day),
  }));
  const edge = (side: number) =>
    days.map(({ x = 0, reach }) => [x, priceToCoordinate(last.close + side * reach) ?? 0]);
  context.globalAlpha = 0.2;
  context.fillStyle = theme.series.line;
  context.beginPath();
  // Runs out along the upper edge and back along the lower one, so the points form one closed
  // outline. On an empty path the first lineTo only sets the starting point.
  for (const [x, y] of [...edge(1), ...edge(-1).reverse()]) context.lineTo(x!, y!);
  context.fill();
}

const EMPTY_AXIS: CanvasChartOptions = {
  legend: { visible: false },
  tooltip: { visible: false },
  lastPrice: { visible: false },
};

export const section = {
  title: 'Canvas chart',
  Content: () => (
    <>
      <Sample label="一周一分钟线：成交量、波动率、均线、MACD、RSI、价格线、标记、背景层">
        <Example bars={BARS} height={460} setUp={showMarket} options={{ title: '豆粕 2605' }} />
      </Sample>
      <Sample label="空时间轴：五天的分钟与三十个未来交易日；价格、波动率、成交量、偏度与预期区间">
        {(['baseline', 'candles'] as const).map((type) => (
          <Example
            key={type}
            bars={SLOTS}
            height={320}
            options={EMPTY_AXIS}
            setUp={(chart) => showOnEmptyAxis(chart, type)}
          />
        ))}
      </Sample>
      <Sample label="全部序列类型">
        <div className="grid w-full grid-cols-2 gap-3">
          {TYPES.map((seriesType) => (
            <Example key={seriesType} options={{ seriesType, tooltip: { visible: false } }} />
          ))}
        </div>
      </Sample>
    </>
  ),
};
