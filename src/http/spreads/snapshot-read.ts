import { isRecord } from '@/shared-core/records';
import { ApiError } from '../client/api-error';
import { b2bClient } from '../client/business-client';
import type { ResearchPage, ResearchReply } from '../client/business-contract';
import { collectPages } from '../client/collect-pages';
import type { SpreadMeta } from './spreads-contract';

type Query = Readonly<Record<string, string | number | boolean | undefined>>;
type SpreadEnvelope<Data> = ResearchReply<Data, SpreadMeta>;

const UNREADABLE = '服务返回的内容无法读取';

async function getEnvelope<Body extends SpreadEnvelope<unknown>>(
  path: string,
  params: Query,
  signal: AbortSignal,
): Promise<Body> {
  const { body } = await b2bClient.get<Body | null | undefined>(path, { params, signal });
  if (!isRecord(body) || !isRecord(body.meta)) throw new ApiError(UNREADABLE, { path });
  return body;
}

/** A whole list, with what its first page tells of the snapshot. */
export const collectSpreads = (
  path: string,
  query: Query,
  signal: AbortSignal,
): Promise<SpreadEnvelope<object[]>> =>
  collectPages(async (place) => {
    const page = await getEnvelope<ResearchPage<object, SpreadMeta>>(path, { ...query, ...place }, signal);
    if (!Array.isArray(page.data)) throw new ApiError(UNREADABLE, { path });
    return page;
  }, '价差分页未向前推进');

const isSnapshotError = (error: unknown): boolean => error instanceof ApiError && error.status === 409;

export interface SnapshotScope {
  get: <Data>(path: string, query?: Query) => Promise<SpreadEnvelope<Data>>;
  collect: (path: string, query?: Query) => Promise<SpreadEnvelope<object[]>>;
}

/**
 * Reads several things from one snapshot: that of the first answer. Where the service has given it up meanwhile, all
 * of it is read once more from the present one.
 */
export async function consistent<Result>(
  operation: (scope: SnapshotScope) => Promise<Result>,
  signal: AbortSignal,
): Promise<Result> {
  const attempt = () => {
    let snapshot: string | undefined;
    const pinned = (query: Query = {}): Query => ({ ...query, expected_snapshot_id: snapshot });
    const pin = <Answer extends SpreadEnvelope<unknown>>(answer: Answer): Answer => {
      snapshot ??= answer.meta.snapshot_id;
      return answer;
    };
    return operation({
      get: async (path, query) => pin(await getEnvelope(path, pinned(query), signal)),
      collect: async (path, query) => pin(await collectSpreads(path, pinned(query), signal)),
    });
  };
  try {
    return await attempt();
  } catch (error) {
    if (!isSnapshotError(error)) throw error;
    return attempt();
  }
}
