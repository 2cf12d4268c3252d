import { createObservabilityId, mainObservabilitySessionId } from './observability-id';
import { sanitizeMainPostHogValue } from './sanitize';

const mainBreadcrumbLimit = 120;
const TAIL_LENGTH = 10;

export interface BreadcrumbInput {
  readonly type: string;
  readonly name: string;
  readonly status?: string;
  readonly source_process: string;
  readonly safe_context?: unknown;
}

interface Breadcrumb extends BreadcrumbInput {
  readonly ts: number;
  readonly trace_id: string;
  readonly session_id: string;
}

const mainBreadcrumbs: Breadcrumb[] = [];

export function addMainBreadcrumb(input: BreadcrumbInput): string {
  const trace_id = createObservabilityId();
  mainBreadcrumbs.push({ ...input, ts: Date.now(), trace_id, session_id: mainObservabilitySessionId });
  if (mainBreadcrumbs.length > mainBreadcrumbLimit) mainBreadcrumbs.shift();
  return trace_id;
}

/** The last events, oldest first, fit to leave the machine. */
export function getMainBreadcrumbTail() {
  const now = Date.now();
  return mainBreadcrumbs.slice(-TAIL_LENGTH).map((crumb) => ({
    ts_offset_ms: Math.min(0, crumb.ts - now),
    trace_id: crumb.trace_id,
    type: crumb.type,
    name: crumb.name,
    status: crumb.status,
    source_process: crumb.source_process,
    safe_context: sanitizeMainPostHogValue(crumb.safe_context),
  }));
}
