/** What options say about the moves to come. */
export const VOLATILITY_PATHS = {
  indicators: 'get-indicators/:product/:exp',
  surface: 'volatility-surface/:product',
  yesterdaySurface: 'volatility-surface-yday/:product/:exp',
  /** `symbol` is the option symbol id of the product's profile, `date` YYYY-MM-DD. */
  pastSurface: 'past-volatility-surface-symbol-date/:symbol/:date',
  skewmap: 'skewmap',
  surfacemap: 'surfacemap',
} as const;

/** Volatilities in percent, ranks from 0 to 100. None for a month that has no fit yet. */
export interface VolatilityIndicatorsReply {
  skew: number | null;
  skew_percentile: number | null;
  atmv: number | null;
  atmv_1d_pre: number | null;
  atmv_percentile: number | null;
  rv22: number;
  /** 1 while the fit follows the market. */
  ready_fit: number;
}

/**
 * One month's smile as it travels: `display_strike`, `theovol_…`, `mktvol_…`, `delta_…`, `theo_vol` and `strike_…` are
 * JSON texts, the others numbers or texts; empty where there is none.
 */
export type RawExpiryRecord = Readonly<Record<string, string | number>>;

/** By month, YYYYMM. */
export type SurfaceReply = Readonly<Record<string, RawExpiryRecord>>;

/** The fitted smiles of a past day's close, by month. A volatility of 100 means none. */
export type PastSurfaceReply = Readonly<Record<string, { theo_vol: [strike: number, volatility: number][] }>>;

export interface SkewmapBody {
  /** Months by option product; without any, every product answers with its main month. */
  selectedExpiries: Readonly<Record<string, string>>;
  add_overseas?: boolean;
}

/** By option product. */
export type SkewmapReply = Readonly<Record<string, SkewmapProductData>>;

export interface SkewmapProductData {
  ctamap_data: {
    exp: string | undefined;
    prodUnd: string;
    product_alias: string;
    sector: string;
    exchange: string;
    has_night_trading: number;
    is_overseas: number;
    gui_order: number;
  };
  /** All months; only the asked one has a smile. */
  exp_data: Readonly<Record<string, RawExpiryRecord | null>>;
}

/** By option product. */
export type SurfacemapResponse = Readonly<Record<string, SurfacemapProductEntry>>;

export interface SurfacemapProductEntry {
  /** Change of the main month's underlying, as a fraction. */
  ctn: number;
  /** Its change over the last five minutes, in percent. */
  frontfwd_mom: number;
  /** The main month. */
  exp: string;
  is_overseas: number;
  exps: Readonly<Record<string, SurfacemapExpiryEntry>>;
}

/** Seven pairs by the delta of the put: first 0.8, the call of 20 delta; last 0.2, the put of 20 delta. */
export type DeltaLevels = readonly (readonly [delta: number, value: number | null])[];

export interface SurfacemapExpiryEntry {
  sector: string;
  skew: number | null;
  theovol_tday: DeltaLevels;
  /** Points since yesterday's close. */
  theovol_diff: DeltaLevels;
  /** Points over the last five minutes. */
  svalphaT: DeltaLevels;
  is_ready: number;
}
