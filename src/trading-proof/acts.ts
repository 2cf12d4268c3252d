import { buildReversePositionPlan } from '@/ctp-trading/orders/reverse-position-plan';
import { resolveCtpOrderVolumeLimit } from '@/ctp-trading/orders/volume-limit';
import type { Order } from '@/ctp-trading/records/order';
import type { ReplaceCloseOrdersResult, RepriceOrderResult } from '@/ctp-trading/requests/change-order';
import { ORDER_SUBMISSION_UNKNOWN } from '@/ctp-trading/requests/place-order';
import { isWorkingOrderStatus } from '@/ctp-trading/vocabulary/order-status';
import type { DeskWindow } from './desk-window';
import type { Acts, OrderInput, Trader } from './trader';
import { type Answer, readAnswer } from './wishes';

/** All that a trader does. */
export const ACTS: Acts = [
  ['open', (trader, window) => trader.place(window, openingOrder(trader, window), readAnswer)],
  ['open', (trader, window) => trader.place(window, openingOrder(trader, window), readAnswer)],
  ['close', (trader, window) => trader.place(window, closingOrder(trader, window), readAnswer)],
  ['close', (trader, window) => trader.place(window, closingOrder(trader, window), readAnswer)],
  ['close', (trader, window) => trader.place(window, closingOrder(trader, window), readAnswer)],
  ['lock', (trader, window) => trader.place(window, lockingOrder(trader, window), readAnswer)],
  ['open or close', (trader, window) => trader.place(window, automaticOrder(trader, window), readAnswer)],
  ['batch', submitBatch],
  ['cancel', cancel],
  ['cancel', cancel],
  ['cancel all', (_trader, window) => window.send({ type: 'cancel-all-orders' })],
  ['reprice', reprice],
  ['reprice', reprice],
  ['replace', replace],
  ['reverse', reverse],
  ['exercise', exercise],
  ['set stop order', setStopOrder],
  ['change stop order', changeStopOrder],
  ['watch order counts', watchOrderCounts],
  ['refresh', (_trader, window) => window.refresh()],
  ['reopen the window', (_trader, window) => window.reopen()],
];

function openingOrder(trader: Trader, window: DeskWindow): OrderInput | undefined {
  const instrumentId = trader.pickPosition(window)?.instrumentId;
  const direction = trader.chance(0.5) ? 'LONG' : 'SHORT';
  if (!instrumentId) return undefined;
  return trader.order(window, { instrumentId, direction, offset: 'OPEN', volume: trader.lots(4) });
}

/** Now and then for more than there is. */
function closingOrder(trader: Trader, window: DeskWindow): OrderInput | undefined {
  const position = trader.pickPosition(window);
  if (!position) return undefined;
  const { instrumentId, exchangeId, posDirection, todayPosition, ydPosition } = position;
  const direction = posDirection === 'LONG' ? 'SHORT' : 'LONG';
  const isToday = todayPosition > 0 && (ydPosition === 0 || trader.chance(0.5));
  const [offset, held] =
    exchangeId !== 'SHFE'
      ? (['CLOSE', position.position] as const)
      : isToday
        ? (['CLOSETODAY', todayPosition] as const)
        : (['CLOSEYESTERDAY', ydPosition] as const);
  const volume = trader.chance(0.1) ? held + 1 : trader.lots(held);
  return trader.order(window, { instrumentId, direction, offset, volume });
}

