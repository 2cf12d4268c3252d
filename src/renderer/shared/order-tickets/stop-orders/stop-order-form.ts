import { type ClosableLots, countClosable } from '@/ctp-trading/orders/closable-lots';
import type { Instrument } from '@/ctp-trading/records/catalog';
import type { ConditionalOrder, PriceMode, TimeInForce } from '@/ctp-trading/records/conditional-order';
import type { ConditionalOrderInput } from '@/ctp-trading/requests/conditional-order';
import type { TradingState } from '@/ctp-trading/state/trading-state';
import type { Offset } from '@/ctp-trading/vocabulary/offsets';
import { hasSplitClose } from '@/ctp-trading/vocabulary/split-close';
import { indexInstruments } from '@/shared-core/instruments/catalogue-index';
import { isManualLadderOrderPrice } from '../../trading/instruments/ladder-prices';
import { resolveInstrumentPriceTick } from '../prices/instrument-price-tick';
import { HEDGE_FLAG_OPTIONS, labelOf, OFFSET_OPTIONS, type OpenCloseMode } from '../ticket/order-options';
import { resolveOrderVolumeLimit } from '../ticket/order-volume-limit';
import { formatLadderPrice } from '../ticket/ticket-prices';
import { toSubmittedOffset } from './stop-order-offset';
import { STOP_SIDE_LABELS, type StopOrderRequest } from './stop-order-request';

export interface StopOrderForm {
  readonly triggerPrice: number;
  readonly priceKind: 'limit' | 'follow';
  readonly limitPrice: number;
  readonly followMode: PriceMode;
  readonly volume: number;
  readonly offset: Offset | OpenCloseMode;
  readonly hedgeFlag: string;
  readonly timeInForce: TimeInForce;
}

/** The terms of a stop order as they stand now, for the form in which they are changed. */
export const termsOf = (order: ConditionalOrder) => {
  const { triggerPrice, limitPrice, priceMode, volume, offset, hedgeFlag, timeInForce } = order;
  const isKnown = HEDGE_FLAG_OPTIONS.some(({ value }) => value === hedgeFlag);
  return {
    ...{ triggerPrice, limitPrice, priceMode, volume, offset, timeInForce },
    hedgeFlag: isKnown ? hedgeFlag : 'SPECULATION',
    isPaused: !order.enabled,
  };
};

/** Opens the form in which a stop order is changed. */
export const changeOf = (
  order: ConditionalOrder,
  { instruments, products }: Pick<TradingState, 'instruments' | 'products'>,
): StopOrderRequest => ({
  ...termsOf(order),
  id: crypto.randomUUID(),
  conditionalId: order.conditionalId,
  instrumentId: order.instrumentId,
  exchangeId: order.exchangeId,
  side: order.side,
  productClass: indexInstruments(instruments).get(order.instrumentId)?.productClass ?? '',
  tick: resolveInstrumentPriceTick(order.instrumentId, instruments, products),
});

/** A new order follows the market: one that is limited to its own trigger may never be filled. */
export function createStopOrderForm(request: StopOrderRequest): StopOrderForm {
  const { triggerPrice, limitPrice, priceMode, volume, offset, hedgeFlag, timeInForce } = request;
  const isLimited = request.conditionalId !== undefined && priceMode === undefined;
  return {
    triggerPrice,
    volume,
    offset,
    hedgeFlag,
    priceKind: isLimited ? 'limit' : 'follow',
    limitPrice: limitPrice || triggerPrice,
    followMode: priceMode ?? 'opponent',
    timeInForce: request.lockTimeInForce ? 'GFD' : timeInForce,
  };
}

interface LimitedForm {
  readonly form: StopOrderForm;
  /** Why it has fewer lots than were asked for. */
  readonly warning?: string | undefined;
}

