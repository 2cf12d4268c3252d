import { type QueryClient, queryOptions } from '@tanstack/react-query';
import { isRecord, readFields, readList, toFigureOrNull, toTextOrNull } from '@/shared-core/records';
import { b2bClient } from '../client/business-client';
import { continueDay } from './merge-frames';
import { type OiBundle, type OiFrame, PANORAMA_PATHS } from './panorama-contract';

const FIELDS = 'last,chg_pct,oi_chg_pct,notional,oi_chg_notional,sector_agg';
const NOT_MODIFIED = 304;

export interface OiQueryData {
  bundle: OiBundle | null;
  /** To be sent with the next request. */
  etag: string | null;
}

/** Without a bundle when nothing has changed since the version that was named. */
async function getOi(path: string, etag: string | null, signal?: AbortSignal): Promise<OiQueryData> {
  const { status, headers, body } = await b2bClient.get<OiBundle | null | undefined>(path, {
    params: { fields: FIELDS },
    headers: etag === null ? {} : { 'If-None-Match': etag },
    signal,
    isFailure: (code) => code !== NOT_MODIFIED && (code < 200 || code > 299),
  });
  const version = headers.get('ETag');
  if (status === NOT_MODIFIED) return { bundle: null, etag: version ?? etag };
  return { bundle: body ? readBundle(body) : null, etag: version };
}

const columnOf = (column: unknown) => (Array.isArray(column) ? column.map(toFigureOrNull) : undefined);

/** What is no column of figures is left out. */
const readColumns = <Name extends string>(columns: unknown, names: readonly Name[]) => {
  const read = Object.entries(readFields(columns, names, columnOf)).filter(
    ([, column]) => column !== undefined,
  );
  return Object.fromEntries(read) as Partial<Record<Name, (number | null)[]>>;
};

const COLUMNS = ['last', 'chg_pct', 'oi_chg_pct', 'notional', 'oi_chg_notional'] as const;

function readFrame(frame: Record<string, unknown>): OiFrame | null {
  const ts = toFigureOrNull(frame.ts);
  if (ts === null) return null;
  const {
    x_pct = [],
    y_pct = [],
    ...others
  } = readColumns(frame.sector_agg, ['x_pct', 'y_pct', 'conc', 'notional_prev']);
  return {
    ts,
    ...readColumns(frame, COLUMNS),
    ...(isRecord(frame.sector_agg) && { sector_agg: { x_pct, y_pct, ...others } }),
  };
}

/** Without a name a column's figures stand nowhere. */
const readNames = (names: readonly unknown[]) => names.map((name) => toTextOrNull(name) ?? '');

/** Throws without the names that all figures stand under; one frame that can't be read takes no other with it. */
function readBundle(body: OiBundle): OiBundle {
  const { symbols, names_cn, sector_names, sectors, price_unit, frames } = body;
  if (!Array.isArray(symbols) || !Array.isArray(frames)) {
    throw new TypeError('Invalid panorama: symbols and frames are required');
  }
  const names = Array.isArray(names_cn) ? names_cn : [];
  return {
    trading_day: toTextOrNull(body.trading_day) ?? '',
    symbols: readNames(symbols),
    names_cn: symbols.map((symbol, index) => toTextOrNull(names[index]) ?? toTextOrNull(symbol) ?? ''),
    sector_names: readNames(Array.isArray(sector_names) ? sector_names : []),
    ...(Array.isArray(sectors) && { sectors: sectors.map(toTextOrNull) }),
    ...(Array.isArray(price_unit) && { price_unit: price_unit.map(toTextOrNull) }),
    frames: readList(frames, readFrame),
  };
}

const oiApi = {
  day: (etag: string | null, signal?: AbortSignal) => getOi(PANORAMA_PATHS.day, etag, signal),
  latest: (etag: string | null, signal?: AbortSignal) => getOi(PANORAMA_PATHS.latest, etag, signal),
};

/** Renewed only on demand. */
const QUERY_OPTIONS = {
  staleTime: Number.POSITIVE_INFINITY,
  retry: false,
  refetchOnWindowFocus: false,
  refetchOnReconnect: false,
} as const;

interface Fetch {
  client: QueryClient;
  signal: AbortSignal;
}

const PANORAMA_KEY = ['gex', 'oi', 'panorama'] as const;

async function fetchWholeDay(signal: AbortSignal): Promise<OiQueryData> {
  const { bundle } = await oiApi.day(null, signal);
  // The versions of the day and of its newest frames are none of each other's.
  return { bundle, etag: null };
}

/** The whole day at first, and then only what has come since. */
async function fetchPanorama({ client, signal }: Fetch): Promise<OiQueryData> {
  const known = client.getQueryData<OiQueryData>(PANORAMA_KEY);
  if (!known?.bundle) return fetchWholeDay(signal);
  const newest = await oiApi.latest(known.etag, signal);
  if (!newest.bundle) return { bundle: known.bundle, etag: newest.etag };
  const bundle = continueDay(known.bundle, newest.bundle);
  return bundle ? { bundle, etag: newest.etag } : fetchWholeDay(signal);
}

function oiQuery(endpoint: keyof typeof PANORAMA_PATHS) {
  const queryKey = ['gex', 'oi', PANORAMA_PATHS[endpoint]] as const;
  return queryOptions({
    ...QUERY_OPTIONS,
    queryKey,
    queryFn: async ({ client, signal }): Promise<OiQueryData> => {
      const known = client.getQueryData<OiQueryData>(queryKey);
      const { bundle, etag } = await oiApi[endpoint](known?.etag ?? null, signal);
      return { bundle: bundle ?? known?.bundle ?? null, etag };
    },
  });
}

export const oiQueries = {
  panorama: () => queryOptions({ ...QUERY_OPTIONS, queryKey: PANORAMA_KEY, queryFn: fetchPanorama }),
  day: () => oiQuery('day'),
  latest: () => oiQuery('latest'),
};
