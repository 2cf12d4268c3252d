import type { Instrument } from '@/ctp-trading/records/catalog';
import type { Position, Positions } from '@/ctp-trading/records/position';
import { indexInstruments } from '@/shared-core/instruments/catalogue-index';
import { domesticProfiles, type ProductProfile } from '@/shared-core/products/product-profile';
import { resolveProductCandidatesForInstrument } from '../../order-tickets/ticket/product-lookup';
import { partitionCatalogCombinationPositions } from '../../trading/positions/combination-positions';
import type { PositionSummary, WatchlistRow } from './watchlist-row';

/** The product of a position's contract, option or future. */
export function findPositionProductUnd(
  { instrumentId }: Pick<Position, 'instrumentId'>,
  instruments: readonly Instrument[],
  profiles: readonly ProductProfile[],
): string | null {
  const instrument = indexInstruments(instruments).get(instrumentId);
  const candidates = resolveProductCandidatesForInstrument(instrumentId, instrument?.productId);
  const found = domesticProfiles(profiles).find((profile) =>
    [profile.productUnd, profile.productOpt].some((code) => candidates.includes(code.toUpperCase())),
  );
  return found?.productUnd ?? null;
}

/** Open lots by product, whatever the month. Those of a combination are there already, leg by leg. */
export function sumPositionsByProduct(
  positions: Positions,
  instruments: readonly Instrument[],
  profiles: readonly ProductProfile[],
): ReadonlyMap<string, PositionSummary> {
  const totals = new Map<string, PositionSummary>();
  const { single } = partitionCatalogCombinationPositions(
    Object.values(positions),
    indexInstruments(instruments),
  );
  for (const held of single) {
    const productUnd = held.position > 0 && findPositionProductUnd(held, instruments, profiles);
    if (!productUnd) continue;
    const { longPosition, shortPosition } = totals.get(productUnd) ?? { longPosition: 0, shortPosition: 0 };
    const isShort = held.posDirection === 'SHORT';
    totals.set(productUnd, {
      longPosition: longPosition + (isShort ? 0 : held.position),
      shortPosition: shortPosition + (isShort ? held.position : 0),
    });
  }
  return totals;
}

export const patchWatchlistRowsWithPositionSummary = (
  rows: readonly WatchlistRow[],
  totals: ReadonlyMap<string, PositionSummary>,
): WatchlistRow[] => rows.map((row) => ({ ...row, positionSummary: totals.get(row.productUnd) ?? null }));
