import type { ApiError } from '@/http/client/api-error';
import { AUTH_FAILURE_REASONS, type AuthFailureReason, SERVICE_STATUS } from '@/http/client/service-contract';

/** Told why the service refused a request and what else its answer said. */
export type UnauthorizedHandler = (reason: AuthFailureReason | null, payload: unknown) => void;

let handler: UnauthorizedHandler | null = null;

/** The window has one handler; a new one takes the place of the old. */
export function registerUnauthorizedHandler(next: UnauthorizedHandler): () => void {
  handler = next;
  return () => {
    handler = null;
  };
}

export function notifyUnauthorizedFromApiError(error: ApiError): void {
  if (error.status !== SERVICE_STATUS.unauthorized) return;
  handler?.(getAuthFailureReason(error.result), error.result);
}

const member = (payload: unknown, name: string): unknown =>
  typeof payload === 'object' && payload !== null ? (payload as Record<string, unknown>)[name] : undefined;

export function getAuthFailureReason(payload: unknown): AuthFailureReason | null {
  const reason = member(payload, 'reason');
  return AUTH_FAILURE_REASONS.find((known) => known === reason) ?? null;
}

export interface AuthFailureDialogCopy {
  title: string;
  description: string;
}

export function getAuthFailureDialogCopy(
  reason: AuthFailureReason | null,
  payload?: unknown,
): AuthFailureDialogCopy {
  if (reason !== 'session_revoked') {
    return { title: '登录已过期', description: '当前登录凭证已过期，请重新登录后继续使用。' };
  }
  const limit = member(payload, 'maxActiveSessions');
  const description =
    Number.isInteger(limit) && (limit as number) > 0
      ? `当前最多支持 ${limit} 台设备同时在线。检测到新的登录，当前设备已下线，请重新登录。`
      : '当前登录状态已失效，请重新登录后继续使用。';
  return { title: '当前设备已下线', description };
}
