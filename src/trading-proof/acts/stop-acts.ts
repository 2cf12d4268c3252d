/*
 * Random acts of a trader on stop orders at a desk window: setting, changing, switching,
 * cancelling and deleting them. New terms are drawn by stopOrder from an ordinary opening order,
 * sent with window.invoke, and the outcome goes through tellFate, so that a refused or unknown one
 * rejects the promise. Acts that settle what an order shall say, or that it shall be gone, give
 * trader.want a key and terms along with that promise; the others only hand the promise to
 * trader.follow.
 */
import { type ConditionalOrder, stopSideOf } from '@/ctp-trading/records/conditional-order';
import type { ConditionalOrderInput } from '@/ctp-trading/requests/conditional-order';
import { line } from '../books/book';
import type { DeskWindow } from '../desk-window';
import type { Acts, Trader } from '../trader';
import { openingOrder } from './order-acts';
import { tellFate } from './tell-fate';

/**
 * Setting stands here twice, so an even draw over the entries comes to it twice as often as to
 * changing or ending.
 */
export const STOP_ACTS: Acts = [
  ['set stop order', setStopOrder],
  ['set stop order', setStopOrder],
  ['change stop order', changeStopOrder],
  ['end stop order', endStopOrder],
  [
    'cancel all stop orders',
    (trader, window) =>
      trader.follow(window.invoke({ type: 'cancel-all-conditional-orders' }).then(tellFate)),
  ],
];

/**
 * Undefined when openingOrder has nothing to offer; each caller then leaves without a request.
 */
function stopOrder(
  trader: Trader,
  window: DeskWindow,
): Omit<ConditionalOrderInput, 'clientConditionalId'> | undefined {
  const order = openingOrder(trader, window);
  if (!order) return undefined;
  const { instrumentId, exchangeId, direction, volume, price } = order;
  // Either a price mode or a limit price is sent, never both: if undefined is drawn, the limit is
  // the trigger price itself.
  const priceMode = trader.pick(['opponent', 'queue', 'last', 'mid', undefined] as const);
  return {
    // More than any other order: what is said of the real one names none of those.
    instrumentId,
    exchangeId,
    triggerPrice: price,
    volume: volume + 6,
    ...(priceMode ? { priceMode } : { limitPrice: price }),
    side: stopSideOf(direction),
    offset: trader.chance(0.7) ? 'OPEN' : 'CLOSE',
    hedgeFlag: trader.pick(['SPECULATION', 'HEDGE'] as const)!,
    timeInForce: trader.pick(['GFD', 'FAK', 'FOK'] as const)!,
  };
}

/**
 * Without a price mode the limit price takes its place, so the line has nine facts either way.
 */
export const termsOf = (order: Omit<ConditionalOrderInput, 'clientConditionalId'>) =>
  line(
    ...[
      order.instrumentId,
      order.exchangeId,
      order.side,
      order.triggerPrice,
      order.priceMode ?? order.limitPrice,
    ],
    ...[order.volume, order.offset, order.hedgeFlag, order.timeInForce],
  );

/**
 * An empty client id also falls through to conditionalId, because of || instead of ??.
 */
const keyOf = ({ clientConditionalId, conditionalId }: ConditionalOrder) =>
  `stop order ${clientConditionalId || conditionalId}`;

function setStopOrder(trader: Trader, window: DeskWindow): void {
  const order = stopOrder(trader, window);
  if (!order) return;
  const clientConditionalId = `stop-${trader.records.length}`;
  const input = { ...order, clientConditionalId };
  const result = window.invoke({ type: 'create-conditional-order', input }).then(tellFate);
  // The key has the form that keyOf gives, so a later change or deletion of this order speaks of
  // the same one.
  trader.want({ key: `stop order ${clientConditionalId}`, terms: termsOf(order) }, result);
}

function changeStopOrder(trader: Trader, window: DeskWindow): void {
  const known = trader.pick(window.state.conditionalOrders);
  const order = stopOrder(trader, window);
  if (!known || !order) return;
  const { conditionalId } = known;
  // Only conditionalId says which order is meant. The key below comes from the known record, not
  // from the new terms.
  const input = { ...order, conditionalId };
  const result = window.invoke({ type: 'update-conditional-order', input }).then(tellFate);
  trader.want({ key: keyOf(known), terms: termsOf(order) }, result);
}

function endStopOrder(trader: Trader, window: DeskWindow): void {
  const order = trader.pick(window.state.conditionalOrders);
  if (!order) return;
  const { conditionalId, enabled } = order;
  const input = { conditionalId };
  // Deleting has a chance of 0.3; the other 0.7 is halved, which leaves 0.35 for cancelling and
  // 0.35 for switching.
  if (trader.chance(0.3)) {
    const result = window.invoke({ type: 'delete-conditional-order', input }).then(tellFate);
    // Undefined terms mean that nothing of the order shall be left.
    trader.want({ key: keyOf(order), terms: undefined }, result);
  } else if (trader.chance(0.5)) {
    trader.follow(window.invoke({ type: 'cancel-conditional-order', input }).then(tellFate));
  } else {
    const change = { ...input, enabled: !enabled };
    const switched = window.invoke({ type: 'set-conditional-order-enabled', input: change });
    trader.follow(switched.then(tellFate));
  }
}
