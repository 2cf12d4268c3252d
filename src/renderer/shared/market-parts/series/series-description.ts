/*
 * Turns the points of a series, its kind and the view settings into the option object for one
 * ECharts chart. Price, volatility, open interest and lots each get a value axis of their own,
 * whose domain is stretched so that the first two lie in an upper band and the others in a lower
 * one. Every series keeps one datum per point, missing ones included, so that a data index means
 * the same time in the series, the time axis and the tip. Hidden series are dropped last, after
 * the domains are worked out.
 */
import type { EChartsCoreOption } from 'echarts/core';
import type { TimeRange } from '@/shared-core/calendar/query-windows';
import { formatNumber } from '@/shared-core/format/numbers';
import {
  type Domain,
  extentOf,
  resolveBarDomain,
  resolveLowerBandDomain,
  resolveUpperBandDomain,
} from './bands';
import { candleOf, type SeriesPoint } from './chart-points';
import { formatTimeSeriesVolatility } from './series-formats';
import { DOWN, type SeriesKind, showsVolatility, UP } from './series-kinds';
import { describeSeriesTip } from './series-tip';
import { describeTimeAxis } from './time-axis';

export type PriceShape = 'line' | 'kline';

/** Left and right of the plot, where the axes have their labels. */
export interface PlotMargins {
  readonly left: number;
  readonly right: number;
}

export interface SeriesView {
  readonly hidden: ReadonlySet<string>;
  readonly hideOpenInterest: boolean;
  readonly priceShape: PriceShape;
  readonly priceDecimals: number | undefined;
  readonly timeRange: TimeRange;
  readonly plotMargins?: PlotMargins;
}

const MISSING = '-';
/**
 * Positions in the yAxis array of describeSeriesChart. The two orders must agree, or a series is
 * measured on the wrong axis.
 */
const AXIS = { price: 0, volatility: 1, interest: 2, bars: 3 } as const;
const DASHES = [4, 4];

const hiddenAxis = ([min, max]: Domain) => ({ type: 'value', show: false, position: 'right', min, max });
const shownAxis = ([min, max]: Domain, position: string, formatter: (value: number) => string) => ({
  type: 'value',
  position,
  min,
  max,
  // The ends of a band are no round figures.
  axisLabel: { formatter, showMinLabel: false, showMaxLabel: false },
});

const lineOf = (
  name: string,
  color: string,
  yAxisIndex: number,
  values: readonly (number | null)[],
  more = {},
) => ({
  type: 'line',
  name,
  yAxisIndex,
  smooth: 0.3,
  smoothMonotone: 'x',
  showSymbol: false,
  symbol: 'none',
  connectNulls: true,
  lineStyle: { color, width: 2 },
  itemStyle: { color },
  data: values.map((value) => value ?? MISSING),
  ...more,
});

/**
 * ECharts has one pair of colours for rising candles and one for falling. Giving both the same
 * colour leaves the choice to the close >= open test of candlesOf.
 */
const both = (color: string) => ({ color, color0: color, borderColor: color, borderColor0: color });

/** Body and wick of each interval; one that ends where it began counts as up. */
const candlesOf = (name: string, points: readonly SeriesPoint[]) => ({
  type: 'candlestick',
  name,
  yAxisIndex: AXIS.price,
  barWidth: '60%',
  barMinWidth: 2,
  barMaxWidth: 8,
  data: points.map((point) => {
    const candle = candleOf(point);
    // An interval without a trade keeps its place as an empty candle; leaving it out would move
    // the later ones to the wrong times.
    if (!candle) return { value: [MISSING, MISSING, MISSING, MISSING] };
    const { open, close, low, high } = candle;
    return { value: [open, close, low, high], itemStyle: both(close >= open ? UP : DOWN) };
  }),
});

/** Without the prices in between, a line is drawn whatever was asked for. */
export const hasCandles = (points: readonly SeriesPoint[], priceShape: PriceShape): boolean =>
  priceShape === 'kline' && points.some((point) => candleOf(point));

