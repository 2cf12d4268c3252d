import type { FeedbackNotification } from '@/bridge';
import { formatOrderErrorDirection, formatOrderErrorOffset } from '@/ctp-trading/orders/order-error-text';
import { DEFAULT_HEDGE_FLAG } from '@/ctp-trading/records/position';
import {
  ORDER_SUBMISSION_UNKNOWN,
  type OrderSubmissionResult,
  type PlaceOrderInput,
} from '@/ctp-trading/requests/place-order';
import type { Order } from '@/local-market/gateway/exchange/order';
import { line } from '../books/book';

/** What a command's result says about an order. */
export type Answer = 'sent' | 'refused' | 'unknown';

export type OrderInput = PlaceOrderInput & { readonly clientOrderId: string };

/** By these, notices name an order. */
type Terms = Pick<PlaceOrderInput, 'instrumentId' | 'direction' | 'offset' | 'price' | 'volume'>;

/** An order that the trader wants. */
export interface OrderWish {
  readonly input: OrderInput;
  /** A replacement leaves out what the order before it has got. */
  readonly kind: 'order' | 'part of a batch' | 'parted by the gateway' | 'replacement';
  answer?: Answer;
  /** Why it was refused. */
  words?: string;
  /** What else is to hold once the order has been placed. */
  findMore?: (evidence: Evidence) => string | undefined;
}

export function readAnswer(result: unknown): [Answer, string] {
  if (!result) return ['refused', 'not sent'];
  const { success, accepted, errorCode, errorMessage } = result as OrderSubmissionResult;
  if (success && accepted !== false) return ['sent', ''];
  return [errorCode === ORDER_SUBMISSION_UNKNOWN ? 'unknown' : 'refused', errorMessage || errorCode];
}

/** What is known of the trader's orders once all is over. */
export interface Evidence {
  /** The broker's. */
  readonly orders: readonly Order[];
  readonly notices: readonly FeedbackNotification[];
  /** Orders that the terminal has placed by itself; they may be like a wish by chance. */
  readonly others: readonly Terms[];
}

/** What was wrong in what became of an order, or in what the trader was told of it, if anything was. */
export function findLie(wish: OrderWish, evidence: Evidence): string | undefined {
  const { orders, notices, others } = evidence;
  const { input, answer } = wish;
  const found = orders.filter((order) => order.clientOrderId === input.clientOrderId);
  const stands = found.some((order) => !wasRejected(order));
  // What the old order got meanwhile, its replacement does not ask for.
  const { offset: _, ...withoutOffset } = input;
  const terms = wish.kind === 'replacement' ? withoutOffset : input;
  const told = notices.filter((notice) => !isAboutCancel(notice) && namesOrder(notice, terms));
  const isCalledRefused =
    answer === 'refused' ||
    told.some(
      (notice) =>
        !notice.title.includes('未知') &&
        // A part of it may be refused while another one stands.
        (wish.kind !== 'parted by the gateway' || refusedLots(notice) === input.volume) &&
        !others.some((other) => namesOrder(notice, other)),
    );
  const story = JSON.stringify({ wish, found: found.map(({ statusMessage }) => statusMessage), told });
  if (answer === undefined) return `Never answered: ${story}`;
  if (found.length > 1) return `Carried out twice: ${story}`;
  if (stands && isCalledRefused) return `Called refused, but stands: ${story}`;
  if (!stands && answer === 'sent' && told.length === 0) return `Called sent, but refused: ${story}`;
  const wrong = found.map((order) => findWrongTerms(wish, order)).find(Boolean);
  return wrong ?? (stands ? wish.findMore?.(evidence) : undefined);
}

function findWrongTerms({ input, kind }: OrderWish, order: Order): string | undefined {
  const mayShrink = kind === 'parted by the gateway' || kind === 'replacement';
  const wanted = line(
    ...[input.instrumentId, input.direction === 'LONG' ? 'BUY' : 'SELL', input.price],
    ...[input.priceType ?? 'LIMIT', input.timeInForce ?? 'GFD', input.hedgeFlag || DEFAULT_HEDGE_FLAG],
    ...(mayShrink ? [order.volume <= input.volume] : [input.offset, input.volume]),
  );
  const placed = line(
    ...[order.contractId, order.side, order.price, order.priceType, order.timeInForce, order.hedgeFlag],
    ...(mayShrink ? [true] : [order.offset, order.volume]),
  );
  return wanted === placed ? undefined : `Wanted ${wanted}, but got ${placed}`;
}

/** Known by the exchange's number, or only by the client's. */
export type CancelledOrder = Terms & { readonly clientOrderId: string; readonly orderSysId?: string };

/** A cancel that was called sent ends its order, or the trader hears why not. That it was lost is no reason. */
export function findCancelLie(order: CancelledOrder, { orders, notices }: Evidence): string | undefined {
  const { orderSysId, clientOrderId } = order;
  const isWorking = orders.some(
    (known) =>
      known.status === 'WORKING' &&
      (orderSysId
        ? known.sysId === orderSysId && known.contractId === order.instrumentId
        : known.clientOrderId === clientOrderId),
  );
  const wasTold = notices.some(
    (notice) => isAboutCancel(notice) && !isAboutLoss(notice) && namesOrder(notice, order),
  );
  return isWorking && !wasTold ? `Called cancelled, but works: ${JSON.stringify(order)}` : undefined;
}

const wasRejected = ({ status, traded, statusMessage }: Order) =>
  status === 'CANCELED' && traded === 0 && statusMessage.includes('拒绝');

const isAboutCancel = ({ title }: FeedbackNotification) => title.startsWith('撤单');

const isAboutLoss = ({ title }: FeedbackNotification) => title.includes('未知');

const factsOf = ({ description }: FeedbackNotification) =>
  new Map(description.split('\n').map((text) => text.split('：', 2) as [string, string]));

const refusedLots = (notice: FeedbackNotification) => Number(factsOf(notice).get('委托数量'));

function namesOrder(notice: FeedbackNotification, order: Terms): boolean {
  const facts = factsOf(notice);
  // Codes that nobody can read stand as they came.
  const says = (name: string, text: string) => [text, '?'].includes(facts.get(name) ?? '');
  const volume = refusedLots(notice);
  // A cancel that is refused while its order is not known, as during a login, can say no more.
  if (facts.get('委托数量') === '-') return facts.get('合约') === order.instrumentId;
  return (
    notice.tone === 'error' &&
    says('合约', order.instrumentId) &&
    says('买卖', formatOrderErrorDirection(order.direction)) &&
    line(Number(facts.get('委托价格'))) === line(order.price) &&
    (order.offset
      ? says('开平', formatOrderErrorOffset(order.offset)) && volume === order.volume
      : volume <= order.volume)
  );
}
