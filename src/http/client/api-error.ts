import { SERVICE_STATUS } from './service-contract';

export interface ApiErrorDetails {
  status?: number;
  code?: unknown;
  result?: unknown;
  path?: string;
  method?: string;
  /** whole seconds, after "too many requests" */
  retryAfter?: number;
  cause?: unknown;
}

/** The one failure that callers of the service meet; its message is fit to be shown. */
export class ApiError extends Error {
  override readonly name = 'ApiError';
  /** Absent when no answer came, and when an answer with a good status reported the failure. */
  readonly status: number | undefined;
  readonly code: unknown;
  readonly result: unknown;
  readonly path: string | undefined;
  readonly method: string | undefined;
  readonly retryAfter: number | undefined;

  constructor(message: string, details: ApiErrorDetails = {}) {
    super(message, 'cause' in details ? { cause: details.cause } : undefined);
    this.status = details.status;
    this.code = details.code;
    this.result = details.result;
    this.path = details.path;
    this.method = details.method;
    this.retryAfter = details.retryAfter;
  }
}

/** No answer came, or one from a service in trouble: what was asked for may have been done all the same. */
export const isFateUnknown = (error: unknown): boolean =>
  error instanceof ApiError && (error.status === undefined ? error.cause !== undefined : error.status >= 500);

/** For a look at what there is: what the service refuses isn't there. Any other failure says nothing. */
export function missingIfRefused(failure: unknown): undefined {
  if (!(failure instanceof ApiError) || isFateUnknown(failure)) throw failure;
}

type Body = Readonly<Record<string, unknown>> | undefined;

const text = (value: unknown): string | undefined =>
  typeof value === 'string' && value !== '' ? value : undefined;

export const envelopeMessage = (body: Body): string | undefined => text(body?.message);

function describeValidationItem(item: unknown): string {
  if (typeof item !== 'object' || item === null) return String(item);
  const { loc, msg } = item as { loc?: unknown; msg?: unknown };
  const location = Array.isArray(loc) ? loc.filter((part) => part !== 'body').join('.') : '';
  const message = typeof msg === 'string' ? msg : '参数无效';
  return location ? `${location}: ${message}` : message;
}

export function formatValidationDetail(detail: unknown): string {
  const items = Array.isArray(detail) ? detail.slice(0, 3) : [];
  return items.map(describeValidationItem).join('；') || '参数校验失败';
}

export function readRetryAfterSeconds(response: Response, body: Body): number | undefined {
  const header = response.headers.get('Retry-After')?.trim() ?? '';
  if (/^\d+$/.test(header) && Number(header) > 0) return Number(header);
  const seconds = body?.retry_after;
  return typeof seconds === 'number' && seconds > 0 ? Math.ceil(seconds) : undefined;
}

export function createHttpStatusError(
  response: Response,
  body: Body,
  request: { path: string; method?: string },
): ApiError {
  const { status } = response;
  const details = { status, path: request.path, method: request.method ?? 'GET' };
  if (status === SERVICE_STATUS.validationFailed && body && 'detail' in body) {
    return new ApiError(formatValidationDetail(body.detail), {
      ...details,
      code: 'VALIDATION_ERROR',
      result: body.detail,
    });
  }
  const tooMany = status === SERVICE_STATUS.tooManyRequests;
  const fallback = tooMany ? '操作过于频繁，请稍后再试' : `请求失败 (${status})`;
  return new ApiError(envelopeMessage(body) ?? fallback, {
    ...details,
    code: body?.code,
    result: body?.result,
    ...(tooMany && { retryAfter: readRetryAfterSeconds(response, body) }),
  });
}
