/** CTP requests and callbacks by which orders and exercise orders fail, with what the user calls it. */
export const ORDER_ERROR_LABELS = {
  OrderInsert: '下单失败',
  ErrRtnOrderInsert: '下单失败',
  OrderAction: '撤单失败',
  ErrRtnOrderAction: '撤单失败',
  ExecOrderInsert: '行权申报失败',
  ErrRtnExecOrderInsert: '行权申报失败',
  ExecOrderAction: '行权撤单失败',
  ErrRtnExecOrderAction: '行权撤单失败',
} as const;

export type OrderErrorContext = keyof typeof ORDER_ERROR_LABELS;

export const ORDER_ERROR_CONTEXTS = Object.keys(ORDER_ERROR_LABELS) as readonly OrderErrorContext[];

export function isOrderErrorContext(context: string): context is OrderErrorContext {
  return Object.hasOwn(ORDER_ERROR_LABELS, context);
}

/** Contexts in which an order never came to stand at the counter. */
export function isOrderInsertContext(context: string): boolean {
  return context === 'OrderInsert' || context === 'ErrRtnOrderInsert';
}

/** Contexts in which a cancel has failed: its order may still work. */
export function isOrderCancelContext(context: string): boolean {
  return context === 'OrderAction' || context === 'ErrRtnOrderAction';
}

export function isExecOrderInsertError(context: string): boolean {
  return context === 'ExecOrderInsert' || context === 'ErrRtnExecOrderInsert';
}

// "报单失败" is the counter's own word for the first label.
const LABEL_PREFIX = new RegExp(
  `^(?:${['报单失败', ...new Set(Object.values(ORDER_ERROR_LABELS))].join('|')})[:：]\\s*`,
);

/** What the counter said, without the label put before it. */
export function orderErrorStatusMessage(message: string): string {
  return message.replace(LABEL_PREFIX, '') || '未知错误';
}
