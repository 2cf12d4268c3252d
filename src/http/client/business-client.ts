import { getServiceSettings } from '@/bridge';
import { toQueryText, transportError } from './api-client';
import { ApiError, createHttpStatusError } from './api-error';
import { BUSINESS_API_PREFIX, type ResearchFailure } from './business-contract';
import { parseAnswer } from './parse-answer';

const TIMEOUT_MS = 30_000;

interface ClientOptions {
  /** Stands before every path, without a slash at its end. */
  base: string;
  headers?: Readonly<Record<string, string>>;
  timeout?: number;
  cache?: RequestCache;
  credentials?: RequestCredentials;
}

interface BusinessRequest {
  /** In a list of their own where their order or a repeated name matters. */
  params?: Readonly<Record<string, string | number | boolean | null | undefined>> | URLSearchParams;
  headers?: Readonly<Record<string, string>>;
  signal?: AbortSignal;
  /** Whether a status is a failure; unless given, all but 200 to 299 are. */
  isFailure?: (status: number) => boolean;
}

export interface BusinessAnswer<Body> {
  status: number;
  headers: Headers;
  /** Undefined where the answer has none, as with 304. */
  body: Body;
}

function parse(text: string): unknown {
  try {
    return parseAnswer(text);
  } catch {
    return undefined;
  }
}

/** Its failures are `ApiError`s: the service's own message and code, and in `result` why data are missing. */
function statusError(response: Response, text: string, path: string): ApiError {
  const body = parse(text) as Partial<ResearchFailure> | null | undefined;
  const { message, code } = body?.error ?? {};
  return createHttpStatusError(response, { message, code, result: body?.error }, { path });
}

/** Reads market research. Nothing is kept and nothing is repeated: that is up to whoever asks. */
export function createB2BClient({ base, headers, timeout = TIMEOUT_MS, ...options }: ClientOptions) {
  return {
    /** `path` is relative to the base, its variable segments percent-encoded. */
    async get<Body>(path: string, request: BusinessRequest = {}): Promise<BusinessAnswer<Body>> {
      const { params, signal, isFailure } = request;
      const query = params instanceof URLSearchParams ? params.toString() : toQueryText(params);
      const deadline = AbortSignal.timeout(timeout);
      let response: Response;
      let text: string;
      try {
        response = await fetch(`${base}/${path}${query && `?${query}`}`, {
          cache: 'no-store',
          credentials: 'omit',
          ...options,
          headers: { ...headers, ...request.headers },
          signal: signal ? AbortSignal.any([signal, deadline]) : deadline,
        });
        text = await response.text();
      } catch (cause) {
        if (signal?.aborted) throw cause;
        throw transportError(cause, { path, method: 'GET' }, deadline);
      }
      const { status } = response;
      if (isFailure ? isFailure(status) : !response.ok) throw statusError(response, text, path);
      const body = parse(text);
      if (body === undefined && text !== '') throw new ApiError('服务返回的内容无法读取', { status, path });
      return { status, headers: response.headers, body: body as Body };
    },
  };
}

const { businessOrigin, businessToken } = getServiceSettings();

export const b2bClient = createB2BClient({
  base: businessOrigin + BUSINESS_API_PREFIX,
  headers: {
    Accept: 'application/json',
    ...(businessToken && { Authorization: `Bearer ${businessToken}` }),
  },
});
