import { queryOptions } from '@tanstack/react-query';
import { SECOND_MS } from '@/shared-core/clock';
import {
  isRecord,
  readFields,
  readList,
  recordsIn,
  toFigureOrNull,
  toTextOrNull,
} from '@/shared-core/records';
import { b2bClient } from '../client/business-client';
import { servicePath } from '../client/service-path';
import {
  GAMMA_PATHS,
  type GexHistoryCatalog,
  type GexHistorySeries,
  type GexLiveStructure,
  type GexReplayFrame,
} from './gamma-contract';

type Params = NonNullable<Parameters<typeof b2bClient.get>[1]>['params'];

/** Whoever reads a product's month says which, and on which exchange. */
interface MonthOptions {
  expiry: string;
  exchange?: string | undefined;
}

async function get<Body>(path: string, params: Params, signal: AbortSignal): Promise<Body> {
  return (await b2bClient.get<Body>(path, { params, signal })).body;
}

/** An event is named by its kind and its time; those without are left out. */
const readEvents = (months: GexLiveStructure['events_by_exp']) =>
  Object.fromEntries(
    Object.entries(months ?? {}).map(([month, events]) => [
      month,
      readList(events, (event) => {
        const { kind, ts, note } = readFields(event, ['kind', 'ts', 'note'], toTextOrNull);
        if (kind === null || ts === null) return null;
        return { kind, ts, note, level: toFigureOrNull(event.level), sym: toTextOrNull(event.sym) ?? '' };
      }),
    ]),
  );

/** An answer without its months or strikes is none. */
function readStructure(body: GexLiveStructure): GexLiveStructure {
  if (!isRecord(body) || !isRecord(body.strikes) || !Array.isArray(body.expiries)) {
    throw new TypeError('Invalid gamma structure: strikes and expiries are required');
  }
  return { ...body, expiries: recordsIn(body.expiries), events_by_exp: readEvents(body.events_by_exp) };
}

/** A frame without its time stands nowhere in the day. */
function readFrames(body: readonly GexReplayFrame[]): GexReplayFrame[] {
  if (!Array.isArray(body)) throw new TypeError('Invalid gamma replay: a list is required');
  return recordsIn<GexReplayFrame>(body).filter(({ ts }) => toTextOrNull(ts) !== null);
}

/** The page renews them with its own control. */
const STRUCTURE = { staleTime: 30 * SECOND_MS, refetchOnWindowFocus: false, retry: 1 } as const;

/** `symbol` is always the option product. */
export const gexQueries = {
  /** One month as it stands, with its events and flows. */
  latest: (symbol: string, { expiry, exchange }: MonthOptions) =>
    queryOptions({
      ...STRUCTURE,
      queryKey: ['gex', 'latest', symbol, expiry, exchange ?? ''] as const,
      queryFn: async ({ signal }) => {
        const path = servicePath(GAMMA_PATHS.latest, { symbol });
        return readStructure(await get<GexLiveStructure>(path, { expiry, exchange }, signal));
      },
    }),
  /** All months, strike by strike. */
  latestStrikeExpiry: (symbol: string) =>
    queryOptions({
      ...STRUCTURE,
      queryKey: ['gex', 'strikes', symbol] as const,
      queryFn: async ({ signal }) =>
        readStructure(await get<GexLiveStructure>(servicePath(GAMMA_PATHS.strikes, { symbol }), {}, signal)),
    }),
  /** How a month stood over a trading day (YYYY-MM-DD), the earliest frame first. */
  replay: (symbol: string, date: string, { expiry, exchange }: MonthOptions) =>
    queryOptions({
      ...STRUCTURE,
      queryKey: ['gex', 'replay', symbol, date, expiry, exchange ?? ''] as const,
      queryFn: async ({ signal }) => {
        const path = servicePath(GAMMA_PATHS.replay, { symbol });
        return readFrames(await get<GexReplayFrame[]>(path, { date, expiry, exchange }, signal));
      },
      // What is not ready yet is asked for again by whoever replays.
      retry: false,
    }),
};

export interface SnapshotOptions {
  tradingDays: number;
  /** YYYY-MM-DD; the latest day when empty. */
  end: string;
  version: string;
}

export const gexHistoryApi = {
  contracts: (symbol: string, signal: AbortSignal) =>
    get<GexHistoryCatalog>(servicePath(GAMMA_PATHS.historyContracts, { symbol }), {}, signal),
  snapshots: (
    symbol: string,
    expiry: string,
    { tradingDays, end, version }: SnapshotOptions,
    signal: AbortSignal,
  ) =>
    get<GexHistorySeries>(
      servicePath(GAMMA_PATHS.historySnapshots, { symbol, expiry }),
      { trading_days: tradingDays, version, end: end || undefined },
      signal,
    ),
};

/** Past days change only with another version. */
const HISTORY = { staleTime: 300 * SECOND_MS, refetchOnWindowFocus: false, retry: 1 } as const;

export const gexHistoryQueries = {
  contracts: (symbol: string) =>
    queryOptions({
      ...HISTORY,
      queryKey: ['gex-history', 'contracts', symbol] as const,
      queryFn: async ({ signal }) => {
        const catalog = await gexHistoryApi.contracts(symbol, signal);
        return { ...catalog, contracts: recordsIn(catalog.contracts) };
      },
    }),
  /** `expiry` as the exchange writes it. */
  snapshots: (symbol: string, expiry: string, options: SnapshotOptions) =>
    queryOptions({
      ...HISTORY,
      queryKey: ['gex-history', 'snapshots', symbol, expiry, options] as const,
      queryFn: async ({ signal }) => {
        const series = await gexHistoryApi.snapshots(symbol, expiry, options, signal);
        const days = recordsIn(series.snapshots);
        return { ...series, snapshots: days.map((day) => ({ ...day, strikes: recordsIn(day.strikes) })) };
      },
    }),
};
