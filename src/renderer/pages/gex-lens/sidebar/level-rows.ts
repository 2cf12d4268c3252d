/*
 * Turns the walls, the flip and the current price into one list of rows for display. All four rows
 * are built first, with their distance from the current price, and then filtered and sorted. An
 * unknown wall or current price thus drops out, while the flip keeps its row even without a price.
 */
import { GEX_TERMS, termHover } from '../records/gex-terms';
import { vsSpotPct } from '../records/gex-values';
import type { GexLevels } from '../structure/live-structure';

export interface LevelRow {
  kind: 'put' | 'call' | 'flip' | 'spot';
  price: number | null;
  label: string;
  hover?: string;
  /** How far from the current price. */
  delta: string | null;
  color: string;
}

const { putWall, callWall, flip, spot: spotTerm } = GEX_TERMS;

/** From the highest price to the lowest; a flip that is not known comes last. */
export function levelRowsOf(levels: GexLevels, spot: number | null): LevelRow[] {
  const deltaOf = (price: number | null) => (price === null || spot === null ? null : vsSpotPct(price, spot));
  const rows: LevelRow[] = [
    {
      kind: 'put',
      price: levels.putWall,
      label: putWall.label,
      hover: termHover(putWall),
      delta: deltaOf(levels.putWall),
      color: 'var(--zent-green)',
    },
    {
      kind: 'call',
      price: levels.callWall,
      label: callWall.label,
      hover: termHover(callWall),
      delta: deltaOf(levels.callWall),
      color: 'var(--zent-red)',
    },
    {
      kind: 'flip',
      price: levels.gammaFlip,
      label: flip.label,
      hover: termHover(flip),
      delta: deltaOf(levels.gammaFlip),
      color: 'var(--zent-yellow-amber)',
    },
    { kind: 'spot', price: spot, label: spotTerm.label, delta: null, color: 'var(--zent-future)' },
  ];
  const lowest = Number.NEGATIVE_INFINITY;
  // After this filter only the flip can still have a null price.
  return rows
    .filter(({ kind, price }) => price !== null || kind === 'flip')
    .sort((one, other) => {
      // A missing flip counts as minus infinity and so sinks to the end. Equal prices keep the
      // order in which the rows were built: with put wall and current price both at 3900, put
      // stands before spot.
      const [a, b] = [one.price ?? lowest, other.price ?? lowest];
      return a === b ? 0 : b - a;
    });
}
