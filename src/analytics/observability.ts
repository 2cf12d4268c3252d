/*
 * Starts the error reporter and the usage client together and keeps both informed about who is
 * signed in. Starting does not wait for either client to load. Identity changes are compared with
 * the id held in the runtime context, so a repeated one goes no further. Start before the first
 * identity is synced: usage calls are queued until their client is there, but calls to an error
 * reporter that was never started are dropped.
 */
import { getServiceSettings } from '@/bridge';
import { addTarvikBreadcrumb } from './breadcrumbs';
import { installUserActionBreadcrumbs } from './click-trail';
import { startErrorReporting, withErrorReporter } from './error-reporting';
import { identifyAnalyticsUser, initProductAnalyticsClient, resetAnalyticsUser } from './product-analytics';
import { installProductEventBridge } from './product-events';
import { readObservedUserId, refreshVersions, setObservedUserId } from './runtime-context';

export interface TarvikPreferences {
  theme: string;
  zoom_factor: number;
}

interface ObservabilityDeps {
  /** The look that a user has chosen. */
  getPreferences: (userId: string) => TarvikPreferences;
}

let deps: ObservabilityDeps | null = null;

/** Starts error reports, usage events and breadcrumbs, once per window. */
export function initTarvikObservability(next: ObservabilityDeps): void {
  // `deps` doubles as the mark that the start has happened, so a second call is ignored together
  // with its `getPreferences`.
  if (deps || typeof window === 'undefined') return;
  deps = next;
  const { errorReportingDsn, analyticsKey, analyticsHost } = getServiceSettings();
  startErrorReporting(errorReportingDsn);
  void initProductAnalyticsClient(analyticsKey, { host: analyticsHost });
  // Events captured before this finishes go out without version numbers.
  refreshVersions().catch(() => {});
  installUserActionBreadcrumbs();
  installProductEventBridge();
  addTarvikBreadcrumb({ type: 'lifecycle', name: 'renderer_started' });
}

function identifyWithPreferences(userId: string, changed: Partial<TarvikPreferences> = {}): void {
  // Changed values win over stored ones: `{ theme: 'light' }` over dark with zoom 1 gives light
  // with zoom 1.
  const { theme, zoom_factor } = { ...deps?.getPreferences(userId), ...changed };
  identifyAnalyticsUser(userId, { tarvik_theme: theme, tarvik_zoom_factor: zoom_factor });
}

/** Tells both services who is signed in; nothing means nobody. */
export function syncTarvikObservabilityIdentity(user: string | number | null | undefined): void {
  // Only these three values mean nobody; the number 0 becomes the id `'0'`. Converting first makes
  // 42 and `'42'` the same user.
  const userId = user === null || user === undefined || user === '' ? null : String(user);
  if (userId === readObservedUserId()) return;
  setObservedUserId(userId);
  if (userId) identifyWithPreferences(userId);
  else resetAnalyticsUser();
  withErrorReporter((client) => client.setUser(userId ? { id: userId } : null));
}

export function syncTarvikPreferencePersonProperties(changed: Partial<TarvikPreferences>): void {
  const userId = readObservedUserId();
  // With nobody signed in the change is not sent; the next identification reads the preferences
  // anew.
  if (userId) identifyWithPreferences(userId, changed);
}