function lockingOrder(trader: Trader, window: DeskWindow): OrderInput | undefined {
  const position = trader.pickPosition(window);
  if (!position) return undefined;
  const { instrumentId, posDirection: protectedPositionSide, loginGeneration } = position;
  const revisionOf = (side: string) =>
    Object.values(window.state.positions).find(
      (known) => known.instrumentId === instrumentId && known.posDirection === side,
    )?.positionRevision ?? 0;
  const direction = protectedPositionSide === 'LONG' ? 'SHORT' : 'LONG';
  const order = trader.order(window, { instrumentId, direction, offset: 'OPEN', volume: 1 });
  return (
    order && {
      ...order,
      operation: 'LOCK',
      protectedPositionSide,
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
  const { offset: _gatewayChooses, ...terms } = order;
  return { ...terms, openCloseMode: 'AUTO_TODAY_FIRST', parentIntentId: `ticket-${order.clientOrderId}` };
}

function submitBatch(trader: Trader, window: DeskWindow): void {
  const inputs = [1, 2, 3].flatMap(() => openingOrder(trader, window) ?? []);
  if (inputs.length === 0) return;
  const batch = window.orders.submitMany(
    window.state,
    inputs.map((input) => ({ input })),
  );
  inputs.forEach((input, index) => {
    const answer = batch.then(({ items }): [Answer, string] => {
      const error = items[index]?.error;
      if (!error) return ['sent', ''];
      return [error.code === ORDER_SUBMISSION_UNKNOWN ? 'unknown' : 'refused', error.message];
    });
    trader.follow(answer, trader.wish(input));
  });
}

function cancel(trader: Trader, window: DeskWindow): void {
  const order = trader.pickOrder(window);
  if (!order) return;
  const result = window.invoke({ type: 'cancel-order', input: cancelInputOf(order) });
  trader.follow(
    result.then((answer) => {
      if (answer?.success) trader.cancelled.push(order);
    }),
  );
}

function reprice(trader: Trader, window: DeskWindow): void {
  const order = trader.pickOrder(window);
  const input = order && trader.order(window, { ...order, volume: order.volume - order.volumeTraded });
  if (!input) return;
  const { clientOrderId: replacementClientOrderId, price: newPrice, volume: replacementVolume } = input;
  const result = window.invoke({
    type: 'reprice-order',
    input: {
      ...{ cancelInput: cancelInputOf(order), newPrice, replacementVolume, replacementClientOrderId },
      repriceIntentId: `intent-${replacementClientOrderId}`,
    },
  });
  trader.follow(result.then(readRepriceAnswer), trader.wish(input));
}

function replace(trader: Trader, window: DeskWindow): void {
  const order = trader.pick(
    window.state.orders.filter((known) => isWorkingOrderStatus(known.status) && known.offset !== 'OPEN'),
  );
  const input = order && trader.order(window, { ...order, volume: order.volume - order.volumeTraded });
  if (!input) return;
  const result = window.invoke({
    type: 'replace-close-orders',
    input: {
      cancelOrderIds: [order.orderSysId],
      newOrder: { ...input, offset: order.offset },
      replacementClientOrderId: input.clientOrderId,
    },
  });
  trader.follow(result.then(readReplaceAnswer), trader.wish(input));
}

function reverse(trader: Trader, window: DeskWindow): void {
  const position = trader.pickPosition(window);
  if (!position) return;
  const { instrumentId, exchangeId, hedgeFlag, posDirection: sourceDirection } = position;
  const { positions, orders, instruments } = window.state;
  const limit = resolveCtpOrderVolumeLimit({ instrumentId, exchangeId, volume: 1 }, instruments);
  const scope = { instrumentId, exchangeId, hedgeFlag, sourceDirection };
  const maxVolume = limit.ok ? limit.maxVolume : 0;
  const result = buildReversePositionPlan({ positions, orders, ...scope, maxVolume });
  if (!result.ok) return;
  const input = { ...scope, priceMode: trader.chance(0.8) ? 'opponent' : 'queue', expectedPlan: result.plan };
  trader.follow(window.invoke({ type: 'start-reverse-position', input }));
}

function exercise(trader: Trader, window: DeskWindow): void {
  const { execOrders, positions } = window.state;
  const declared = trader.pick(execOrders.filter(({ execResult }) => execResult !== 'CANCELED'));
  if (declared && trader.chance(0.4)) {
    trader.follow(window.invoke({ type: 'cancel-exec-order', input: declared }));
    return;
  }
  const option = Object.values(positions).find(({ instrumentId }) => instrumentId.includes('-C-'));
  if (!option) return;
  const { instrumentId, exchangeId } = option;
  const input = {
    ...{ instrumentId, exchangeId, volume: trader.lots(4) },
    offset: 'CLOSE',
    actionType: 'EXEC',
    posiDirection: 'LONG',
    reservePositionFlag: 'UNRESERVE',
    closeFlag: 'AUTO_CLOSE',
  } as const;
  trader.follow(window.invoke({ type: 'place-exec-order', input }));
}

function setStopOrder(trader: Trader, window: DeskWindow): void {
  const order = openingOrder(trader, window);
  if (!order) return;
  const { instrumentId, exchangeId, direction, volume, price: triggerPrice } = order;
  const input = {
    // More than any other order: what is said of the real one names none of those.
    ...{ instrumentId, exchangeId, triggerPrice, volume: volume + 6 },
    side: direction === 'LONG' ? 'BUY_STP' : 'SELL_STP',
    offset: 'OPEN',
    timeInForce: 'GFD',
    priceMode: 'opponent',
  } as const;
  trader.follow(window.invoke({ type: 'create-conditional-order', input }));
}

function changeStopOrder(trader: Trader, window: DeskWindow): void {
  const order = trader.pick(window.state.conditionalOrders);
  if (!order) return;
  const { conditionalId, enabled } = order;
  const command = trader.pick([
    { type: 'cancel-conditional-order', input: { conditionalId } },
    { type: 'delete-conditional-order', input: { conditionalId } },
    { type: 'set-conditional-order-enabled', input: { conditionalId, enabled: !enabled } },
  ] as const)!;
  trader.follow(window.invoke(command));
}

function watchOrderCounts(trader: Trader, window: DeskWindow): void {
  const instrumentId = trader.pickPosition(window)?.instrumentId;
  const indicator = trader.pick(['order_count', 'cancel_count'] as const)!;
  if (!instrumentId) return;
  const rule = { instrumentId, indicator, op: '>=', threshold: trader.lots(6) } as const;
  trader.follow(window.invoke({ type: 'save-info-rate-thresholds', input: { set: [rule], remove: [] } }));
}

function cancelInputOf({ orderSysId, orderId, clientOrderId, instrumentId, exchangeId, orderRef }: Order) {
  return { orderSysId, orderId, clientOrderId, instrumentId, exchangeId, orderRef };
}

function readRepriceAnswer(result: RepriceOrderResult): [Answer, string] {
  if (result.status === 'submitted') return ['sent', ''];
  return [result.status === 'replacement-unknown' ? 'unknown' : 'refused', JSON.stringify(result)];
}

function readReplaceAnswer({ phase, errorMessage }: ReplaceCloseOrdersResult): [Answer, string] {
  if (phase === 'SUBMITTED') return ['sent', ''];
  const isUnknown = phase === 'ACK_TIMEOUT' || phase === 'RECOVERY_REQUIRED';
  return [isUnknown ? 'unknown' : 'refused', `${phase} ${errorMessage}`];
}
