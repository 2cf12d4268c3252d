import { setImmediate as nextTurn } from 'node:timers/promises';
import type { OiFrame } from '@/http/panorama/panorama-contract';
import { MINUTE_MS, SECOND_MS } from '@/shared-core/clock';
import type { Product } from '../../market/catalogue/products';
import { figure, sumOf } from '../figures';
import type { MarketView } from '../market-view';
import { sectorNameOf } from './sector-names';

const FRAME_MS = 5 * MINUTE_MS;

/** Where a product stands: price and open interest against the day before. */
interface Standing {
  product: Product;
  last: number;
  priceChange: number;
  interestChange: number;
  notional: number;
  previousNotional: number;
}

function standingOf({ market, at }: MarketView, product: Product): Standing {
  const { last, previousClose } = market.summary(market.mainUnderlying(product, at), at);
  const quotes = market.underlyings(product, at).map((underlying) => market.summary(underlying, at));
  const value = (price: number, lots: number) => price * lots * product.multiplier;
  // Months that were not there yesterday have nothing to be compared with.
  const paired = quotes.filter(({ previousOpenInterest }) => previousOpenInterest > 0);
  const before = sumOf(paired, ({ previousOpenInterest }) => previousOpenInterest);
  const added = sumOf(paired, ({ openInterest }) => openInterest) - before;
  return {
    product,
    last,
    priceChange: 100 * (last / previousClose - 1),
    interestChange: before > 0 ? (100 * added) / before : 0,
    notional: sumOf(quotes, (quote) => value(quote.last, quote.openInterest)),
    previousNotional: sumOf(quotes, (quote) => value(quote.previousClose, quote.previousOpenInterest)),
  };
}

function sectorStanding(members: readonly Standing[]) {
  const whole = sumOf(members, ({ previousNotional }) => previousNotional);
  const weighted = (read: (standing: Standing) => number) =>
    sumOf(members, (standing) => read(standing) * standing.previousNotional) / whole;
  const y = weighted(({ priceChange }) => priceChange);
  const along = members.filter(({ priceChange }) => priceChange * y > 0);
  return {
    x: weighted(({ interestChange }) => interestChange),
    y,
    /** The share of the sector that goes its way. */
    unity: (100 * sumOf(along, ({ previousNotional }) => previousNotional)) / whole,
    previousNotional: whole,
  };
}

export const sectorsOf = (products: readonly Product[]): string[] => [...new Set(products.map(sectorNameOf))];

function createFrame(view: MarketView, products: readonly Product[], ts: number): OiFrame {
  const standings = products.map((product) => standingOf(view, product));
  const sectors = sectorsOf(products).map((name) =>
    sectorStanding(standings.filter(({ product }) => sectorNameOf(product) === name)),
  );
  return {
    ts: ts / SECOND_MS,
    last: standings.map(({ last }) => last),
    chg_pct: standings.map(({ priceChange }) => figure(priceChange)),
    oi_chg_pct: standings.map(({ interestChange }) => figure(interestChange)),
    notional: standings.map(({ notional }) => Math.round(notional)),
    oi_chg_notional: standings.map((standing) =>
      Math.round((standing.interestChange / 100) * standing.previousNotional),
    ),
    sector_agg: {
      x_pct: sectors.map(({ x }) => figure(x)),
      y_pct: sectors.map(({ y }) => figure(y)),
      conc: sectors.map(({ unity }) => figure(unity)),
      notional_prev: sectors.map(({ previousNotional }) => Math.round(previousNotional)),
    },
  };
}

/**
 * All futures every five minutes of the running trading day. A frame bears the time at which it is complete, the
 * running one the last full minute.
 */
export class PanoramaFrames {
  #day = '';
  #past = new Map<number, OiFrame>();

  /** The ends of the periods in which any of the products trades, up to now. */
  #timesOf({ market, at }: MarketView, products: readonly Product[], day: string): number[] {
    const times = new Set<number>();
    for (const product of products) {
      for (const { start, end } of market.sessionsOn(day, product)?.segments ?? []) {
        const now = Math.floor(Math.min(end, at) / MINUTE_MS) * MINUTE_MS;
        for (let time = start; time < now; time += FRAME_MS) times.add(Math.min(now, time + FRAME_MS));
      }
    }
    return [...times].sort((a, b) => a - b);
  }

  async read(view: MarketView, products: readonly Product[], day: string): Promise<OiFrame[]> {
    if (day !== this.#day) this.#past = new Map();
    this.#day = day;
    const frames: OiFrame[] = [];
    for (const time of this.#timesOf(view, products, day)) {
      let frame = this.#past.get(time);
      if (!frame) {
        const isComplete = time % FRAME_MS === 0 && time + MINUTE_MS <= view.at;
        frame = createFrame({ ...view, at: isComplete ? time - 1 : view.at }, products, time);
        if (isComplete) this.#past.set(time, frame);
        // A whole day takes a while: others get their answers in between.
        await nextTurn();
      }
      frames.push(frame);
    }
    // A day that has just begun has its first frame at once.
    const now = Math.floor(view.at / MINUTE_MS) * MINUTE_MS;
    return frames.length > 0 ? frames : [createFrame(view, products, now)];
  }
}
