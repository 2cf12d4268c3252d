import { MINUTE_MS } from '@/shared-core/clock';
import { locate } from '../calendar/sessions';
import type { DayNumber } from '../calendar/trading-days';
import { PRODUCTS, type Product } from '../catalogue/products';
import { interestAfter } from '../futures/open-interest';
import { priceOf } from '../futures/underlying-market';
import { lotsAt, type OptionActivity, type OptionDay } from '../options/option-activity';
import type { OptionPrices } from '../options/option-prices';
import { type OptionSeries, optionCode, optionSeriesOf, type Right } from '../options/series';
import { type Key, RandomStream } from '../random-stream';
import { keepRecent } from '../recent';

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

/** So many options are looked at for what is remarkable about their ordinary trade. */
const SAMPLES_A_MINUTE = 24;
/** Smaller amounts stand out to nobody. */
const SMALLEST_BLOCK = 50_000;
const SMALLEST_SAMPLE = 15_000;
const FEWEST_LOTS = 5;
const LARGE_MOVE = 0.04;
const KEPT_MINUTES = 800;

const OPTION_PRODUCTS = PRODUCTS.filter((product) => product.option && !product.isOverseas);
const WEIGHTS = OPTION_PRODUCTS.map((product) => Math.sqrt(product.option?.openInterest ?? 0));

const aliveSeries = (product: Product, day: DayNumber) =>
  optionSeriesOf(product).filter(({ firstDay, lastDay }) => firstDay <= day && day <= lastDay);

function pick<T>(items: readonly T[], weights: readonly number[], draw: number): T | undefined {
  let left = draw * weights.reduce((sum, weight) => sum + weight, 0);
  for (const [i, item] of items.entries()) {
    left -= weights[i]!;
    if (left < 0) return item;
  }
  return items.at(-1);
}

/** An option in a finished minute. */
interface Occasion {
  series: OptionSeries;
  right: Right;
  option: OptionDay;
  day: DayNumber;
  minute: number;
}

export class NotableTrades {
  readonly #seed: Key;
  readonly #prices: OptionPrices;
  readonly #activity: OptionActivity;
  readonly #minutes = new Map<number, readonly NotableTrade[]>();

  constructor(seed: Key, prices: OptionPrices, activity: OptionActivity) {
    this.#seed = seed;
    this.#prices = prices;
    this.#activity = activity;
  }

  /** In order of time. */
  between(from: number, to: number): NotableTrade[] {
    const trades: NotableTrade[] = [];
    for (let minute = Math.floor(from / MINUTE_MS); minute * MINUTE_MS < to; minute++) {
      trades.push(...this.#inMinute(minute).filter(({ time }) => from <= time && time < to));
    }
    return trades;
  }

  /** What is told has really been traded: it is part of the options' volume in the minute before. */
  #inMinute(minute: number): readonly NotableTrade[] {
    let trades = this.#minutes.get(minute);
    if (!trades) {
      const start = minute * MINUTE_MS;
      const random = new RandomStream(this.#seed, 'trades', minute);
      const found = [...this.#blocks(random, start), ...this.#samples(random, start)];
      trades = found.sort((a, b) => a.time - b.time);
      keepRecent(this.#minutes, minute, trades, KEPT_MINUTES);
    }
    return trades;
  }

  *#blocks(random: RandomStream, start: number): Generator<NotableTrade> {
    for (const product of OPTION_PRODUCTS) {
      const { day, minute, isOpen } = locate(product.sessions, start - MINUTE_MS);
      if (!isOpen) continue;
      for (const series of aliveSeries(product, day)) {
        const [before, after] = [minute - 1, minute].map((end) => this.#prices.tradedShare(series, day, end));
        for (const right of ['C', 'P'] as const) {
          for (const option of this.#activity.of(series, day)[right]) {
            const { blockLots, blockShare } = option;
            if (blockLots === 0 || blockShare <= before! || blockShare > after!) continue;
            const occasion = { series, right, option, day, minute };
            const trade = this.#describe(random, start, occasion, 'single_trade', blockLots);
            if (trade.premium >= SMALLEST_BLOCK) yield trade;
          }
        }
      }
    }
  }

  *#samples(random: RandomStream, start: number): Generator<NotableTrade> {
    const seen = new Set<OptionDay>();
    for (let i = 0; i < SAMPLES_A_MINUTE; i++) {
      const product = pick(OPTION_PRODUCTS, WEIGHTS, random.uniform())!;
      const { day, minute, isOpen } = locate(product.sessions, start - MINUTE_MS);
      const right: Right = random.uniform() < 0.55 ? 'C' : 'P';
      const [seriesDraw, strikeDraw, part] = [random.uniform(), random.uniform(), random.uniform()];
      const alive = isOpen ? aliveSeries(product, day) : [];
      const volumes = alive.map((series) =>
        this.#activity.of(series, day)[right].reduce((sum, { volume }) => sum + volume, 0),
      );
      const series = pick(alive, volumes, seriesDraw);
      if (!series) continue;
      const options = this.#activity.of(series, day)[right];
      const volumesOfSide = options.map(({ volume }) => volume);
      const option = pick(options, volumesOfSide, strikeDraw)!;
      if (seen.has(option)) continue;
      seen.add(option);
      const { open, close, volume } = this.#prices.minuteOf(series, right, option.strike, day, minute);
      const rule = Math.abs(close / open - 1) > LARGE_MOVE ? 'minute_move' : 'repeated_burst';
      const lots = Math.floor(volume * (0.5 + 0.5 * part));
      const trade = this.#describe(random, start, { series, right, option, day, minute }, rule, lots);
      if (lots >= FEWEST_LOTS && trade.move !== 0 && trade.premium >= SMALLEST_SAMPLE) yield trade;
    }
  }

  #describe(
    random: RandomStream,
    start: number,
    { series, right, option, day, minute }: Occasion,
    rule: TradeRule,
    lots: number,
  ): NotableTrade {
    const { strike } = option;
    const bar = this.#prices.minuteOf(series, right, strike, day, minute);
    const price = priceOf(series.terms, bar.close);
    const isRising = bar.close === bar.open ? random.uniform() < 0.5 : bar.close > bar.open;
    return {
      time: start + Math.floor(random.uniform() * MINUTE_MS),
      series,
      right,
      strike,
      code: optionCode(series, right, strike),
      rule,
      side: isRising ? 'ask' : 'bid',
      price,
      move: bar.close / bar.open - 1,
      change: price / this.#prices.previousCloseOf(series, right, strike, day) - 1,
      lots,
      premium: Math.round(price * lots * series.terms.multiplier),
      openInterest: interestAfter(option, lotsAt(option, this.#prices.tradedShare(series, day, minute))),
    };
  }
}
