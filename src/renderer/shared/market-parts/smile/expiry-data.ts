import { toFiniteNumberOrNull } from '@/shared-core/format/numbers';
import type { StrikeRecord } from './strike-open-interest';

/** A strike with its volatility, in percent, or its delta. */
export type SmilePoint = readonly [strike: number, value: number];

/** A month's options as the volatility views read them: lists and records decoded, figures as their shortest text. */
export interface VolatilityExpiryData {
  /** The strikes worth showing, from the lowest to the highest. */
  readonly display_strike?: readonly number[];
  readonly theovol_tday?: readonly SmilePoint[];
  readonly theovol_yday?: readonly SmilePoint[];
  readonly mktvol_tday_call_bid?: readonly SmilePoint[];
  readonly mktvol_tday_call_ask?: readonly SmilePoint[];
  readonly mktvol_tday_put_bid?: readonly SmilePoint[];
  readonly mktvol_tday_put_ask?: readonly SmilePoint[];
  readonly delta_tday_call?: readonly SmilePoint[];
  readonly delta_tday_put?: readonly SmilePoint[];
  readonly theo_vol?: readonly SmilePoint[];
  readonly strike_poi_c?: StrikeRecord;
  readonly strike_poi_p?: StrikeRecord;
  readonly strike_oid_c?: StrikeRecord;
  readonly strike_oid_p?: StrikeRecord;
  readonly forward_td?: string;
  readonly forward_yd?: string;
  readonly atmvol_tday?: string;
  readonly atmvol_yday?: string;
  readonly rho_tday?: string;
  readonly rho_yday?: string;
  readonly sum_oi_call?: string;
  readonly sum_oi_put?: string;
  readonly sum_poi_call?: string;
  readonly sum_poi_put?: string;
  readonly is_ready_fit?: string;
  readonly days_to_expiry?: string;
  readonly expiry?: string;
  readonly last_time?: string;
  readonly prior_date?: string;
}

/** By month, YYYYMM. */
export type VolatilityData = Readonly<Record<string, VolatilityExpiryData>>;

/** In the order of the months. */
export const expiriesOf = <Data>(byExpiry: Readonly<Record<string, Data>>): [string, Data][] =>
  Object.entries(byExpiry).sort(([a], [b]) => (a < b ? -1 : Number(a > b)));

/** A forward or a volatility; the service leaves out what it does not know, which reads as 0. */
export const knownFigure = (value: unknown): number | null => toFiniteNumberOrNull(value) || null;
