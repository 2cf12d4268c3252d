import type { PriceMode } from '@/ctp-trading/records/conditional-order';
import type { CancelOrderInput } from '@/ctp-trading/requests/change-order';
import type { PlaceOrderInput } from '@/ctp-trading/requests/place-order';
import { generateSubmissionClientOrderId } from '@/ctp-trading/vocabulary/client-order-id';
import type { OrderSide } from '@/strategy-core/legs/leg-types';
import {
  AMEND_TICKET_CAPABILITIES,
  type OrderTicketDraft,
  positiveInteger,
  priceColumnOf,
  SINGLE_TICKET_CAPABILITIES,
  type SubmissionContext,
  type TicketSource,
} from './ticket-draft';

export interface SingleTicketRequest {
  accountName: string;
  input: PlaceOrderInput;
  instrumentName: string;
  id?: string;
  analyticsSource?: TicketSource;
  productClass?: string;
  priceStep?: number;
  priceMode?: PriceMode;
  quantityPolicy?: OrderTicketDraft['quantityPolicy'];
  side?: OrderSide;
  title?: string;
}

export function createSingleOrderTicketDraft({
  accountName,
  input,
  instrumentName,
  id = crypto.randomUUID(),
  analyticsSource,
  productClass,
  priceStep = 1,
  priceMode,
  quantityPolicy = 'editable',
  side = input.direction === 'LONG' ? 'buy' : 'sell',
  title = '下单确认',
}: SingleTicketRequest): OrderTicketDraft {
  const label = instrumentName || input.instrumentId;
  return {
    id,
    mode: 'single',
    title,
    ...(analyticsSource && { analyticsSource }),
    accountName,
    instrumentName: label,
    quantity: positiveInteger(input.volume),
    quantityPolicy,
    offset: input.offset,
    openCloseMode: input.openCloseMode,
    hedgeFlag: input.hedgeFlag,
    timeInForce: input.timeInForce,
    priceType: input.priceType,
    priceMode,
    submissionContext: contextOf(input),
    legs: [
      {
        id: 'single',
        kind: 'single',
        side,
        instrumentId: input.instrumentId,
        exchangeId: input.exchangeId,
        label,
        price: input.price,
        priceStep,
        ratioQuantity: 1,
        ...(productClass && { productClass }),
        priceColumnKey: priceColumnOf(side),
      },
    ],
    capabilities: SINGLE_TICKET_CAPABILITIES,
  };
}

/** Only what is there: the order runtime tells a missing field from an empty one. */
function contextOf(input: PlaceOrderInput): SubmissionContext {
  const { operation, protectedPositionSide, lockPlanId } = input;
  const { longPositionRevision, shortPositionRevision, loginGeneration } = input;
  const context: SubmissionContext = {
    operation,
    protectedPositionSide,
    lockPlanId,
    longPositionRevision,
    shortPositionRevision,
    loginGeneration,
  };
  return Object.fromEntries(Object.entries(context).filter(([, value]) => value !== undefined));
}

export interface AmendTicketRequest
  extends Pick<SingleTicketRequest, 'accountName' | 'instrumentName' | 'productClass' | 'priceStep'> {
  /** The working order. */
  input: PlaceOrderInput;
  remainingVolume: number;
  tradedVolume: number;
  replaceCancelInput: CancelOrderInput;
}

/** A single ticket whose order replaces a working one. */
export function createAmendOrderTicketDraft({
  remainingVolume,
  tradedVolume,
  input,
  replaceCancelInput,
  ...request
}: AmendTicketRequest): OrderTicketDraft {
  const volume = positiveInteger(remainingVolume);
  const draft = createSingleOrderTicketDraft({
    ...request,
    input: { ...input, priceType: 'LIMIT', timeInForce: 'GFD', volume },
    title: '改单确认',
    analyticsSource: 'orders',
  });
  return {
    ...draft,
    capabilities: AMEND_TICKET_CAPABILITIES,
    replaceCancelInput,
    replacedTradedVolume: tradedVolume,
    replaceIntent: {
      repriceIntentId: generateSubmissionClientOrderId(),
      replacementClientOrderId: generateSubmissionClientOrderId(),
    },
  };
}

/** Why an amendment may not be sent; undefined when it may, and for all other tickets. */
export function getAmendSubmitDisabledReason(
  ticket: OrderTicketDraft,
  initialPrice: number,
  remainingVolume?: number,
): string | undefined {
  if (!ticket.replaceCancelInput) return undefined;
  if (remainingVolume !== undefined && !(Number.isFinite(remainingVolume) && remainingVolume > 0)) {
    return '原委托已无剩余数量';
  }
  const isSameVolume = ticket.quantity === (remainingVolume ?? ticket.quantity);
  return isSameVolume && ticket.legs[0]?.price === initialPrice ? '请修改价格或数量' : undefined;
}
