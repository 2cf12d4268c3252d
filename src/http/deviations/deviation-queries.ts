import { queryOptions } from '@tanstack/react-query';
import { MINUTE_MS } from '@/shared-core/clock';
import { devlensApi } from './devlens-api';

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
          devlensApi.meta(signal),
          devlensApi.detectors(signal),
          devlensApi.flags(signal),
          devlensApi.symbols(signal),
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
      queryKey: ['devlens', 'episodes', 'expand-legs-econ'] as const,
      queryFn: ({ signal }) => devlensApi.episodes(signal, ['legs', 'economics']),
    }),
  /** How an event went until it was last seen; another observation makes another course. */
  timeline: (id: string, lastSeenMs: number) =>
    queryOptions({
      ...OPTIONS,
      staleTime: Number.POSITIVE_INFINITY,
      queryKey: ['devlens', 'timeline', id, lastSeenMs] as const,
      queryFn: ({ signal }) => devlensApi.timeline(id, signal),
    }),
};

export type DevlensCatalog = Awaited<
  ReturnType<NonNullable<ReturnType<typeof devlensQueries.catalog>['queryFn']>>
>;
