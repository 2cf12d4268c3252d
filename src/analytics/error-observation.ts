import { toAnalyticsValue } from './analytics-value';
import { addTarvikBreadcrumb } from './breadcrumbs';
import { withErrorReporter } from './error-reporting';
import { truncateString } from './log-sanitizer';

export interface ErrorObservation {
  error: unknown;
  /** for example "api_server_error" */
  category: string;
  severity: 'fatal' | 'error' | 'warning';
  /** the reporting place, for example "http.onError" */
  source: string;
  errorKind?: 'integration' | 'business' | 'unknown';
  domain?: string;
  sourceProcess?: 'renderer' | 'worker';
  recoverability?: 'user_retryable' | 'auto_recovered' | 'unknown';
  userImpact?: 'none' | 'degraded';
  safeContext?: Readonly<Record<string, unknown>>;
}

const STACK_TOP_LINES = 4;

function describeError(error: unknown) {
  if (!(error instanceof Error)) {
    return { error_name: typeof error, error_message: truncateString(String(error)), error_stack_top: null };
  }
  const stackTop = error.stack?.split('\n').slice(0, STACK_TOP_LINES).join('\n');
  return {
    error_name: error.name,
    error_message: truncateString(error.message),
    error_stack_top: stackTop ? truncateString(stackTop) : null,
  };
}

/** Notes a failure; only real errors are reported to the outside, warnings stay a breadcrumb. */
export function observeTarvikError(input: ErrorObservation): void {
  const { error, category, severity, source, safeContext } = input;
  const { errorKind = 'unknown', domain = 'unknown', sourceProcess = 'renderer' } = input;
  const traceId = addTarvikBreadcrumb({
    type: 'error',
    name: category,
    status: 'failed',
    sourceProcess,
    safeContext,
  });
  if (severity !== 'error' && severity !== 'fatal') return;

  const tags = { category, source, error_kind: errorKind, domain, source_process: sourceProcess };
  const properties = {
    ...tags,
    trace_id: traceId,
    severity,
    recoverability: input.recoverability ?? 'unknown',
    user_impact: input.userImpact ?? 'degraded',
    ...describeError(error),
    safe_context: toAnalyticsValue(safeContext),
  };
  withErrorReporter((client) =>
    client.withScope((scope) => {
      scope.setLevel(severity);
      scope.setTags(tags);
      scope.setContext('tarvik', properties);
      client.captureException(error);
    }),
  );
}
