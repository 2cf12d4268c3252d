import { type ChildProcess, spawn } from 'node:child_process';
import type { Readable, Writable } from 'node:stream';
import type { Size } from '../types';
import { connectDevTools, type DevTools, type DevToolsEvent } from './devtools';

export interface BrowserOptions {
  readonly executable: string;
  readonly profileDir: string;
  /** Shown by window lists and task bars. */
  readonly windowClass: string;
  readonly display: boolean;
  readonly firstPage: string;
  readonly firstWindowSize: Size;
  readonly onEvent: (event: DevToolsEvent) => void;
}

export interface Browser {
  readonly devtools: DevTools;
  /** Completes when the process has gone, for whatever reason. */
  readonly ended: Promise<{ readonly exitCode: number; readonly signal: string | null }>;
  /** Opens one more window. It appears as a new target that shows the page. */
  openWindow(page: string): Promise<void>;
  close(): Promise<void>;
}

const CLOSE_TIME_MS = 2000;

/** Starts the browser on two pipes. It ends when they close, and so never outlives this process. */
export function startBrowser(options: BrowserOptions): Browser {
  const { width, height } = options.firstWindowSize;
  const shared = [
    `--user-data-dir=${options.profileDir}`,
    `--class=${options.windowClass}`,
    // On Windows, Chrome started by an administrator and Edge in a compatibility mode start themselves anew: the pipes
    // would be lost.
    '--do-not-de-elevate',
    '--edge-skip-compat-layer-relaunch',
    // Chromium refuses to run its sandbox as root, and would then say so in every window.
    ...(process.getuid?.() === 0 ? ['--no-sandbox', '--test-type'] : []),
  ];
  const child = spawn(
    options.executable,
    [
      ...shared,
      '--remote-debugging-pipe',
      // The app's tests drive the real windows; nobody else may have a port to the bridge.
      ...(process.env.QUORVANE_TARVIK_E2E ? ['--remote-debugging-port=0'] : []),
      '--no-first-run',
      '--no-default-browser-check',
      '--disable-background-networking',
      '--disable-component-update',
      '--disable-sync',
      '--disable-quic',
      // The app's files are on the disk already, and what a service says about its users has no place there.
      '--disk-cache-size=1',
      // Secrets are the shell's business; the browser would ask the keychain at each start.
      '--password-store=basic',
      '--use-mock-keychain',
      // Prices go on and alerts sound while a window is covered or minimised.
      '--disable-background-timer-throttling',
      '--disable-renderer-backgrounding',
      '--autoplay-policy=no-user-gesture-required',
      // A window whose closing is held back may have been the last one.
      '--keep-alive-for-test',
      '--lang=zh-CN',
      // Charts need WebGL also where there is no graphics device. Only the app's own pages run here.
      '--enable-unsafe-swiftshader',
      ...(options.display ? [] : ['--headless=new', '--screen-info={1920x1080}']),
      `--window-size=${width},${height}`,
      `--app=${options.firstPage}`,
    ],
    { stdio: ['ignore', 'ignore', 'ignore', 'pipe', 'pipe'] },
  );
  const devtools = connectDevTools(child.stdio[3] as Writable, child.stdio[4] as Readable, options.onEvent);
  const ended = new Promise<{ exitCode: number; signal: string | null }>((resolve) => {
    child.once('error', () => resolve({ exitCode: -1, signal: null }));
    child.once('exit', (code, signal) => resolve({ exitCode: code ?? -1, signal }));
  });

  return {
    devtools,
    ended,
    async openWindow(page) {
      if (!options.display) {
        await devtools.send('Target.createTarget', { url: page, newWindow: true, width, height });
        return;
      }
      // A second start hands the page over to the running browser and ends.
      const messenger = spawn(options.executable, [...shared, `--app=${page}`], { stdio: 'ignore' });
      await new Promise((resolve, reject) => {
        messenger.once('error', reject);
        messenger.once('exit', resolve);
      });
    },
    async close() {
      devtools.send('Browser.close').catch(() => {});
      const timer = setTimeout(() => kill(child), CLOSE_TIME_MS);
      await ended;
      clearTimeout(timer);
    },
  };
}

function kill(child: ChildProcess): void {
  child.kill('SIGKILL');
}
