import { type Currency, YUAN } from '@/shared-core/format/currency';
import { formatPriceWithFallback } from '@/shared-core/format/prices';
import { StrategyChartLines } from '@/strategy-core/display/strategy-chart-lines';
import type { OptionSeries } from '@/strategy-core/instruments/option-series';
import type { OutputType } from '@/strategy-core/strategy/output-type';
import type { Strategy } from '@/strategy-core/strategy/strategy';
import { StrategyStats } from '@/strategy-core/strategy/strategy-stats';
import { buildChartCurves, type ChartCurves } from './chart-curves';
import { buildChartFrame, type ChartBox, type ChartFrame } from './chart-frame';
import { type ChartHeader, type LegendItem, layOutHeader } from './chart-header';
import { buildChartLabels, type ChartLabel, type ChartMark } from './chart-labels';
import { formatChartValue, getValueAxisNames } from './chart-values';
import type { PriceOutlook } from './distribution';
import { getLineLabel } from './line-label';
import { type ChartTarget, getPriceRange, getTargetPrices, resolveChartPrice } from './price-range';

/** What the chart shows of a strategy. */
export interface StrategyChartView {
  strategy: Strategy;
  /** Days that the earliest month has left at the moment shown; 0 is its expiry. */
  dte: number;
  outputType: OutputType;
  /** That of the strategy's product. */
  currency?: Currency;
  /** Half the width, as a share of the price. */
  range: number;
  /** How many lines, between the moment shown and expiry; two by default. */
  count?: number;
  target?: ChartTarget;
  showDistribution?: boolean;
  /** The strategy that was shown before. */
  previous?: Strategy;
  showPrevious?: boolean;
  /** Names the axes and the lines. */
  showLegend?: boolean;
  /** Without axes, legend, break-evens and cursor. */
  small?: boolean;
  /** The middle of the chart, in place of the underlying's last price. */
  domainUnderlyingPrice?: number | null;
  /** Marked as the present price, in place of the middle. */
  overlayUnderlyingPrice?: number | null;
}

export interface StrategyChartModel {
  frame: ChartFrame;
  curves: ChartCurves;
  header?: ChartHeader;
  marks: ChartMark[];
  labels: ChartLabel[];
  formatPrice(price: number): string;
  formatValue(value: number): string;
  /** What the first line is worth at a price. */
  getValue(price: number): number;
  lastPrice: number;
  /** Whether any line has values. */
  isKnown: boolean;
}

/** Steps of the search for break-evens: a chart needs them less exactly than a figure. */
const BREAKEVEN_STEPS = 100;

export function buildStrategyChart(view: StrategyChartView, box: ChartBox): StrategyChartModel {
  const { strategy, dte, outputType, currency = YUAN, small = false, showDistribution = false } = view;
  const { underlying, earliestSeries: series } = strategy;
  if (!underlying || !series) throw new Error('策略数据不完整');
  const lastPrice = underlying.quote.last;
  const price = resolveChartPrice(view.domainUnderlyingPrice, lastPrice);
  const targets = getTargetPrices(view.target);
  const lineDtes = StrategyChartLines.getLineDtes(strategy, view.count ?? 2, dte);
  const previous = view.showPrevious ? view.previous : undefined;
  const formatPrice = (value: number) => formatPriceWithFallback(underlying.profile.priceFormat, value);

  // Without a leg's cost there is no profit, without its volatility no value before its expiry.
  const known = lineDtes.map((lineDte) =>
    Number.isFinite(strategy.getTheoreticalAs(price, lineDte, outputType)),
  );
  const legend: LegendItem[] = lineDtes.map((lineDte, index) => ({
    key: String(lineDte),
    kind: 'line',
    label: `${getLineLabel(series, lineDte)}${known[index] ? '' : ' --'}`,
    ...StrategyChartLines.getStyle(index, lineDtes.length),
  }));
  if (showDistribution) legend.push({ key: 'distribution', kind: 'probability', label: '概率' });
  if (previous) legend.push({ key: 'previous', kind: 'previous', label: '上一策略' });
  if (targets.length > 0) legend.push({ key: 'target', kind: 'target', label: '目标价' });
  const header =
    view.showLegend && !small
      ? layOutHeader(getValueAxisNames(currency)[outputType], legend, box)
      : undefined;

  const frame = buildChartFrame(
    {
      strategy,
      lineDtes,
      outputType,
      priceRange: getPriceRange(price, view.range, targets),
      small,
      header: header?.height ?? 0,
      formatPrice,
    },
    box,
  );
  const breakevens = small ? [] : findBreakevens(strategy, dte);
  const curves = buildChartCurves(
    {
      strategy,
      lineDtes,
      outputType,
      breakevens,
      previous: previous && { strategy: previous, dte: getDteOf(previous, series, dte) },
      ...(showDistribution && getOutlook(strategy, series, lastPrice, dte)),
    },
    frame,
  );
  const currentPrice = resolveChartPrice(view.overlayUnderlyingPrice, price);
  return {
    frame,
    curves,
    header,
    ...buildChartLabels({ frame, currentPrice, targets, breakevens, formatPrice }, box),
    formatPrice,
    formatValue: (value) => formatChartValue(outputType, value, series.priceFormat, currency),
    getValue: (at) => strategy.getTheoreticalAs(at, dte, outputType),
    lastPrice,
    isKnown: known.includes(true),
  };
}

function findBreakevens(strategy: Strategy, dte: number): number[] {
  const characteristics = () =>
    StrategyStats.getProfitLossFunctionCharacteristics(strategy, dte, BREAKEVEN_STEPS);
  return StrategyStats.getBreakevens(strategy, dte, characteristics)
    .map(({ at }) => at)
    .filter(Number.isFinite);
}

/** The days that another strategy has left at the same moment. */
function getDteOf(strategy: Strategy, series: OptionSeries, dte: number): number {
  return Math.max(0, dte + (strategy.earliestSeries?.dte ?? series.dte) - series.dte);
}

function getOutlook(
  strategy: Strategy,
  series: OptionSeries,
  price: number,
  dte: number,
): { outlook: PriceOutlook; impliedMove: number } {
  const days = series.dteFromUpdate - dte;
  const multiplier = strategy.getIvMultiplier(series);
  return {
    outlook: { price, days, volatility: series.getATMImpliedVol() * multiplier },
    impliedMove: series.getImpliedMove(Math.max(0, days)) * multiplier,
  };
}
