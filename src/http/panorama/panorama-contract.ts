/** Prices and open interest of all futures through the day, each with an ETag. */
export const PANORAMA_PATHS = {
  day: 'oi/day',
  /** The newest frames. */
  latest: 'oi/latest',
} as const;

type Column = (number | null)[];

/** Lists run parallel to `symbols`, those of `sector_agg` to `sector_names`. */
export interface OiFrame {
  /** Unix seconds. */
  ts: number;
  last?: Column;
  chg_pct?: Column;
  oi_chg_pct?: Column;
  notional?: Column;
  oi_chg_notional?: Column;
  sector_agg?: { x_pct: Column; y_pct: Column; conc?: Column; notional_prev?: Column };
}

export interface OiBundle {
  trading_day: string;
  symbols: string[];
  names_cn: string[];
  sectors?: (string | null)[];
  price_unit?: (string | null)[];
  sector_names: string[];
  frames: OiFrame[];
}
