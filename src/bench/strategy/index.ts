export { benchOptimizer } from './optimizer';
export { benchGreeks, benchImpliedVolatilities, benchPrices } from './pricing';
export { benchMarketContext, benchStrategySession } from './sessions';
