// @vitest-environment happy-dom
import { createServer, type Server } from 'node:http';
import type { AddressInfo } from 'node:net';
import { gunzipSync } from 'node:zlib';
import { afterAll, beforeAll, describe, expect, it, vi } from 'vitest';
import { type ElectronApi, SERVICE_SETTINGS_GLOBAL } from '@/bridge';
import { addTarvikBreadcrumb, readTarvikBreadcrumbs } from './breadcrumbs';
import { configureClientLogger } from './client-logger';
import { observeTarvikError } from './error-observation';
import {
  initTarvikObservability,
  syncTarvikObservabilityIdentity,
  syncTarvikPreferencePersonProperties,
} from './observability';
import { captureAnalyticsEvent } from './product-analytics';
import { dispatchAnalyticsEvent } from './product-events';

/** Both outside services, as far as the clients need them: everything that is sent is kept. */
let server: Server;
/** Loading the clients may take a busy machine a while. */
const BUSY = { timeout: 4_000 };
/**
 * Never emptied between tests, so a later assertion also sees what earlier tests caused to be
 * sent.
 */
const sent: { url: string; body: string }[] = [];
const sentTo = (path: string) => sent.filter(({ url }) => url.includes(path)).map(({ body }) => body);
const events = () =>
  sentTo('/e/')
    .concat(sentTo('/batch/'))
    .flatMap((body) => {
      // A body may be a list of events, an object with a `batch`, or a single event; all three are
      // flattened into one list.
      const content = JSON.parse(body);
      return Array.isArray(content) ? content : (content.batch ?? [content]);
    });

beforeAll(async () => {
  server = createServer(async (request, response) => {
    const chunks: Buffer[] = [];
    for await (const chunk of request) chunks.push(chunk);
    const body = Buffer.concat(chunks);
    // These two bytes open every gzip stream. Bodies that arrive unpacked are kept as they are.
    const packed = body[0] === 0x1f && body[1] === 0x8b;
    if (body.length)
      sent.push({ url: request.url ?? '', body: (packed ? gunzipSync(body) : body).toString() });
    response.writeHead(200, { 'Access-Control-Allow-Origin': '*', 'Access-Control-Allow-Headers': '*' });
    response.end('{}');
  });
  // Port 0 lets the system choose a free one, which can be read only once the server is listening.
  await new Promise<void>((resolve) => server.listen(0, '127.0.0.1', resolve));
  const host = `127.0.0.1:${(server.address() as AddressInfo).port}`;
  Object.assign(globalThis, {
    [SERVICE_SETTINGS_GLOBAL]: {
      errorReportingDsn: `http://${'a'.repeat(32)}@${host}/1`,
      analyticsKey: 'k'.repeat(48),
      analyticsHost: `http://${host}`,
    },
  });
  // The error reporter insists on the browser's own fetch.
  window.fetch.toString = () => 'function fetch() { [native code] }';
  configureClientLogger({
    addBreadcrumb: addTarvikBreadcrumb,
    getElectronApi: () =>
      ({
        // The version returns as `app_version` in the last test. An empty Electron version makes
        // `refreshVersions` fall back to the Chrome version, which is absent here.
        getSystemInfo: async () => ({ appVersion: '1.2.3', electronVersion: '' }),
      }) as unknown as ElectronApi,
  });
});
// The clients send their last events some seconds later: the server hears them for as long as the process runs.
afterAll(() => {
  // An open server would otherwise keep the process from ending.
  server.unref();
});

// The tests build on each other and must run in this order: the first one sets the address and
// starts the clients, which happens once per window, and the others use both.
describe('observability', () => {
  it('reports an error with a sanitised trail', async () => {
    // The token sits in the query while the route sits in the hash. The last test expects the
    // token gone and `/market` as the path.
    window.location.href = 'http://localhost/?token=secret&a=1#/market?x=1';
    initTarvikObservability({ getPreferences: () => ({ theme: 'dark', zoom_factor: 1 }) });
    addTarvikBreadcrumb({ type: 'api', name: 'auth/login', safeContext: { phone: '13800138000', size: 1 } });
    vi.spyOn(console, 'info').mockImplementation(() => {});
    // Console output could reach the report as a breadcrumb of the reporter's own. The number is
    // logged here so that its absence below proves that this does not happen.
    console.info('13800138000');
    observeTarvikError({ error: new Error('quiet'), category: 'c', severity: 'warning', source: 's' });
    observeTarvikError({
      error: new Error('loud'),
      category: 'api_server_error',
      severity: 'error',
      source: 'http.onError',
      safeContext: { accessToken: 'my-token' },
    });
    // The client is loaded by a dynamic import and sends on its own time, so the report has to be
    // waited for.
    await vi.waitFor(() => expect(sentTo('/envelope/').join()).toContain('loud'), BUSY);
    const report = sentTo('/envelope/').find((body) => body.includes('loud'))!;
    expect(report).toContain('auth/login');
    expect(report).toContain('"accessToken":"[REDACTED]"');
    expect(report).not.toMatch(/13800138000|my-token|token=secret/);
    // The warning was observed before the error, so it had its chance to be sent by now. The
    // quotes restrict the match to a JSON string that is exactly this word.
    expect(sentTo('/envelope/').join()).not.toContain('"quiet"');
  });

  it('names clicks by the control', () => {
    document.body.innerHTML = '<button aria-label="关闭"><svg><path /></svg></button>';
    // The click starts at the innermost element, which has no label, so the name can come only
    // from the button around it. It has to bubble to be heard further up.
    document.querySelector('path')!.dispatchEvent(new MouseEvent('click', { bubbles: true }));
    expect(readTarvikBreadcrumbs().at(-1)).toMatchObject({ type: 'user_action', name: '关闭' });
  });

  it('sends known events with their context, and each identity once', async () => {
    // Both forms become the string `42`, so the second call ends early. The theme below equals the
    // one from `getPreferences`, which leaves the fingerprint unchanged and causes no second
    // `$identify`.
    syncTarvikObservabilityIdentity(42);
    syncTarvikObservabilityIdentity('42');
    syncTarvikPreferencePersonProperties({ theme: 'dark' });
    dispatchAnalyticsEvent('gex_activated', { via: 'click' });
    // The cast gets an unknown name past the compiler; the bridge has to drop it at run time.
    dispatchAnalyticsEvent('made_up' as 'gex_activated');
    captureAnalyticsEvent('signup_completed', { kind: undefined });
    const names = () => events().map(({ event }) => event);
    await vi.waitFor(() => {
      // Leaving the page prompts the client to send what it still holds. It is repeated with each
      // attempt, since the client may not be loaded at the first.
      window.dispatchEvent(new Event('pagehide'));
      // Comparing the full sorted list also rules out duplicates and the made-up event.
      expect(names().sort()).toEqual(['$identify', 'gex_activated', 'signup_completed']);
    }, BUSY);
    expect(JSON.stringify(events())).not.toContain('secret');
    expect(events()[names().indexOf('gex_activated')].properties).toMatchObject({
      via: 'click',
      app: 'quorvane-tarvik',
      app_version: '1.2.3',
      path: '/market',
      user_id: '42',
      $current_url: 'http://localhost/?a=1#/market?x=1',
    });
  });
});
