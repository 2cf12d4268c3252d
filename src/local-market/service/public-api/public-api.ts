/*
 * Turns HTTP requests below the public prefix into replies, from finding the caller to writing the
 * call log. A REST call is matched to an operation, its key is checked, the usage limits admit it,
 * and then the operation answers. Whatever happens on that way ends in the same envelope of
 * request id, data, meta and error. The document, preflight requests and the MCP notice are
 * handled before that and need no key.
 */
import { randomBytes } from 'node:crypto';
import type { IncomingMessage } from 'node:http';
import {
  OPENAPI_PATH,
  PUBLIC_API_PREFIX,
  type PublicApiReply,
  REST_BASE_PATH,
} from '@/http/public-api/public-api-contract';
import type { Look } from '../market-view';
import type { Reply } from '../reply';
import { createRouter } from '../route';
import { answerOperation } from './answer-operation';
import type { ApiCall, CallLog } from './call-log';
import { ApiFailure } from './failure';
import type { KeyRing } from './key-ring';
import type { createDocumentation } from './openapi';
import { OPERATIONS } from './operations';
import type { ApiUsage } from './usage';

/** Pages of any origin may call: the key is in a header that no browser sends by itself. */
const OPEN_TO_ALL = {
  'Access-Control-Allow-Origin': '*',
  'Access-Control-Allow-Headers': 'Authorization, Content-Type, X-Request-Id',
  'Access-Control-Expose-Headers': 'X-Request-Id, Retry-After',
};

const MCP_NOTICE = 'MCP 不在模拟服务的范围内：本地服务只提供 REST 接口与 MQTT 实时订阅。';

/**
 * The router wants its parameters with a colon, so volatility/surfaces/{productUnd} becomes
 * volatility/surfaces/:productUnd. The operation travels with its route, so a match leads straight
 * to it.
 */
const ROUTES = Object.values(OPERATIONS)
  .flat()
  .map((operation) => ({
    method: 'GET' as const,
    path: operation.path.replace(/{(\w+)}/g, ':$1'),
    operation,
  }));

export interface PublicApiParts {
  look: Look;
  keys: KeyRing;
  usage: ApiUsage;
  log: CallLog;
  readDocument: ReturnType<typeof createDocumentation>;
}

/** Answers whatever lies below "/public-api/". */
export type PublicApi = (request: IncomingMessage, url: URL) => Promise<Reply>;

/**
 * A known failure keeps its status and message. Anything else is written to the console and
 * reaches the caller as a plain 500, without its details.
 */
function readFailure(error: unknown): ApiFailure {
  if (error instanceof ApiFailure) return error;
  console.error(error);
  return new ApiFailure(500, 'internal_error', '服务内部错误');
}

/**
 * Keeps the caller's own id if it is 1 to 64 plain characters, so it can be echoed in a header and
 * logged. Otherwise a new one is made: req_ and 16 hex digits.
 */
function requestIdOf({ headers }: IncomingMessage): string {
  const given = headers['x-request-id'];
  return typeof given === 'string' && /^[\w.:-]{1,64}$/.test(given)
    ? given
    : `req_${randomBytes(8).toString('hex')}`;
}

export function createPublicApi({ look, keys, usage, log, readDocument }: PublicApiParts): PublicApi {
  const findRoute = createRouter(ROUTES);

  async function call(request: IncomingMessage, url: URL): Promise<Reply> {
    const start = performance.now();
    // The log records the moment the call arrived, so this is read before any work begins.
    const { at } = look();
    const requestId = requestIdOf(request);
    // The extra 1 drops the slash after the base path, since the routes are written without a
    // leading one.
    const match = findRoute(request.method ?? '', url.pathname.slice(REST_BASE_PATH.length + 1));
    const caller = keys.find(/^Bearer (.+)$/.exec(request.headers.authorization ?? '')?.[1]?.trim());
    // Unknown for a call that wasn't let in.
    let remaining: number | undefined;
    // The order decides what a caller learns: without a key it is 401 even for unknown paths, and
    // a 404 is counted because the limits come first. Being async, it turns each throw into a
    // rejection that the catch below can read.
    const respond = async () => {
      if (!caller) throw new ApiFailure(401, 'unauthorized', 'API Key 缺失或无效');
      remaining = usage.admit(caller.id);
      if (!match) throw new ApiFailure(404, 'not_found', '接口不存在');
      // Path values are spread last, so a query parameter of the same name can't replace them.
      return answerOperation(match.route.operation, look(), {
        ...Object.fromEntries(url.searchParams),
        ...match.params,
      });
    };
    const outcome = await respond().catch(readFailure);
    const failure = outcome instanceof ApiFailure ? outcome : undefined;
    const status = failure?.status ?? 200;
    // Stays undefined when the limits refuse a call, so refused calls and those without a valid
    // key are not logged. Since usage is counted from the log, they don't use up the daily quota.
    if (caller && remaining !== undefined) {
      const entry: ApiCall = {
        time: at,
        path: url.pathname,
        route: match?.route.operation.id ?? '',
        status,
        latencyMs: Math.round((performance.now() - start) * 10) / 10,
        errorCode: failure?.code ?? null,
        requestId,
      };
      log.add(caller.id, entry);
    }
    const retryAfter = failure?.retryAfter;
    const body: PublicApiReply = {
      request_id: requestId,
      data: failure ? {} : outcome,
      meta: caller ? { plan: 'trial', remaining: remaining ?? 0 } : null,
      error: failure
        ? { code: failure.code, message: failure.message, ...(retryAfter && { retry_after: retryAfter }) }
        : null,
    };
    const headers = { 'X-Request-Id': requestId, ...(retryAfter && { 'Retry-After': String(retryAfter) }) };
    return { status, body, headers };
  }

  async function answer(request: IncomingMessage, url: URL): Promise<Reply> {
    // Browsers send this preflight without the Authorization header, so it has to be answered
    // before any key is asked for.
    if (request.method === 'OPTIONS') return { status: 204 };
    if (url.pathname === OPENAPI_PATH) return { status: 200, body: await readDocument() };
    if (url.pathname.startsWith(`${REST_BASE_PATH}/`)) return call(request, url);
    if (url.pathname === `${PUBLIC_API_PREFIX}/mcp`) return { status: 501, body: { message: MCP_NOTICE } };
    return { status: 404, body: { message: '接口不存在' } };
  }

  return async (request, url) => {
    // Catches what fails outside the envelope, such as reading the document, and answers with a
    // bare message.
    const { headers, ...reply }: Reply = await answer(request, url).catch((error) => {
      const { status, message } = readFailure(error);
      return { status, body: { message } };
    });
    // The open headers go on every reply, errors included, since a page could not read the status
    // otherwise. The reply's own headers come last and win.
    return { ...reply, headers: { ...OPEN_TO_ALL, ...headers } };
  };
}
