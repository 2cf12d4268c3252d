import { useMemo, useState } from 'react';
import { indexInstruments } from '@/shared-core/instruments/catalogue-index';
import { useProductProfiles } from '../../../shared/products/product-runtime';
import { partitionCatalogCombinationPositions } from '../../../shared/trading/positions/combination-positions';
import { sortedPositions } from '../../../shared/trading/positions/sorted-positions';
import { useCtpTradingState } from '../../../shared/trading/provider/hooks';
import { createPositionRowReader, type PositionRow } from './model/position-row';

/**
 * All positions but the combinations, which have a table of their own. "held" are those shown: a counter may go on
 * reporting what was closed, with no lots, and locks need its revision.
 */
export function usePositionRows(): { all: readonly PositionRow[]; held: readonly PositionRow[] } {
  const positions = useCtpTradingState((state) => state.positions);
  const instruments = useCtpTradingState((state) => state.instruments);
  const products = useCtpTradingState((state) => state.products);
  const profiles = useProductProfiles();
  const [readRows] = useState(createPositionRowReader);
  return useMemo(() => {
    const { single } = partitionCatalogCombinationPositions(
      sortedPositions(positions),
      indexInstruments(instruments),
    );
    const all = readRows(single, { instruments, products, profiles });
    return { all, held: all.filter(({ position }) => position > 0) };
  }, [readRows, positions, instruments, products, profiles]);
}
