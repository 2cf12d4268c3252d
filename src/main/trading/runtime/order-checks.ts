/*
 * Builds the runtime checks for trading commands: placing, cancelling, repricing, replacing and
 * reversing orders, conditional and exercise orders, and margin previews. TypeScript's request
 * types are gone at run time, so these schemas are what can test the values themselves. Small
 * checks for direction, offset and the like are shared, and larger ones nest: cancelOrder within
 * reprice, replacement within replace, reversalPlan within reversal. The constants are evaluated
 * once, as the module loads, so a check must stand above those that use it. They keep no state
 * between commands.
 */
import { z } from 'zod';
import type { ConditionalOrderSide, PriceMode, TimeInForce } from '@/ctp-trading/records/conditional-order';
import type {
  CancelOrderInput,
  ReplaceCloseOrdersInput,
  RepriceOrderInput,
} from '@/ctp-trading/requests/change-order';
import type { ConditionalOrderInput } from '@/ctp-trading/requests/conditional-order';
import type { CancelExecOrderInput, PlaceExecOrderInput } from '@/ctp-trading/requests/exec-order';
import type { MarginPreviewLeg } from '@/ctp-trading/requests/margin-preview';
import type { PlaceOrderInput } from '@/ctp-trading/requests/place-order';
import type { ReversePositionPlan, StartReversePositionInput } from '@/ctp-trading/requests/reverse-position';
import type { Direction } from '@/ctp-trading/vocabulary/directions';
import type { Offset } from '@/ctp-trading/vocabulary/offsets';
import {
  anyNumber,
  count,
  type FieldChecks,
  flag,
  name,
  number,
  record,
  text,
  volume,
  word,
} from './command-fields';

const direction = word<Direction>({ LONG: true, SHORT: true });
const offset = word<Offset>({ OPEN: true, CLOSE: true, CLOSETODAY: true, CLOSEYESTERDAY: true });
/**
 * Already optional here, so the schemas below use it bare; adding it to a new schema does not make
 * the field required.
 */
const priceType = word({ LIMIT: true, MARKET: true, BEST: true }).optional();
/**
 * Left required, because a conditional order must name it; the order schemas that can do without
 * it add optional() themselves.
 */
const timeInForce = word<TimeInForce>({ GFD: true, FAK: true, FOK: true });
/**
 * Stands in for an explicit offset in placeOrder, which needs at least one of the two.
 */
const autoMode = word({ AUTO_TODAY_FIRST: true, AUTO_YESTERDAY_FIRST: true });
/** Positions can have flags that are only the broker's; whoever closes them sends these back. */
const hedgeFlag = z.string().regex(/^\w*$/).optional();

/**
 * The refinement at the end looks across fields: an order needs an offset or an openCloseMode, and
 * may carry both. One with only AUTO_TODAY_FIRST passes it; one with neither is refused, with the
 * issue reported on offset.
 */
export const placeOrder = record<PlaceOrderInput>({
  clientOrderId: name.optional(),
  batchId: name.optional(),
  instrumentId: name,
  exchangeId: text,
  direction,
  offset: offset.optional(),
  priceType,
  // That of a spread may be 0 or below.
  price: number,
  volume,
  timeInForce: timeInForce.optional(),
  hedgeFlag,
  submissionSource: word({ MANUAL: true, REVERSE: true, REPRICE: true }).optional(),
  submissionOwnerId: text.optional(),
  rendererPrecheck: word({ PASSED: true, NOT_PROVIDED: true }).optional(),
  openCloseMode: autoMode.optional(),
  parentIntentId: text.optional(),
  operation: word({ LOCK: true }).optional(),
  protectedPositionSide: direction.optional(),
  lockPlanId: text.optional(),
  longPositionRevision: number.optional(),
  shortPositionRevision: number.optional(),
  loginGeneration: number.optional(),
}).refine((order) => order.offset !== undefined || order.openCloseMode !== undefined, { path: ['offset'] });

/**
 * Only orderSysId is required; the other identifiers may accompany it but cannot replace it.
 */
export const cancelOrder = record<CancelOrderInput>({
  orderSysId: text,
  orderId: text.optional(),
  clientOrderId: text.optional(),
  instrumentId: text.optional(),
  exchangeId: text.optional(),
  orderRef: text.optional(),
});

/**
 * The order to be cancelled is checked by the same rules as a plain cancel, so cancelInput must
 * carry its orderSysId here too. A new price is required, a new volume is not.
 */
