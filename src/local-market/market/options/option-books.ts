import { hashOf, uniformAt } from '../random-stream';
import { isUnquoted } from './fits';
import type { OptionActivity } from './option-activity';
import { type OptionPrices, theoreticalTicks } from './option-prices';
import type { Right } from './series';
import type { Situation } from './situation';
import type { StrikeGrids } from './strike-grids';

/** The best prices in ticks of the premium; 0 for a side that stands empty. */
interface Book {
  bid: number;
  ask: number;
}

/** So many of the options that are worth a tick at most find no buyer. */
const WORTHLESS_SHARE = 0.6;
/** Options with fewer lots a day are without buyers or sellers in that share of these stretches. */
const IDLE_VOLUME = 40;
const ABSENCE_SHARE = 0.12;
const ABSENCE_MINUTES = 7;

/** At which prices options can be sold and bought. */
export class OptionBooks {
  readonly #prices: OptionPrices;
  readonly #activity: OptionActivity;
  readonly #grids: StrikeGrids;

  constructor(prices: OptionPrices, activity: OptionActivity, grids: StrikeGrids) {
    this.#prices = prices;
    this.#activity = activity;
    this.#grids = grids;
  }

  of(situation: Situation, right: Right, strike: number): Book {
    const { bid, ask } = this.#fullBook(situation, right, strike);
    const isEmpty = this.#emptySides(situation, right, strike);
    return { bid: isEmpty.bid ? 0 : bid, ask: isEmpty.ask ? 0 : ask };
  }

  /** Bid and ask as the market makers mean them: wider for dear and for idle options. */
  #usualBook({ pricing, price }: Situation, right: Right, strike: number): Book {
    const ticks = theoreticalTicks(pricing, right, strike, price);
    const { volume } = this.#activity.optionOf(pricing.series, right, strike, pricing.day);
    const width = 1 + Math.floor(ticks * (0.006 + 0.03 / Math.sqrt(1 + volume)));
    const wide = Math.ceil(width / 2);
    const { side } = this.#prices.leanOf(pricing, right, strike);
    const bid = Math.max(1, ticks - (side < 0 ? wide : width - wide));
    return { bid, ask: Math.max(bid + 1, ticks + (side < 0 ? width - wide : wide)) };
  }

  /** The book with both sides, which in a deviation is off on one of them. */
  #fullBook(situation: Situation, right: Right, strike: number): Book {
    const book = this.#usualBook(situation, right, strike);
    const { deviation, price, pricing } = situation;
    const stray = deviation?.strayLeg;
    if (!deviation || stray?.right !== right || stray.strike !== strike) return book;
    if (deviation.kind === 'single_leg_intrinsic') {
      const intrinsic = Math.floor(Math.abs(price - strike) / pricing.series.terms.tick);
      const ask = Math.max(2, Math.min(book.ask, intrinsic - deviation.ticks));
      return { ask, bid: Math.min(book.bid, ask - 1) };
    }
    const others = deviation.legs.filter((leg) => leg !== stray);
    const cost = others.reduce((sum, leg) => sum + this.#usualBook(situation, right, leg.strike).ask, 0);
    const bid = Math.max(book.bid, Math.floor(cost / stray.quantity) + deviation.ticks);
    return { bid, ask: Math.max(book.ask, bid + 1) };
  }

  /** Which sides of the book stand empty. */
  #emptySides(situation: Situation, right: Right, strike: number): Record<keyof Book, boolean> {
    const { deviation, fit, limit, moment, price, pricing } = situation;
    const { series, day } = pricing;
    if (deviation?.legs.some((leg) => leg.right === right && leg.strike === strike))
      return { bid: false, ask: false };
    if (fit === 'none' || isUnquoted(series, this.#grids.of(series, day), strike))
      return { bid: true, ask: true };
    // An option whose underlying may move no further one way finds nobody who stands against it.
    const way = right === 'C' ? limit : -limit;
    if (way !== 0) return { bid: way < 0, ask: way > 0 };
    const hash = hashOf(series.id, right, strike, day);
    if (theoreticalTicks(pricing, right, strike, price) <= 1) {
      return { bid: uniformAt(hash, 0) < WORTHLESS_SHARE, ask: false };
    }
    const { volume } = this.#activity.optionOf(series, right, strike, day);
    const draw = uniformAt(hash, 1 + Math.floor(moment.minute / ABSENCE_MINUTES));
    const isAway = volume < IDLE_VOLUME && draw < ABSENCE_SHARE;
    return { bid: isAway && draw < ABSENCE_SHARE / 2, ask: isAway && draw >= ABSENCE_SHARE / 2 };
  }
}
