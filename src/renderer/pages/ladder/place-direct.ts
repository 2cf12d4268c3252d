import type { PlaceOrderInput } from '@/ctp-trading/requests/place-order';
import { showOrderNotice } from '../../shared/order-tickets/sending/order-notice';
import { describeOutcome, sendOrder } from '../../shared/order-tickets/sending/order-outcome';
import { tellOfOrders } from '../../shared/order-tickets/sending/tell-of-orders';
import type { CtpOrderEntry } from '../../shared/trading/provider/order-entry';

const describe = ({ instrumentId, direction, volume, price }: PlaceOrderInput) =>
  `${instrumentId} ${direction === 'LONG' ? '买入' : '卖出'} ${volume}手 @ ${price}`;

/** Sends an order that nobody confirms, and tells how it goes. Yields whether its fate is known. */
export async function placeDirect(input: PlaceOrderInput, submit: CtpOrderEntry['submit']): Promise<boolean> {
  // On its way before anything is drawn.
  const sending = sendOrder(submit, input);
  const noticeId = `direct-order:${crypto.randomUUID()}`;
  const description = describe(input);
  showOrderNotice({ tone: 'loading', title: '委托提交中', description }, noticeId);
  const outcome = await sending;
  const notice = describeOutcome(outcome, { title: '委托已提交', description, isNews: true });
  // Of two clicks over a slow link one may fail: it must be plain which.
  const named =
    outcome.status === 'sent'
      ? notice
      : { ...notice, description: [description, notice.description].filter(Boolean).join('\n') };
  tellOfOrders(() => named, outcome.legs, noticeId);
  return outcome.status !== 'unknown';
}
