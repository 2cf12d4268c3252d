/*
 * Lists how a call can fail and defines the error that carries such a failure, both tied to the
 * same set of codes.
 */
import type { ApiErrorRow } from '@/http/public-api/public-api-contract';

/** All ways in which a call can fail, as the documentation lists them. */
export const API_ERRORS = [
  { status: 401, code: 'unauthorized', description: 'API Key 缺失、无效或已被替换。' },
  { status: 404, code: 'not_found', description: '接口路径不存在。' },
  { status: 422, code: 'invalid_parameter', description: '缺少必填参数，或参数格式错误。' },
  { status: 429, code: 'rate_limited', description: '超过每分钟调用上限，请在 retry_after 秒后重试。' },
  { status: 429, code: 'quota_exceeded', description: '超过每日调用额度，次日零点恢复。' },
  { status: 500, code: 'internal_error', description: '服务内部错误。' },
] as const satisfies readonly ApiErrorRow[];

/**
 * Taken from the table, so a code that isn't documented there doesn't compile. This needs the `as
 * const` above, without which it would be any string.
 */
type ApiErrorCode = (typeof API_ERRORS)[number]['code'];

export class ApiFailure extends Error {
  readonly status: number;
  readonly code: ApiErrorCode;
  /** Seconds. */
  readonly retryAfter: number | undefined;

  /**
   * The types don't tie the status to the code, so callers pass both from the same row of the
   * table. Status 429 belongs to two codes, and only the code tells them apart.
   */
  constructor(status: number, code: ApiErrorCode, message: string, retryAfter?: number) {
    super(message);
    this.status = status;
    this.code = code;
    this.retryAfter = retryAfter;
  }
}
