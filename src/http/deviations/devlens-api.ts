import { readList } from '@/shared-core/records';
import { b2bClient } from '../client/business-client';
import { servicePath } from '../client/service-path';
import {
  DEVIATION_PATHS,
  type DeviationMetaReply,
  type DevlensEconomics,
  type DevlensFeed,
} from './deviations-contract';
import { readDetector, readFeed, readFlag, readLegs, readPoint, readSymbol } from './read-deviations';

const LARGEST_FEED = 200;

async function get<Body>(path: string, signal: AbortSignal, params = {}): Promise<Body> {
  return (await b2bClient.get<Body>(path, { params, signal })).body;
}

const getData = async (path: string, signal: AbortSignal) =>
  (await get<{ data: unknown }>(path, signal)).data;

/** Events in which quotes contradict each other, and what the service says of its method. */
export const devlensApi = {
  /** Nothing where the service says nothing. */
  meta: async (signal: AbortSignal): Promise<Partial<DeviationMetaReply>> =>
    (await get<DeviationMetaReply | null>(DEVIATION_PATHS.meta, signal)) ?? {},
  detectors: async (signal: AbortSignal) =>
    readList(await getData(DEVIATION_PATHS.detectors, signal), readDetector),
  flags: async (signal: AbortSignal) => readList(await getData(DEVIATION_PATHS.flags, signal), readFlag),
  symbols: async (signal: AbortSignal) =>
    readList(await getData(DEVIATION_PATHS.symbols, signal), readSymbol),
  /** The latest ones, with their legs and amounts where these are asked for. */
  async episodes(
    signal: AbortSignal,
    expand: readonly ('legs' | 'economics')[] = [],
    limit = LARGEST_FEED,
  ): Promise<DevlensFeed> {
    const params = { limit, ...(expand.length > 0 && { expand: expand.join(',') }) };
    return readFeed(await get(DEVIATION_PATHS.episodes, signal, params));
  },
  legs: async (id: string, signal: AbortSignal) =>
    readLegs(await getData(servicePath(DEVIATION_PATHS.legs, { id }), signal)),
  economics: async (id: string, signal: AbortSignal) =>
    (await getData(servicePath(DEVIATION_PATHS.economics, { id }), signal)) as DevlensEconomics,
  timeline: async (id: string, signal: AbortSignal) =>
    readList(await getData(servicePath(DEVIATION_PATHS.timeline, { id }), signal), readPoint),
};
