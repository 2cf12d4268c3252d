import { addMainBreadcrumb } from './breadcrumbs';
import { writeMainLog } from './main-log';

export interface ObservedError {
  readonly error: unknown;
  readonly category: string;
  readonly severity: 'fatal' | 'error' | 'warning' | 'info';
  /** Where it was caught. */
  readonly source: string;
  readonly sourceProcess?: string;
  readonly safeContext?: unknown;
}

export function observeMainError(observed: ObservedError): void {
  addMainBreadcrumb({
    type: 'error',
    name: observed.category,
    status: 'failed',
    source_process: observed.sourceProcess ?? 'main',
    safe_context: observed.safeContext,
  });
  if (observed.severity === 'fatal' || observed.severity === 'error') {
    writeMainLog('error', `[observability:${observed.category}] ${observed.source}`, observed.error);
  }
}
