import type { TimeInForce } from '@/ctp-trading/records/conditional-order';
import { DEFAULT_HEDGE_FLAG } from '@/ctp-trading/records/position';
import type { Offset } from '@/ctp-trading/vocabulary/offsets';
import type { GatewayData } from '@/gateway-protocol/message';
import { readText } from '@/gateway-protocol/read-values';
import type { OrderRequest } from '../desk/order-desk';
import type { Refusal } from '../desk/refusal';
import type { OrderSide } from '../exchange/book-fill';
import { PRICE_TYPES } from '../exchange/order';

const SIDES: readonly OrderSide[] = ['BUY', 'SELL'];
export const OFFSETS: readonly Offset[] = ['OPEN', 'CLOSE', 'CLOSETODAY', 'CLOSEYESTERDAY'];
export const TIMES_IN_FORCE: readonly TimeInForce[] = ['GFD', 'FAK', 'FOK'];
const HEDGE_FLAGS: readonly string[] = ['SPECULATION', 'HEDGE', 'ARBITRAGE'];

const invalid = (message: string): Refusal => ({ code: 'INVALID_PARAMS', message });

export const isVolume = (value: unknown): value is number => Number.isInteger(value) && Number(value) > 0;

/** The order that a request describes. Nothing is guessed: a word that nobody knows refuses the order. */
export function readOrder(data: GatewayData): OrderRequest | Refusal {
  const clientOrderId = readText(data.client_order_id);
  const side = SIDES.find((known) => known === data.direction);
  const offset = OFFSETS.find((known) => known === data.offset);
  const priceType = PRICE_TYPES.find((known) => known === (data.price_type ?? 'LIMIT'));
  const timeInForce = TIMES_IN_FORCE.find((known) => known === (data.time_in_force ?? 'GFD'));
  const hedgeFlag = readText(data.hedge_flag) || DEFAULT_HEDGE_FLAG;
  const { price = 0, volume } = data;
  if (!clientOrderId) return { code: 'INVALID_CLIENT_ORDER_ID', message: '缺少订单标识' };
  if (!side) return invalid('买卖方向无效');
  if (!offset) return invalid('开平标志无效');
  if (!priceType || !timeInForce) return invalid('价格类型或有效期无效');
  if (!HEDGE_FLAGS.includes(hedgeFlag)) return invalid('投机套保标志无效');
  if (typeof price !== 'number' || !Number.isFinite(price)) return invalid('价格无效');
  if (!isVolume(volume)) return { code: 'INVALID_VOLUME', message: '数量必须为正整数' };
  const contractId = readText(data.instrument_id);
  return { clientOrderId, contractId, side, offset, hedgeFlag, priceType, price, volume, timeInForce };
}
