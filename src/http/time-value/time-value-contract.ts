/** How much of the options' prices melts with time. `series` is the month's key, as "M2705". */
export const TIME_VALUE_PATHS = {
  heatmap: 'market/option-time-value/heatmap/points',
  summary: 'market/option-time-value/summary',
  seriesSummary: 'market/option-time-value/series/:series/summary',
  contracts: 'market/option-time-value/series/:series/contracts',
  atmPair: 'market/option-time-value/series/:series/atm-pair',
} as const;

export interface TimeValueMeta {
  snapshot_id: string;
  freshness: string;
  market_state: 'open' | 'closed';
  /** Times with their zone. */
  generated_at: string;
  served_at: string;
}

export interface TimeValuePoint {
  series: string;
  symbol: string;
  name: string;
  exchange: string;
  /** Days left. */
  x: number | null;
  value: number | null;
}

export interface TimeValueSummary {
  variety_count: number;
  series_count: number;
  coverage: { known_contracts: number; eligible_contracts: number };
  metrics: { time_value_cny: number };
  observation_range: { max: string };
}

export interface TimeValueMonthSummary {
  freshness: string;
  expiry_at: string;
  dte_calendar_now: number;
  dte_trading_now: number;
  /** All null where no contract counts. */
  metrics: {
    decay_24h_pct: number | null;
    time_value_cny: number | null;
    decay_1h_cny: number | null;
    decay_24h_cny: number | null;
  };
  coverage: {
    weighted_contracts: number;
    eligible_contracts: number;
    known_contracts: number;
    eligible_fraction: number | null;
    issue_counts: Readonly<Record<string, number>>;
  };
  valuation_asof: string;
}

export interface TimeValueContract {
  contract_id: string;
  instrument: string | null;
  series: string;
  exchange: string;
  cp: 'C' | 'P';
  strike: number;
  bid: number | null;
  ask: number | null;
  last_price: number | null;
  last_observed_at: string | null;
  observed_at: string | null;
  forward: number | null;
  forward_observed_at: string | null;
  multiplier: number | null;
  expiry_at: string | null;
  rate: number | null;
  /** A fraction. */
  metrics: { iv: number | null };
  freshness: string;
  market_state: string;
  issues: string[];
  eligible: boolean;
  quality_status: string;
  moneyness: string;
}

export interface TimeValuePair {
  call_id: string | undefined;
  put_id: string | undefined;
}
