/*
 * Builds the two questions about seat rankings, for options or for futures, and answers them
 * through the position routes by calling their handlers directly. seatOperations picks the paths
 * once for its kind, and both operations send them through seats. The details question asks for
 * the products first, since their last trading day stands in for a missing date.
 */
import {
  type PositionDetailsReply,
  type PositionRankProductList,
  SEAT_PATHS,
} from '@/http/seats/seats-contract';
import { positionRoutes } from '../../flow/position-routes';
import { createRouter, type SignedInCall } from '../../route';
import type { Operation, Question } from '../operation';

/** Asks the rankings of the seats as the terminal does. */
async function seats<T>(question: Question, path: string, query: Record<string, string> = {}): Promise<T> {
  // The routes are bound to the view of this question, so the handler sees the same market and
  // time as the rest of the answer.
  const match = createRouter(positionRoutes(() => question.view))('GET', path);
  if (!match) throw new Error(`No route ${path}`);
  // Handlers reached from here may use only params and query, as nothing else is filled in and the
  // cast keeps the compiler from noticing. The result type T is likewise taken on trust from the
  // caller.
  const call = { params: match.params, query: new URLSearchParams(query) };
  return (await match.route.handle(call as SignedInCall)) as T;
}

/** Both kinds of seat rankings, those of options and those of futures. */
export function seatOperations(kind: {
  /**
   * Goes into the names of the operations: 'option' gives get_option_position_products and
   * get_option_position_details.
   */
  id: string;
  folder: string;
  summary: string;
  of: 'options' | 'futures';
}): Operation[] {
  const isOptions = kind.of === 'options';
  const paths = isOptions
    ? { products: SEAT_PATHS.optionProducts, details: SEAT_PATHS.optionDetails }
    : { products: SEAT_PATHS.futureProducts, details: SEAT_PATHS.futureDetails };
  return [
    {
      id: `get_${kind.id}_position_products`,
      path: `${kind.folder}/seat-products`,
      summary: `${kind.summary}可查品种`,
      data: ['date', 'items'],
      rows: { items: ['product', 'product_alias', 'exchange_name', 'codes'] },
      async answer(question) {
        const { products, last_trading_day } = await seats<PositionRankProductList>(question, paths.products);
        return { date: last_trading_day, items: products };
      },
    },
    {
      id: `get_${kind.id}_position_details`,
      path: `${kind.folder}/seat-details`,
      summary: `${kind.summary}席位明细`,
      needs: isOptions ? ['product', 'month'] : ['product', 'code'],
      takes: isOptions ? ['direction', 'date'] : ['date'],
      data: ['name', 'date', 'long_rank', 'short_rank'],
      rows: { long_rank: ['name', 'oi', 'oi_change'], short_rank: ['name', 'oi', 'oi_change'] },
      async answer(question) {
        // Has to come before the details, whose day falls back to last_trading_day.
        const known = await seats<PositionRankProductList>(question, paths.products);
        const { data } = await seats<PositionDetailsReply>(question, paths.details, {
          product: question.text('product'),
          code: question.text(isOptions ? 'month' : 'code'),
          direction: question.right(),
          day: question.text('date') || known.last_trading_day,
        });
        // The ranking holds parallel lists, joined here by index: broker i goes with current[i]
        // and change[i]. The order is then reversed, so brokers A, B, C come out as C, B, A. A
        // missing ranking gives an empty list.
        const rank = (ranking: typeof data.long_rank_chart) =>
          (ranking?.brokers ?? [])
            .map((name, i) => ({ name, oi: ranking?.current[i], oi_change: ranking?.change[i] }))
            .reverse();
        return {
          name: data.futureName,
          date: data.tradingDay,
          long_rank: rank(data.long_rank_chart),
          short_rank: rank(data.short_rank_chart),
        };
      },
    },
  ];
}
