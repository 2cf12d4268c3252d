import { queryOptions } from '@tanstack/react-query';
import { MINUTE_MS } from '@/shared-core/clock';
import { isRecord, recordsIn } from '@/shared-core/records';
import { b2bClient } from '../client/business-client';
import { servicePath } from '../client/service-path';
import {
  DEVIATION_PATHS,
  type DeviationDetector,
  type DeviationFeedReply,
  type DeviationFlag,
  type DeviationMetaReply,
  type DeviationTimelinePoint,
} from './deviations-contract';

const LARGEST_FEED = 200;

interface SymbolEntry {
  sym: string;
  name: string;
}

async function get<Body>(path: string, signal: AbortSignal, params = {}): Promise<Body> {
  return (await b2bClient.get<Body>(path, { params, signal })).body;
}

const getList = async <Entry extends object>(path: string, signal: AbortSignal): Promise<Entry[]> =>
  recordsIn((await get<{ data: Entry[] }>(path, signal)).data);

/** Names by their symbols in small letters. */
export function buildSymbolNames(entries: Iterable<readonly [symbol: string, name: string]>) {
  const names = new Map<string, string>();
  for (const [symbol, name] of entries) {
    const [key, text] = [symbol.trim().toLowerCase(), name.trim()];
    if (key && text) names.set(key, text);
  }
  return names;
}

/** The page renews them: with its own control, and by itself after a failure. */
const OPTIONS = { retry: false, refetchOnWindowFocus: false, refetchOnReconnect: false } as const;

export const devlensQueries = {
  /** What the service says of its method, and the names that its events use. */
  catalog: () =>
    queryOptions({
      ...OPTIONS,
      staleTime: MINUTE_MS,
      queryKey: ['devlens', 'catalog'] as const,
      queryFn: async ({ signal }) => {
        const [meta, detectors, flags, symbols] = await Promise.all([
          get<DeviationMetaReply>(DEVIATION_PATHS.meta, signal),
          getList<DeviationDetector>(DEVIATION_PATHS.detectors, signal),
          getList<DeviationFlag>(DEVIATION_PATHS.flags, signal),
          getList<SymbolEntry>(DEVIATION_PATHS.symbols, signal),
        ]);
        const symbolNames = buildSymbolNames(symbols.map(({ sym, name }) => [sym, name]));
        return { meta, detectors, flags, symbolNames };
      },
    }),
  /** All events, each with its legs and amounts: every row draws them. */
  episodes: () =>
    queryOptions({
      ...OPTIONS,
      staleTime: 0,
      queryKey: ['devlens', 'episodes', LARGEST_FEED, 'expand-legs-econ'] as const,
      queryFn: async ({ signal }): Promise<DeviationFeedReply> => {
        const params = { limit: LARGEST_FEED, expand: 'legs,economics' };
        const feed = await get<DeviationFeedReply>(DEVIATION_PATHS.episodes, signal, params);
        if (!isRecord(feed) || !isRecord(feed.as_of))
          throw new TypeError('Invalid feed: its state is required');
        return { ...feed, data: recordsIn(feed.data) };
      },
    }),
  /** How an event went until it was last seen; another observation makes another course. */
  timeline: (id: string, lastSeenMs: number) =>
    queryOptions({
      ...OPTIONS,
      staleTime: Number.POSITIVE_INFINITY,
      queryKey: ['devlens', 'timeline', id, lastSeenMs] as const,
      queryFn: ({ signal }) =>
        getList<DeviationTimelinePoint>(servicePath(DEVIATION_PATHS.timeline, { id }), signal),
    }),
};

export type DevlensCatalog = Awaited<
  ReturnType<NonNullable<ReturnType<typeof devlensQueries.catalog>['queryFn']>>
>;
