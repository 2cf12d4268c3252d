/*
 * Turns the parsed data of the months into finished smile charts, together with the figures for
 * the head of each card. The empty description from createVolatilityChartOptions is filled series
 * by series, matched by name, and its axes are then narrowed to the strikes and volatilities on
 * show. Months without display_strike are dropped before that, because the range and axis steps
 * read its bounds without checking. Figures that are unknown or 0 lead to a missing line, point or
 * head entry rather than to one drawn at 0.
 */
import { formatNumber, toFiniteNumberOrNull } from '@/shared-core/format/numbers';
import { isValidVol } from '@/shared-core/quotes/volatility';
import { type ChartDescription, type ChartSeries, createHighlightPointSeries } from './chart-description';
import {
  expiriesOf,
  knownFigure,
  type SmilePoint,
  type VolatilityData,
  type VolatilityExpiryData,
} from './expiry-data';
import {
  createVolatilityChartOptions,
  forwardLines,
  type SmileChartType,
  type SmileColors,
  TODAY_VOLATILITY,
  YESTERDAY_VOLATILITY,
} from './smile-options';
import { ATM_POINT, createVolatilityTooltipFormatter } from './smile-tips';
import { strikeLabels } from './strike-labels';
import { buildStrikeOpenInterestBars, getStrikeOpenInterestSeriesBaseName } from './strike-open-interest';

/** The smile of one month, and what the head of its card says. */
export interface VolatilityChart {
  readonly currentExpiry: string;
  /** The synthetic forward. */
  readonly underlying?: string;
  /** Its change since yesterday, in percent; none without yesterday's. */
  readonly underlyingRatio?: number;
  readonly atmvol_tday?: string;
  readonly atmvol_yday?: string;
  /** The fit follows the market. */
  readonly isReadyFit: boolean;
  /** Not a number when unknown. */
  readonly daysToExpiry: number;
  readonly options: ChartDescription;
}

interface VolatilityChartsOptions extends SmileColors {
  chartType?: SmileChartType;
  /** The month whose smile marks its point at the money. */
  activeExpiration?: string;
  /**
   * On unless set to false; when off, the tip is hidden and no pointer event triggers it.
   */
  enableTooltip?: boolean;
  /**
   * Falls back to ivColor, and then to the purple style variable.
   */
  highlightColor?: string;
}

/**
 * Field, letter and colour of the four quotes: C for calls and P for puts, green for the bid and
 * red for the ask.
 */
const MARKET_SERIES = [
  ['mktvol_tday_call_bid', 'C', 'green'],
  ['mktvol_tday_call_ask', 'C', 'red'],
  ['mktvol_tday_put_bid', 'P', 'green'],
  ['mktvol_tday_put_ask', 'P', 'red'],
] as const;
/**
 * The fields that stretch the volatility axis. The market's quotes count in the simple chart too,
 * although only the full one draws them.
 */
const VOLATILITY_RANGE_METRICS = [
  ...MARKET_SERIES.map(([field]) => field),
  'theovol_tday',
  'theovol_yday',
] as const;

/**
 * A missing field reads as an empty list, so callers need not check for it.
 */
const validPoints = (points: readonly SmilePoint[] = []) =>
  points.filter(([, volatility]) => isValidVol(volatility));

function calculateVolatilityRange(data: VolatilityExpiryData): [min: number, max: number] {
  // The first two entries serve as the lower and the upper bound; the cast relies on
  // createVolatilityCharts having turned away empty lists.
  const [lowest, highest] = data.display_strike as readonly [number, number];
  // Points outside the shown strikes are left out, or a far wing beyond the plot would flatten the
  // visible part of the smile.
  const shown = VOLATILITY_RANGE_METRICS.flatMap((field) =>
    validPoints(data[field])
      .filter(([strike]) => strike >= lowest && strike <= highest)
      .map(([, volatility]) => Number(volatility)),
  );
  // Math.min and Math.max of nothing are infinite, which no axis could use.
  if (shown.length === 0) return [0, 0];
  const rounded = (value: number) => Number(formatNumber(value, 1));
  // One point of room on either side, kept to one decimal: volatilities from 12 to 18 give an axis
  // from 11 to 19.
  return [rounded(Math.min(...shown) - 1), rounded(Math.max(...shown) + 1)];
}

const placedForwards = (data: VolatilityExpiryData, color: string) =>
  forwardLines(color).flatMap((line, index) => {
    // Relies on the order of forwardLines, today's first and yesterday's second. A forward that is
    // missing or 0 gets no line, instead of one at strike 0.
    const place = knownFigure(index === 0 ? data.forward_td : data.forward_yd);
    return place === null ? [] : [{ ...line, xAxis: place, value: place }];
  });

/** The market's own volatilities as letters. */
const marketSeries = (data: VolatilityExpiryData): ChartSeries[] =>
  MARKET_SERIES.flatMap(([field, letter, color]) => {
    const points = data[field];
    if (!points) return [];
    // The marker itself is transparent, so that the letter placed inside it is all that is seen.
    const label = {
      show: true,
      position: 'inside',
      formatter: letter,
      fontSize: 10,
      color: `var(--zent-${color})`,
    };
    return [
      {
        name: `${field}@${data.expiry}`,
        type: 'scatter',
        symbolSize: 10,
        itemStyle: { color: 'transparent' },
        cursor: 'default',
        label,
        data: points,
      },
    ];
  });

