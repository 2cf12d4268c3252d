import { type AnalyticsValue, toAnalyticsValue } from './analytics-value';
import { withErrorReporter } from './error-reporting';
import { truncateString } from './log-sanitizer';

export interface BreadcrumbInput {
  type: 'lifecycle' | 'navigation' | 'user_action' | 'api' | 'log' | 'error';
  name: string;
  status?: 'start' | 'success' | 'failed';
  sourceProcess?: 'renderer' | 'worker';
  safeContext?: Readonly<Record<string, unknown>>;
}

export interface Breadcrumb {
  ts: number;
  trace_id: string;
  session_id: string;
  type: BreadcrumbInput['type'];
  name: string;
  status: BreadcrumbInput['status'];
  source_process: 'renderer' | 'worker';
  safe_context: AnalyticsValue;
}

export const TARVIK_BREADCRUMB_LIMIT = 100;

/** Tells one life of a window from another in reports and events. */
export const observabilitySessionId: string = crypto.randomUUID();

const ring: Breadcrumb[] = [];

/** The newest breadcrumbs of this window, oldest first. */
export const readTarvikBreadcrumbs = (): readonly Breadcrumb[] => ring;

/** Records what just happened in this window and gives the breadcrumb's trace id. */
export function addTarvikBreadcrumb(input: BreadcrumbInput): string {
  const breadcrumb: Breadcrumb = {
    ts: Date.now(),
    trace_id: crypto.randomUUID(),
    session_id: observabilitySessionId,
    type: input.type,
    name: truncateString(input.name),
    status: input.status,
    source_process: input.sourceProcess ?? 'renderer',
    safe_context: toAnalyticsValue(input.safeContext),
  };
  ring.push(breadcrumb);
  if (ring.length > TARVIK_BREADCRUMB_LIMIT) ring.splice(0, ring.length - TARVIK_BREADCRUMB_LIMIT);
  withErrorReporter((client) => client.addBreadcrumb(toReportedBreadcrumb(breadcrumb)));
  return breadcrumb.trace_id;
}

function toReportedBreadcrumb({
  ts,
  type,
  name,
  status,
  trace_id,
  source_process,
  safe_context,
}: Breadcrumb) {
  const context = typeof safe_context === 'object' && !Array.isArray(safe_context) ? safe_context : null;
  return {
    timestamp: ts / 1000,
    category: type,
    message: name,
    level: status === 'failed' ? ('error' as const) : ('info' as const),
    data: { trace_id, source_process, status, ...context },
  };
}
