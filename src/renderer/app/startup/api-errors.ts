import { addTarvikBreadcrumb } from '@/analytics/breadcrumbs';
import { createLogger } from '@/analytics/client-logger';
import { observeTarvikError } from '@/analytics/error-observation';
import { summarizeLogValue } from '@/analytics/log-sanitizer';
import type { ApiError } from '@/http/client/api-error';
import { notifyUnauthorizedFromApiError } from '../../ground/session/unauthorized';

const httpLogger = createLogger('http');

const SERVER_FAILURE = {
  category: 'api_server_error',
  severity: 'error',
  errorKind: 'integration',
  recoverability: 'user_retryable',
  userImpact: 'degraded',
} as const;

const BUSINESS_FAILURE = {
  category: 'api_business_error',
  severity: 'warning',
  errorKind: 'business',
  recoverability: 'auto_recovered',
  userImpact: 'none',
} as const;

/** Takes note of every failed request of the window; showing it is up to whoever sent the request. */
export function handleApiError(error: ApiError) {
  const { method, code, message, path } = error;
  const api = path ?? 'unknown_api';
  const status = error.status ?? 0;
  addTarvikBreadcrumb({
    type: 'api',
    name: api,
    status: 'failed',
    safeContext: { method, status: error.status, code },
  });
  httpLogger.warn('API request failed', {
    action: 'api.request',
    error,
    context: {
      api: path,
      method,
      response: { status: error.status, code, message, result: summarizeLogValue(error.result) },
    },
  });
  observeTarvikError({
    ...(status >= 500 ? SERVER_FAILURE : BUSINESS_FAILURE),
    error,
    source: 'http.onError',
    domain: 'api',
    safeContext: { api, method, status, code, message },
  });
  notifyUnauthorizedFromApiError(error);
}
