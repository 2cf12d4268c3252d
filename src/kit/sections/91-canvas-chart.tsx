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

function sessionMinutes(days: number): number[] {
  return Array.from({ length: days }, (_, day) =>
    SESSIONS.flatMap(([from, to]) =>
      Array.from({ length: to - from }, (__, at) => START + day * DAY + (from + at) * MINUTE),
    ),
  ).flat();
}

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
    const theme = new MutationObserver(() => chart.setTheme({}));
    theme.observe(document.documentElement, { attributeFilter: ['class'] });
    chart.setData(bars);
    setUp?.(chart);
    chart.fitContent();
    return () => {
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
const VOLATILITY = BARS.map(({ time }, at) => ({
  time,
  value: 18 + Math.sin(at / 90) * 2 + impliedVolatility() * 0.5,
}));

/** What the gamma page puts on its chart. */
function showMarket(chart: CanvasChart) {
  chart.series.addHistogram({ id: 'volume', scale: 'overlay', valueSource: 'volume', zOrder: 0 });
  chart.series
    .addLine({
      id: 'iv',
      name: 'IV',
      scale: 'new-left',
      priceScale: { precision: 2 },
      color: () => chart.getTheme().study.palette[2]!,
      lastValue: {},
    })
    .setData(VOLATILITY);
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
  const [from = 0, to = 0] = [day, day + DAY].map(timeToCoordinate);
  context.globalAlpha = 0.06;
  context.fillStyle = theme.series.line;
  context.fillRect(from, 0, to - from, height);
}

export const section = {
  title: '画布图表',
  Content: () => (
    <>
      <Sample label="一周一分钟线：成交量、波动率、均线、MACD、RSI、价格线、标记、背景层">
        <Example bars={BARS} height={460} setUp={showMarket} options={{ title: '豆粕 2605' }} />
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
