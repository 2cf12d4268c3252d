import type { OiBundle, OiFrame } from '@/http/panorama/panorama-contract';
import { toFiniteNumberOrNull } from '@/shared-core/format/numbers';

/** A product at one time of the day. */
export interface OiSymbolRow {
  symbol: string;
  nameCn: string;
  sector: string | null;
  priceUnit: string;
  last: number | null;
  /** Percent, as all changes here. */
  chgPct: number | null;
  oiChgPct: number | null;
  /** Of all open positions, in yuan. */
  notional: number | null;
  /** Of what has been opened or closed since the day before. */
  oiChgNotional: number | null;
}

export interface OiSectorRow {
  name: string;
  xPct: number | null;
  yPct: number | null;
  conc: number | null;
  notionalPrev: number | null;
  /** Its products go different ways. */
  fragmented: boolean;
}

/** So much of a sector, in percent, has to go its way. */
const MOST_OF_SECTOR = 50;

export const zipFrameRows = (bundle: OiBundle, frame: OiFrame): OiSymbolRow[] =>
  bundle.symbols
    .map((symbol, index) => ({
      symbol,
      nameCn: bundle.names_cn[index] ?? '',
      sector: bundle.sectors?.[index] ?? null,
      priceUnit: bundle.price_unit?.[index] ?? '',
      last: toFiniteNumberOrNull(frame.last?.[index]),
      chgPct: toFiniteNumberOrNull(frame.chg_pct?.[index]),
      oiChgPct: toFiniteNumberOrNull(frame.oi_chg_pct?.[index]),
      notional: toFiniteNumberOrNull(frame.notional?.[index]),
      oiChgNotional: toFiniteNumberOrNull(frame.oi_chg_notional?.[index]),
    }))
    .filter(({ symbol }) => symbol !== '');

export const zipSectorRows = (
  sectorNames: readonly string[],
  aggregate: OiFrame['sector_agg'],
): OiSectorRow[] =>
  sectorNames.map((name, index) => {
    const conc = toFiniteNumberOrNull(aggregate?.conc?.[index]);
    return {
      name,
      xPct: toFiniteNumberOrNull(aggregate?.x_pct?.[index]),
      yPct: toFiniteNumberOrNull(aggregate?.y_pct?.[index]),
      conc,
      notionalPrev: toFiniteNumberOrNull(aggregate?.notional_prev?.[index]),
      fragmented: conc !== null && conc <= MOST_OF_SECTOR,
    };
  });

export const isOiSymbolPresent = (row: OiSymbolRow): boolean =>
  row.last !== null || row.oiChgPct !== null || row.notional !== null;

export const isSectorChartable = (row: OiSectorRow): boolean =>
  row.xPct !== null && row.yPct !== null && row.notionalPrev !== null;
