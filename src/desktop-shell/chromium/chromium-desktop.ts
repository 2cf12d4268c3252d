import { randomBytes } from 'node:crypto';
import type { ChannelRegistry } from '../channel-registry';
import { escapeHtml } from '../escape-html';
import { displayMatching, displayNearest } from '../screen';
import type {
  DesktopShellOptions,
  Display,
  Point,
  ShellCapabilities,
  ShellScreen,
  ShellWindows,
  Size,
} from '../types';
import { type Browser, startBrowser } from './browser';
import { findBrowser } from './browser-path';
import { ChromiumWindow, type WindowContext } from './chromium-window';
import type { DevToolsEvent } from './devtools';
import { createPageCalls } from './page-calls';
import { pageScriptSource } from './page-script';
import { createPageServer, SYNC_PATH } from './page-server';
import { prepareProfile } from './profile';
import { readDisplays, readFrame } from './screen-probe';
import type { Target } from './window-page';

const PRIVATE_ORIGIN = 'https://app.quorvane-tarvik.invalid';

/** What the app's pages may use without asking the user. */
const PERMISSIONS = [
  'local-network-access',
  'local-network',
  'loopback-network',
  'clipboard-read',
  'clipboard-write',
  'notifications',
];

/** The first pages need the disk more. */
const KEEP_FILES_AFTER_MS = 10_000;

/** A browser that refuses to be controlled runs on and never answers. */
const LONGEST_START_MS = 60_000;

export interface ChromiumDesktopOptions {
  readonly shell: DesktopShellOptions;
  readonly profileDir: string;
  readonly channels: ChannelRegistry;
  readonly log: (level: 'info' | 'warn' | 'error', message: string, detail?: unknown) => void;
  readonly onLastWindowClosed: () => void;
  readonly onBrowserGone: (end: { readonly exitCode: number; readonly signal: string | null }) => void;
}

export interface ChromiumDesktop {
  readonly capabilities: ShellCapabilities;
  readonly windows: ShellWindows;
  readonly screen: ShellScreen;
  /** Empty before the start. */
  engineVersion(): string;
  start(): Promise<void>;
  /** Stands in the first window until the app has a use for it. */
  showDelay(reason: string): Promise<void>;
  close(): Promise<void>;
}

