import { readList } from '@/shared-core/records';
import { b2bClient } from '../client/business-client';
import type { ResearchPage, ResearchReply } from '../client/business-contract';
import { collectPages } from '../client/collect-pages';
import { servicePath } from '../client/service-path';
import { readContract, readMonthSummary, readPoint, readSummary } from './read-time-value';
import {
  TIME_VALUE_PATHS,
  type TimeValueContract,
  type TimeValueMeta,
  type TimeValuePair,
  type TimeValuePoint,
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

async function get<Body>(path: string, params: Params, signal: AbortSignal): Promise<Body> {
  return (await b2bClient.get<Body>(path, { params, signal })).body;
}

/** How much of the options' prices melts with time. Everything that is read together belongs to one snapshot. */
export const timeValueApi = {
  /** A figure of every month, and the whole market's totals. */
  async heatmap(metric: TimeValueMetric, range: TimeValueRange, signal: AbortSignal) {
    const { data, meta } = await collectPages<TimeValuePoint, TimeValueMeta>(({ offset, limit }, first) => {
      const place = first && { offset, expected_snapshot_id: first.snapshot_id };
      return get(TIME_VALUE_PATHS.heatmap, { metric, ...range, limit, ...place }, signal);
    }, '热场分页未向前推进');
    const summary = await get<ResearchReply<unknown>>(
      TIME_VALUE_PATHS.summary,
      { ...range, expected_snapshot_id: meta.snapshot_id },
      signal,
    );
    return { points: readList(data, readPoint), meta, summary: readSummary(summary.data) };
  },
  /** A month's totals and all its contracts. */
  async detail(series: string, range: TimeValueRange, snapshot: string, signal: AbortSignal) {
    const expected = { expected_snapshot_id: snapshot };
    const [summary, contracts, pair] = await Promise.all([
      get<ResearchReply<unknown>>(
        servicePath(TIME_VALUE_PATHS.seriesSummary, { series }),
        { ...range, ...expected },
        signal,
      ),
      timeValueApi.strategyContracts(series, snapshot, signal),
      get<ResearchReply<TimeValuePair | null>>(
        servicePath(TIME_VALUE_PATHS.atmPair, { series }),
        expected,
        signal,
      ),
    ]);
    return {
      summary: readMonthSummary(summary.data),
      contracts: contracts.data,
      meta: contracts.meta,
      atmCall: pair.data?.call_id,
    };
  },
  /** A month's contracts, always all of them: the user's filters don't change what a price is compared with. */
  strategyContracts: (series: string, snapshot: string, signal: AbortSignal) =>
    collectPages<TimeValueContract, TimeValueMeta>(async (place) => {
      const page = await get<ResearchPage<TimeValueContract, TimeValueMeta>>(
        servicePath(TIME_VALUE_PATHS.contracts, { series }),
        { cp: 'all', scope: 'all', expected_snapshot_id: snapshot, ...place },
        signal,
      );
      const data = readList(page.data, readContract);
      if (page.meta.snapshot_id !== snapshot || data.some((row) => row.series !== series)) {
        throw new Error('返回快照或合约月份不一致，请刷新');
      }
      return { ...page, data };
    }, '合约分页未向前推进'),
};

export type TimeValueHeatmap = Awaited<ReturnType<typeof timeValueApi.heatmap>>;
