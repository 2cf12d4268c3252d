import { isRecord, recordsIn } from '@/shared-core/records';
import { b2bClient } from '../client/business-client';
import { servicePath } from '../client/service-path';
import {
  DEVIATION_PATHS,
  type DeviationMetaReply,
  type DeviationTimelinePoint,
  type DevlensDetector,
  type DevlensEconomics,
  type DevlensFeed,
  type DevlensFlagDefinition,
  type DevlensLeg,
} from './deviations-contract';

interface SymbolEntry {
  sym: string;
  name: string;
}

const LARGEST_FEED = 200;

async function get<Body>(path: string, signal: AbortSignal, params = {}): Promise<Body> {
  return (await b2bClient.get<Body>(path, { params, signal })).body;
}

const getList = async <Entry extends object>(path: string, signal: AbortSignal): Promise<Entry[]> =>
  recordsIn((await get<{ data: Entry[] }>(path, signal)).data);

/** Events in which quotes contradict each other, and what the service says of its method. */
export const devlensApi = {
  meta: (signal: AbortSignal) => get<DeviationMetaReply>(DEVIATION_PATHS.meta, signal),
  detectors: (signal: AbortSignal) => getList<DevlensDetector>(DEVIATION_PATHS.detectors, signal),
  flags: (signal: AbortSignal) => getList<DevlensFlagDefinition>(DEVIATION_PATHS.flags, signal),
  symbols: (signal: AbortSignal) => getList<SymbolEntry>(DEVIATION_PATHS.symbols, signal),
  /** The latest ones, with their legs and amounts where these are asked for. */
  async episodes(
    signal: AbortSignal,
    expand: readonly ('legs' | 'economics')[] = [],
    limit = LARGEST_FEED,
  ): Promise<DevlensFeed> {
    const params = { limit, ...(expand.length > 0 && { expand: expand.join(',') }) };
    const feed = await get<DevlensFeed>(DEVIATION_PATHS.episodes, signal, params);
    if (!isRecord(feed) || !isRecord(feed.as_of)) throw new TypeError('Invalid feed: its state is required');
    return { ...feed, data: recordsIn(feed.data) };
  },
  legs: (id: string, signal: AbortSignal) =>
    getList<DevlensLeg>(servicePath(DEVIATION_PATHS.legs, { id }), signal),
  economics: async (id: string, signal: AbortSignal) =>
    (await get<{ data: DevlensEconomics }>(servicePath(DEVIATION_PATHS.economics, { id }), signal)).data,
  timeline: (id: string, signal: AbortSignal) =>
    getList<DeviationTimelinePoint>(servicePath(DEVIATION_PATHS.timeline, { id }), signal),
};
