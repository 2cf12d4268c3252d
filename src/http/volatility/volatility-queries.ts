import { queryOptions } from '@tanstack/react-query';
import { SECOND_MS } from '@/shared-core/clock';
import { isRecord, productsByKey, recordsByKey } from '@/shared-core/records';
import { http } from '../client/api-client';
import { liveWhileTrading } from '../client/poll-while-trading';
import { servicePath } from '../client/service-path';
import { CACHE_TTL } from '../market/cache-lifetimes';
import {
  type PastSurfaceReply,
  type RawExpiryRecord,
  type SkewmapBody,
  type SkewmapReply,
  type SurfacemapResponse,
  type SurfaceReply,
  VOLATILITY_PATHS,
  type VolatilityIndicatorsReply,
} from './volatility-contract';

const INDICATORS_STALE_TIME = 30 * SECOND_MS;
const SURFACE_REFETCH_INTERVAL = 30 * SECOND_MS;
const SURFACEMAP_REFETCH_INTERVAL = 30 * SECOND_MS;

type Months = SkewmapBody['selectedExpiries'];
type SurfacemapParams = Readonly<Record<string, string | number | boolean>>;

export const volatilityApi = {
  getIndicators: (product: string, exp: string) =>
    http<VolatilityIndicatorsReply>({ path: servicePath(VOLATILITY_PATHS.indicators, { product, exp }) }),
  getSurfaceByProduct: async (product: string): Promise<SurfaceReply> =>
    recordsByKey(await http<SurfaceReply>({ path: servicePath(VOLATILITY_PATHS.surface, { product }) })),
  getYesterdaySurfaceByProductAndExpiry: (product: string, exp: string) =>
    http<RawExpiryRecord>({ path: servicePath(VOLATILITY_PATHS.yesterdaySurface, { product, exp }) }),
  async getSkewmapData(
    selectedExpiries: Months = {},
    extraParams: Omit<SkewmapBody, 'selectedExpiries'> = {},
  ): Promise<SkewmapReply> {
    const body: SkewmapBody = { selectedExpiries, ...extraParams };
    const reply = await http<SkewmapReply>({ path: VOLATILITY_PATHS.skewmap, method: 'POST', body });
    const isAboutAll = Object.keys(selectedExpiries).length === 0;
    return Object.fromEntries(
      Object.entries(isAboutAll ? productsByKey(reply) : recordsByKey(reply)).filter(
        ([, entry]) => isRecord(entry.ctamap_data) && isRecord(entry.exp_data),
      ),
    );
  },
  async getSurfacemapData(params?: SurfacemapParams): Promise<SurfacemapResponse> {
    const reply = await http<SurfacemapResponse>({ path: VOLATILITY_PATHS.surfacemap, params });
    return Object.fromEntries(
      Object.entries(recordsByKey(reply)).map(([product, entry]) => [
        product,
        { ...entry, exps: recordsByKey(entry.exps ?? {}) },
      ]),
    );
  },
  getPastSurfaceBySymbolAndDate: (symbol: string, date: string) =>
    http<PastSurfaceReply>({ path: servicePath(VOLATILITY_PATHS.pastSurface, { symbol, date }) }),
};

export const volatilityKeys = {
  all: () => ['volatility'] as const,
  indicators: (productUnd: string, exp: string) => ['volatility', 'indicators', productUnd, exp] as const,
  surface: (productUnd: string) => ['volatility', 'surface', productUnd] as const,
  yesterdaySurface: (productUnd: string, exp: string) =>
    ['volatility', 'yesterday-surface', productUnd, exp] as const,
  skewmap: (expiries?: Months, addOverseas?: boolean) =>
    ['volatility', 'skewmap', expiries, addOverseas] as const,
  surfacemap: (params?: SurfacemapParams) => ['volatility', 'surfacemap', params] as const,
  pastSurface: (symbol: string, date: string) => ['volatility', 'past-surface', symbol, date] as const,
};

export const volatilityQueries = {
  indicators: (productUnd: string, exp: string) =>
    queryOptions({
      queryKey: volatilityKeys.indicators(productUnd, exp),
      queryFn: () => volatilityApi.getIndicators(productUnd, exp),
      staleTime: INDICATORS_STALE_TIME,
    }),
  surface: (productUnd: string, live = false) =>
    queryOptions({
      queryKey: volatilityKeys.surface(productUnd),
      queryFn: () => volatilityApi.getSurfaceByProduct(productUnd),
      staleTime: CACHE_TTL.REALTIME,
      ...(live && liveWhileTrading(SURFACE_REFETCH_INTERVAL)),
    }),
  yesterdaySurface: (productUnd: string, exp: string) =>
    queryOptions({
      queryKey: volatilityKeys.yesterdaySurface(productUnd, exp),
      queryFn: () => volatilityApi.getYesterdaySurfaceByProductAndExpiry(productUnd, exp),
      staleTime: CACHE_TTL.SHORT,
    }),
  skewmap: (expiries?: Months, addOverseas?: boolean) =>
    queryOptions({
      queryKey: volatilityKeys.skewmap(expiries, addOverseas),
      queryFn: () =>
        volatilityApi.getSkewmapData(
          expiries,
          addOverseas === undefined ? undefined : { add_overseas: addOverseas },
        ),
      staleTime: CACHE_TTL.REALTIME,
    }),
  surfacemap: (params?: SurfacemapParams) =>
    queryOptions({
      queryKey: volatilityKeys.surfacemap(params),
      queryFn: () => volatilityApi.getSurfacemapData(params),
      staleTime: CACHE_TTL.REALTIME,
    }),
  surfacemapLive: (params?: SurfacemapParams) => ({
    ...volatilityQueries.surfacemap(params),
    refetchInterval: SURFACEMAP_REFETCH_INTERVAL,
  }),
  pastSurface: (symbol: string, date: string) =>
    queryOptions({
      queryKey: volatilityKeys.pastSurface(symbol, date),
      queryFn: () => volatilityApi.getPastSurfaceBySymbolAndDate(symbol, date),
      staleTime: CACHE_TTL.REALTIME,
    }),
};
