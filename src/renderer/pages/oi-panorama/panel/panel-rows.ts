/*
 * Brings product and sector rows into one shape, so that one table, one sort and one set of
 * columns serve both. selectionOf goes the other way, from a clicked row to the entity to select,
 * which works because id holds the sector name or the product symbol.
 */
import { isOiSymbolPresent, isSectorChartable, type OiSectorRow, type OiSymbolRow } from '../data/frame-rows';
import type { OiSelection } from '../data/panorama-store';

export type PanelTab = 'all' | 'rank' | 'sector';

export interface OiPanelRow {
  /**
   * RightPanel compares this with selectionId's result to find the selected row.
   */
  id: string;
  kind: OiSelection['kind'];
  nameCn: string;
  code: string;
  fragmented: boolean;
  chgPct: number | null;
  oiPct: number | null;
  notional: number | null;
  /** Stands on the chart, too. */
  chartable: boolean;
}

/**
 * Sectors are not filtered as products are: those that cannot be charted stay in the list, marked
 * by chartable.
 */
export const toSectorPanelRows = (rows: readonly OiSectorRow[]): OiPanelRow[] =>
  rows.map((row) => ({
    id: row.name,
    kind: 'sector',
    nameCn: row.name,
    code: '',
    fragmented: row.fragmented,
    chgPct: row.yPct,
    oiPct: row.xPct,
    notional: row.notionalPrev,
    chartable: isSectorChartable(row),
  }));

/** Of one sector, or all. */
export const toSymbolPanelRows = (rows: readonly OiSymbolRow[], sector: string | null): OiPanelRow[] =>
  rows
    .filter((row) => isOiSymbolPresent(row) && (sector === null || row.sector === sector))
    .map((row) => ({
      id: row.symbol,
      kind: 'symbol',
      nameCn: row.nameCn,
      code: row.symbol,
      fragmented: false,
      chgPct: row.chgPct,
      oiPct: row.oiChgPct,
      notional: row.notional,
      chartable: true,
    }));

export const selectionOf = ({ kind, id }: OiPanelRow): OiSelection =>
  kind === 'sector' ? { kind, name: id } : { kind, symbol: id };
