/** What two futures cost against one another. `family` is a family's id, "@" and a year. */
export const SPREAD_PATHS = {
  products: 'spreads/products',
  /** `?product_id=&core_only=true` */
  calendarSpreads: 'spreads/calendar-spreads',
  calendarYears: 'spreads/calendar-families/:family/years',
  pairs: 'spreads/intercommodity-pairs',
  /** `?pair_id=` */
  pairSpreads: 'spreads/intercommodity-spreads',
} as const;

/** Where one spread in one year is described; with one of `SPREAD_DETAILS` behind it, more of it. */
export const SPREAD_DETAIL_PATHS = {
  calendar: 'spreads/calendar-spreads/:family',
  intercommodity: 'spreads/intercommodity-spreads/:family',
} as const;

export const SPREAD_DETAILS = {
  quote: '/quote',
  /** `?window=all` or `5y` */
  position: '/position',
  bands: '/historical-bands',
  seasons: '/seasonal-points',
  minutes: '/minute-points',
  contracts: '/contracts',
} as const;

export type SpreadState = 'ok' | 'insufficient_history' | 'no_price';
export type SpreadTier =
  'default_candidate' | 'extended' | 'observe' | 'insufficient_overlap' | 'historical_only';
export type SpreadQuoteStatus =
  'same_minute' | 'latest_available' | 'previous_session' | 'missing' | 'unknown';

export interface SpreadMeta {
  snapshot_id: string;
  snapshot_date: string;
  observation_at: string;
  history_through: string;
  is_live: boolean;
  live: {
    status: 'live' | 'delayed' | 'offline' | 'closed' | 'starting';
    source_received_at: string;
    lag_seconds: number;
    minute_through: string;
    published_at: string;
    synced_at: string;
    message: string;
  } | null;
}

export interface SpreadProduct {
  name: string;
  symbol: string;
  exchange: string;
}

export interface SpreadProductRow extends SpreadProduct {
  id: string;
  tier_counts: Partial<Record<SpreadTier, number>>;
}

/** Where a spread stands among the same days of earlier years. */
export interface SpreadStanding {
  selected_year: number | null;
  state: SpreadState | null;
  /** 0 to 100 */
  percentile: number | null;
  recent_percentile: number | null;
  reference_years: number | null;
  spread: number | null;
  sample_ts: string | null;
}

export interface CalendarFamilyRecord {
  id: string;
  label: string;
  near_month: number;
  far_month: number;
  year_offset: 0 | 1;
  tier: SpreadTier | null;
  selection_reason: string | null;
}

export interface CalendarSpreadRow extends SpreadStanding {
  family_id: string;
  family: CalendarFamilyRecord;
  label: string;
  product_id: string;
  name: string;
  symbol: string;
  exchange: string;
  sector: string;
  near_contract: string | null;
  far_contract: string | null;
}

export interface IntercommodityPair {
  id: string;
  product_a: SpreadProduct;
  product_b: SpreadProduct;
  unit: string;
  sector: string;
  description: string;
  interpretation?: string;
}

export interface IntercommoditySpreadRow extends SpreadStanding {
  id: string;
  pair_id: string;
  family_id: string;
  label: string;
  /** YYYYMM as a number */
  actual_delivery_month: number;
  delivery_month: number;
  a_contract: string | null;
  b_contract: string | null;
}

/** A spread in one year. */
export interface SpreadSummary {
  selected_year: number | null;
  state: SpreadState | null;
  change_5: { value: number; from_date: string | null } | null;
  missing_sample_days: number | null;
  sample_is_snapshot_date: boolean;
}

export interface CalendarSpreadSummary extends SpreadSummary {
  family: CalendarFamilyRecord;
}

export interface IntercommoditySpreadSummary extends SpreadSummary {
  family: { id: string; label: string };
  pair: IntercommodityPair;
  actual_delivery_month: number;
}

/** "ctp_observed", or that of a traded minute. */
export type QuoteBasis = 'ctp_observed' | 'traded_minute';

/** How old the prices of both legs are. */
export interface SpreadLegTimes {
  near_quote_basis: QuoteBasis | null;
  near_quote_ts: string | null;
  near_observed_ts: string | null;
  far_quote_basis: QuoteBasis | null;
  far_quote_ts: string | null;
  far_observed_ts: string | null;
}

export interface SpreadQuote extends SpreadLegTimes {
  spread: number;
  sample_ts: string;
  trading_day: string;
  quote_status: SpreadQuoteStatus;
  quote_gap_minutes: number;
  sync_minutes: number;
  weak_oi: number;
  near_contract: string;
  near_close: number;
  far_contract: string;
  far_close: number;
}

export interface MissingSpreadQuote {
  spread: null;
  quote_status: 'missing';
}

/** Without a price of one of its legs, a spread has a status and nothing else. */
export type LatestSpread = { [Field in keyof SpreadQuote]?: SpreadQuote[Field] | null } & {
  spread: number | null;
};

export interface SpreadReference {
  percentile: number | null;
  n_years: number | null;
  n_days: number | null;
}

export interface SpreadBandPoint extends SpreadLegTimes {
  /** Days since the first one of the delivery month. */
  relative_day: number;
  band: [low: number, high: number];
  historical_median: number;
  spread: number | null;
  trading_day: string | null;
  sample_ts: string | null;
}

export interface SpreadSeasonPoint {
  year: number;
  selected: boolean;
  relative_day: number;
  spread: number | null;
  trading_day: string | null;
}

export interface SpreadMinutePoint extends SpreadLegTimes {
  sample_ts: string;
  spread: number | null;
}

export interface SpreadContract {
  role: 'near' | 'far' | 'a' | 'b';
  contract_id: string | null;
  price: number | null;
  quote_basis: QuoteBasis | null;
  quote_ts: string | null;
  observed_ts: string | null;
}
