import { gatewayOrderErrorMessage } from '@/ctp-trading/orders/gateway-order-errors';

/** What the user is told of a failed submission: its own words, else those for its code, else the fallback. */
export function describeOrderError(error: unknown, fallback: string): string {
  const { code, message } = (error ?? {}) as { code?: unknown; message?: unknown };
  const text = typeof message === 'string' ? message.trim() : '';
  if (text && text !== code) return text;
  return gatewayOrderErrorMessage(typeof code === 'string' ? code : '') ?? (text || fallback);
}
