import { MINUTE_MS } from '@/shared-core/clock';
import { locate } from '../calendar/sessions';
import { PRODUCTS } from '../catalogue/products';
import { interestAfter } from '../futures/open-interest';
import { priceOf } from '../futures/underlying-market';
import type { OptionActivity } from '../options/option-activity';
import type { OptionPrices } from '../options/option-prices';
import { type OptionSeries, optionCode, optionSeriesOf, type Right } from '../options/series';
import type { StrikeGrids } from '../options/strikes';
import { type Key, RandomStream } from '../random';

export type TradeRule = 'single_trade' | 'minute_move' | 'repeated_burst';

/** A trade, or a row of trades, in one option that stands out. */
export interface NotableTrade {
  time: number;
  series: OptionSeries;
  right: Right;
  strike: number;
  code: string;
  rule: TradeRule;
  /** Whether the buyers or the sellers pressed. */
  side: 'ask' | 'bid';
  price: number;
  /** Move of the premium within the minute, as a fraction. */
  move: number;
  /** Change since the previous close, as a fraction. */
  change: number;
  lots: number;
  /** Yuan. */
  premium: number;
  openInterest: number;
}

const TRADES_A_MINUTE = 16;
/** Smaller amounts stand out to nobody. */
const SMALLEST_PREMIUM = 10_000;

const OPTION_PRODUCTS = PRODUCTS.filter((product) => product.option && !product.isOverseas);
const WEIGHTS = OPTION_PRODUCTS.map((product) => Math.sqrt(product.option?.openInterest ?? 0));

function pick<T>(items: readonly T[], weights: readonly number[], draw: number): T | undefined {
  let left = draw * weights.reduce((sum, weight) => sum + weight, 0);
  for (const [i, item] of items.entries()) {
    left -= weights[i]!;
    if (left < 0) return item;
  }
  return items.at(-1);
}

export class NotableTrades {
  readonly #seed: Key;
  readonly #prices: OptionPrices;
  readonly #activity: OptionActivity;
  readonly #grids: StrikeGrids;

  constructor(seed: Key, prices: OptionPrices, activity: OptionActivity, grids: StrikeGrids) {
    this.#seed = seed;
    this.#prices = prices;
    this.#activity = activity;
    this.#grids = grids;
  }

  /** In order of time. */
  between(from: number, to: number): NotableTrade[] {
    const trades: NotableTrade[] = [];
    for (let minute = Math.floor(from / MINUTE_MS); minute * MINUTE_MS < to; minute++) {
      trades.push(...this.#inMinute(minute).filter(({ time }) => from <= time && time < to));
    }
    return trades;
  }

  #inMinute(minute: number): NotableTrade[] {
    const random = new RandomStream(this.#seed, 'trades', minute);
    const count = Math.floor(TRADES_A_MINUTE * (0.4 + random.uniform()));
    const trades = Array.from({ length: count }, () => this.#draw(random, minute * MINUTE_MS));
    return trades.filter((trade) => trade !== null).sort((a, b) => a.time - b.time);
  }

  /** What is told has really been traded: it is part of the option's volume in the minute before. */
  #draw(random: RandomStream, start: number): NotableTrade | null {
    const time = start + Math.floor(random.uniform() * MINUTE_MS);
    const [productDraw, seriesDraw, strikeDraw, shareDraw, sideDraw] = [0, 0, 0, 0, 0].map(() =>
      random.uniform(),
    );
    const product = pick(OPTION_PRODUCTS, WEIGHTS, productDraw!);
    if (!product) return null;
    const { day, minute, isOpen } = locate(product.sessions, time - MINUTE_MS);
    if (!isOpen) return null;
    const alive = optionSeriesOf(product).filter(
      ({ firstDay, lastDay }) => firstDay <= day && day <= lastDay,
    );
    const volumes = alive.map((series) => {
      const { C, P } = this.#activity.of(series, day);
      return [...C.volume, ...P.volume].reduce((sum, lots) => sum + lots, 0);
    });
    const series = pick(alive, volumes, seriesDraw!);
    if (!series) return null;
    const right: Right = random.uniform() < 0.55 ? 'C' : 'P';
    const strike = pick(
      this.#grids.of(series, day),
      this.#activity.of(series, day)[right].volume,
      strikeDraw!,
    );
    if (strike === undefined) return null;

    const bar = this.#prices.minuteOf(series, right, strike, day, minute);
    const lots = Math.floor(bar.volume * (0.5 + 0.5 * shareDraw!));
    const price = priceOf(series.terms, bar.close);
    const premium = Math.round(price * lots * series.terms.multiplier);
    if (premium < SMALLEST_PREMIUM) return null;
    const move = bar.close / bar.open - 1;
    const isRising = move === 0 ? sideDraw! < 0.5 : move > 0;
    return {
      time,
      series,
      right,
      strike,
      code: optionCode(series, right, strike),
      rule: Math.abs(move) > 0.04 ? 'minute_move' : shareDraw! > 0.6 ? 'single_trade' : 'repeated_burst',
      side: isRising ? 'ask' : 'bid',
      price,
      move,
      change: price / this.#prices.previousCloseOf(series, right, strike, day) - 1,
      lots,
      premium,
      openInterest: interestAfter(
        this.#activity.optionOf(series, right, strike, day),
        this.#prices.lotsUntil(series, right, strike, day, minute),
      ),
    };
  }
}
