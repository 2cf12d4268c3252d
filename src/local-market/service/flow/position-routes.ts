/*
 * Serves two pairs of answers, one for futures and one for options: which products and contracts
 * have rankings, and the four charts of one contract on one day. `Kind` holds what differs between
 * the two, and `routesOf` builds the same routes from either. The codes sent in the list come back
 * as parameters of the details, where they are looked up again by the same functions. Rankings
 * exist only for trading days that have ended, which both answers judge by `lastRankedDay`.
 */
import {
  type PositionDetailsReply,
  type PositionRankProductList,
  type PositionRankSeries,
  SEAT_PATHS,
} from '@/http/seats/seats-contract';
import { nameWithMonth } from '@/shared-core/instruments/expiry';
import type { Product } from '../../market/catalogue/products';
import type { Right } from '../../market/options/series';
import type { Seat } from '../../market/reference/seats';
import { ServiceFailure } from '../failure';
import { type Look, type MarketView, previousClosing } from '../market-view';
import { open, type Route } from '../route';
import { dateText } from '../times';

const SHOWN_SEATS = 20;

/** A contract, or all calls or puts of a month, with those who hold it. */
interface Holdings {
  code: string;
  name: string;
  /**
   * A function, so that listing the contracts works out no rankings; they are asked for only once
   * a contract and a day are settled.
   */
  seatsOn(day: string): Seat[];
}

interface Kind {
  paths: { products: string; details: string };
  /**
   * Used both to list a product and to find it again, so it must be distinct among the ranked
   * products of its kind.
   */
  codeOf(product: Product): string;
  isRanked(product: Product): boolean;
  /** The first is shown before another is picked. */
  holdingsOf(view: MarketView, product: Product, right: Right): Holdings[];
}

const futures: Kind = {
  paths: { products: SEAT_PATHS.futureProducts, details: SEAT_PATHS.futureDetails },
  codeOf: ({ code }) => code,
  isRanked: ({ isFund, isOverseas }) => !isFund && !isOverseas,
  // The main contract is moved to the front and taken out of the rest by its id, so it is not
  // listed twice. Futures have no right, so that argument is left out.
  holdingsOf({ market, at }, product) {
    const main = market.mainUnderlying(product, at);
    const others = market.underlyings(product, at).filter(({ id }) => id !== main.id);
    return [main, ...others].map((underlying) => ({
      code: underlying.code,
      name: nameWithMonth(product.name, underlying.exp),
      seatsOn: (day) => market.seats(underlying, day),
    }));
  },
};

const options: Kind = {
  paths: { products: SEAT_PATHS.optionProducts, details: SEAT_PATHS.optionDetails },
  codeOf: ({ optionCode }) => optionCode,
  isRanked: (product) => futures.isRanked(product) && product.option !== undefined,
  // Calls and puts of a month share one code and differ in name and seats, so a code needs its
  // right beside it.
  holdingsOf({ market, at }, product, right) {
    return market.series(product, at).map((series) => ({
      code: series.exp.slice(2),
      name: `${nameWithMonth(product.name, series.exp)}${right === 'C' ? '看涨' : '看跌'}`,
      seatsOn: (day) => market.optionSeats(series, right, day),
    }));
  },
};

/** The trading day whose rankings are the latest: the exchanges publish them after the close. */
function lastRankedDay(view: MarketView, product: Product): string {
  const { market, at } = view;
  const today = market.tradingDayAt(at, product);
  // The end of the day's last segment. Without sessions the present moment stands in, and the day
  // counts as ended.
  const end = market.sessionsOn(today, product)?.segments.at(-1)?.end ?? at;
  return end <= at ? today : market.tradingDayAt(previousClosing(view, product), product);
}

/** The largest stands last: the charts grow upwards. */
function rankingChart(
  title: string,
  seats: readonly Seat[],
  read: (seat: Seat) => [lots: number, change: number],
): PositionRankSeries {
  // Seats at zero or below are dropped first. Sorting upwards and cutting from the end then keeps
  // the largest: of 25 seats the five smallest go.
  const shown = seats
    .map((seat) => ({ broker: seat.broker, figures: read(seat) }))
    .filter(({ figures: [lots] }) => lots > 0)
    .sort((a, b) => a.figures[0] - b.figures[0])
    .slice(-SHOWN_SEATS);
  // One signed change is split into two rows of bars: 30 gives an increase of 30 and a decrease of
  // 0, and -30 the reverse.
  const change = shown.map(({ figures }) => figures[1]);
  return {
    brokers: shown.map(({ broker }) => broker),
    current: shown.map(({ figures }) => figures[0]),
    change,
    increase: change.map((lots) => Math.max(0, lots)),
    decrease: change.map((lots) => Math.max(0, -lots)),
    style: { title: `${title}持仓排名`, seriesName: title },
  };
}

function routesOf(look: Look, { paths, codeOf, isRanked, holdingsOf }: Kind): Route[] {
  return [
    open('GET', paths.products, (): PositionRankProductList => {
      const view = look();
      const products = view.market.products.filter(isRanked);
      // Sorted as text, so the earliest day comes first.
      const days = products.map((product) => lastRankedDay(view, product)).sort();
      return {
        products: products.map((product) => ({
          product: codeOf(product),
          product_alias: product.name,
          exchange_name:
            view.market.exchanges.find(({ code }) => code === product.exchange)?.name ?? product.exchange,
          codes: holdingsOf(view, product, 'C').map(({ code }) => code),
        })),
        // By then every product has its rankings.
        last_trading_day: dateText(days[0] ?? ''),
      };
    }),
    open('GET', paths.details, ({ query }): PositionDetailsReply => {
      const view = look();
      const text = (name: string) => query.get(name) ?? '';
      const product = view.market.products.find((item) => isRanked(item) && codeOf(item) === text('product'));
      // Whatever is not "P" counts as calls, also when the parameter is absent.
      const right = text('direction') === 'P' ? 'P' : 'C';
      const held = product && holdingsOf(view, product, right).find(({ code }) => code === text('code'));
      // "2025-03-05" becomes "20250305", the form in which days are looked up and compared as
      // text.
      const day = text('day').replaceAll('-', '');
      const isOut = product && view.market.sessionsOn(day, product) && day <= lastRankedDay(view, product);
      // An unknown product, an unknown code and a day without rankings all end in the same answer.
      if (!held || !isOut) throw new ServiceFailure(404, '没有该日的持仓排名');
      const seats = held.seatsOn(day);
      // Long 500 and short 300 give 200, which puts the seat in the net long chart. The net short
      // chart sees -200 and drops it; a net of zero appears in neither.
      const net = ({ long, short }: Seat) => long - short;
      const netChange = ({ longChange, shortChange }: Seat) => longChange - shortChange;
      return {
        data: {
          futureName: held.name,
          tradingDay: dateText(day),
          net_long_rank_chart: rankingChart('净多', seats, (seat) => [net(seat), netChange(seat)]),
          net_short_rank_chart: rankingChart('净空', seats, (seat) => [-net(seat), -netChange(seat)]),
          long_rank_chart: rankingChart('多头', seats, ({ long, longChange }) => [long, longChange]),
          short_rank_chart: rankingChart('空头', seats, ({ short, shortChange }) => [short, shortChange]),
        },
      };
    }),
  ];
}

/** Which brokers' clients hold the futures, and the options. */
export const positionRoutes = (look: Look): Route[] =>
  [futures, options].flatMap((kind) => routesOf(look, kind));
