import type { DailyOhlcRecord } from '@/shared-core/series/history-bars';

/** The market at a glance. `ctamap` answers with `CtamapRow` records, `dto` with the market data object or null. */
export const MARKET_PATHS = {
  ctamap: 'ctamap-all',
  /** `?exps=202509,202511`; none means all months. */
  dto: 'dto/:product',
  futureTermStructure: 'future-ts/:product',
  allFutureTermStructures: 'future-ts-all',
  allVolatilityTermStructures: 'volatility-ts-all',
  lastBars: 'last-bars',
  lastBar: 'last-bar/:ticker',
  /** Prices and volatilities of the running day by minute, as `PreviewItem` records. */
  priceVolatilitySeries: 'price-volatility-series',
  warehouseSeasonal: 'warehouse/seasonal-history-all',
  warehouseHistory: 'warehouse/history',
} as const;

/** The running trading day of one contract. */
export interface LastBarRecord extends DailyOhlcRecord {
  /** The code as it was asked. */
  ts_code: string;
  /** The close before the last five trading days. */
  pre_close_1w?: number | null;
}

/** One month of a product's futures. */
export interface FutureMonthRecord {
  /** Years left. */
  maturity: number;
  /** None where nobody buys or sells. */
  bid: number | null;
  ask: number | null;
  future_tday: number;
  future_yday: number;
  oi_tday: number;
  oi_yday: number;
  days_to_expiry: number;
}

/** By month, YYYYMM. */
export type FutureTermStructureReply = Readonly<Record<string, FutureMonthRecord>>;

/** By product. */
export type AllFutureTermStructuresReply = Readonly<
  Record<string, { exps: FutureTermStructureReply; is_overseas: number }>
>;

/** One month of a product's options. Volatilities in percent; none for a month without a fit. */
export interface VolatilityMonthRecord {
  atmvol_tday: number | null;
  atmvol_yday: number | null;
  rho_tday: number | null;
  rho_yday: number | null;
  maturity_tday: number;
  maturity_yday: number;
  days_to_expiry: number;
  sum_oi_call: number;
  sum_oi_put: number;
  sum_poi_call: number;
  sum_poi_put: number;
}

/** By option product. */
export type AllVolatilityTermStructuresReply = Readonly<
  Record<
    string,
    {
      exps: Readonly<Record<string, VolatilityMonthRecord>>;
      is_overseas: number;
      /** The main month. */
      exp: string | undefined;
      /** The change of its underlying, as a fraction. */
      ctn: number | undefined;
    }
  >
>;

/** Registered lots by day of the year, one list for each year ("year2026"). */
export type SeasonalReceipts = { dataCategory: readonly string[] } & Readonly<
  Record<`year${number}`, readonly (number | null)[]>
>;

/** By product. */
export type WarehouseSeasonalReply = Readonly<Record<string, SeasonalReceipts>>;

/** The same of one product, and all days in a row. Empty for what has no warehouse. */
export type WarehouseHistoryReply =
  | (SeasonalReceipts & {
      category: readonly string[];
      value: readonly number[];
      /** Changes since the day before. */
      value2: readonly number[];
    })
  | Readonly<Record<string, never>>;
