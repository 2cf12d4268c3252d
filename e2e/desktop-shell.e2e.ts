import { type ChildProcess, spawn } from 'node:child_process';
import { mkdirSync, mkdtempSync, readFileSync, readlinkSync, rmSync, writeFileSync } from 'node:fs';
import { createServer, type Server } from 'node:http';
import type { AddressInfo } from 'node:net';
import { tmpdir } from 'node:os';
import { join, resolve } from 'node:path';
import { createInterface } from 'node:readline';
import { type Browser, chromium, type Page } from 'playwright-core';
import { build } from 'vite';
import { afterAll, beforeAll, describe, expect, it, vi } from 'vitest';
import type { PageTransport } from '@/desktop-shell';

declare const bridge: PageTransport;

const work = mkdtempSync(join(tmpdir(), 'desktop-shell-'));
const userData = join(work, 'data');
const pages = join(work, 'pages');
const script = join(work, 'out', 'sample-app.mjs');

/** A service that knows nothing of the app's origin, and a page of somebody else. */
let service: Server;
let serviceOrigin: string;
let app: SampleApp;
let browser: Browser;
let page: Page;

interface Told {
  readonly event: string;
  readonly detail: unknown;
}

interface SampleApp {
  readonly process: ChildProcess;
  readonly told: Told[];
  readonly exited: Promise<number | null>;
}

function startApp(): SampleApp {
  const process_ = spawn(process.execPath, [script], {
    env: {
      ...process.env,
      SAMPLE_USER_DATA: userData,
      SAMPLE_PAGES: pages,
      SAMPLE_SERVICE: serviceOrigin,
      QUORVANE_TARVIK_E2E: '1',
      QUORVANE_TARVIK_HEADLESS: '1',
    },
    stdio: ['ignore', 'pipe', 'inherit'],
  });
  const told: Told[] = [];
  createInterface(process_.stdout).on('line', (line) => {
    if (line.startsWith('{')) told.push(JSON.parse(line) as Told);
  });
  return {
    process: process_,
    told,
    exited: new Promise((done) => process_.once('exit', (code) => done(code))),
  };
}

const hears = ({ told }: SampleApp, event: string) =>
  vi.waitFor(() => told.find((entry) => entry.event === event) ?? Promise.reject(new Error(event)), 60_000);

function browserPid(): number {
  return Number(
    readlinkSync(join(userData, 'browser', 'SingletonLock'))
      .split('-')
      .at(-1),
  );
}

beforeAll(async () => {
  mkdirSync(pages);
  writeFileSync(join(pages, 'index.html'), '<!doctype html><title>Sample</title><p>sample</p>');
  service = createServer((request, response) => {
    if (request.url === '/page') response.setHeader('Content-Type', 'text/html');
    if (request.url === '/orders') response.statusCode = 460;
    response.end(
      request.url === '/page' ? '<p>elsewhere</p>' : `${request.method} ${request.headers['x-app']}`,
    );
  });
  await new Promise<void>((done) => service.listen(0, '127.0.0.1', done));
  serviceOrigin = `http://127.0.0.1:${(service.address() as AddressInfo).port}`;
  await build({
    configFile: false,
    logLevel: 'error',
    publicDir: false,
    resolve: { alias: { '@': resolve('src') } },
    ssr: { noExternal: true },
    build: {
      ssr: resolve('src/desktop-shell/testing/sample-app.ts'),
      outDir: join(work, 'out'),
      rolldownOptions: { output: { entryFileNames: 'sample-app.mjs' } },
    },
  });
  app = startApp();
  await hears(app, 'loaded');
  const [port] = readFileSync(join(userData, 'browser', 'DevToolsActivePort'), 'utf8').split('\n');
  browser = await chromium.connectOverCDP(`http://127.0.0.1:${port}`);
  page = browser.contexts()[0]!.pages()[0]!;
  // Without a listener the driver would answer the page's questions in place of the app.
  page.on('dialog', () => {});
});

afterAll(async () => {
  await browser?.close();
  app?.process.kill();
  await app?.exited;
  service?.close();
  rmSync(work, { recursive: true, force: true });
});

