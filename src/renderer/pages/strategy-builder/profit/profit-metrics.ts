import type { Currency } from '@/shared-core/format/currency';
import { formatNumber } from '@/shared-core/format/numbers';
import { getColorByNumberSign } from '@/shared-core/format/sign-colors';
import type { SimulatedPositionRow } from '@/strategy-core/simulation/position-rows';

export const MISSING = '—';

interface ProfitSummaryMetric {
  label: string;
  value: string;
  color?: string;
}

const signOf = (value: number) => (value > 0 ? '+' : value < 0 ? '-' : '');

/** +12.50 */
export const formatSignedNumber = (value: number): string =>
  signOf(value) + formatNumber(Math.abs(value), 2, 2);

/** +￥12.50 */
export const formatSignedAmount = (value: number, { sign }: Currency): string =>
  `${signOf(value)}${sign}${formatNumber(Math.abs(value), 2, 2)}`;

/** A fraction as +5.00%. */
export const formatRoi = (roi: number | null): string =>
  roi === null ? MISSING : `${formatSignedNumber(roi * 100)}%`;

/**
 * Both sides of the market cost money: a return is counted on the amount, whatever its sign. The profit is that of the
 * contracts with one; cost and return are those of all, or not known.
 */
export function computeProfitMetrics(rows: readonly Pick<SimulatedPositionRow, 'cost' | 'profit'>[]) {
  const profit = rows.reduce((sum, row) => sum + (row.profit ?? 0), 0);
  if (rows.some((row) => row.profit === null)) return { profit, cost: null, roi: null };
  const cost = Math.abs(rows.reduce((sum, row) => sum + row.cost, 0));
  return { profit, cost, roi: cost === 0 ? null : profit / cost };
}

/** The contracts that the service has no prices of. */
export const nameUnpriced = (rows: readonly SimulatedPositionRow[]): string =>
  rows
    .filter(({ profit }) => profit === null)
    .map(({ symbol }) => symbol)
    .join('、');

export function buildProfitSummaryMetrics(
  rows: readonly SimulatedPositionRow[],
  currency: Currency,
): ProfitSummaryMetric[] {
  // Without any price there is nothing to tell, not even that nothing was won.
  if (rows.every((row) => row.profit === null)) {
    return ['总盈亏', '收益率', '成本总额'].map((label) => ({ label, value: MISSING }));
  }
  const { profit, cost, roi } = computeProfitMetrics(rows);
  return [
    { label: '总盈亏', value: formatSignedAmount(profit, currency), color: getColorByNumberSign(profit) },
    {
      label: '收益率',
      value: formatRoi(roi),
      color: roi === null ? undefined : getColorByNumberSign(roi),
    },
    { label: '成本总额', value: cost === null ? MISSING : formatNumber(cost, 2) },
  ];
}
