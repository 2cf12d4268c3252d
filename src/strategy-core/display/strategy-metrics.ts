/*
 * Turns a strategy's statistics into the texts of its metric tiles. getStrategyMetrics takes
 * profit, loss and chance from the compact summary and adds net premium, breakevens and greeks.
 * The net premium's text carries its own label, which getMetricDisplay later splits off at the
 * blank, so those two functions must agree on that form. Figures that are NaN become a
 * placeholder.
 */
import { type Currency, YUAN } from '@/shared-core/format/currency';
import type { PriceFormat } from '../format/price-format';
import type { StrategyStats } from '../strategy/strategy-stats';
import { formatMagnitude } from './formatters';
import { GREEK_DISPLAY_ORDER, type GreekKey } from './greek-tables';

export const NORMAL_METRIC_KEYS = [
  'netCreditDebit',
  'maxProfit',
  'breakeven',
  'maxLoss',
  'chanceOfProfit',
] as const;
export type NormalMetricKey = (typeof NORMAL_METRIC_KEYS)[number];

/** Texts in the order in which they are shown. */
export type StrategyMetrics = Record<NormalMetricKey | GreekKey, string>;

export const METRIC_LABELS: Record<NormalMetricKey, string> = {
  netCreditDebit: '净权利金',
  maxProfit: '最大盈利',
  breakeven: '到期平衡',
  maxLoss: '最大亏损',
  chanceOfProfit: '盈利概率',
};

/** Names of the help texts. */
export const NORMAL_METRIC_TOOLTIP_KEYS: Record<NormalMetricKey, string> = {
  netCreditDebit: 'strategy_netCreditDebit',
  maxProfit: 'strategy_maxProfit',
  breakeven: 'strategy_breakeven',
  maxLoss: 'strategy_maxLoss',
  chanceOfProfit: 'strategy_chanceOfProfit',
};

/** For a figure that nobody can tell, as without the costs of a leg. */
const NO_VALUE = '--';

const COLORS: Partial<Record<string, string>> = {
  maxProfit: 'var(--zent-red)',
  maxLoss: 'var(--zent-green)',
};

/** Profit in the colour of a rise, loss in that of a fall. */
export function getNormalMetricColor(key: string): string | undefined {
  // Keys without an entry, such as the greeks, give undefined.
  return COLORS[key];
}

/**
 * Fixed decimals keep trailing zeros, so 2.9 with three gives "2.900". Without them the value is
 * rounded to at most two and zeros drop: 1234.5 stays "1234.5".
 */
export function formatCostNumber(value: number, decimals?: number): string {
  if (decimals !== undefined) return value.toFixed(decimals);
  return String(Math.round(value * 100) / 100);
}

export function formatMaxProfit(value: number, currency = YUAN): string {
  return formatAmount(value, currency);
}

/** What the strategy costs or brings in: a label, a blank and the amount. */
export function formatNetCreditDebit(value: number, currency = YUAN): string {
  // The label tells the direction, so the amount goes without a sign: -1234.5 gives "净收入 ￥1234.5".
  // Zero counts as a cost, and NaN fails both comparisons and gets the neutral label.
  return `${value < 0 ? '净收入' : value >= 0 ? '净支出' : '净权利金'} ${formatAmount(Math.abs(value), currency)}`;
}

/**
 * Only the plus is added here; a minus comes with the formatted number.
 */
export function formatGreek(value: number): string {
  if (Number.isNaN(value)) return NO_VALUE;
  return value === 0 ? '0' : `${value > 0 ? '+' : ''}${formatMagnitude(value)}`;
}

function formatAmount(value: number, { sign }: Currency): string {
  // Only positive infinity has a text of its own; negative infinity and NaN both fall to the
  // placeholder below.
  if (value === Number.POSITIVE_INFINITY) return '无限大';
  if (!Number.isFinite(value)) return NO_VALUE;
  return `${value < 0 ? '-' : ''}${sign}${formatCostNumber(Math.abs(value))}`;
}

type SummaryStats = Pick<StrategyStats, 'maxLoss' | 'maxProfit' | 'chance'>;

export function getCompactStrategySummaryMetrics(
  stats: SummaryStats,
  currency = YUAN,
): Pick<StrategyMetrics, 'maxLoss' | 'maxProfit' | 'chanceOfProfit'> {
  // The chance is a fraction: 0.456 becomes "46%".
  return {
    maxLoss: formatAmount(stats.maxLoss, currency),
    maxProfit: formatMaxProfit(stats.maxProfit, currency),
    chanceOfProfit: Number.isNaN(stats.chance) ? NO_VALUE : `${Math.round(stats.chance * 100)}%`,
  };
}

export function getStrategyMetrics(
  stats: SummaryStats & Pick<StrategyStats, 'netCreditDebit' | 'breakevens' | 'netGreeks'>,
  underlyingPriceFormat?: Pick<PriceFormat, 'decimals'> | null,
  currency = YUAN,
): StrategyMetrics {
  // Two decimals when no format is given. Negative counts are raised to 0 because toFixed throws
  // on them.
  const decimals = Math.max(underlyingPriceFormat?.decimals ?? 2, 0);
  const { maxProfit, maxLoss, chanceOfProfit } = getCompactStrategySummaryMetrics(stats, currency);
  // map makes a new array, so sorting leaves the statistics untouched. The comparator is needed
  // because the default sort compares numbers as text.
  const prices = stats.breakevens.map(({ at }) => at).sort((a, b) => a - b);
  const greeks = Object.fromEntries(
    GREEK_DISPLAY_ORDER.map((key) => [key, formatGreek(stats.netGreeks[key])]),
  ) as Record<GreekKey, string>;
  // A NaN maximum loss means the costs are unknown, so breakevens are withheld even if present. A
  // known loss with no breakevens joins to an empty text and shows "无".
  return {
    netCreditDebit: formatNetCreditDebit(stats.netCreditDebit, currency),
    maxProfit,
    breakeven: Number.isNaN(stats.maxLoss)
      ? NO_VALUE
      : prices.map((price) => formatCostNumber(price, decimals)).join(', ') || '无',
    maxLoss,
    chanceOfProfit,
    ...greeks,
  };
}

/** Label and value of a tile; the net premium's text carries its own label. */
export function getMetricDisplay(key: string, value: string): { label: string; displayValue: string } {
  const [label = '', ...rest] = value.split(/\s+/);
  // "净收入 ￥12" splits into label and amount. A net premium text without a blank uses the table's
  // label instead, and a key missing from the table serves as its own label.
  if (key === 'netCreditDebit' && rest.length > 0) return { label, displayValue: rest.join(' ') };
  return { label: METRIC_LABELS[key as NormalMetricKey] ?? key, displayValue: value };
}
