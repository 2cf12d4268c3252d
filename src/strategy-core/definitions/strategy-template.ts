import type { Equity } from '../instruments/equity';
import type { OptionChain } from '../instruments/option-chain';
import type { OptionSeries } from '../instruments/option-series';
import type { StrategyContext } from '../instruments/strategy-context';
import type { OptionType } from '../pricing/option-types';
import { EquityItem } from '../strategy/equity-item';
import { OptionItem } from '../strategy/option-item';
import { Strategy } from '../strategy/strategy';
import type { StrategyItem } from '../strategy/strategy-item';

export interface TemplateOptions {
  /** Days to expiry of the nearest month; farther months keep their ratio to it. */
  defaultDte?: number;
  /** Whether the strategy follows the context's market data. */
  track?: boolean;
}

export class OptionTemplateItem {
  /** The days to expiry that templates are written for. */
  static readonly defaultDte = 30;

  readonly type: OptionType;
  readonly quantity: number;
  /** Strikes away from the price, upwards positive. */
  readonly steps: number;
  readonly desiredDTE: number;

  constructor(type: OptionType, quantity: number, steps = 0, desiredDTE = OptionTemplateItem.defaultDte) {
    this.type = type;
    this.quantity = quantity;
    this.steps = steps;
    this.desiredDTE = desiredDTE;
  }

  getDesiredStrike(underlyingPrice: number, strikeInterval: number): number {
    return underlyingPrice + this.steps * strikeInterval;
  }
}

/** A leg on the underlying, counted in what one option contract delivers. */
export class EquityTemplateItem {
  readonly quantity: number;

  constructor(quantity: number) {
    this.quantity = quantity;
  }
}

export type TemplateItem = OptionTemplateItem | EquityTemplateItem;

const getSortKey = (item: TemplateItem) => (item instanceof OptionTemplateItem ? item.desiredDTE : 0);

/** The recipe of a strategy: which legs, how far from the price, how long to run. */
export class StrategyTemplate {
  readonly items: readonly TemplateItem[];
  isCashSecured = false;

  constructor(...items: TemplateItem[]) {
    this.items = items.sort((a, b) => getSortKey(a) - getSortKey(b));
  }

  create(underlyingSymbol: string, context: StrategyContext, options: TemplateOptions = {}): Strategy {
    const underlying = context.instruments.getEquity(underlyingSymbol);
    const chain = context.instruments.getChain(underlyingSymbol);
    if (!underlying || !chain) throw new Error(`Symbol ${underlyingSymbol} not found in context`);
    const series = this.getSeries(chain, options);
    const [first] = series.values();
    const unitsPerOption = (first ?? chain.getNearestSeries(0))?.spc ?? 1;
    const hasUnderlying = this.items.some((item) => item instanceof EquityTemplateItem);
    const optionsPerUnit = first && hasUnderlying ? getOptionsPerUnit(underlying, first) : 1;

    const legs = this.items.map((item): StrategyItem => {
      if (item instanceof EquityTemplateItem) {
        return new EquityItem(underlying, item.quantity * unitsPerOption);
      }
      if (!(item instanceof OptionTemplateItem)) throw new Error('Template item unhandled');
      const own = series.get(item.desiredDTE)!;
      const { last } = underlying.quote;
      const strike = item.getDesiredStrike(last, own.getInterval(last));
      const pair = own.getNearestPair(strike);
      if (!pair) throw new Error(`Series ${own.name} has no strikes`);
      return new OptionItem(pair.get(item.type), item.quantity * optionsPerUnit);
    });

    const strategy = new Strategy(context, legs, options.track);
    strategy.home = underlying;
    strategy.isCashSecured = this.isCashSecured;
    return strategy;
  }

  /** A series for each desired time to expiry, each at least a day after the one before. */
  getSeries(chain: OptionChain, options: TemplateOptions = {}): Map<number, OptionSeries> {
    const { defaultDte } = options;
    const scale =
      defaultDte !== undefined && Number.isFinite(defaultDte)
        ? defaultDte / OptionTemplateItem.defaultDte
        : 1;
    const chosen = new Map<number, OptionSeries>();
    let minimum = 0;
    for (const item of this.items) {
      if (!(item instanceof OptionTemplateItem) || chosen.has(item.desiredDTE)) continue;
      const series = chain.getNearestSeries(item.desiredDTE * scale, minimum);
      if (!series) {
        if (defaultDte) return this.getSeries(chain);
        throw new Error('No series found when creating template');
      }
      chosen.set(item.desiredDTE, series);
      minimum = series.dte + 1;
    }
    return chosen;
  }
}

/** An index future stands for three index options. */
function getOptionsPerUnit(underlying: Equity, series: OptionSeries): number {
  return Math.max(1, Math.round(underlying.profile.multiplier / series.multiplier));
}
