import type { TimeValueMetric } from '@/http/time-value/time-value-api';
import { formatTime as formatClock } from '@/shared-core/clock';
import { isFiniteNumber } from '@/shared-core/format/numbers';

/** In the order in which exchanges are shown. */
export const EXCHANGES: Readonly<Record<string, string>> = {
  CFFEX: '中金所',
  SHFE: '上期所',
  INE: '能源中心',
  DCE: '大商所',
  CZCE: '郑商所',
  GFEX: '广期所',
};

export const EXCHANGE_ORDER = Object.keys(EXCHANGES);

export const ISSUE_NAMES: Readonly<Record<string, string>> = {
  invalid_bid_ask: '双边报价缺失，明细使用参考估值',
  stale_quote: '报价过期',
  wide_spread: '买卖价差过宽',
  unaligned_forward: '报价时间不匹配',
  forward_unavailable: '标的价格缺失',
  price_outside_model_bounds: '价格超出模型边界',
  time_value_below_spread: '时间价值较小，易受买卖价差影响',
  multiplier_unavailable: '合约乘数缺失',
  expiry_unavailable: '到期日缺失',
  iv_unidentifiable_at_intrinsic: '无法识别隐含波动率',
  iv_above_model_limit: '隐含波动率超限',
  quote_timestamp_unavailable: '报价时间缺失',
};

export const METRICS: readonly { key: TimeValueMetric; label: string }[] = [
  { key: 'decay_24h_pct', label: '24小时减少占比' },
  { key: 'decay_1h_pct', label: '1小时减少占比' },
  { key: 'time_value_cny', label: '持仓时间价值' },
];

type Figure = number | null | undefined;
type TimeText = string | null | undefined;

const NUMBER = new Intl.NumberFormat('zh-CN', { maximumFractionDigits: 2 });

export const formatCount = (value: Figure) => (isFiniteNumber(value) ? NUMBER.format(value) : '—');

const CENTS = new Intl.NumberFormat('zh-CN', { minimumFractionDigits: 2, maximumFractionDigits: 2 });

/** For figures below each other: whole, and all with the same decimals. */
export const formatInColumn = (value: number) => CENTS.format(value);

export function formatMoney(value: Figure): string {
  if (!isFiniteNumber(value)) return '—';
  const size = Math.abs(value);
  if (size >= 1e8) return `${(value / 1e8).toFixed(2)}亿`;
  if (size >= 1e4) return `${(value / 1e4).toFixed(2)}万`;
  return NUMBER.format(value);
}

/** The value is in percent already. */
export const formatPercent = (value: Figure) => (isFiniteNumber(value) ? `${value.toFixed(2)}%` : '—');

export const formatMetric = (metric: TimeValueMetric, value: Figure) =>
  metric === 'time_value_cny' ? formatMoney(value) : formatPercent(value);

/** A time counts only with its zone; any other text is no time. */
export const time = (text: TimeText): number =>
  text && /(?:Z|[+-]\d\d:\d\d)$/.test(text) ? Date.parse(text) : Number.NaN;

export function formatTime(text: TimeText): string {
  const moment = time(text);
  return Number.isNaN(moment) ? '暂无有效报价' : formatClock(moment, 'MM/DD HH:mm');
}

/** What an amount of one sold contract is for so many lots on either side. */
export function cashLabel(value: Figure, lots: number, side: 'sell' | 'buy'): string {
  if (value === null || value === undefined) return '参数待补';
  const cash = value * lots * (side === 'buy' ? -1 : 1);
  if (!Number.isFinite(cash)) return '请核对手数';
  const size = Math.abs(cash);
  const sign = cash > 0 ? '+' : cash < 0 ? '−' : '';
  if (size === 0) return '0';
  return sign + (size < 0.01 ? '<0.01' : formatInColumn(size));
}