describe('the desktop shell', () => {
  it('has nothing before its first page to which the way back could lead', async () => {
    await expect.poll(() => page.evaluate(() => history.length)).toBe(1);
  });

  it('carries calls, answers and failures between the page and the app', async () => {
    const answers = await page.evaluate(async () => {
      const bytes = await bridge.request('echo', new Uint8Array([0, 128, 255]));
      return {
        text: await bridge.request('echo', '螺纹钢', { price: 3512.5, note: undefined }),
        odd: String(await bridge.request('echo', Number.NaN, Number.POSITIVE_INFINITY, undefined)),
        bytes: (bytes as Uint8Array[])[0] instanceof Uint8Array && String(bytes),
        sync: bridge.requestSync('echo', '白银', [1, 2]),
        failure: await bridge.request('fail').catch((error: Error) => error.message),
        unknown: await bridge.request('nothing').catch((error: Error) => error.message),
      };
    });
    expect(answers).toEqual({
      text: ['螺纹钢', { price: 3512.5 }],
      odd: 'NaN,Infinity,',
      bytes: '0,128,255',
      sync: [expect.any(Number), '白银', [1, 2]],
      failure: '合约不存在',
      unknown: 'Nobody answers the channel "nothing".',
    });
    await page.evaluate(() => bridge.send('note', 'one way', 7));
    expect((await hears(app, 'note')).detail).toEqual(['one way', 7]);
  });

  it('pushes events in their order, to those who still listen', async () => {
    const heard = await page.evaluate(async () => {
      const entries: unknown[] = [];
      const listen = (name: string) => bridge.subscribe(name, (payload) => entries.push([name, payload]));
      const undo = [listen('first'), listen('first'), listen('second')];
      await bridge.request('push', 1);
      undo[0]!();
      undo[0]!();
      await bridge.request('push', 2);
      return entries;
    });
    expect(heard).toEqual([
      ['first', 1],
      ['first', 1],
      ['second', 1],
      ['first', 2],
      ['second', 2],
    ]);
  });

  it('lets its pages call a service that sends no CORS headers and has statuses of its own', async () => {
    const answer = await page.evaluate(async (origin) => {
      const response = await fetch(`${origin}/orders`, {
        method: 'PUT',
        credentials: 'include',
        headers: { 'X-App': 'tarvik', 'Content-Type': 'application/json' },
        body: '{}',
      });
      return [response.status, await response.text()];
    }, serviceOrigin);
    expect(answer).toEqual([460, 'PUT tarvik']);
  });

  it('keeps the bridge from everything but the app’s own page', async () => {
    const own = page.url();
    await page.evaluate((origin) => {
      location.href = `${origin}/page`;
    }, serviceOrigin);
    expect((await hears(app, 'newWindowRequested')).detail).toBe(`${serviceOrigin}/page`);
    expect(page.url()).toBe(own);

    await page.evaluate(
      (origin) =>
        new Promise((done) => {
          const frame = document.createElement('iframe');
          frame.src = `${origin}/page`;
          frame.onload = done;
          document.body.append(frame);
        }),
      serviceOrigin,
    );
    const foreign = page.frames().find((frame) => frame.url().startsWith(serviceOrigin))!;
    const found = await foreign.evaluate(() =>
      Object.getOwnPropertyNames(globalThis).filter((name) => /^bridge$|^shell/.test(name)),
    );
    expect(found).toEqual([]);
  });

  it('keeps its page when F5 is pressed', async () => {
    const pressed = await page.evaluate(() => {
      let leavings = 0;
      const { navigation } = globalThis as unknown as { navigation: EventTarget };
      navigation.addEventListener('navigate', () => {
        leavings += 1;
      });
      // As a field does that keeps its keys to itself.
      document.body.addEventListener('keydown', (event) => event.stopPropagation(), { once: true });
      const press = new KeyboardEvent('keydown', { key: 'F5', bubbles: true, cancelable: true });
      return { reachesBrowser: document.body.dispatchEvent(press), leavings };
    });
    expect(pressed).toEqual({ reachesBrowser: false, leavings: 0 });
  });

  it('leaves the closing of a window to the app', async () => {
    // For a tenth of a second after it tried to lead away, as above, a page lets itself be closed.
    await new Promise((done) => setTimeout(done, 150));
    await page.close({ runBeforeUnload: true });
    await hears(app, 'closeRequested');
    expect(await page.evaluate(() => bridge.request('echo', 'still here'))).toEqual(['still here']);
  });

  it('brings the running app to the front instead of starting twice', async () => {
    const second = startApp();
    expect(await second.exited).toBe(0);
    await hears(app, 'activated');
  });

  it('leaves no browser behind when it is killed, and starts again', async () => {
    const pid = browserPid();
    app.process.kill('SIGKILL');
    await vi.waitFor(() => expect(() => process.kill(pid, 0)).toThrow('ESRCH'), 60_000);
    app = startApp();
    await hears(app, 'loaded');
    app.process.kill('SIGTERM');
    expect(await app.exited).toBe(0);
  });
});