export const reprice = record<RepriceOrderInput>({
  cancelInput: cancelOrder,
  newPrice: anyNumber,
  newVolume: anyNumber.optional(),
  replacementVolume: anyNumber.optional(),
  tradedVolume: number.optional(),
  allowSamePrice: flag.optional(),
  isClosedMarketTold: flag.optional(),
  repriceIntentId: text.optional(),
  replacementClientOrderId: text.optional(),
});

/**
 * Unlike placeOrder, this has no openCloseMode, so the offset must be given outright.
 */
const replacement = record<ReplaceCloseOrdersInput['newOrder']>({
  instrumentId: name,
  exchangeId: text,
  direction,
  offset,
  priceType,
  price: anyNumber,
  volume: anyNumber,
  timeInForce: timeInForce.optional(),
  hedgeFlag,
});

/**
 * Any number of orders may give way to one new order; an empty list of ids passes this check as
 * well.
 */
export const replace = record<ReplaceCloseOrdersInput>({
  cancelOrderIds: z.array(name),
  newOrder: replacement,
  replaceIntentId: text.optional(),
  replacementClientOrderId: text.optional(),
});

/**
 * A plain map of checks by field, not a finished schema like its neighbours: it cannot parse
 * anything until its user builds an object check from it.
 */
export const conditionalOrder: FieldChecks<ConditionalOrderInput> = {
  clientConditionalId: text.optional(),
  instrumentId: text,
  exchangeId: text,
  side: word<ConditionalOrderSide>({ BUY_STP: true, SELL_STP: true }),
  triggerPrice: anyNumber,
  priceMode: word<PriceMode>({ opponent: true, queue: true, last: true, mid: true }).optional(),
  limitPrice: anyNumber.optional(),
  volume: anyNumber,
  offset,
  hedgeFlag,
  timeInForce,
};

/**
 * Offset and posiDirection are both required, and posiDirection takes the same two words as an
 * order's direction.
 */
export const execOrder = record<PlaceExecOrderInput>({
  clientExecOrderId: text.optional(),
  instrumentId: name,
  exchangeId: text,
  volume: anyNumber,
  offset,
  hedgeFlag,
  actionType: word({ EXEC: true, ABANDON: true }),
  posiDirection: direction,
  reservePositionFlag: word({ RESERVE: true, UNRESERVE: true }),
  closeFlag: word({ AUTO_CLOSE: true, NOT_TO_CLOSE: true }),
});

/**
 * Each of frontId and sessionId is optional by itself; no rule here asks for them as a pair.
 */
export const cancelExecOrder = record<CancelExecOrderInput>({
  execOrderSysId: text,
  execOrderRef: text.optional(),
  clientExecOrderId: text.optional(),
  frontId: number.optional(),
  sessionId: number.optional(),
  instrumentId: text.optional(),
  exchangeId: text.optional(),
});

/**
 * Shared by the closing and the opening side of a plan. An empty list passes, so code that reads
 * the legs must not count on a first one.
 */
const reversalLegs = z.array(record({ direction, offset, volume }));

/**
 * Fields are checked one by one. Whether the legs add up to the volume, or the two directions
 * differ, is not decided here. The hedge flag is required, unlike the shared optional one.
 */
const reversalPlan = record<ReversePositionPlan>({
  instrumentId: name,
  exchangeId: text,
  hedgeFlag: text,
  sourceDirection: direction,
  reverseDirection: direction,
  volume,
  initialLongPosition: count,
  initialShortPosition: count,
  expectedPostCloseLongPosition: count,
  expectedPostCloseShortPosition: count,
  closeLegs: reversalLegs,
  openLegs: reversalLegs,
});

/**
 * Instrument, exchange, hedge flag and source direction appear here and again in expectedPlan;
 * this check does not compare the two sets.
 */
export const reversal = record<StartReversePositionInput>({
  instrumentId: name,
  exchangeId: text,
  hedgeFlag: text,
  sourceDirection: direction,
  priceMode: text,
  expectedPlan: reversalPlan,
});

export const marginLeg = record<MarginPreviewLeg>({
  legId: text,
  input: record<MarginPreviewLeg['input']>({
    // One without a contract is left out; the others are estimated all the same.
    instrumentId: text,
    exchangeId: text,
    direction,
    offset: offset.optional(),
    hedgeFlag,
    price: number,
    // Asked while the user is still typing.
    volume: number,
  }),
  underlyingPrice: anyNumber.optional(),
  priceSource: text.optional(),
  priceDebug: text.optional(),
});