/** Windows, pages and screen of the app, done with the Chromium or Chrome of the user's machine. */
export function createChromiumDesktop(options: ChromiumDesktopOptions): ChromiumDesktop {
  const { shell, log } = options;
  const origin = shell.developmentPage ? new URL(shell.developmentPage).origin : PRIVATE_ORIGIN;
  const windows = new Set<ChromiumWindow>();
  /** Empty pages that were asked for, by the mark in their address. */
  const expected = new Map<string, (target: Target) => void>();
  /** The window that opens together with the browser; the first one that the app creates takes it over. */
  let firstTarget: Target | null = null;
  let browser: Browser | null = null;
  let context: WindowContext | null = null;
  let closing = false;
  let hasDisplay = findDisplay();
  let engineVersion = '';
  let displays: readonly Display[] = [];
  /** What the system's frame adds to a window. */
  let frame: Size = { width: 0, height: 0 };
  let pointer: Point = { x: 0, y: 0 };
  let focused: ChromiumWindow | null = null;
  let lastId = 0;

  const capabilities: ShellCapabilities = {
    get display() {
      return hasDisplay;
    },
    framelessWindows: false,
    hiddenWindows: false,
    opacity: false,
    transparentWindows: false,
    clickThroughWindows: false,
    alwaysOnTop: false,
    ownedWindows: false,
    sizeLimits: false,
    globalPointer: false,
    applicationMenu: false,
  };

  const windowIn = (id: string | undefined) =>
    id === undefined ? undefined : [...windows].find((window) => window.livesIn(id));

  const calls = createPageCalls({
    channels: options.channels,
    onPointer(place) {
      pointer = place;
    },
    onError: (message, error) => log('error', message, error),
  });

  const pages = createPageServer({
    origin,
    rendererDir: shell.developmentPage ? null : shell.rendererDir,
    serviceOrigins: shell.serviceOrigins.map((service) => new URL(service).origin),
    contentPolicy: shell.contentPolicy,
    isWindow: (frameId) => windowIn(frameId) !== undefined,
    answerSync: (frameId, call) => calls.answerSync(windowIn(frameId), call),
    onLeadAway: (frameId, url) => windowIn(frameId)?.requestNewWindow(url),
  });

  function emptyPage(content: string): string {
    const { backgroundColor } = shell.firstWindow;
    const style = `background:${backgroundColor};color:#888;font:14px system-ui;place-content:center;display:grid;height:90vh`;
    const html = `<meta charset="utf-8"><title>${shell.appName}</title><body style="${style}">${content}`;
    return `data:text/html,${encodeURIComponent(html)}`;
  }

  function expectTarget(): { readonly page: string; readonly target: Promise<Target> } {
    lastId += 1;
    const mark = `<!--window ${lastId}-->`;
    return {
      page: emptyPage(mark),
      target: new Promise((resolve) => expected.set(mark, resolve)),
    };
  }

  async function openTarget(): Promise<Target> {
    const first = firstTarget;
    firstTarget = null;
    if (first) return first;
    const { page, target } = expectTarget();
    await browser!.openWindow(page);
    return target;
  }

  function onEvent(event: DevToolsEvent): void {
    const { devtools } = browser!;
    // The page or its request may have gone before the answer comes.
    const send = (method: string, params: object, sessionId?: string) =>
      void devtools.send(method, params, sessionId).catch(() => {});

    if (event.method === 'Fetch.requestPaused') {
      const { requestId } = event.params;
      // The page may be standing still for it.
      const fail = () => send('Fetch.failRequest', { requestId, errorReason: 'Failed' });
      pages.answer(event.params).then(
        ({ method, params }) => devtools.send(method, params).catch(fail),
        (error: unknown) => {
          log('error', 'A page’s request could not be answered', error);
          fail();
        },
      );
    } else if (event.method === 'Target.attachedToTarget') {
      const { sessionId, targetInfo } = event.params;
      const { targetId, url } = targetInfo;
      const mark = [...expected.keys()].find((name) => url.includes(encodeURIComponent(name)));
      if (mark) {
        expected.get(mark)!({ sessionId, targetId });
        expected.delete(mark);
      } else if (url.startsWith('devtools:')) {
        send('Runtime.runIfWaitingForDebugger', {}, sessionId);
      } else {
        // Nobody asked for it. The page that wanted it has told the address.
        send('Target.closeTarget', { targetId });
      }
    } else if (event.method === 'Target.detachedFromTarget') {
      if (firstTarget?.sessionId === event.params.sessionId) {
        // The user has closed it before the app was there.
        firstTarget = null;
        options.onLastWindowClosed();
      }
      windowIn(event.params.sessionId)?.lose(!closing);
    } else {
      const window = windowIn(event.sessionId);
      if (window) window.page.handleEvent(event);
      // A destroyed window's page is not asked whether it agrees.
      else if (event.method === 'Page.javascriptDialogOpening') {
        send('Page.handleJavaScriptDialog', { accept: true }, event.sessionId);
      }
    }
  }

  async function launch(): Promise<Target> {
    const executable = findBrowser();
    if (!executable) {
      throw new Error(
        '没有找到 Chromium、Google Chrome 或 Microsoft Edge。请安装其中之一，或用 QUORVANE_TARVIK_BROWSER 指定其路径。',
      );
    }
    const { page, target } = expectTarget();
    const started = startBrowser({
      executable,
      profileDir: options.profileDir,
      windowClass: shell.appId,
      display: hasDisplay,
      firstPage: page,
      firstWindowSize: shell.firstWindow.contentSize,
      onEvent,
    });
    browser = started;
    const failed = started.ended.then(({ exitCode, signal }) => {
      throw new Error(`浏览器没有启动：${executable} (${signal ?? exitCode})`);
    });
    const { devtools } = started;
    const prepared = Promise.all([
      devtools.send('Fetch.enable', { patterns: pages.patterns }),
      devtools.send('Target.setAutoAttach', {
        autoAttach: true,
        waitForDebuggerOnStart: true,
        flatten: true,
        filter: [{ type: 'page' }],
      }),
    ]);
    for (const name of PERMISSIONS) {
      // A browser that does not know a permission does not ask for it either.
      devtools
        .send('Browser.setPermission', { origin, permission: { name }, setting: 'granted' })
        .catch(() => {});
    }
    return Promise.race([prepared.then(() => target), failed]);
  }

  async function launchOnDisplay(): Promise<Target> {
    try {
      return await launch();
    } catch (error) {
      if (closing || !hasDisplay || process.platform !== 'linux') throw error;
      // The display that the environment names may not be there.
      log('warn', 'The browser did not start on the display', error);
      hasDisplay = false;
      return launch();
    }
  }

  async function start(): Promise<void> {
    await prepareProfile(options.profileDir);
    const refused = new Promise<never>((_resolve, reject) => {
      const reason = `浏览器没有响应：${findBrowser()}。公司策略 RemoteDebuggingAllowed 可能禁止程序控制它；可用 QUORVANE_TARVIK_BROWSER 指定另一个浏览器。`;
      setTimeout(() => reject(new Error(reason)), LONGEST_START_MS).unref();
    });
    const target = await Promise.race([launchOnDisplay(), refused]);
    if (!hasDisplay) console.log(`${shell.appName} runs without a display: its windows cannot be seen.`);
    firstTarget = target;
    const { devtools, ended } = browser!;
    void ended.then((end) => {
      if (closing) return;
      closing = true;
      for (const window of [...windows]) window.lose(false);
      options.onBrowserGone(end);
    });

    const laidOut = readFrame(devtools, target.sessionId).then((found) => {
      frame = found;
    });
    const [found, { product }] = await Promise.all([
      readDisplays(devtools, target.sessionId).catch((error: unknown) => {
        // Closed by the user already: the app ends and never becomes ready.
        if (!firstTarget) return new Promise<never>(() => {});
        throw error;
      }),
      devtools.send<{ product: string }>('Browser.getVersion'),
    ]);
    displays = found;
    engineVersion = product.replace(/^.*\//, '');
    context = windowContext(laidOut);
    setTimeout(() => {
      pages.keepFiles().catch((error: unknown) => log('warn', 'The pages’ files could not be kept', error));
    }, KEEP_FILES_AFTER_MS).unref();
  }

  function windowContext(laidOut: Promise<void>): WindowContext {
    const secret = randomBytes(8).toString('hex');
    const names = { binding: `shellPost${secret}`, receiver: `shellReceive${secret}` };
    const settings = { ...names, origin, capabilities, platform: process.platform, syncPath: SYNC_PATH };
    return {
      ...names,
      devtools: browser!.devtools,
      pages,
      pageScript: pageScriptSource(settings, shell.bridgeScript),
      frame: () => frame,
      laidOut,
      workAreaAt: (bounds) => displayMatching(displays, bounds).workArea,
      openTarget,
      onMessage: (window, message) => void calls.handle(window, message),
      onAttached(target) {
        // Displays come and go while the app runs.
        readDisplays(browser!.devtools, target.sessionId).then(
          (found) => {
            displays = found;
          },
          () => {},
        );
      },
      onFocus(window, hasFocus) {
        if (hasFocus) focused = window;
        else if (focused === window) focused = null;
      },
      onRaised({ staysOnTop }) {
        if (staysOnTop) return;
        for (const window of windows) if (window.staysOnTop) void window.focus();
      },
      onClosed(window) {
        windows.delete(window);
        if (focused === window) focused = null;
        // A message box that closes ends nothing: whoever has shown it goes on.
        const isLast = !window.staysOnTop && [...windows].every(({ staysOnTop }) => staysOnTop);
        if (isLast && !closing) options.onLastWindowClosed();
      },
      onError: (message, error) => log('error', message, error),
    };
  }

  return {
    capabilities,
    engineVersion: () => engineVersion,
    start,
    async showDelay(reason) {
      if (!browser || !firstTarget) return;
      const { sessionId } = firstTarget;
      await browser.devtools.send('Runtime.runIfWaitingForDebugger', {}, sessionId);
      await browser.devtools.send('Page.navigate', { url: emptyPage(escapeHtml(reason)) }, sessionId);
    },
    async close() {
      closing = true;
      await browser?.close();
    },
    windows: {
      create(windowOptions) {
        if (!context) throw new Error('Windows can be created when the shell is ready.');
        lastId += 1;
        const window = new ChromiumWindow(lastId, windowOptions, context);
        windows.add(window);
        return window;
      },
      all: () => [...windows],
      focused: () => focused,
    },
    screen: {
      displays: () => displays,
      displayMatching: (bounds) => displayMatching(displays, bounds),
      displayNearest: (point) => displayNearest(displays, point),
      pointer: () => pointer,
    },
  };
}

function findDisplay(): boolean {
  if (process.env.QUORVANE_TARVIK_HEADLESS) return false;
  return process.platform !== 'linux' || !!(process.env.DISPLAY || process.env.WAYLAND_DISPLAY);
}
