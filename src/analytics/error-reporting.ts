import { stripSensitiveUrlParams } from './url-params';

type Reporter = typeof import('./sentry-client');

const IGNORED_ERRORS = [
  'ResizeObserver loop completed with undelivered notifications.',
  'ResizeObserver loop limit exceeded',
];

/** Our own breadcrumbs are sanitised; those of these integrations repeat console output and addresses. */
const UNWANTED_INTEGRATIONS = ['Breadcrumbs', 'Console'];

let reporter: Promise<Reporter> | null = null;

/** Without an address nothing is loaded and nothing is reported. */
export function startErrorReporting(dsn: string): void {
  if (!dsn) return;
  reporter = import('./sentry-client').then((client) => {
    client.init({
      dsn,
      enabled: true,
      environment: 'production',
      initialScope: { tags: { app: 'quorvane-tarvik', source_process: 'renderer' } },
      ignoreErrors: IGNORED_ERRORS,
      integrations: (defaults) => defaults.filter(({ name }) => !UNWANTED_INTEGRATIONS.includes(name)),
      beforeSend(event) {
        if (event.request?.url) event.request.url = stripSensitiveUrlParams(event.request.url);
        return event;
      },
    });
    return client;
  });
  reporter.catch(() => {});
}

/** Calls run in the order in which they were made, as soon as the client is there. Their failures stay here. */
export function withErrorReporter(use: (client: Reporter) => void): void {
  reporter?.then(use).catch(() => {});
}
