/*
 * Makes plain orders: opening, closing, locking, leaving the offset to the gateway, sending a
 * batch and reversing a position. The functions named after an order build an input from
 * `trader.order` and add flags, and the entries of the list pass it to `trader.place`. A batch is
 * submitted as a whole and followed order by order, while a reversal sends a plan for the window
 * to carry out. `openingOrder` also feeds the batch and the automatic order.
 */
import { buildReversePositionPlan } from '@/ctp-trading/orders/reverse-position-plan';
import { resolveCtpOrderVolumeLimit } from '@/ctp-trading/orders/volume-limit';
import { ORDER_SUBMISSION_UNKNOWN } from '@/ctp-trading/requests/place-order';
import type { Offset } from '@/ctp-trading/vocabulary/offsets';
import type { DeskWindow } from '../desk-window';
import type { Acts, Trader } from '../trader';
import type { Answer, OrderInput } from '../wishes/order-wish';

/**
 * Opening and closing stand three times each, which gives them more weight in a draw over the
 * entries.
 */
export const ORDER_ACTS: Acts = [
  ['open', (trader, window) => trader.place(window, openingOrder(trader, window))],
  ['open', (trader, window) => trader.place(window, openingOrder(trader, window))],
  ['open', (trader, window) => trader.place(window, openingOrder(trader, window))],
  ['close', (trader, window) => trader.place(window, closingOrder(trader, window))],
  ['close', (trader, window) => trader.place(window, closingOrder(trader, window))],
  ['close', (trader, window) => trader.place(window, closingOrder(trader, window))],
  ['lock', (trader, window) => trader.place(window, lockingOrder(trader, window))],
  [
    'open or close',
    (trader, window) => trader.place(window, automaticOrder(trader, window), 'parted by the gateway'),
  ],
  ['batch', submitBatch],
  ['reverse', reverse],
];

/** In any kind of contract, now and then with flags of its own. */
export function openingOrder(trader: Trader, window: DeskWindow): OrderInput | undefined {
  const instrumentId = trader.pick(trader.broker.contractIds)!;
  const direction = trader.chance(0.5) ? 'LONG' : 'SHORT';
  const order = trader.order(window, { instrumentId, direction, offset: 'OPEN', volume: trader.lots(4) });
  // An empty set of flags leaves the values of `trader.order` alone; later ones overwrite them.
  return order && { ...order, ...pickFlags(trader), ...pickHedgeFlag(trader) };
}

function pickFlags(trader: Trader): Partial<OrderInput> {
  // Six times in ten no flags are set. Of the rest a fifth are not limit orders, so 0.4 × 0.2
  // makes about 8 in 100.
  if (trader.chance(0.6)) return {};
  const priceType = trader.chance(0.2) ? trader.pick(['MARKET', 'BEST'] as const) : 'LIMIT';
  return { priceType, timeInForce: trader.pick(['GFD', 'FAK', 'FOK'] as const) };
}

const pickHedgeFlag = (trader: Trader) =>
  trader.chance(0.7) ? {} : { hedgeFlag: trader.pick(['SPECULATION', 'HEDGE', 'ARBITRAGE'] as const) };

/** Now and then for more than there is. */
function closingOrder(trader: Trader, window: DeskWindow): OrderInput | undefined {
  const position = trader.pickPosition(window);
  if (!position) return undefined;
  const { instrumentId, exchangeId, posDirection, hedgeFlag, todayPosition, ydPosition } = position;
  const direction = posDirection === 'LONG' ? 'SHORT' : 'LONG';
  // Matters for SHFE alone, where today's lots and older ones are closed with separate offsets.
  // With 3 lots of today and none older it is CLOSETODAY for 3; with none of today it is
  // CLOSEYESTERDAY; with both, chance decides.
  const isToday = todayPosition > 0 && (ydPosition === 0 || trader.chance(0.5));
  const [offset, held]: [Offset, number] =
    exchangeId !== 'SHFE'
      ? ['CLOSE', position.position]
      : isToday
        ? ['CLOSETODAY', todayPosition]
        : ['CLOSEYESTERDAY', ydPosition];
  // One time in ten an order asks for one lot too many, such as 4 where 3 are held, which ought to
  // be refused.
  const volume = trader.chance(0.1) ? held + 1 : trader.lots(held);
  const order = trader.order(window, { instrumentId, direction, offset, volume });
  // The position's hedge flag is put last, so that a closing order aims at the holding it was made
  // for.
  return order && { ...order, ...pickFlags(trader), hedgeFlag };
}

