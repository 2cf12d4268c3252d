export type { Figure } from './measure';
export { benchGreeks, benchImpliedVolatilities, benchPrices } from './pricing';
export { benchMarketContext, benchStrategyRecompute } from './sessions';
