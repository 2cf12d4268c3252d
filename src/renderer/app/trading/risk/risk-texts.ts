import type { RiskRequest } from '@/bridge';
import type { InfoRateIndicator } from '@/ctp-trading/records/info-rate';
import { formatNumber } from '@/shared-core/format/numbers';

export const RISK_INDICATOR_LABELS: Readonly<Record<InfoRateIndicator, string>> = {
  order_count: '委托笔数',
  cancel_count: '撤单笔数',
  info_count: '信息量',
  otr: 'OTR',
  cancel_order_ratio: '委托报撤比',
};

/** The orders and the words of the main process name a cancellation so. */
export const CANCELLATION = '撤单';

const BUYING: readonly unknown[] = ['0', 'BUY', 'LONG'];
const SELLING: readonly unknown[] = ['1', 'SELL', 'SHORT'];

export interface SummaryEntry {
  readonly label: string;
  readonly value: string;
}

export function riskSummary(
  { orderPayload }: Pick<RiskRequest, 'orderPayload'>,
  formatPrice: (price: number) => string,
): SummaryEntry[] {
  const { direction, volume, price } = orderPayload;
  return [
    { label: '方向', value: describeDirection(direction) },
    { label: '数量', value: textOf(volume) },
    { label: '价格', value: typeof price === 'number' ? formatPrice(price) : textOf(price) },
  ];
}

export function riskInstrumentId({ orderPayload }: Pick<RiskRequest, 'orderPayload'>): string {
  const id = orderPayload.instrument_id || orderPayload.instrumentId;
  return typeof id === 'string' ? id.trim() : '';
}

/** What went wrong with the rules, then which counts the order would carry over their thresholds. */
export function riskDetailLines({
  failures = [],
  items = [],
}: Pick<RiskRequest, 'failures' | 'items'>): string[] {
  const amount = (value: number) => formatNumber(value, 2, 2);
  return [
    ...failures.map(({ indicator, message }) => `${indicator}: ${message}`),
    ...items
      .filter((item) => item.triggered)
      .map(({ indicator, current_value, predicted_value, op, threshold }) => {
        const label = RISK_INDICATOR_LABELS[indicator] ?? indicator;
        return `${label}：当前 ${amount(current_value)}，预计 ${amount(predicted_value)}，阈值 ${op} ${amount(threshold)}`;
      }),
  ];
}

function describeDirection(direction: unknown): string {
  if (BUYING.includes(direction)) return '买入';
  return SELLING.includes(direction) ? '卖出' : textOf(direction);
}

const textOf = (value: unknown) =>
  value === undefined || value === null || value === '' ? '-' : String(value);
