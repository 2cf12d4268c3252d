import { formatNumber, toFiniteNumberOrNull } from '@/shared-core/format/numbers';
import type { ChartDescription } from './chart-description';
import { expiriesOf, knownFigure, type VolatilityData, type VolatilityExpiryData } from './expiry-data';
import { monthAxes } from './month-axes';
import { atmPointSeries, fillSeries, marketSeries } from './month-series';
import { SMILE_LOOKS, type SmileChartType } from './smile-looks';
import { createVolatilityChartOptions, type SmileColors } from './smile-options';
import { createVolatilityTooltipFormatter } from './smile-tips';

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
  enableTooltip?: boolean;
  highlightColor?: string;
}

function monthChart(
  expiry: string,
  data: VolatilityExpiryData,
  options: VolatilityChartsOptions,
): ChartDescription {
  const { chartType = 'full', enableTooltip = true, activeExpiration, highlightColor, ...colors } = options;
  const { futureColor = 'var(--zent-future)', ivColor = 'var(--zent-purple)' } = colors;
  const base = createVolatilityChartOptions({ chartType, colors, expiry });
  const extra = () => {
    if (chartType === 'full') return marketSeries(data);
    return activeExpiration === expiry ? atmPointSeries(data, highlightColor ?? ivColor) : [];
  };
  return {
    ...base,
    ...monthAxes(base, data, SMILE_LOOKS[chartType].mostStrikes),
    tooltip: {
      ...base.tooltip,
      show: enableTooltip,
      triggerOn: enableTooltip ? 'mousemove|click' : 'none',
      hideDelay: 100,
      formatter: createVolatilityTooltipFormatter(data),
    },
    series: [...fillSeries(base.series, data, futureColor), ...extra()],
  };
}

function forwardChange(data: VolatilityExpiryData): number | undefined {
  const [today, yesterday] = [knownFigure(data.forward_td), knownFigure(data.forward_yd)];
  return today && yesterday ? Number(formatNumber(((today - yesterday) / yesterday) * 100, 2)) : undefined;
}

/** One chart for every month that has strikes to show. */
export function createVolatilityCharts(
  volatilityData: VolatilityData,
  options: VolatilityChartsOptions = {},
): VolatilityChart[] {
  return expiriesOf(volatilityData).flatMap(([expiry, data]) => {
    if (!data.display_strike?.length) return [];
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
        options: monthChart(expiry, data, options),
      },
    ];
  });
}