/**
 * The point needs both its coordinates, today's forward and today's volatility at the money;
 * without either there is no series at all.
 */
function highlight(data: VolatilityExpiryData, color: string): ChartSeries[] {
  const [forward, volatility] = [knownFigure(data.forward_td), knownFigure(data.atmvol_tday)];
  return forward && volatility ? [createHighlightPointSeries(ATM_POINT, [[forward, volatility]], color)] : [];
}

function strikeAxis(
  axis: ChartDescription['xAxis'],
  data: VolatilityExpiryData,
  chartType: SmileChartType,
): ChartDescription['xAxis'] {
  const [min, max] = data.display_strike as readonly [number, number];
  // Labels are picked from strikes that have a valid volatility today and lie between the bounds,
  // so they stand under points of today's line.
  const strikes = validPoints(data.theovol_tday).map(([strike]) => strike);
  const shown = strikes.filter((strike) => strike >= min && strike <= max);
  return {
    ...axis,
    min,
    max,
    axisLabel: { ...(axis.axisLabel as object), ...strikeLabels(shown, chartType === 'simple' ? 6 : 12) },
  };
}

function fillOptions(
  expiry: string,
  data: VolatilityExpiryData,
  options: VolatilityChartsOptions,
): ChartDescription {
  // What remains after taking out the other options is just the colours, which are passed on as
  // they are.
  const { chartType = 'full', enableTooltip = true, activeExpiration, highlightColor, ...colors } = options;
  const base = createVolatilityChartOptions({ chartType, colors, expiry });
  const bars = buildStrikeOpenInterestBars(data);
  const [min, max] = calculateVolatilityRange(data);
  // The series come with their looks but no data, and their names decide what they get. A series
  // that matches none of the cases passes through unchanged.
  const filled = base.series.map((series): ChartSeries => {
    if (series.name === TODAY_VOLATILITY) {
      // The lines are built anew with their places, and replace the ones in the base description
      // that have none.
      const lines = placedForwards(data, colors.futureColor ?? 'var(--zent-future)');
      const markLine = { ...(series.markLine as object), data: lines };
      return { ...series, data: validPoints(data.theovol_tday), markLine };
    }
    if (series.name === YESTERDAY_VOLATILITY) return { ...series, data: validPoints(data.theovol_yday) };
    const interest = getStrikeOpenInterestSeriesBaseName(series.name);
    return interest ? { ...series, data: bars[interest] } : series;
  });
  // The String call also lets a month match that arrives as a number at run time.
  const isActive = activeExpiration !== undefined && String(activeExpiration) === expiry;
  const highlightInk = highlightColor ?? colors.ivColor ?? 'var(--zent-purple)';
  // The full chart shows the market's letters and never the highlighted point; the simple chart
  // shows that point only for the active month.
  const extra = chartType === 'full' ? marketSeries(data) : isActive ? highlight(data, highlightInk) : [];
  // The calculated range goes to the first y axis alone; the second one measures open interest and
  // keeps its own.
  return {
    ...base,
    tooltip: {
      ...base.tooltip,
      show: enableTooltip,
      triggerOn: enableTooltip ? 'mousemove|click' : 'none',
      hideDelay: 100,
      formatter: createVolatilityTooltipFormatter(data),
    },
    xAxis: strikeAxis(base.xAxis, data, chartType),
    yAxis: base.yAxis.map((axis, index) => (index === 0 ? { ...axis, min, max } : axis)),
    series: [...filled, ...extra],
  };
}

function forwardChange(data: VolatilityExpiryData): number | undefined {
  const [today, yesterday] = [knownFigure(data.forward_td), knownFigure(data.forward_yd)];
  // With 102 today and 100 yesterday this gives 2. The check also keeps a forward of 0 from
  // becoming the divisor.
  return today && yesterday ? Number(formatNumber(((today - yesterday) / yesterday) * 100, 2)) : undefined;
}

/** One chart for every month that has strikes to show. */
export function createVolatilityCharts(
  volatilityData: VolatilityData,
  options: VolatilityChartsOptions = {},
): VolatilityChart[] {
  return expiriesOf(volatilityData).flatMap(([expiry, data]) => {
    if (!data.display_strike?.length) return [];
    // Keeps the text as it came, but turns a figure that is 0 or no number into undefined, so that
    // the head can tell it is unknown.
    const known = (value: string | undefined) => (knownFigure(value) === null ? undefined : value);
    return [
      {
        currentExpiry: expiry,
        underlying: known(data.forward_td),
        underlyingRatio: forwardChange(data),
        atmvol_tday: known(data.atmvol_tday),
        atmvol_yday: known(data.atmvol_yday),
        isReadyFit: data.is_ready_fit === '1',
        daysToExpiry: toFiniteNumberOrNull(data.days_to_expiry) ?? Number.NaN,
        options: fillOptions(expiry, data, options),
      },
    ];
  });
}
