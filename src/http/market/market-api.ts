import type { LiveMarketDto } from '@/shared-core/quotes/market-dto';
import { productsByKey, readFields, recordsByKey, recordsIn, toFigureOrNull } from '@/shared-core/records';
import type { DailyOhlcRecord } from '@/shared-core/series/history-bars';
import type { PreviewItem } from '@/shared-core/series/preview-series';
import { servicePath } from '../client/service-path';
import { REFERENCE_PATHS } from '../reference/reference-contract';
import type { CtamapRow } from './ctamap';
import {
  type AllFutureTermStructuresReply,
  type AllVolatilityTermStructuresReply,
  type FutureTermStructureReply,
  type LastBarRecord,
  MARKET_PATHS,
  type WarehouseHistoryReply,
  type WarehouseSeasonalReply,
} from './market-contract';

/** One request to the service, as the REST client takes it; it resolves with the answer's result. */
interface MarketRequest {
  path: string;
  method?: 'GET' | 'POST';
  params?: Readonly<Record<string, string | number | boolean>>;
  body?: unknown;
  signal?: AbortSignal;
}

export type SendMarketRequest = <T>(request: MarketRequest) => Promise<T>;

export interface OverseasParams extends Readonly<Record<string, boolean>> {
  add_overseas: boolean;
}

const BAR_FIGURES = ['open', 'high', 'low', 'close', 'pre_close', 'pre_close_1w', 'vol', 'oi'] as const;

/** The figures may come as texts. */
const readBar = <Bar extends DailyOhlcRecord>(bar: Bar): Bar => ({
  ...bar,
  ...readFields(bar, BAR_FIGURES, toFigureOrNull),
});

/** The service's market data endpoints. */
export function createMarketApi(send: SendMarketRequest) {
  return {
    getCtamapAll: (params: OverseasParams) => send<CtamapRow[]>({ path: MARKET_PATHS.ctamap, params }),
    getMarketDto: <T extends LiveMarketDto = LiveMarketDto>(
      symbol: string,
      expiries: readonly string[] = [],
      signal?: AbortSignal,
    ) => {
      const query = expiries.length > 0 ? `?exps=${expiries.map(encodeURIComponent).join(',')}` : '';
      return send<T | null>({ path: servicePath(MARKET_PATHS.dto, { product: symbol }) + query, signal });
    },
    getFutureTermStructure: async (product: string) =>
      recordsByKey(
        await send<FutureTermStructureReply>({
          path: servicePath(MARKET_PATHS.futureTermStructure, { product }),
        }),
      ),
    getAllFutureTermStructures: async (params: OverseasParams) =>
      productsByKey(
        await send<AllFutureTermStructuresReply>({ path: MARKET_PATHS.allFutureTermStructures, params }),
      ),
    getAllVolatilityTermStructures: async (params: OverseasParams) =>
      productsByKey(
        await send<AllVolatilityTermStructuresReply>({
          path: MARKET_PATHS.allVolatilityTermStructures,
          params,
        }),
      ),
    getWarehouseSeasonalHistory: async (years: readonly number[]) =>
      recordsByKey(
        await send<WarehouseSeasonalReply>({
          path: MARKET_PATHS.warehouseSeasonal,
          method: 'POST',
          body: { years: years.map(String) },
        }),
      ),
    getWarehouseHistoryByProduct: (product: string) =>
      send<WarehouseHistoryReply>({ path: MARKET_PATHS.warehouseHistory, method: 'POST', body: { product } }),
    getLastBars: async (codes: readonly string[]) => {
      const body = { codes };
      const bars = await send<LastBarRecord[]>({ path: MARKET_PATHS.lastBars, method: 'POST', body });
      return recordsIn(bars).map(readBar);
    },
    getLastBar: async (ticker: string) => {
      const bar = await send<LastBarRecord>({ path: servicePath(MARKET_PATHS.lastBar, { ticker }) });
      return bar && readBar(bar);
    },
    /** The list of codes travels as one JSON text. */
    getPriceVolatilityPreview: (codes: readonly string[]) =>
      send<PreviewItem[]>({
        path: MARKET_PATHS.priceVolatilitySeries,
        method: 'POST',
        body: { codes: JSON.stringify(codes) },
      }),
    getHolidays: (exchange = 'SHFE') =>
      send<string>({ path: servicePath(REFERENCE_PATHS.holidays, { exchange }) }),
  };
}

export type MarketApi = ReturnType<typeof createMarketApi>;

/** The market data object of a product, or null when the service has none. */
export async function fetchMarketDto<T extends LiveMarketDto = LiveMarketDto>(
  api: MarketApi,
  symbol: string,
  expiries?: readonly string[],
  signal?: AbortSignal,
): Promise<T | null> {
  const dto = await api.getMarketDto<T>(symbol, expiries, signal);
  if (!dto) return null;
  if (!dto.context?.i?.i) throw new TypeError('Invalid market DTO: context.i.i is required');
  return dto;
}

export function createLastBarsMap(bars: readonly DailyOhlcRecord[]): Map<string, DailyOhlcRecord> {
  return new Map(recordsIn(bars).flatMap((bar) => (bar.ts_code ? [[bar.ts_code, bar] as const] : [])));
}
