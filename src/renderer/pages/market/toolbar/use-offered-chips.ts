import { useEffect, useMemo } from 'react';
import type { FilterOption } from '@/shared-core/products/filter-options';
import type { MarketRow } from '../data/live-market';
import { useMarketSettings } from '../settings';

/** Chips that would lead to an empty table are left out, and with the chip goes what it had chosen. */
export function useOfferedChips(rows: readonly MarketRow[] | undefined) {
  const offered = useMemo(
    () => ({
      sectors: new Set(rows?.map(({ sector }) => sector)),
      exchanges: new Set(rows?.map(({ exchange }) => exchange)),
    }),
    [rows],
  );
  const { selectedSector, selectedExchange, setSelectedSector, setSelectedExchange } = useMarketSettings();
  const hasRows = Boolean(rows?.length);
  useEffect(() => {
    if (hasRows && selectedSector && !offered.sectors.has(selectedSector)) setSelectedSector('');
    if (hasRows && selectedExchange && !offered.exchanges.has(selectedExchange)) setSelectedExchange('');
  }, [hasRows, offered, selectedSector, selectedExchange, setSelectedSector, setSelectedExchange]);
  return {
    sectorOptionFilter: ({ value }: FilterOption) => value === '' || offered.sectors.has(value),
    exchangeOptionFilter: ({ value }: FilterOption) => value === '' || offered.exchanges.has(value),
  };
}
