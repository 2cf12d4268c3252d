import { type ChildProcess, spawn } from 'node:child_process';
import { mkdtempSync, readFileSync, rmSync } from 'node:fs';
import { tmpdir } from 'node:os';
import { join } from 'node:path';
import { createInterface } from 'node:readline';
import { setTimeout as delay } from 'node:timers/promises';
import { type Browser, chromium, type Page } from 'playwright-core';
import { readGatewayAddress } from '@/local-market/control/gateway-address';
import { misbehave } from '@/local-market/control/misbehave';
import type { Fault } from '@/local-market/gateway/faults/fault';
import { moveMarket } from '@/market-clock/move-market';

const START_TIME_MS = 60_000;

/** The whole local set-up as `npm start` runs it, with its windows open to the tests. */
export interface Terminal {
  readonly process: ChildProcess;
  readonly browser: Browser;
  readonly userData: string;
  /** Everything the programs printed so far. */
  readonly output: readonly string[];
  /** The first window that shows an address containing the text. */
  page(part?: string): Promise<Page>;
  /** Moves the whole run on to a later time: "21:05", or "2026-03-23T09:05". */
  moveTo(time: string): void;
  /** The same, and all prices stand still there until the next move. Yields the moment. */
  holdAt(time: string): number;
  /** Makes the trading gateway misbehave. */
  misbehave(...faults: readonly Partial<Fault>[]): Promise<void>;
  /** Ends the app the way a terminal does, and waits until nothing of it is left. */
  stop(): Promise<void>;
}

export interface TerminalOptions {
  readonly env?: Record<string, string>;
  readonly args?: readonly string[];
  /** Another program than the whole set-up: the built main process alone, for instance. */
  readonly program?: string;
  /** Kept over restarts when given; else made for this run and removed after it. */
  readonly dataFolder?: string;
}

export async function startTerminal({
  env,
  args = [],
  program = 'scripts/start.mjs',
  dataFolder,
}: TerminalOptions = {}): Promise<Terminal> {
  const folder = dataFolder ?? mkdtempSync(join(tmpdir(), 'tarvik-'));
  const userData = join(folder, 'user-data');
  const localData = join(folder, 'service');
  // A killed run has left its own.
  rmSync(portFile(userData), { force: true });
  const process_ = spawn(process.execPath, [program, ...args], {
    env: {
      // The middle of a morning, when everything trades.
      QUORVANE_TARVIK_MARKET_TIME: '2026-03-18T10:35',
      ...process.env,
      QUORVANE_TARVIK_E2E: '1',
      QUORVANE_TARVIK_HEADLESS: '1',
      QUORVANE_TARVIK_USER_DATA: userData,
      QUORVANE_TARVIK_LOCAL_DATA: localData,
      ...env,
    },
    // The app ends when its input does, and so with this process, whatever ends that.
    stdio: ['pipe', 'pipe', 'pipe'],
  });
  const output: string[] = [];
  for (const stream of [process_.stdout, process_.stderr]) {
    createInterface(stream).on('line', (line) => output.push(line));
  }
  const exited = new Promise<void>((resolve) => process_.once('exit', () => resolve()));

  const browser = await connect(userData, process_).catch((error: Error) => {
    process_.kill();
    throw new Error([error.message, ...output].join('\n'));
  });
  return {
    process: process_,
    browser,
    userData,
    output,
    async page(part = '') {
      const page = await until(() => pagesOf(browser).find((candidate) => candidate.url().includes(part)));
      page.off('dialog', leaveToApp).on('dialog', leaveToApp);
      // A busy machine is no fault.
      page.setDefaultTimeout(START_TIME_MS);
      // The entrance of the application then takes a moment instead of three seconds.
      await page.emulateMedia({ reducedMotion: 'reduce' });
      return page;
    },
    moveTo: (time) => void moveMarket(localData, time),
    holdAt: (time) => moveMarket(localData, time, true),
    misbehave: (...faults) => misbehave(readGatewayAddress(localData), ...faults),
    async stop() {
      // A request that a test answers may be on its way.
      await Promise.all(pagesOf(browser).map((page) => page.unrouteAll({ behavior: 'ignoreErrors' })));
      process_.kill('SIGTERM');
      await exited;
      if (!dataFolder) rmSync(folder, { recursive: true, force: true });
    },
  };
}

/** Without a listener the driver would answer a page's questions in place of the app. */
const leaveToApp = () => {};

const portFile = (userData: string) => join(userData, 'browser', 'DevToolsActivePort');
const pagesOf = (browser: Browser) => browser.contexts().flatMap((context) => context.pages());

async function connect(userData: string, process_: ChildProcess): Promise<Browser> {
  const port = await until(() => {
    if (process_.exitCode !== null) throw new Error('The terminal ended before it showed a window.');
    try {
      // The browser may be in the middle of writing it.
      return /^(\d+)\n/.exec(readFileSync(portFile(userData), 'utf8'))?.[1];
    } catch {
      return undefined;
    }
  });
  return chromium.connectOverCDP(`http://127.0.0.1:${port}`);
}

/** Asks until there is an answer. */
export async function until<T>(
  ask: () => T | undefined | Promise<T | undefined>,
  limitMs = START_TIME_MS,
): Promise<T> {
  const end = performance.now() + limitMs;
  for (;;) {
    const answer = await ask();
    if (answer !== undefined && answer !== false) return answer;
    if (performance.now() > end) throw new Error(`Waited too long for ${ask}`);
    await delay(50);
  }
}

/** Waits until the screen shows what was done last. */
export const painted = (page: Page) =>
  page.evaluate(() => new Promise((shown) => requestAnimationFrame(() => requestAnimationFrame(shown))));

export const DEMO_ACCOUNT = { phone: '13800138000', password: 'tarvik-demo' };

/** Signs in by hand on the login page. */
export async function signIn(page: Page, { phone, password } = DEMO_ACCOUNT): Promise<void> {
  await page.getByRole('textbox', { name: '手机号' }).fill(phone);
  await page.getByLabel('密码', { exact: true }).fill(password);
  await page.getByRole('button', { name: '登录', exact: true }).click();
}
