export { benchOptimizer } from './optimizer';
export { benchGreeks, benchImpliedVolatilities, benchPrices } from './pricing';
export { benchProposals } from './proposals';
export { benchMarketContext, benchStrategySession } from './sessions';
