import { isDisplayablePrice, isTradableSpreadQuotePrice } from '@/shared-core/format/prices';
import { indexInstruments } from '@/shared-core/instruments/catalogue-index';
import { type Instrument, PRODUCT_CLASS } from '../records/catalog';
import type { PlaceOrderInput } from '../requests/place-order';
import type { TradingState } from '../state/trading-state';
import { type CtpError, ctpError } from '../vocabulary/errors';
import { isLimitOrder } from './volume-limit';

export type PlaceOrderValidation<Input extends PlaceOrderInput = PlaceOrderInput> =
  { readonly ok: true; readonly input: Input } | { readonly ok: false; readonly error: CtpError };

export type SessionState = Pick<TradingState, 'wsStatus' | 'isLoggedIn'>;
export type OrderCheckState = SessionState & Pick<TradingState, 'instruments'>;

export function validatePlaceOrder<Input extends PlaceOrderInput>(
  state: OrderCheckState,
  input: Input,
): PlaceOrderValidation<Input> {
  const error = findSessionError(state) ?? findOrderError(state, input);
  return error ? { ok: false, error } : { ok: true, input };
}

/** Why nothing can be traded at all at the moment. */
export function findSessionError({ wsStatus, isLoggedIn }: SessionState): CtpError | undefined {
  if (wsStatus !== 'connected') return ctpError('not-connected', 'CTP 交易连接不可用', { retryable: true });
  if (!isLoggedIn) return ctpError('login-required', '请先登录交易账户', { retryable: true });
  return undefined;
}

export const describeUnknownContract = (instrumentId: string): string => `合约不存在：${instrumentId}`;

function findOrderError(state: OrderCheckState, input: PlaceOrderInput): CtpError | undefined {
  const instrument = indexInstruments(state.instruments).get(input.instrumentId);
  if (!instrument) return ctpError('contract-not-found', describeUnknownContract(input.instrumentId));
  if (!input.exchangeId || input.exchangeId !== instrument.exchangeId) {
    return ctpError('invalid-exchange', '交易所信息无效');
  }
  if (input.clientOrderId !== undefined && !input.clientOrderId.trim()) {
    return ctpError('order-rejected', '客户端订单编号不能为空');
  }
  if (!Number.isInteger(input.volume) || input.volume <= 0) {
    return ctpError('invalid-quantity', '数量必须为正整数');
  }

  const isLimit = isLimitOrder(input.priceType);
  if (isLimit && !isLimitPrice(input.price, instrument)) return ctpError('invalid-price', '限价必须大于 0');

  if (input.openCloseMode) {
    if (!isLimit || (input.timeInForce ?? 'GFD') !== 'GFD') {
      return ctpError('order-rejected', '自动开平仅支持当日有效限价单');
    }
    if (!input.parentIntentId?.trim()) return ctpError('order-rejected', '自动开平缺少 parentIntentId');
  }
  return undefined;
}

/** A spread may trade at 0 or below, everything else costs something. */
export function isLimitPrice(
  price: number,
  instrument: Pick<Instrument, 'productClass'> | undefined,
): boolean {
  const isSpread = instrument?.productClass === PRODUCT_CLASS.combination;
  return isSpread ? isTradableSpreadQuotePrice(price) : isDisplayablePrice(price);
}
