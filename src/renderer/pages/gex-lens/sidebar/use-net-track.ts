import { useQueries } from '@tanstack/react-query';
import { useMemo } from 'react';
import type { GexLiveStructure, GexReplayFrame } from '@/http/gamma/gamma-contract';
import { gexQueries } from '@/http/gamma/gamma-queries';
import type { GexSymbol } from '../structure/gex-symbol';
import { type NetGexTrackPoint, selectNetGexTrack, selectSummedNetGexTrack } from '../structure/net-track';

interface Options {
  symbol: GexSymbol;
  /** YYYY-MM-DD; empty while no trading day is known. */
  date: string;
  allMonths: GexLiveStructure | undefined;
  enabled: boolean;
  /** The day of the symbol's month, from whoever has it already. */
  frames: readonly GexReplayFrame[] | undefined;
  frame: GexReplayFrame | null;
}

export interface NetGexTrack {
  points: readonly NetGexTrackPoint[];
  /** Of all months with gamma together. */
  isSummed: boolean;
}

/** The day's net exposure: that of the frames given, or else that of all months, which are asked for. */
export function useNetTrack({ symbol, date, allMonths, enabled, frames, frame }: Options): NetGexTrack {
  const { productOpt, expiry, profile } = symbol;
  const withGamma = allMonths?.expiries.flatMap(({ code, has_gamma }) => (has_gamma ? [code] : [])) ?? [];
  const months = withGamma.length > 1 ? withGamma : [expiry];
  const days = useQueries({
    queries: (frames ? [] : months).map((month) => ({
      ...gexQueries.replay(productOpt, date, { expiry: month, exchange: profile.exchange }),
      enabled: enabled && date !== '',
    })),
    combine: (results) => results.flatMap(({ data }) => (data ? [data] : [])),
  });
  return useMemo(
    () =>
      frames
        ? { points: selectNetGexTrack(frames, frame), isSummed: false }
        : { points: selectSummedNetGexTrack(days, frame), isSummed: days.length > 1 },
    [frames, frame, days],
  );
}
