import { formatNumber, isFiniteNumber } from '@/shared-core/format/numbers';
import type { ChartSeries } from '../smile/chart-description';
import type { VolatilityChart } from '../smile/smile-charts';
import { TODAY_VOLATILITY } from '../smile/smile-looks';
import {
  getStrikeOpenInterestSeriesBaseName,
  readStrikePoint,
  type StrikeOpenInterestName,
  type StrikePoint,
} from '../smile/strike-open-interest';

const OPTION_LINK_COLOR = 'var(--series-price)';
const DIMMED_BAR_OPACITY = 0.22;
const HIGHLIGHT_SERIES_NAME = 'option_on_vol_chart_highlight';

interface Contract {
  readonly right: string;
  /** As it is written. */
  readonly strike: string;
}

const isCall = (right: string) => right.toUpperCase() === 'C';

const matchingOiSeriesNames = (right: string): readonly StrikeOpenInterestName[] =>
  isCall(right) ? ['strike_oid_c', 'strike_poi_c'] : ['strike_oid_p', 'strike_poi_p'];

const strikesMatch = (a: number, b: number) => formatNumber(a, 4) === formatNumber(b, 4);

/** Marks one contract on its month's smile: its volatility, and its bars among the others. */
export function highlightOptionOnVolChart(chart: VolatilityChart, contract: Contract): VolatilityChart {
  const strike = Number(contract.strike);
  if (!isFiniteNumber(strike) || contract.strike.trim() === '') return chart;
  const { series } = chart.options;
  const today = series.find(({ name }) => name === TODAY_VOLATILITY)?.data ?? [];
  const point = today.map(readStrikePoint).find((known) => known && strikesMatch(known[0], strike));
  const names = matchingOiSeriesNames(contract.right);
  const others = series
    .filter(({ name }) => name !== HIGHLIGHT_SERIES_NAME)
    .map((one) => highlightOiBarSeries(one, strike, names));
  const marked = point ? [...others, buildContractHighlightSeries(point, contract)] : others;
  return { ...chart, options: { ...chart.options, series: marked } };
}

function highlightOiBarSeries(
  series: ChartSeries,
  target: number,
  matchingNames: readonly StrikeOpenInterestName[],
): ChartSeries {
  const name = getStrikeOpenInterestSeriesBaseName(series.name);
  if (!name || series.type !== 'bar') return series;
  const { color } = series.itemStyle as { color: string };
  const chosen = { color, opacity: 1, borderWidth: 1.5, borderColor: OPTION_LINK_COLOR };
  const dimmed = { color, opacity: DIMMED_BAR_OPACITY };
  const data = series.data.map((raw) => {
    const value = readStrikePoint(raw);
    if (!value) return raw;
    const isChosen = matchingNames.includes(name) && strikesMatch(value[0], target);
    return { value, itemStyle: isChosen ? chosen : dimmed };
  });
  return { ...series, data };
}

const buildContractHighlightSeries = (point: StrikePoint, { right, strike }: Contract): ChartSeries => ({
  name: HIGHLIGHT_SERIES_NAME,
  type: 'scatter',
  data: [{ value: point }],
  symbol: 'circle',
  symbolSize: 14,
  itemStyle: { color: OPTION_LINK_COLOR, shadowBlur: 12, shadowColor: OPTION_LINK_COLOR },
  label: {
    show: true,
    position: 'top',
    distance: 10,
    formatter: `${isCall(right) ? '购' : '沽'} ${strike}`,
    color: OPTION_LINK_COLOR,
    fontSize: 11,
    fontWeight: 600,
    textBorderColor: 'var(--background)',
    textBorderWidth: 2,
  },
  emphasis: { disabled: true },
  tooltip: { show: false },
  animation: false,
  z: 12,
});
