/*
 * Shows the candlestick chart with indicators, drawings, axes and an area style. All samples share
 * one generated series of minute bars. Example owns the life of a chart: it creates it, applies
 * the theme, connects the data, symbol and period, and then calls setUp, through which each sample
 * adds its own features. Everything is undone on unmount.
 */
import { useEffect, useRef } from 'react';
import type { Bar } from '@/charts/candlestick/bar';
import type { ChartImp } from '@/charts/candlestick/chart';
import { PaneIdConstants } from '@/charts/candlestick/constants';
import { dispose, init } from '@/charts/candlestick/init';
import type { ChartOptions } from '@/charts/candlestick/options';
import { Sample } from '../Sample';

const MINUTE = 60_000;
/**
 * Months count from 0 here, so this is 2 March 2026, 01:01 UTC, or 09:01 in the Shanghai zone that
 * Example sets.
 */
const START = Date.UTC(2026, 2, 2, 1, 1);

/** A price that wanders, the same at every look. */
function wander(count: number): Bar[] {
  let seed = 7;
  // A Lehmer generator with a fixed seed, giving values between -0.5 and 0.5. The product stays
  // far below the largest exact integer, so the sequence is the same everywhere. The seed must not
  // become 0, or it would stay 0.
  const random = () => {
    seed = (seed * 16807) % 2147483647;
    return seed / 2147483647 - 0.5;
  };
  let close = 3346;
  return Array.from({ length: count }, (_, at) => {
    // Each bar opens at the previous close, so there are no gaps. The first opens at 3346 and
    // closes at 3342, as the first random value is almost -0.5.
    const open = close;
    close = Math.round(open + random() * 8 + Math.sin(at / 40) * 0.6);
    // The extremes start from the body and move outward by 0 to 2, so high is never below open or
    // close, nor low above them. The random calls share one sequence: adding or reordering one
    // changes every later bar.
    const high = Math.max(open, close) + Math.round(Math.abs(random()) * 5);
    const low = Math.min(open, close) - Math.round(Math.abs(random()) * 5);
    const volume = Math.round(400 + Math.abs(random()) * 3000);
    return { timestamp: START + at * MINUTE, open, high, low, close, volume };
  });
}

const BARS = wander(2800);

type ExampleProps = {
  bars?: Bar[];
  options?: ChartOptions;
  height?: number;
  setUp?: (chart: ChartImp) => void;
};

/**
 * The props are read when the chart is created; later changes to bars, options or setUp have no
 * effect until the component mounts again.
 */
function Example({ bars = BARS, options, height = 320, setUp }: ExampleProps) {
  const element = useRef<HTMLDivElement>(null);
  // biome-ignore lint/correctness/useExhaustiveDependencies: an example never changes
  useEffect(() => {
    const container = element.current;
    // The options are spread last, so a sample can replace the locale or the zone. If no chart
    // results, the effect ends before anything needs cleaning up.
    const chart = container && init(container, { locale: 'zh-CN', timezone: 'Asia/Shanghai', ...options });
    if (!chart) return;
    const paint = () => chart.setStyles('dark');
    paint();
    // Applies the style again whenever the class of the root element changes. The filter keeps
    // other attribute changes from causing a repaint.
    const theme = new MutationObserver(paint);
    theme.observe(document.documentElement, { attributeFilter: ['class'] });
    // Only the first request gets bars; any later one gets an empty list, as there is no further
    // history to load. The copy keeps changes to the chart's array away from the shared BARS.
    chart.setDataLoader({ getBars: ({ type, callback }) => callback(type === 'init' ? [...bars] : []) });
    chart.setSymbol({ ticker: 'm2605', pricePrecision: 0, volumePrecision: 0 });
    chart.setPeriod({ type: 'minute', span: 1 });
    // Runs after the theme, the data loader, the symbol and the period are set, so a sample's own
    // styles are applied after the theme.
    setUp?.(chart);
    return () => {
      // The observer goes first, so that no class change can paint a chart that has been disposed.
      theme.disconnect();
      dispose(chart);
    };
  }, []);
  return <div ref={element} className="w-full" style={{ height }} />;
}

/**
 * Places the crosshair in the candle pane on the next frame, after the calling setUp has finished
 * its changes.
 */
const point = (chart: ChartImp, x: number, y: number) =>
  requestAnimationFrame(() =>
    chart.executeAction('onCrosshairChange', { paneId: PaneIdConstants.CANDLE, x, y }),
  );

/**
 * The first three indicators name the candle pane and are drawn over the prices; the others name
 * no pane and are placed apart from them.
 */
function showIndicators(chart: ChartImp) {
  const overCandles = { paneId: PaneIdConstants.CANDLE };
  for (const name of ['MA', 'BOLL', 'SAR']) chart.createIndicator({ name, ...overCandles }, true);
  for (const name of ['VOL', 'MACD', 'KDJ']) chart.createIndicator(name);
  point(chart, 420, 150);
}

