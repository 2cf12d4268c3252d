export { benchGreeks, benchImpliedVolatilities, benchPrices } from './pricing';
export { benchMarketContext, benchStrategyRecompute } from './sessions';
