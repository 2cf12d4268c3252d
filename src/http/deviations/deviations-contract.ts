/** Quotes that contradict each other. */
export const DEVIATION_PATHS = {
  meta: 'devlens/meta',
  detectors: 'devlens/detectors',
  flags: 'devlens/flags',
  symbols: 'devlens/symbols',
  /** `?limit=200&expand=legs,economics` */
  episodes: 'devlens/episodes',
  legs: 'devlens/episodes/:id/legs',
  economics: 'devlens/episodes/:id/economics',
  timeline: 'devlens/episodes/:id/timeline',
} as const;

export interface DevlensNotice {
  /** How the figures are defined. */
  caliber: string;
  not_advice: boolean;
  no_order_routing: string;
  american_exercise: string;
  data_source: string;
}

export interface DeviationMetaReply {
  notice: DevlensNotice;
}

/** "single_leg_intrinsic", "vertical_spread", "butterfly_convexity", and what the service adds to them. */
type DetectorId = string;

export interface DevlensDetector {
  id: DetectorId;
  name_zh: string | null;
  boundary_zh?: string | null;
  boundary_formula?: string | null;
  formula_note?: string | null;
  known_limitations: string[];
}

export type DeviationFlagCode = 'low_liq' | 'suspect_basis' | 'ask_driven' | 'fee_provisional';

export interface DevlensFlagDefinition {
  code: string;
  meaning_zh?: string | null;
  trigger_zh?: string | null;
}

export interface DevlensLeg {
  strike: number;
  px: number | null;
  qty: number | null;
  opt: 'C' | 'P';
  side: 'ask' | 'bid';
}

export interface DevlensEconomics {
  mult: number | null;
  fee_cny: number | null;
}

/** A figure that is not known is null. */
export interface DevlensEpisode {
  id: string;
  sym: string;
  series: string;
  detector: DetectorId;
  /** "gross" where fees eat the gain, else "net". */
  tier: string | null;
  tier_note?: string | null;
  net_cny: number | null;
  /** "live", "stale_live", "closed" */
  status: string | null;
  visible_s: number | null;
  max_quote_age_s?: number | null;
  flags: Readonly<Partial<Record<DeviationFlagCode, boolean>>>;
  last_seen_ms: number | null;
  max_rel_spread: number | null;
  min_oi: number | null;
  legs?: DevlensLeg[];
  economics?: DevlensEconomics | null;
}

export interface DevlensFeed {
  /** `state` is "live", "stale", "closed", "preparing" or "unavailable". */
  as_of: { state: string | null; last_tick_ms: number | null };
  data: DevlensEpisode[];
}

export interface DeviationTimelinePoint {
  ts_ms: number;
  net_cny: number;
}
