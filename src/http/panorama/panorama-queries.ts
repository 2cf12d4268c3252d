import { type QueryClient, queryOptions } from '@tanstack/react-query';
import { toFiniteNumberOrNull } from '@/shared-core/format/numbers';
import { recordsIn } from '@/shared-core/records';
import { b2bClient } from '../client/business-client';
import { continueDay } from './merge-frames';
import { type OiBundle, PANORAMA_PATHS } from './panorama-contract';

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

/** Throws without the names that all figures stand under; one frame that can't be read takes no other with it. */
function readBundle(body: OiBundle): OiBundle {
  if (![body.symbols, body.names_cn, body.sector_names, body.frames].every(Array.isArray)) {
    throw new TypeError('Invalid panorama: symbols, names and frames are required');
  }
  const frames = recordsIn(body.frames).flatMap((frame) => {
    const ts = toFiniteNumberOrNull(frame.ts);
    return ts === null ? [] : [{ ...frame, ts }];
  });
  return { ...body, frames };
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
