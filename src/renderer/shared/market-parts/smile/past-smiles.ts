import type { PastSurfaceReply } from '@/http/volatility/volatility-contract';
import { formatNumber, isFiniteNumber } from '@/shared-core/format/numbers';
import { isValidVol } from '@/shared-core/quotes/volatility';
import { BASE_COLORS } from '@/ui/colors';
import type { ChartDescription, ChartSeries } from './chart-description';
import type { SmilePoint, VolatilityData } from './expiry-data';
import type { VolatilityChart } from './smile-charts';

/** Smiles of past days to lay over today's. */
export interface VolatilityHistoryOverlay {
  readonly data?: Readonly<Record<string, PastSurfaceReply | undefined>>;
  /** Which of the days are switched on. */
  readonly overlay?: Readonly<Record<string, boolean>>;
  readonly colors?: readonly string[];
  /** YYYY-MM-DD, in the order of the list on the screen. */
  readonly dates?: readonly string[];
}

interface PastSmile {
  readonly name: string;
  readonly color: string;
  readonly z: number;
  readonly points: readonly SmilePoint[];
}

const formatDate = (date: string) => {
  const [, month = '', day = ''] = date.split('-');
  return month.padStart(2, '0') + day.padStart(2, '0');
};

/** So many names stand in one line above a small card; with more, the plot makes room for a second one. */
const NAMES_IN_LINE = 5;
const LEGEND_LINE = 18;

const isPoint = (point: unknown): point is SmilePoint => Array.isArray(point) && point.length >= 2;

function withSmiles(options: ChartDescription, smiles: readonly PastSmile[]): ChartDescription {
  const lines = smiles.map(
    ({ name, color, z, points }): ChartSeries => ({
      name,
      type: 'line',
      z,
      showSymbol: false,
      lineStyle: { width: 2, color },
      itemStyle: { color },
      data: points,
    }),
  );
  const entries = smiles.map(({ name, color }) => ({ name, textStyle: { color }, itemStyle: { color } }));
  const { legend, grid } = options;
  const data = [...legend.data, ...entries];
  const isLegendOver = legend.top === 0 && data.length > NAMES_IN_LINE;
  return {
    ...options,
    series: [...options.series, ...lines],
    grid: isLegendOver ? { ...grid, top: Number(grid.top) + LEGEND_LINE } : grid,
    legend: {
      ...legend,
      data,
      selected: { ...legend.selected, ...Object.fromEntries(smiles.map(({ name }) => [name, true])) },
    },
  };
}

/** Room for the past smiles inside the strikes on the screen. */
function withRange(options: ChartDescription, smiles: readonly PastSmile[], strikes: readonly number[]) {
  const [lowest = -Infinity, highest = Infinity] = strikes;
  const [axis, ...others] = options.yAxis;
  if (!axis || !isFiniteNumber(axis.min) || !isFiniteNumber(axis.max)) return options;
  const inside = smiles.flatMap(({ points }) =>
    points.filter(([strike, value]) => strike >= lowest && strike <= highest && isFiniteNumber(value)),
  );
  const values = inside.map(([, value]) => value);
  const bound = (value: number) => Number(formatNumber(value, 1));
  const [min, max] = [bound(Math.min(axis.min, ...values)), bound(Math.max(axis.max, ...values))];
  return { ...options, yAxis: [{ ...axis, min, max }, ...others] };
}

/** The charts with the smiles of the days that are switched on. */
export function applyPastSmileDataToCharts(
  volatilityData: VolatilityData,
  charts: readonly VolatilityChart[],
  { data = {}, overlay = {}, colors = [], dates = [] }: VolatilityHistoryOverlay,
): VolatilityChart[] {
  if (!dates.some((date) => overlay[date])) return [...charts];
  return charts.map((chart) => {
    const smiles = dates.flatMap((date, index): PastSmile[] => {
      const received = overlay[date] ? data[date]?.[chart.currentExpiry]?.theo_vol : undefined;
      // Exactly 100 means that there was none: drawn, it would press all the others flat.
      const points = (received ?? []).filter((point) => isPoint(point) && isValidVol(point[1]));
      if (points.length === 0) return [];
      const color = colors.length > 0 ? colors[index % colors.length]! : BASE_COLORS.purple;
      return [{ name: formatDate(date), color, z: 10 - index, points }];
    });
    const strikes = volatilityData[chart.currentExpiry]?.display_strike;
    const options = withSmiles(chart.options, smiles);
    return { ...chart, options: strikes ? withRange(options, smiles, strikes) : options };
  });
}
