import type { LiveMarketDto } from '@/shared-core/quotes/market-dto';
import type { DailyOhlcRecord } from '@/shared-core/series/history-bars';
import type { PreviewItem } from '@/shared-core/series/preview-series';
import type { CtamapRow } from './ctamap';

/** One request to the service, as the REST client takes it; it resolves with the answer's result. */
export interface MarketRequest {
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

/** The service's market data endpoints. Term structures and warehouse records are shaped by their views. */
export function createMarketApi(send: SendMarketRequest) {
  return {
    getCtamapAll: (params: OverseasParams) => send<CtamapRow[]>({ path: 'ctamap-all', params }),
    getMarketDto: <T extends LiveMarketDto = LiveMarketDto>(
      symbol: string,
      expiries: readonly string[] = [],
      signal?: AbortSignal,
    ) => {
      const query = expiries.length > 0 ? `?exps=${expiries.map(encodeURIComponent).join(',')}` : '';
      return send<T | null>({ path: `dto/${encodeURIComponent(symbol)}${query}`, signal });
    },
    getFutureTermStructure: <T = unknown>(product: string) =>
      send<T>({ path: `future-ts/${encodeURIComponent(product)}` }),
    getAllFutureTermStructures: <T = unknown>(params: OverseasParams) =>
      send<T>({ path: 'future-ts-all', params }),
    getAllVolatilityTermStructures: <T = unknown>(params: OverseasParams) =>
      send<T>({ path: 'volatility-ts-all', params }),
    getWarehouseSeasonalHistory: <T = unknown>(years: readonly number[]) =>
      send<T>({ path: 'warehouse/seasonal-history-all', method: 'POST', body: { years } }),
    getWarehouseHistoryByProduct: <T = unknown>(product: string) =>
      send<T>({ path: 'warehouse/history', method: 'POST', body: { product } }),
    getLastBars: (codes: readonly string[]) =>
      send<DailyOhlcRecord[]>({ path: 'last-bars', method: 'POST', body: { codes } }),
    getLastBar: (ticker: string) => send<DailyOhlcRecord>({ path: `last-bar/${encodeURIComponent(ticker)}` }),
    /** The list of codes travels as one JSON text. */
    getPriceVolatilityPreview: (codes: readonly string[]) =>
      send<PreviewItem[]>({
        path: 'price-volatility-series',
        method: 'POST',
        body: { codes: JSON.stringify(codes) },
      }),
    getHolidays: (exchange = 'SHFE') => send<string>({ path: `holidays/${encodeURIComponent(exchange)}` }),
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
  return new Map(bars.flatMap((bar) => (bar.ts_code ? [[bar.ts_code, bar] as const] : [])));
}