/** A stop that is too large for one order would be refused only when it is triggered, and protect nothing. */
export function limitVolume(
  form: StopOrderForm,
  { instrumentId, exchangeId }: StopOrderRequest,
  instruments: readonly Instrument[],
): LimitedForm {
  const { volume, hedgeFlag } = form;
  const limit = resolveOrderVolumeLimit({ instrumentId, exchangeId, hedgeFlag, volume }, { instruments });
  // Where nobody knows the limit, the exchange decides: no position goes without a stop for that.
  if (!limit.ok || !limit.exceeded) return { form };
  return { form: { ...form, volume: limit.clampedVolume }, warning: limit.message };
}

/** Stops are kept at prices above 0 only, also those of combinations. */
const isPriceAligned = (price: number, tick: number) => isManualLadderOrderPrice(price, tick, '');

/** Why the order cannot be sent; undefined when it can. */
export function findStopOrderRefusal(form: StopOrderForm, { tick }: StopOrderRequest): string | undefined {
  const { triggerPrice, priceKind, limitPrice, volume } = form;
  if (!(triggerPrice > 0)) return '触发价必须为正数';
  if (!isPriceAligned(triggerPrice, tick)) return '触发价不符合最小变动价位';
  if (!Number.isInteger(volume) || volume <= 0) return '条件单数量必须为正整数';
  if (priceKind === 'follow') return undefined;
  if (!(limitPrice > 0)) return '限价单价格必须为正数';
  return isPriceAligned(limitPrice, tick) ? undefined : '委托价格不符合最小变动价位';
}

export function toConditionalOrderInput(
  form: StopOrderForm,
  request: StopOrderRequest,
  lots: ClosableLots,
): ConditionalOrderInput {
  const { instrumentId, exchangeId, side, lockTimeInForce } = request;
  const { triggerPrice, priceKind, limitPrice, followMode, hedgeFlag, timeInForce } = form;
  return {
    instrumentId,
    exchangeId,
    side,
    triggerPrice,
    hedgeFlag,
    ...toSubmittedOffset(form.offset, form.volume, request, lots),
    ...(priceKind === 'limit' ? { limitPrice } : { priceMode: followMode }),
    timeInForce: lockTimeInForce ? 'GFD' : timeInForce,
  };
}

/** What the button sends: 跌破条件卖出 平今 2手 ≤ 3500 */
export function describeStopOrder(
  { side, offset, volume, triggerPrice }: ConditionalOrderInput,
  { tick }: StopOrderRequest,
): string {
  const sign = side === 'BUY_STP' ? '≥' : '≤';
  const price = formatLadderPrice(triggerPrice, tick);
  return `${STOP_SIDE_LABELS[side]} ${labelOf(OFFSET_OPTIONS, offset)} ${volume}手 ${sign} ${price}`;
}

/** Where today's lots have an offset of their own, they lose it over night, and the stop with them. */
export const describeNextDay = ({ offset, exchangeId }: ConditionalOrderInput): string | undefined =>
  offset === 'CLOSETODAY' && hasSplitClose(exchangeId)
    ? '今仓在下一交易日变为昨仓，届时需改为平昨'
    : undefined;

interface Protection {
  readonly text: string;
  /** Some of the lots that were asked for stay without protection. */
  readonly isShort: boolean;
}

/** A stop closes lots of one kind only: says how many it protects; of one that opens, that it leaves them alone. */
export function describeProtection(
  input: ConditionalOrderInput,
  lots: ClosableLots,
  asked = input.volume,
): Protection | undefined {
  const { offset, volume } = input;
  const closable = countClosable(input, lots);
  if (closable === undefined) {
    const held = lots.today + lots.earlier;
    const text = `触发后开新仓，不会平掉现有的 ${held} 手持仓`;
    return held > 0 ? { text, isShort: true } : undefined;
  }
  const kind = labelOf(OFFSET_OPTIONS, offset);
  if (volume > closable) {
    // The exchange takes all lots of an order or none.
    const text = `当前只有 ${closable} 手可${kind}：触发时若仍不足 ${volume} 手，整笔委托会被拒绝，持仓不受保护`;
    return { text, isShort: true };
  }
  const text = `触发后以“${kind}”委托，保护 ${volume} 手持仓`;
  if (volume >= asked) return { text, isShort: false };
  return { text: `${text}，其余 ${asked - volume} 手不受保护，需另设条件单`, isShort: true };
}
