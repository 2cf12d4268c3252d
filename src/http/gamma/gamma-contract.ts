/** How those who made the options' market have to follow the price. `symbol` is the option product. */
export const GAMMA_PATHS = {
  /** `?expiry=202509` */
  latest: 'gex/:symbol/latest',
  strikes: 'gex/:symbol/strikes',
  /** `?date=YYYY-MM-DD&expiry=202509`: frames, the earliest first. */
  replay: 'gex/:symbol/replay',
  historyContracts: 'gex-history/:symbol/contracts',
  /** `expiry` as the exchange writes it: 2509, at CZCE 509; `?trading_days=20&version=` */
  historySnapshots: 'gex-history/:symbol/:expiry/snapshots',
} as const;

/** Billions of yuan for a move of one percent. */
export interface GexStrikeRow {
  k: number;
  call_gamma_bn: number;
  put_gamma_bn: number;
}

export interface GexExpiryAgg {
  call_wall: number | null;
  put_wall: number | null;
  gamma_flip: number | null;
  net_gex_bn: number;
}

export interface GexExpiryEntry {
  /** YYYYMM */
  code: string;
  dte: number;
  /** 0 to 1 */
  gamma_share: number;
  has_gamma: boolean;
  agg: GexExpiryAgg;
}

export interface GexReplayFrame extends GexExpiryAgg {
  /** YYYY-MM-DD HH:mm:ss */
  ts: string;
  spot: number;
}

export interface GexEvent {
  kind: string;
  /** HH:mm */
  ts: string;
  level?: number | null;
  note?: string | null;
  sym: string;
}

export interface GexFlowRow {
  window_min: number;
  strike: number;
  delta_bn: number;
}

/** Answer to `latest` and `strikes`; events and flows only of the month asked for. */
export interface GexLiveStructure {
  strikes: Readonly<Record<string, GexStrikeRow[]>>;
  expiries: GexExpiryEntry[];
  events_by_exp?: Readonly<Record<string, GexEvent[]>>;
  flows_by_exp?: Readonly<Record<string, GexFlowRow[]>>;
  spot: number;
  /** Times with their zone. */
  updated_at: string;
  data_asof: string;
  market_state: 'open' | 'closed' | 'eod';
  freshness_sec: number;
  strike_window: { near_spot: number };
  /** Absent for funds, which have no future to hedge with. */
  hedge_underlying?: string;
  hedge_mult?: number;
  /** The session has begun, its first data have not come: this is the structure of the session before. */
  awaiting_session: boolean;
  /** YYYY-MM-DD */
  replay_date: string;
}

export interface GexHistoryCatalog {
  version: string;
  publication_status: 'published' | 'preview';
  contracts: { code: string; label: string; last_date: string }[];
}

export interface GexHistorySnapshot {
  date: string;
  status: 'available' | 'partial' | 'missing';
  net_gex_bn: number | null;
  strikes: {
    k: number;
    status: 'available' | 'partial';
    call_gamma_bn: number | null;
    put_gamma_bn: number | null;
  }[];
}

export interface GexHistorySeries {
  symbol: string;
  expiry: string;
  version: string;
  window: { from: string | undefined; to: string | undefined };
  /** The oldest first. */
  snapshots: GexHistorySnapshot[];
}
