import { queryOptions } from '@tanstack/react-query';
import { MINUTE_MS } from '@/shared-core/clock';
import { recordsIn } from '@/shared-core/records';
import { b2bClient } from '../client/business-client';
import type { ResearchPage, ResearchReply } from '../client/business-contract';
import { servicePath } from '../client/service-path';
import {
  TIME_VALUE_PATHS,
  type TimeValueContract,
  type TimeValueMeta,
  type TimeValueMonthSummary,
  type TimeValuePair,
  type TimeValuePoint,
  type TimeValueSummary,
} from './time-value-contract';

export type TimeValueMetric = 'decay_24h_pct' | 'decay_1h_pct' | 'time_value_cny';
export type TimeValueSide = 'all' | 'C' | 'P';
export type TimeValueScope = 'all' | 'atm_otm';

/** Which contracts count. */
export interface TimeValueRange {
  readonly cp: TimeValueSide;
  readonly scope: TimeValueScope;
}

type Params = Readonly<Record<string, string | number | undefined>>;

const PAGE_SIZE = 500;
const LONGEST_PAUSE_MS = 5 * MINUTE_MS;

async function get<Body>(path: string, params: Params, signal: AbortSignal): Promise<Body> {
  return (await b2bClient.get<Body>(path, { params, signal })).body;
}

interface PagesOptions<Row> {
  /** All pages belong to this snapshot; without it, to that of the first. */
  snapshot?: string;
  /** What a page that does not lead on fails with. */
  stuck: string;
  check?: (page: ResearchPage<Row, TimeValueMeta>) => void;
  signal: AbortSignal;
}

/** Reads a list to its end, all of it from one snapshot. */
async function collectPages<Row extends object>(path: string, params: Params, options: PagesOptions<Row>) {
  const rows: Row[] = [];
  let first: ResearchPage<Row, TimeValueMeta> | undefined;
  let { snapshot } = options;
  for (let offset: number | null = 0; offset !== null; ) {
    const place = snapshot === undefined ? {} : { offset, expected_snapshot_id: snapshot };
    const page: ResearchPage<Row, TimeValueMeta> = await get(
      path,
      { ...params, limit: PAGE_SIZE, ...place },
      options.signal,
    );
    options.check?.(page);
    rows.push(...recordsIn(page.data));
    first ??= page;
    snapshot ??= page.meta.snapshot_id;
    const next: number | null = page.pagination.next_offset ?? null;
    if (next !== null && next <= offset) throw new Error(options.stuck);
    offset = next;
  }
  return { ...first!, data: rows };
}

/** The contracts of a month, always all of them: the user's filters don't change what a price is compared with. */
const readContracts = (series: string, snapshot: string, signal: AbortSignal) =>
  collectPages<TimeValueContract>(
    servicePath(TIME_VALUE_PATHS.contracts, { series }),
    { cp: 'all', scope: 'all' },
    {
      snapshot,
      signal,
      stuck: '合约分页未向前推进',
      check({ meta, data }) {
        if (meta.snapshot_id !== snapshot || data.some((row) => row.series !== series)) {
          throw new Error('返回快照或合约月份不一致，请刷新');
        }
      },
    },
  );

async function readHeatmap(metric: TimeValueMetric, range: TimeValueRange, signal: AbortSignal) {
  const points = await collectPages<TimeValuePoint>(
    TIME_VALUE_PATHS.heatmap,
    { metric, ...range },
    { signal, stuck: '热场分页未向前推进' },
  );
  const summary = await get<ResearchReply<TimeValueSummary>>(
    TIME_VALUE_PATHS.summary,
    { ...range, expected_snapshot_id: points.meta.snapshot_id },
    signal,
  );
  return { points: points.data, meta: points.meta, summary: summary.data };
}

export type TimeValueHeatmap = Awaited<ReturnType<typeof readHeatmap>>;

export const timeValueQueries = {
  /** Build it once for each view of the market: it asks less often after failures of its own. */
  heatmap(metric: TimeValueMetric, range: TimeValueRange) {
    let failures = 0;
    return queryOptions({
      queryKey: ['time-value', 'heatmap', metric, range] as const,
      staleTime: MINUTE_MS,
      retry: false,
      refetchOnReconnect: false,
      // What fell due while the window was hidden comes as soon as it is seen again.
      refetchOnWindowFocus: true,
      refetchInterval: () => Math.min(MINUTE_MS * 2 ** Math.min(failures, 3), LONGEST_PAUSE_MS),
      queryFn: async ({ signal }) => {
        try {
          const heatmap = await readHeatmap(metric, range, signal);
          failures = 0;
          return heatmap;
        } catch (error) {
          if (!signal.aborted) failures++;
          throw error;
        }
      },
    });
  },
  /** A month's totals and all its contracts, as they stood in one snapshot. */
  detail: (series: string, range: TimeValueRange, snapshot: string) =>
    queryOptions({
      queryKey: ['time-value', 'detail', series, range, snapshot] as const,
      staleTime: Number.POSITIVE_INFINITY,
      retry: false,
      refetchOnReconnect: false,
      refetchOnWindowFocus: false,
      queryFn: async ({ signal }) => {
        const expected = { expected_snapshot_id: snapshot };
        const [summary, contracts, pair] = await Promise.all([
          get<ResearchReply<TimeValueMonthSummary>>(
            servicePath(TIME_VALUE_PATHS.seriesSummary, { series }),
            { ...range, ...expected },
            signal,
          ),
          readContracts(series, snapshot, signal),
          get<ResearchReply<TimeValuePair>>(
            servicePath(TIME_VALUE_PATHS.atmPair, { series }),
            expected,
            signal,
          ),
        ]);
        return {
          summary: summary.data,
          contracts: contracts.data,
          meta: contracts.meta,
          atmCall: pair.data.call_id,
        };
      },
    }),
};
