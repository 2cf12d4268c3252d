import { createLogger } from '@/analytics/client-logger';

/** Browsers report these for layouts that settle one frame later; nothing is wrong then. */
const RESIZE_OBSERVER_IGNORED_ERRORS = new Set([
  'ResizeObserver loop completed with undelivered notifications.',
  'ResizeObserver loop limit exceeded',
]);

const diagnosticsLogger = createLogger('renderer-diagnostics');

/** Brings every error that nobody caught into the log. */
export function installRendererDiagnostics() {
  window.addEventListener('error', ({ message, error, filename, lineno, colno }) => {
    if (RESIZE_OBSERVER_IGNORED_ERRORS.has(message)) return;
    diagnosticsLogger.error(message, { action: 'window.error', error, context: { filename, lineno, colno } });
  });
  window.addEventListener('unhandledrejection', ({ reason }) => {
    diagnosticsLogger.error('Unhandled promise rejection', {
      action: 'window.unhandledrejection',
      error: reason,
    });
  });
}
