import { ClockContext, EngineClock } from '../calendar/clock-context';
import { StrategyDefinition as Kind } from '../definitions/catalog';
import { Sentiment } from '../definitions/categories';
import type { Equity } from '../instruments/equity';
import { chainOf } from '../instruments/option-chain';
import type { ListedOption, OptionSeries } from '../instruments/option-series';
import type { StrategyContext } from '../instruments/strategy-context';
import { percentOf } from '../math/strategy-math';
import type { OptionType } from '../pricing/option-types';
import { EquityItem } from '../strategy/equity-item';
import { isOptionItem } from '../strategy/item-kinds';
import { OptionItem } from '../strategy/option-item';
import { Strategy } from '../strategy/strategy';
import { PricingMode, QuoteType, type StrategyItem } from '../strategy/strategy-item';
import { OptimizationCandidate } from './optimizer-records';
import { getPermutations, type StrikeChoice } from './strike-permutations';

/** What a definition came to; perhaps nothing. */
export interface OptimizerRecord {
  definition: Kind;
  candidates: OptimizationCandidate[];
  /** Of thousands of candidates only the chosen ones get a strategy to keep. */
  createStrategy(strikes: readonly number[]): Strategy | undefined;
}

const BULLISH = [
  Kind.longCall,
  Kind.coveredCall,
  Kind.bullCallSpread,
  Kind.bullPutSpread,
  Kind.shortPut,
  Kind.cashSecuredPut,
  Kind.brokenWingPuts,
];
const BEARISH = [Kind.longPut, Kind.bearCallSpread, Kind.bearPutSpread, Kind.shortCall, Kind.brokenWingCalls];
const ELIGIBLE: Readonly<Record<Sentiment, readonly Kind[]>> = {
  [Sentiment.Bullish]: BULLISH,
  [Sentiment.VeryBullish]: [...BULLISH, Kind.callRatioBackspread],
  [Sentiment.Bearish]: BEARISH,
  [Sentiment.VeryBearish]: [...BEARISH, Kind.putRatioBackspread],
  [Sentiment.Neutral]: [Kind.ironCondor, Kind.ironButterfly, Kind.shortStraddle, Kind.shortStrangle],
  [Sentiment.Directional]: [Kind.inverseIronCondor, Kind.inverseIronButterfly, Kind.straddle, Kind.strangle],
};

/** Worth their name only when they bring money in. */
const CREDIT_ONLY: readonly Kind[] = [
  Kind.callRatioBackspread,
  Kind.putRatioBackspread,
  Kind.brokenWingPuts,
  Kind.brokenWingCalls,
];

/** An option that trades less than this part of the mean is not liquid. */
const LEAST_VOLUME = 0.05;
/** What an option must exceed to count as liquid. On funds, whose options cost cents, two price steps are enough. */
const INTEREST = 3;
const MARK = 0.02;
const MARK_STEPS = 2;
const LEAST_PROFIT = 1;
const LEAST_CHANCE = 0.05;

/** A leg of a template: on the underlying when it has no type. */
interface ModelLeg {
  type?: OptionType;
  quantity: number;
}

/** Searches one month's options for the strategies that gain most by a view of the market. */
export class OptimizerEngine {
  readonly #sentiment: Sentiment;
  readonly #context: StrategyContext;
  readonly #underlying: Equity;
  readonly #series: OptionSeries;
  readonly #targetPrice: number;
  readonly #liquidOptions: ReadonlySet<ListedOption>;

  /** The target is a price of the underlying; for a directional view it is the size of the move. */
  constructor(
    sentiment: Sentiment,
    symbol: string,
    context: StrategyContext,
    targetPrice: number,
    seriesValue: string,
  ) {
    const underlying = context.instruments.getEquity(symbol);
    const series = [...(chainOf(underlying)?.series ?? [])].find(({ value }) => value === seriesValue);
    if (!underlying || !series) throw new Error(`Optimizer series not found for ${seriesValue}`);
    this.#sentiment = sentiment;
    this.#context = context;
    this.#underlying = underlying;
    this.#series = series;
    this.#targetPrice = targetPrice;
    this.#liquidOptions = getLiquidOptions(series);
  }