const BELL = 'M5 1v1M2 8V5a3 3 0 0 1 6 0v3M1 8h8M4 10h2';

function showBox(chart: ChartImp) {
  // The same button serves the indicator tooltip, with an extra top margin, and the horizontal
  // crosshair line. The const assertions keep the literal types that the style options ask for,
  // since the object is declared apart from its use.
  const button = {
    id: 'alert',
    type: 'path' as const,
    position: 'right' as const,
    size: 12,
    marginLeft: 6,
    marginRight: 6,
    content: { path: BELL, style: 'stroke' as const, lineWidth: 1 },
    color: '#FF9600',
  };
  chart.setStyles({
    candle: { tooltip: { showType: 'rect', rect: { position: 'pointer' } } },
    indicator: { tooltip: { showType: 'standard', features: [{ ...button, marginTop: 4 }] } },
    crosshair: { horizontal: { features: [button] } },
  });
  chart.createIndicator({ name: 'EMA', paneId: PaneIdConstants.CANDLE }, true);
  point(chart, 300, 140);
}

/** Drawn on the bars by their times, as a user leaves them. */
function showDrawings(chart: ChartImp) {
  // Negative indexes count from the newest bar, so -1 is the last one. The bars come from BARS
  // directly, which works because this sample keeps Example's default series.
  const at = (index: number, price: 'high' | 'low' | 'close') => {
    const bar = BARS.at(index);
    return { timestamp: bar?.timestamp, value: bar?.[price] };
  };
  // Lays 40 points over 20 bars, from -58 to -39. Even steps fall on the bar's own time and odd
  // steps half a minute later, which gives the stroke points between bars. It runs about 8 below
  // the closes, with a slight wave.
  const wave = Array.from({ length: 40 }, (_, step) => {
    const { timestamp, value = 0 } = at(-58 + Math.floor(step / 2), 'close');
    return {
      timestamp: (timestamp ?? 0) + (step % 2) * (MINUTE / 2),
      value: value - 8 + Math.sin(step / 5),
    };
  });
  chart.createOverlay([
    { name: 'fibonacciLine', points: [at(-18, 'low'), at(-1, 'high')] },
    { name: 'trendLine', points: [at(-60, 'high'), at(-39, 'high')] },
    { name: 'priceLine', points: [at(-72, 'low')] },
    { name: 'brush', points: wave },
  ]);
}

/** Two price axes, the newest value of every line on them, and a text that the host adds to the last price. */
function showAxes(chart: ChartImp) {
  const countdown = {
    show: true,
    position: 'below_price' as const,
    size: 11,
    color: '#FFFFFF',
    backgroundColor: null,
    family: 'sans-serif',
    weight: 'normal',
    borderRadius: 2,
    paddingLeft: 4,
    paddingRight: 4,
    paddingTop: 2,
    paddingBottom: 2,
  };
  // The formatter supplies the text, here a fixed one, while the countdown entry in the styles
  // decides where and how it is drawn.
  chart.setFormatter({ formatExtendText: () => '00:32' });
  chart.setStyles({
    candle: { type: 'candle_up_stroke', priceMark: { last: { extendTexts: [countdown] } } },
    indicator: { lastValueMark: { show: true, text: { show: true } } },
  });
  chart.createYAxis({ position: 'left', name: 'percentage' });
  // Replaces the indicator's default periods with two averages, over 5 and 30 bars.
  chart.createIndicator({ name: 'MA', calcParams: [5, 30], paneId: PaneIdConstants.CANDLE }, true);
  chart.createIndicator('BOLL');
}

function Content() {
  return (
    <>
      <Sample label="Candles with axes, grid and the last price" className="block">
        <Example />
      </Sample>
      <Sample label="Indicators over the candles and below them, at the crosshair" className="block">
        <Example height={560} setUp={showIndicators} />
      </Sample>
      <Sample label="The same in a box beside the pointer, with buttons" className="block">
        <Example height={280} setUp={showBox} />
      </Sample>
      <Sample label="Drawings: levels of a move, a trend, a price, a free stroke" className="block">
        <Example height={360} setUp={showDrawings} />
      </Sample>
      <Sample
        label="Rising candles hollow, a second axis, newest values; below, bands over plain bars"
        className="block"
      >
        <Example height={440} setUp={showAxes} />
      </Sample>
      <Sample label="As an area, with the change in percent" className="block">
        <Example
          height={200}
          setUp={(chart) => {
            // An inline function does no harm here, because Example calls setUp once per mount and
            // a new function on a later render does not rebuild the chart.
            chart.setStyles({ candle: { type: 'area' } });
            chart.overrideYAxis({ name: 'percentage' });
          }}
        />
      </Sample>
    </>
  );
}

export const section = { title: 'Candlestick charts', Content };
