import type { ListedOption } from '../instruments/option-series';
import { OutputType } from '../strategy/output-type';
import { Projection } from '../strategy/projection';
import type { StrategyView } from '../strategy/strategy-view';
import { EuropeanOptionPricingModel } from './european-option-pricing-model';
import {
  emptyGreeks,
  getExpiryDelta,
  getOptionGreeks,
  getRho,
  getTheta,
  type OptionGreeks,
} from './option-greeks';
import { DAYS_PER_YEAR, OptionPricingCalculator } from './option-pricing-calculator';

/** The given volatility, else the option's own, else that of its series at the money. */
function resolveVol(option: ListedOption, volatility: number): number {
  if (Number.isFinite(volatility)) return volatility;
  return Number.isFinite(option.iv) ? option.iv : option.series.getATMImpliedVol();
}

/** Delta and gamma are scaled to a move of 1 % of the forward price. */
function getOnePercent(option: ListedOption): number {
  const { fwd } = option.quote;
  return (fwd > 0 ? fwd : option.requireUnderlying().quote.last) * 0.01;
}

function getRates(option: ListedOption, dte: number): { rate: number; dividend: number } {
  const rate = option.requireContext().riskFreeRates.getRate(dte);
  return { rate, dividend: OptionPricingCalculator.getDividend(option.requireUnderlying(), rate) };
}

function getBasePrice(
  option: ListedOption,
  volatility: number,
  spot: number,
  dte: number,
  rate: number,
  dividend: number,
): number {
  const { strike, type } = option.profile;
  const style = option.series.exerciseStyle;
  return OptionPricingCalculator.getTheoreticalOptionPrice(
    spot,
    strike,
    type,
    style,
    dte,
    volatility,
    rate,
    dividend,
  );
}

/** One cash greek of one contract unit. */
function getGreek(
  option: ListedOption,
  volatility: number,
  spot: number,
  dte: number,
  rate: number,
  basePrice: number,
  greek: OutputType,
): number {
  const { strike, type } = option.profile;
  const style = option.series.exerciseStyle;
  const dividend = OptionPricingCalculator.getDividend(option.requireUnderlying(), rate);
  const model = EuropeanOptionPricingModel;
  const args = [type, spot, strike, dte / DAYS_PER_YEAR, rate, volatility, dividend] as const;
  switch (greek) {
    case OutputType.Delta:
      return model.delta(...args) * getOnePercent(option);
    case OutputType.Gamma:
      return model.gamma(...args) * getOnePercent(option) ** 2;
    case OutputType.Vega:
      return model.vega(...args);
    case OutputType.Theta:
      return getTheta(type, style, spot, strike, dte, volatility, rate, dividend, basePrice);
    case OutputType.Rho:
      return getRho(type, style, spot, strike, dte, volatility, rate, dividend);
    default:
      throw new Error('Invalid greek');
  }
}

function getTheoreticalGreek(
  option: ListedOption,
  volatility: number,
  spot: number,
  dte: number,
  greek: OutputType,
): number {
  if (dte === 0) {
    if (greek !== OutputType.Delta) return 0;
    return getExpiryDelta(option.profile.type, spot, option.profile.strike) * getOnePercent(option);
  }
  const sigma = resolveVol(option, volatility);
  const { rate, dividend } = getRates(option, dte);
  const basePrice =
    greek === OutputType.Theta ? getBasePrice(option, sigma, spot, dte, rate, dividend) : Number.NaN;
  return getGreek(option, sigma, spot, dte, rate, basePrice, greek);
}

/** Greeks per unit of the underlying: whoever shows them as money scales them once. */
function getTheoreticalGreeks(
  option: ListedOption,
  volatility: number,
  spot: number,
  dte: number,
): OptionGreeks {
  const { strike, type } = option.profile;
  const sigma = resolveVol(option, volatility);
  const { rate, dividend } = getRates(option, dte);
  return getOptionGreeks(type, option.series.exerciseStyle, spot, strike, dte, sigma, rate, dividend);
}

function getGreeks(option: ListedOption): OptionGreeks {
  const spot = option.requireUnderlying().quote.last;
  return getTheoreticalGreeks(option, option.iv, spot, option.series.dteFromUpdate);
}

/** Cash delta of the underlying legs: 1 % of what they are worth. */
function getUnderlyingDelta(strategy: StrategyView): number {
  return strategy.openEquities.reduce(
    (sum, { quantity, instrument }) =>
      sum + quantity * instrument.profile.multiplier * instrument.quote.last * 0.01,
    0,
  );
}

/** A cash greek of the whole strategy, under the same projection as its value. */
function getTheoreticalNetGreek(
  strategy: StrategyView,
  spot: number,
  dte: number,
  greek: OutputType,
): number {
  const market = new Projection(strategy, spot, dte);
  let sum = greek === OutputType.Delta ? getUnderlyingDelta(strategy) : 0;
  for (const item of strategy.openOptions) {
    const { instrument, quantity } = item;
    const price = market.getPrice(instrument.requireUnderlying());
    const days = market.getDays(instrument.series);
    sum +=
      getTheoreticalGreek(instrument, item.iv, price, days, greek) * quantity * instrument.series.multiplier;
  }
  return sum;
}

function getTheoreticalNetGreeks(strategy: StrategyView, spot: number, dte: number): OptionGreeks {
  const net = (greek: OutputType) => getTheoreticalNetGreek(strategy, spot, dte, greek);
  return {
    delta: net(OutputType.Delta),
    gamma: net(OutputType.Gamma),
    theta: net(OutputType.Theta),
    vega: net(OutputType.Vega),
    rho: net(OutputType.Rho),
  };
}

/** Cash greeks of the open legs as the market stands, from the options' own greeks. */
function getNetGreeks(strategy: StrategyView): OptionGreeks {
  const net = emptyGreeks();
  net.delta = getUnderlyingDelta(strategy);
  for (const { instrument, quantity } of strategy.openOptions) {
    const { greeks } = instrument;
    const contracts = quantity * instrument.series.multiplier;
    const onePercent = getOnePercent(instrument);
    net.delta += greeks.delta * contracts * onePercent;
    net.gamma += greeks.gamma * contracts * onePercent ** 2;
    net.theta += greeks.theta * contracts;
    net.vega += greeks.vega * contracts;
    net.rho += greeks.rho * contracts;
  }
  return net;
}

export const OptionGreeksCalculator = {
  getGreeks,
  getTheoreticalGreeks,
  getTheoreticalGreek,
  getGreek,
  getTheoreticalNetGreek,
  getTheoreticalNetGreeks,
  getNetGreeks,
} as const;
