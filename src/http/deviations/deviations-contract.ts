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

export interface DevlensDetector {
  id: 'single_leg_intrinsic' | 'vertical_spread' | 'butterfly_convexity';
  name_zh: string;
  boundary_zh?: string;
  boundary_formula?: string;
  formula_note?: string;
  known_limitations: string[];
}

export type DeviationFlagCode = 'low_liq' | 'suspect_basis' | 'ask_driven' | 'fee_provisional';

export interface DevlensFlagDefinition {
  code: DeviationFlagCode;
  meaning_zh?: string;
  trigger_zh?: string;
}

export interface DevlensLeg {
  strike: number;
  px: number;
  qty: number;
  opt: 'C' | 'P';
  side: 'ask' | 'bid';
}

export interface DevlensEconomics {
  mult: number;
  fee_cny: number;
}

export interface DevlensEpisode {
  id: string;
  sym: string;
  series: string;
  detector: DevlensDetector['id'];
  /** "gross" where fees eat the gain. */
  tier: string;
  tier_note?: string;
  net_cny: number;
  status: 'live' | 'stale_live' | 'closed';
  visible_s: number;
  max_quote_age_s?: number;
  flags: Readonly<Record<DeviationFlagCode, boolean>>;
  last_seen_ms: number;
  max_rel_spread: number;
  min_oi: number;
  legs?: DevlensLeg[];
  economics?: DevlensEconomics;
}

export interface DevlensFeed {
  as_of: { state: 'live' | 'closed'; last_tick_ms: number };
  data: DevlensEpisode[];
}

export interface DeviationTimelinePoint {
  ts_ms: number;
  net_cny: number;
}
