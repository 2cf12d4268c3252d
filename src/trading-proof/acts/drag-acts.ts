/*
 * Takes an order's line on the chart to another price, in two steps that may lie far apart.
 * `dragOrder` feeds a drag and a drop into the chart's reducer and stores the resulting question
 * for the trader. `confirmDrag` takes one of the stored questions, looks the order up again and
 * sends the amendment from its present state. A confirmation right after a drag may therefore
 * answer an older question.
 */
import type { Order } from '@/ctp-trading/records/order';
import { createMove } from '@/renderer/pages/kline/trade/orders/move-order';
import {
  buildChartOpenOrderGroups,
  findMovableOrder,
} from '@/renderer/pages/kline/trade/orders/order-groups';
import {
  IDLE,
  type RepricePreview,
  reduceChartOpenOrderRepricePreview,
} from '@/renderer/pages/kline/trade/orders/reprice-state';
import { sendAmendment } from '@/renderer/shared/order-tickets/sending/submit-amendment';
import { orderRemainingVolume } from '@/renderer/shared/order-tickets/ticket/replaced-order';
import { formatLadderPrice } from '@/renderer/shared/order-tickets/ticket/ticket-prices';
import type { DeskWindow } from '../desk-window';
import { findDoubledLots } from '../tickets/ticket-wish';
import type { Acts, Trader } from '../trader';
import { instrumentOf, pickPrice } from './chart-prices';
import { readEnd } from './ticket-acts';

/** An order's line on the chart is taken to another price. */
export const DRAG_ACTS: Acts = [
  ['drag an order', dragOrder],
  ['drag an order', dragOrder],
  ['drag an order', dragOrder],
  ['confirm a drag', confirmDrag],
  ['confirm a drag', confirmDrag],
];

/** A dialog that asks whether an order shall go to another price. */
interface Question {
  readonly window: DeskWindow;
  readonly preview: RepricePreview;
}

/**
 * Open questions belong to a trader and vanish with him, since the map holds him weakly. Lists are
 * replaced, not changed in place.
 */
const questionsOf = new WeakMap<Trader, Question[]>();

/**
 * The result is the movable order of the group that contains the given one, so it may be another
 * order than the one passed in.
 */
function findOnChart({ state }: DeskWindow, { orderId, instrumentId }: Order): Order | undefined {
  const group = buildChartOpenOrderGroups(state.orders, instrumentId).find(({ orders }) =>
    orders.some((order) => order.orderId === orderId),
  );
  return group && findMovableOrder(group);
}

function dragOrder(trader: Trader, window: DeskWindow): void {
  const trading = window.state.orders.filter(({ status }) => status === 'PART_FILLED');
  // Partly filled orders come first, because their remaining volume differs from what was ordered;
  // otherwise one of the trader's choice is taken.
  const picked = trader.pick(trading) ?? trader.pickOrder(window);
  const order = picked && findOnChart(window, picked);
  const price = order && pickPrice(trader, window, order.instrumentId);
  if (!order || price === undefined) return;
  const priceStep = instrumentOf(window, order.instrumentId)?.priceTick ?? 0;
  const dragged = reduceChartOpenOrderRepricePreview(IDLE, {
    type: 'drag',
    preview: { order, price, priceStep },
  });
  const dropped = reduceChartOpenOrderRepricePreview(dragged, { type: 'drop' });
  // Only a drop that leads to a confirmation leaves a dialog to answer.
  if (dropped.phase !== 'confirming') return;
  questionsOf.set(trader, [...(questionsOf.get(trader) ?? []), { window, preview: dropped.preview }]);
  if (trader.chance(0.5)) confirmDrag(trader);
}

/** Much may have happened to the order since it was dragged. */
function confirmDrag(trader: Trader): void {
  const questions = questionsOf.get(trader) ?? [];
  const question = trader.pick(questions);
  if (!question) return;
  // The question is closed before the order is looked up, so it is gone even if the order can no
  // longer be moved, and it cannot be confirmed twice.
  questionsOf.set(
    trader,
    questions.filter((open) => open !== question),
  );
  const { window, preview } = question;
  const { price, priceStep } = preview;
  const order = findOnChart(window, preview.order);
  if (!order) return;
  const { instrumentId, exchangeId, direction, offset, hedgeFlag, volumeTraded } = order;
  const volume = orderRemainingVolume(order);
  // The terms expect the price as the dialog displays it, formatted to the step and read back as a
  // number.
  const shownPrice = Number(formatLadderPrice(price, priceStep));
  const move = createMove(order, price);
  const clientOrderId = move.replacementClientOrderId!;
  const terms = { instrumentId, exchangeId, direction, offset, hedgeFlag, volume, price: shownPrice };
  const wish = trader.wish({ clientOrderId, ...terms }, 'replacement');
  const { cancelInput: replaceCancelInput } = move;
  // The volume traded up to now is noted with the wish, so that later fills of the old order can
  // be set against it.
  const replaced = { replaceCancelInput, quantity: volume, replacedTradedVolume: volumeTraded };
  wish.findMore = findDoubledLots(replaced, wish.input);
  const ending = sendAmendment(move, priceStep, {
    repriceOrder: (input) => window.invoke({ type: 'reprice-order', input }),
    // Reads the orders at the time of the call, not those from when the move was made.
    readOrders: () => window.state.orders,
  });
  trader.follow(ending.then(readEnd), wish);
}
