import { filterOutgoingEvent } from './outgoing-event-filter';
import { stripSensitiveUrlParams } from './url-params';

type Client = typeof import('./posthog-client').posthog;
type Operation = (client: Client) => void;
export type EventProperties = Readonly<Record<string, unknown>>;

const MAX_PENDING_ANALYTICS_OPERATIONS = 100;
const IDENTIFY_FINGERPRINT_KEY = 'quorvane-tarvik-analytics-identity';

interface ClientOptions {
  host: string;
  debug?: boolean;
}

let client: Client | 'waiting' | 'off' = 'waiting';
let pending: Operation[] = [];

function run(operation: Operation, on: Client): void {
  try {
    operation(on);
  } catch {
    // Usage figures are never worth a failure of the application.
  }
}

/** Keeps calls made before the client runs, the newest when there are too many. */
function enqueueAnalyticsOperation(operation: Operation): void {
  if (client === 'off') return;
  if (client !== 'waiting') {
    run(operation, client);
    return;
  }
  pending.push(operation);
  if (pending.length > MAX_PENDING_ANALYTICS_OPERATIONS) pending.shift();
}

/** Without a key nothing is loaded and every later call is dropped. */
export async function initProductAnalyticsClient(key: string, options: ClientOptions): Promise<void> {
  const loaded = key ? await loadClient(key, options).catch(() => null) : null;
  const waiting = pending;
  pending = [];
  client = loaded ?? 'off';
  if (loaded) for (const operation of waiting) run(operation, loaded);
}

async function loadClient(key: string, { host, debug = false }: ClientOptions): Promise<Client> {
  const { posthog } = await import('./posthog-client');
  posthog.init(key, {
    api_host: host,
    ui_host: host,
    defaults: '2026-01-30',
    autocapture: false,
    rageclick: false,
    capture_pageview: false,
    capture_pageleave: false,
    capture_performance: false,
    capture_dead_clicks: false,
    capture_heatmaps: false,
    capture_exceptions: {
      capture_unhandled_errors: true,
      capture_unhandled_rejections: true,
      capture_console_errors: false,
    },
    disable_session_recording: true,
    // It would otherwise fetch scripts at run time and execute them unchecked.
    disable_external_dependency_loading: true,
    disable_surveys: true,
    person_profiles: 'identified_only',
    advanced_disable_flags: true,
    internal_or_test_user_hostname: null,
    // The desktop shell steers its browser, which the client would take for a robot and send nothing.
    opt_out_useragent_filter: true,
    before_send: filterOutgoingEvent,
    debug,
  });
  return posthog;
}

const withoutAbsent = (properties: EventProperties): Record<string, unknown> =>
  Object.fromEntries(Object.entries(properties).filter(([, value]) => value !== undefined && value !== null));

/** Sends one event with the properties and the address of this moment. */
export function captureAnalyticsEvent(eventName: string, properties: EventProperties = {}): void {
  const fixed = {
    ...withoutAbsent(properties),
    $current_url: stripSensitiveUrlParams(window.location.href),
  };
  const timestamp = new Date();
  enqueueAnalyticsOperation((on) => on.capture(eventName, fixed, { timestamp }));
}

interface Identity {
  id: string | null;
  key: string;
}

/** Who was identified last, and with what: also after a restart the same is not said twice. */
let identified: Identity | undefined;

function readStoredIdentity(): Identity {
  try {
    const { id, key } = JSON.parse(localStorage.getItem(IDENTIFY_FINGERPRINT_KEY) ?? '{}');
    if (typeof id === 'string' && typeof key === 'string') return { id, key };
  } catch {
    // as good as none
  }
  return { id: null, key: '' };
}

function storeIdentity(identity: Identity): void {
  identified = identity;
  try {
    if (identity.id) localStorage.setItem(IDENTIFY_FINGERPRINT_KEY, JSON.stringify(identity));
    else localStorage.removeItem(IDENTIFY_FINGERPRINT_KEY);
  } catch {
    // Then it is said once more after the next start.
  }
}

export function identifyAnalyticsUser(
  distinctId: string | number | null | undefined,
  properties: EventProperties = {},
): void {
  if (client === 'off' || distinctId === null || distinctId === undefined || distinctId === '') return;
  identified ??= readStoredIdentity();
  const id = String(distinctId);
  const fixed = withoutAbsent(properties);
  const key = Object.keys(fixed)
    .sort()
    .map((name) => `${name}=${JSON.stringify(fixed[name])}`)
    .join('&');
  if (identified.id === id && identified.key === key) return;
  storeIdentity({ id, key });
  enqueueAnalyticsOperation((on) => on.identify(id, fixed));
}

export function resetAnalyticsUser(): void {
  storeIdentity({ id: null, key: '' });
  enqueueAnalyticsOperation((on) => on.reset());
}
