export {
  CACHE_KEYS,
  CACHE_TTL,
  LAST_BAR_STALE_TIME,
  LAST_BARS_STALE_TIME,
  PRICE_VOLATILITY_PREVIEW_STALE_TIME,
  REALTIME_REFETCH_INTERVAL,
  REALTIME_STALE_TIME,
} from './cache-lifetimes';
export {
  buildMarketRankingData,
  type CtamapRow,
  DEFAULT_RANKING_LIST_SIZE,
  type MarketRankingData,
  normalizeCtamapFields,
} from './ctamap';
export {
  createLastBarsMap,
  createMarketApi,
  fetchMarketDto,
  type MarketApi,
  type MarketRequest,
  type OverseasParams,
  type SendMarketRequest,
} from './market-api';
export { createStableDtoRequest, createStablePriceVolatilityCodes, marketKeys } from './market-keys';