export function describeSeriesChart(
  points: readonly SeriesPoint[],
  kind: SeriesKind,
  { hidden, hideOpenInterest, priceShape, priceDecimals, timeRange, plotMargins }: SeriesView,
): EChartsCoreOption {
  // Intervals without a trade fall out here, so their zeros can't pull the price axis down to 0.
  const candles = priceShape === 'kline' ? points.flatMap((point) => candleOf(point) ?? []) : [];
  const prices = points.map(({ price }) => price);
  const volatilities = points.map(({ iv }) => iv);
  const interests = points.map(({ openInterest }) => openInterest);
  // The bars of a point are stacked, so the axis must hold their sum: lots of 2, 0 and 3 need a
  // height of 5.
  const lots = points.map((point) => point.lots.reduce<number>((sum, value) => sum + (value ?? 0), 0));
  const hasVolatility = showsVolatility(points, kind);
  // Closing prices count beside the candles, since an interval without a trade may still have a
  // price. Lows and highs count only when candles are drawn, as the line doesn't reach them.
  const priceExtent = extentOf([...prices, ...candles.flatMap(({ low, high }) => [low, high])]);

  const price =
    candles.length > 0
      ? candlesOf('price', points)
      : lineOf('price', 'var(--series-price)', AXIS.price, prices, {
          ...(kind.isArea && { areaStyle: { color: 'var(--series-price)', opacity: 0.1, origin: 'start' } }),
        });
  // The index of a bar in the kind picks its figure from point.lots, so both must be in the same
  // order.
  const series = [
    ...kind.bars.map(({ key, color }, index) => ({
      type: 'bar',
      name: key,
      yAxisIndex: AXIS.bars,
      stack: 'lots',
      barWidth: '80%',
      barMaxWidth: 10,
      itemStyle: { color, opacity: 0.4 },
      data: points.map((point) => ({
        value: point.lots[index] ?? MISSING,
        ...(kind.barColorOf && { itemStyle: { color: kind.barColorOf(point) } }),
      })),
    })),
    price,
    ...(hideOpenInterest ? [] : [lineOf('openInterest', 'var(--series-interest)', AXIS.interest, interests)]),
    ...(hasVolatility ? [lineOf('iv', 'var(--series-volatility)', AXIS.volatility, volatilities)] : []),
  ];
  // Axes stay in place and keep their domains when a series is hidden, so toggling one doesn't
  // rescale the rest. Given plot margins replace left and right, but not top and bottom.
  return {
    animation: false,
    grid: { left: 56, right: hasVolatility ? 48 : 16, ...plotMargins, top: 8, bottom: 24 },
    tooltip: {
      trigger: 'axis',
      axisPointer: { type: 'line', lineStyle: { type: DASHES, opacity: 0.6 } },
      // With no item under the pointer the index becomes -1, the point is undefined and the tip is
      // empty.
      formatter: (items: readonly { dataIndex: number }[]) =>
        describeSeriesTip(points[items[0]?.dataIndex ?? -1], kind, { hideOpenInterest, priceDecimals }),
    },
    xAxis: describeTimeAxis(
      points.map(({ time }) => time),
      timeRange,
    ),
    yAxis: [
      {
        ...shownAxis(resolveUpperBandDomain(priceExtent), 'left', (value) =>
          formatNumber(value, priceDecimals ?? 4),
        ),
        // No two ticks read the same.
        minInterval: 10 ** -(priceDecimals ?? 4),
        splitLine: { lineStyle: { type: DASHES }, showMinLine: false, showMaxLine: false },
      },
      {
        ...shownAxis(resolveUpperBandDomain(extentOf(volatilities)), 'right', formatTimeSeriesVolatility),
        show: hasVolatility,
        splitLine: { show: false },
      },
      hiddenAxis(resolveLowerBandDomain(extentOf(interests))),
      hiddenAxis(resolveBarDomain(Math.max(0, ...lots))),
    ],
    series: series.filter(({ name }) => !hidden.has(name)),
  };
}