  run(): OptimizerRecord[] {
    const definitions = ELIGIBLE[this.#sentiment];
    if (!definitions) throw new Error('Invalid sentiment');
    // One moment for all: every priced point asks how much time is left.
    const clock = new ClockContext(EngineClock.now);
    try {
      const choice = this.#getChoice();
      return definitions.map((definition) => this.#search(definition, choice));
    } finally {
      clock.dispose();
    }
  }

  #getChoice(): StrikeChoice {
    const pairs = [...this.#series.strikes.values()];
    const isLiquid = (option: ListedOption) => this.#liquidOptions.has(option);
    return {
      strikes: pairs.filter(({ call, put }) => isLiquid(call) || isLiquid(put)).map(({ strike }) => strike),
      interval: this.#series.getInterval(),
      priceStep: this.#underlying.profile.priceFormat.increment,
      currentPrice: this.#underlying.quote.last,
      targetPrice: this.#targetPrice,
    };
  }

  #search(definition: Kind, choice: StrikeChoice): OptimizerRecord {
    const model = definition.template!.create(this.#underlying.symbol, this.#context);
    const legs = model.items.map((item) => ({
      type: isOptionItem(item) ? item.type : undefined,
      quantity: item.quantity,
    }));
    const assemble = (items: readonly StrategyItem[]) => {
      const strategy = new Strategy(this.#context, items);
      strategy.isCashSecured = model.isCashSecured;
      return strategy;
    };
    const rejected = new Set<OptimizationCandidate>();
    const candidates = getPermutations(definition, model.options.length, choice).flatMap((strikes) => {
      const items = this.#createItems(legs, strikes);
      const profit = items ? this.#getProfit(items) : 0;
      // What costs least to tell is asked first: most combinations fail at it.
      if (!items || !(profit > LEAST_PROFIT)) return [];
      const strategy = assemble(items);
      if (strategy.definition !== definition || !(strategy.stats.chance >= LEAST_CHANCE)) return [];
      const candidate = createCandidate(strategy, strikes, profit);
      if (CREDIT_ONLY.includes(definition) && strategy.stats.basis > 0) rejected.add(candidate);
      return [candidate];
    });
    normalize(candidates);
    return {
      definition,
      candidates: candidates.filter((candidate) => !rejected.has(candidate)),
      createStrategy: (strikes) => {
        const items = this.#createItems(legs, strikes);
        return items && assemble(items);
      },
    };
  }

  /** The legs on these strikes, at the prices at which they can be opened; none when one can't be. */
  #createItems(legs: readonly ModelLeg[], strikes: readonly number[]): StrategyItem[] | undefined {
    const items: StrategyItem[] = [];
    let place = 0;
    for (const { type, quantity } of legs) {
      if (type === undefined) {
        if (!canBeOpened(this.#underlying, quantity)) return undefined;
        items.push(new EquityItem(this.#underlying, quantity));
        continue;
      }
      const option = this.#series.strikes.get(strikes[place++]!)?.get(type);
      if (!option || !this.#liquidOptions.has(option)) return undefined;
      if (!((quantity > 0 ? option.quote.ask : option.quote.bid) > 0)) return undefined;
      const item = new OptionItem(option, quantity);
      item.resetBasis(PricingMode.Expensive);
      items.push(item);
    }
    return items;
  }

  /** At expiry, when the view proves right. */
  #getProfit(items: readonly StrategyItem[]): number {
    const cost = sum(items, (item) => item.getValueFrom(QuoteType.Basis, true));
    const at = (price: number) =>
      sum(items, (item) =>
        isOptionItem(item) ? item.getTheoreticalValue(price, 0) : item.getValue(price, true),
      ) - cost;
    if (this.#sentiment !== Sentiment.Directional) return at(this.#targetPrice);
    const { last } = this.#underlying.quote;
    return Math.max(at(last - this.#targetPrice), at(last + this.#targetPrice));
  }
}

/** At a price limit one side of the book is empty. Where neither side is known, nothing speaks against it. */
function canBeOpened({ quote }: Equity, quantity: number): boolean {
  const [wanted, other] = quantity > 0 ? [quote.ask, quote.bid] : [quote.bid, quote.ask];
  return wanted > 0 || !(other > 0);
}

const sum = (items: readonly StrategyItem[], read: (item: StrategyItem) => number) =>
  items.reduce((total, item) => total + read(item), 0);

function createCandidate({ stats }: Strategy, strikes: number[], profit: number): OptimizationCandidate {
  const candidate = new OptimizationCandidate();
  candidate.profit = profit;
  candidate.strikes = strikes;
  candidate.chance = stats.chance;
  candidate.breakevens = stats.breakevens.map(({ at }) => at);
  candidate.maxRisk = stats.maxLoss;
  const isLimited = Number.isFinite(stats.maxLoss);
  if (!isLimited) candidate.collateral = stats.collateral;
  // Without a figure for what is at stake the return is unknown, and the candidate never wins.
  candidate.roi = percentOf(profit, isLimited ? stats.maxLoss : (candidate.collateral ?? Number.NaN));
  return candidate;
}

function getLiquidOptions(series: OptionSeries): Set<ListedOption> {
  const options = series.getOptions();
  const total = options.reduce((sum, { quote }) => sum + quote.volume, 0);
  const leastVolume = Math.floor((LEAST_VOLUME * total) / options.length);
  const leastMark = Math.min(MARK, MARK_STEPS * series.priceFormat.increment);
  return new Set(
    options.filter(
      ({ quote, iv }) =>
        quote.volume >= leastVolume && quote.oi > INTEREST && !(quote.mark <= leastMark) && !Number.isNaN(iv),
    ),
  );
}

/** Places each candidate between the best and the worst of its definition. */
function normalize(candidates: readonly OptimizationCandidate[]): void {
  const [highest, lowest] = [new OptimizationCandidate(), new OptimizationCandidate()];
  lowest.roi = Number.POSITIVE_INFINITY;
  lowest.chance = Number.POSITIVE_INFINITY;
  for (const { roi, chance } of candidates) {
    if (roi > highest.roi) highest.roi = roi;
    if (roi < lowest.roi) lowest.roi = roi;
    if (chance > highest.chance) highest.chance = chance;
    if (chance < lowest.chance) lowest.chance = chance;
  }
  for (const candidate of candidates) candidate.normalize(highest, lowest);
}
