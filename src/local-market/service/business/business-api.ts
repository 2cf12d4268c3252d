import { BUSINESS_API_PREFIX } from '@/http/client/business-contract';
import { ServiceFailure } from '../failure';
import type { Reply } from '../reply';
import { createRouter } from '../route';

export interface BusinessCall {
  params: Readonly<Record<string, string>>;
  query: URLSearchParams;
}

export interface BusinessRoute {
  method: 'GET';
  path: string;
  /** The whole body of the answer. */
  answer(call: BusinessCall): unknown;
}

export const research = (path: string, answer: BusinessRoute['answer']): BusinessRoute => ({
  method: 'GET',
  path,
  answer,
});

/** A body that is only worked out for callers that have another version of it. */
export class Versioned {
  readonly version: string;
  readonly read: () => unknown;

  constructor(version: string, read: () => unknown) {
    this.version = version;
    this.read = read;
  }
}

export type BusinessApi = (method: string, url: URL, knownVersion: string | undefined) => Promise<Reply>;

export function researchFailure(error: unknown): Reply {
  if (!(error instanceof ServiceFailure)) console.error(error);
  const { status, code, message, result } =
    error instanceof ServiceFailure ? error : new ServiceFailure(500, '服务内部错误');
  return { status, body: { error: { code: String(code), ...result, message } } };
}

/** Answers market research. Its clients show the message of a failure as it stands. */
export function createBusinessApi(routes: readonly BusinessRoute[]): BusinessApi {
  const findRoute = createRouter(routes);
  return async (method, url, knownVersion) => {
    const match = findRoute(method, url.pathname.slice(BUSINESS_API_PREFIX.length + 1));
    if (!match) throw new ServiceFailure(404, '接口不存在');
    const body = await match.route.answer({ params: match.params, query: url.searchParams });
    if (!(body instanceof Versioned)) return { status: 200, body };
    const headers = { ETag: `"${body.version}"` };
    if (headers.ETag === knownVersion) return { status: 304, headers };
    return { status: 200, headers, body: await body.read() };
  };
}
