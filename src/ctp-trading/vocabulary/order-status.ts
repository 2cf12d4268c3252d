export type OrderStatus =
  | 'SUBMITTED'
  | 'PART_FILLED'
  | 'FILLED'
  | 'CANCELED'
  | 'UNKNOWN'
  /** It went out, and the broker has never had it. */
  | 'NOT_ARRIVED';

const ORDER_STATUS_FORMS: ReadonlyMap<string, OrderStatus> = new Map([
  ['SUBMITTED', 'SUBMITTED'],
  ['NOTTRADED', 'SUBMITTED'],
  ['3', 'SUBMITTED'],
  ['4', 'SUBMITTED'],
  ['PART_FILLED', 'PART_FILLED'],
  ['PARTTRADED', 'PART_FILLED'],
  ['1', 'PART_FILLED'],
  ['2', 'PART_FILLED'],
  ['FILLED', 'FILLED'],
  ['ALLTRADED', 'FILLED'],
  ['0', 'FILLED'],
  ['CANCELED', 'CANCELED'],
  ['CANCELLED', 'CANCELED'],
  ['5', 'CANCELED'],
]);

export function normalizeOrderStatus(raw: unknown): OrderStatus {
  return ORDER_STATUS_FORMS.get(String(raw).toUpperCase()) ?? 'UNKNOWN';
}

/** An order that can still trade or be cancelled. */
export function isWorkingOrderStatus(status: OrderStatus): boolean {
  return status === 'SUBMITTED' || status === 'PART_FILLED';
}

/** Words by which a counter's status message tells a refusal from a plain cancellation. */
export const ORDER_REJECTION_WORDS = [
  '拒绝',
  '错误',
  '失败',
  '跌停',
  '涨停',
  '超出',
  '超过',
  '不足',
] as const;

export function isOrderRejectedStatusMessage(message: string): boolean {
  return ORDER_REJECTION_WORDS.some((word) => message.includes(word));
}
