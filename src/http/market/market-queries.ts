import { keepPreviousData, queryOptions } from '@tanstack/react-query';
import { formatTime } from '@/shared-core/clock';
import { readList, recordsIn } from '@/shared-core/records';
import { buildPreviewSeriesMaps } from '@/shared-core/series/preview-series';
import type { MarketDataDto } from '@/strategy-core/instruments/market-data';
import { http } from '../client/api-client';
import { liveWhileTrading } from '../client/poll-while-trading';
import {
  CACHE_TTL,
  LAST_BAR_STALE_TIME,
  LAST_BARS_STALE_TIME,
  PRICE_VOLATILITY_PREVIEW_STALE_TIME,
  REALTIME_REFETCH_INTERVAL,
  REALTIME_STALE_TIME,
} from './cache-lifetimes';
import { normalizeCtamapFields } from './ctamap';
import { createLastBarsMap, createMarketApi, fetchMarketDto, type OverseasParams } from './market-api';
import { createStableDtoRequest, createStablePriceVolatilityCodes, marketKeys } from './market-keys';

export const marketApi = createMarketApi(http);

/** The market data of every page, by the one cache that all of them share. */
export const marketQueries = {
  dto: (symbol: string, expiries: readonly (string | number)[] = []) => {
    const stable = createStableDtoRequest(symbol, expiries);
    return queryOptions({
      queryKey: marketKeys.dto(stable.symbol, stable.expiries),
      queryFn: ({ signal }) =>
        fetchMarketDto<MarketDataDto>(marketApi, stable.symbol, stable.expiries, signal),
    });
  },
  /** Loaded once: from then on the values come live. */
  ctamapAll: (params: OverseasParams) =>
    queryOptions({
      queryKey: marketKeys.ctamapAll(params),
      queryFn: async () => {
        const rows = recordsIn(await marketApi.getCtamapAll(params));
        return readList(rows, (record) => {
          const row = normalizeCtamapFields(record);
          return row.prodUnd ? { ...row, product_alias: row.product_alias ?? row.prodUnd } : null;
        });
      },
      staleTime: Number.POSITIVE_INFINITY,
    }),
  futureTermStructure: (product: string, live = false) =>
    queryOptions({
      queryKey: marketKeys.futureTermStructure(product),
      queryFn: () => marketApi.getFutureTermStructure(product),
      staleTime: REALTIME_STALE_TIME,
      ...(live && liveWhileTrading(REALTIME_REFETCH_INTERVAL)),
    }),
  allFutureTermStructures: (params: OverseasParams) =>
    queryOptions({
      queryKey: marketKeys.allFutureTermStructures(params),
      queryFn: () => marketApi.getAllFutureTermStructures(params),
      staleTime: REALTIME_STALE_TIME,
    }),
  allVolatilityTermStructures: (params: OverseasParams) =>
    queryOptions({
      queryKey: marketKeys.allVolatilityTermStructures(params),
      queryFn: () => marketApi.getAllVolatilityTermStructures(params),
      staleTime: REALTIME_STALE_TIME,
    }),
  warehouseSeasonalHistory: (years: readonly number[]) =>
    queryOptions({
      queryKey: marketKeys.warehouseSeasonalHistory(years),
      queryFn: () => marketApi.getWarehouseSeasonalHistory(years),
      placeholderData: keepPreviousData,
      staleTime: CACHE_TTL.STATIC,
    }),
  warehouseHistory: (product: string) =>
    queryOptions({
      queryKey: marketKeys.warehouseHistory(product),
      queryFn: () => marketApi.getWarehouseHistoryByProduct(product),
      staleTime: CACHE_TTL.STATIC,
    }),
  /** Rows already shown keep their prices while another list of symbols loads. */
  lastBars: (symbols: readonly string[]) => {
    const codes = createStablePriceVolatilityCodes(symbols);
    return queryOptions({
      queryKey: marketKeys.lastBars(codes),
      queryFn: async () => createLastBarsMap(await marketApi.getLastBars(codes)),
      staleTime: LAST_BARS_STALE_TIME,
      placeholderData: keepPreviousData,
    });
  },
  lastBar: (symbol: string) =>
    queryOptions({
      queryKey: marketKeys.lastBar(symbol),
      queryFn: () => marketApi.getLastBar(symbol),
      staleTime: LAST_BAR_STALE_TIME,
    }),
  priceVolatilityPreview: (symbols: readonly string[]) => {
    const codes = createStablePriceVolatilityCodes(symbols);
    return queryOptions({
      queryKey: marketKeys.priceVolatilityPreview(codes),
      queryFn: async () =>
        buildPreviewSeriesMaps(recordsIn(await marketApi.getPriceVolatilityPreview(codes))),
      staleTime: PRICE_VOLATILITY_PREVIEW_STALE_TIME,
      ...liveWhileTrading(PRICE_VOLATILITY_PREVIEW_STALE_TIME),
    });
  },
  /** This year's, as YYYYMMDD. */
  holidays: (exchange = 'SHFE') =>
    queryOptions({
      queryKey: marketKeys.holidays(exchange),
      queryFn: async () => {
        const year = formatTime(Date.now(), 'YYYY');
        return (await marketApi.getHolidays(exchange)).split(',').filter((date) => date.startsWith(year));
      },
      staleTime: CACHE_TTL.STATIC,
    }),
};
