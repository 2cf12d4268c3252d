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
  variety_count: number | null;
  series_count: number | null;
  coverage: { known_contracts: number | null; eligible_contracts: number | null };
  metrics: { time_value_cny: number | null };
  observation_range: { max: string | null };
}

export interface TimeValueMonthSummary {
  freshness: string | null;
  expiry_at: string | null;
  dte_calendar_now: number | null;
  dte_trading_now: number | null;
  /** All null where no contract counts. */
  metrics: {
    decay_24h_pct: number | null;
    time_value_cny: number | null;
    decay_1h_cny: number | null;
    decay_24h_cny: number | null;
  };
  coverage: {
    weighted_contracts: number | null;
    eligible_contracts: number | null;
    known_contracts: number | null;
    eligible_fraction: number | null;
    issue_counts: Readonly<Record<string, number>>;
  };
  valuation_asof: string | null;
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
  freshness: string | null;
  market_state: string | null;
  issues: string[];
  eligible: boolean;
  quality_status: string | null;
  moneyness: string | null;
}

export interface TimeValuePair {
  call_id: string | undefined;
  put_id: string | undefined;
}