function lockingOrder(trader: Trader, window: DeskWindow): OrderInput | undefined {
  const position = trader.pickPosition(window);
  if (!position) return undefined;
  const { instrumentId, posDirection: protectedPositionSide, hedgeFlag, loginGeneration } = position;
  // A side that is not held has revision 0. Contract, side and hedge flag must all match, as the
  // same contract may be held under several flags.
  const revisionOf = (side: string) =>
    Object.values(window.state.positions).find(
      (known) =>
        known.instrumentId === instrumentId && known.posDirection === side && known.hedgeFlag === hedgeFlag,
    )?.positionRevision ?? 0;
  // A lock opens the opposite side and leaves the protected position as it is.
  const direction = protectedPositionSide === 'LONG' ? 'SHORT' : 'LONG';
  const order = trader.order(window, { instrumentId, direction, offset: 'OPEN', volume: 1 });
  // The login generation is added only when the position has one, so the key is absent rather than
  // undefined.
  return (
    order && {
      ...order,
      hedgeFlag,
      protectedPositionSide,
      operation: 'LOCK',
      lockPlanId: `plan-${order.clientOrderId}`,
      longPositionRevision: revisionOf('LONG'),
      shortPositionRevision: revisionOf('SHORT'),
      ...(loginGeneration !== undefined && { loginGeneration }),
    }
  );
}

function automaticOrder(trader: Trader, window: DeskWindow): OrderInput | undefined {
  const order = openingOrder(trader, window);
  if (!order) return undefined;
  // Offset, price type and time in force are taken out so that they are not sent; the other terms,
  // including a hedge flag, stay.
  const { offset: _gatewayChooses, priceType: _limit, timeInForce: _day, ...terms } = order;
  return { ...terms, openCloseMode: 'AUTO_TODAY_FIRST', parentIntentId: `ticket-${order.clientOrderId}` };
}

function submitBatch(trader: Trader, window: DeskWindow): void {
  // An order that could not be made adds nothing, so the batch may hold fewer than three.
  const inputs = [1, 2, 3].flatMap(() => openingOrder(trader, window) ?? []);
  if (inputs.length === 0) return;
  const batch = window.orders.submitMany(
    window.state,
    inputs.map((input) => ({ input })),
  );
  // The answer at an index belongs to the input at that index, and one refused item does not
  // decide about the others.
  inputs.forEach((input, index) => {
    const answer = batch.then(({ items }): [Answer, string] => {
      const error = items[index]?.error;
      if (!error) return ['sent', ''];
      return [error.code === ORDER_SUBMISSION_UNKNOWN ? 'unknown' : 'refused', error.message];
    });
    trader.follow(answer, trader.wish(input, 'part of a batch'));
  });
}

function reverse(trader: Trader, window: DeskWindow): void {
  const position = trader.pickPosition(window);
  if (!position) return;
  const { instrumentId, exchangeId, hedgeFlag, posDirection: sourceDirection } = position;
  const { positions, orders, instruments } = window.state;
  // One lot is enough to ask for the contract's limit. If that is refused, the plan is built with
  // a maximum of 0.
  const limit = resolveCtpOrderVolumeLimit({ instrumentId, exchangeId, volume: 1 }, instruments);
  const scope = { instrumentId, exchangeId, hedgeFlag, sourceDirection };
  const maxVolume = limit.ok ? limit.maxVolume : 0;
  const result = buildReversePositionPlan({ positions, orders, ...scope, maxVolume });
  if (!result.ok) return;
  // The plan made from this window's state travels with the request, so the receiver can compare
  // it with its own view.
  const input = { ...scope, priceMode: trader.chance(0.8) ? 'opponent' : 'queue', expectedPlan: result.plan };
  trader.follow(window.invoke({ type: 'start-reverse-position', input }));
}
