import { useQuery } from '@tanstack/react-query';
import { useMemo } from 'react';
import type { GexLiveStructure } from '@/http/gamma/gamma-contract';
import { gexQueries } from '@/http/gamma/gamma-queries';
import type { GexSymbol } from './gex-symbol';
import { EMPTY_STRUCTURE, type GexChartStructure, selectChartStructure } from './live-structure';

/** How the month stands, as far as that is known. */
export type GexProbeState =
  | { kind: 'loading' }
  | { kind: 'error'; error: unknown }
  /** With `failedSince` the last refresh has failed, and this is how it stood then. */
  | { kind: 'ready'; focus: GexLiveStructure; failedSince: number | null };

export interface GexStructureSession {
  state: GexProbeState;
  live: GexLiveStructure | null;
  structure: GexChartStructure;
  /** Fails when the request does. */
  reload: () => Promise<unknown>;
}

/**
 * The latest structure of a month. `tradingDay` (YYYY-MM-DD) is that of the chart's last bar: a structure of a day
 * before counts as one that still awaits its session.
 */
export function useGexStructureSession(
  { productOpt, expiry, profile }: GexSymbol,
  enabled: boolean,
  tradingDay: string,
): GexStructureSession {
  const query = useQuery({
    ...gexQueries.latest(productOpt, { expiry, exchange: profile.exchange }),
    enabled,
  });
  const { data, error, dataUpdatedAt, refetch } = query;
  const isOld = data !== undefined && tradingDay !== '' && data.replay_date < tradingDay;
  const live = useMemo(
    () => (data ? { ...data, awaiting_session: data.awaiting_session || isOld } : null),
    [data, isOld],
  );
  const state = useMemo((): GexProbeState => {
    if (live) return { kind: 'ready', focus: live, failedSince: error ? dataUpdatedAt : null };
    return error ? { kind: 'error', error } : { kind: 'loading' };
  }, [live, error, dataUpdatedAt]);
  const structure = useMemo(
    () => (live ? selectChartStructure(live, expiry) : EMPTY_STRUCTURE),
    [live, expiry],
  );
  return {
    state,
    live,
    structure,
    reload: () => refetch({ cancelRefetch: false, throwOnError: true }),
  };
}
