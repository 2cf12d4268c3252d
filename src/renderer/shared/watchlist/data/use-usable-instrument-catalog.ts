import { useRef } from 'react';
import type { Instrument, InstrumentCatalogStatus } from '@/ctp-trading/records/catalog';
import { useCtpTradingState } from '../../trading/provider/hooks';
import type { UsableCatalogue } from '../model/build-rows';

/** The last whole list: rows keep their contracts while the front sends another one. */
function nextUsableCatalogue(
  last: UsableCatalogue | null,
  instruments: readonly Instrument[],
  { source, loading, stale }: InstrumentCatalogStatus,
): UsableCatalogue {
  const isWhole = instruments.length > 0 && (source !== 'network' || !(loading || stale));
  if (last && ((!isWhole && source !== 'none') || last.instruments === instruments)) return last;
  return { isReady: instruments.length > 0, instruments };
}

export function useUsableInstrumentCatalog(): UsableCatalogue {
  const instruments = useCtpTradingState((state) => state.instruments);
  const status = useCtpTradingState((state) => state.instrumentCatalogStatus);
  const last = useRef<UsableCatalogue>(null);
  last.current = nextUsableCatalogue(last.current, instruments, status);
  return last.current;
}
