import type { PageTransport, Point, ShellCapabilities, Shortcut } from '../types';
import { decodePayload, encodePayload } from './payload';

export interface PageSettings {
  readonly platform: string;
  readonly capabilities: ShellCapabilities;
  /** Pages of this origin are the app's own. */
  readonly origin: string;
  /** Function that the browser gives to the page: takes a message to the main process. */
  readonly binding: string;
  /** Function that the page gives to the main process: takes a message to the page. */
  readonly receiver: string;
  /** Address for synchronous requests. */
  readonly syncPath: string;
}

/** From the page. A request or a call carries the pointer's place, for nobody else can tell it. */
export type PageMessage =
  | readonly [kind: 'request', pointer: Point | null, id: number, channel: string, args: unknown[]]
  | readonly [kind: 'message', pointer: Point | null, channel: string, args: unknown[]]
  | readonly [kind: 'started' | 'painted' | 'placed' | 'focused' | 'blurred']
  | readonly [kind: 'shortcut', index: number]
  | readonly [kind: 'open', url: string];

export type SyncCall = readonly [pointer: Point | null, channel: string, args: unknown[]];
export type SyncReply = { readonly value: unknown } | { readonly error: string };

/** To the page. */
export type HostMessage =
  | readonly [kind: 'event', channel: string, payload: unknown]
  | readonly [kind: 'reply', id: number, reply: SyncReply]
  | readonly [kind: 'shortcuts', shortcuts: readonly Shortcut[]];

/** What runs in every document of a window before its own scripts; other origins and frames get nothing. */
export function pageScriptSource(settings: PageSettings, bridgeScript: string): string {
  const functions = [installPageSide, encodePayload, decodePayload].map((value) => `(${value.toString()})`);
  const [install, encode, decode] = functions;
  return `${install}(${JSON.stringify(settings)}, ${encode}, ${decode}, (${bridgeScript}\n));`;
}

/** Runs in the page, from its source text: it refers to nothing but its arguments. */
function installPageSide(
  settings: PageSettings,
  encode: (value: unknown) => string,
  decode: (text: string) => unknown,
  installBridge: (transport: PageTransport) => void,
): void {
  const scope = globalThis as unknown as Window & Record<string, unknown>;
  const post = scope[settings.binding] as (text: string) => void;
  delete scope[settings.binding];
  if (scope !== scope.top || location.origin !== settings.origin || !post) return;

  const tell = (message: PageMessage) => post(encode(message));
  let pointer: Point | null = null;
  let shortcuts: readonly Shortcut[] = [];
  let lastRequest = 0;
  const waiting = new Map<number, { resolve(value: unknown): void; reject(error: Error): void }>();
  const subscriptions = new Map<string, Set<{ listener(payload: unknown): void }>>();

  const receive = (text: string) => {
    const message = decode(text) as HostMessage;
    if (message[0] === 'shortcuts') {
      shortcuts = message[1];
    } else if (message[0] === 'reply') {
      const request = waiting.get(message[1]);
      waiting.delete(message[1]);
      const reply = message[2];
      if ('error' in reply) request?.reject(new Error(reply.error));
      else request?.resolve(reply.value);
    } else {
      for (const { listener } of [...(subscriptions.get(message[1]) ?? [])]) {
        try {
          listener(message[2]);
        } catch (error) {
          reportError(error);
        }
      }
    }
  };
  Object.defineProperty(scope, settings.receiver, { value: receive });

  installBridge({
    platform: settings.platform,
    capabilities: settings.capabilities,
    requestSync(channel, ...args) {
      const call = new XMLHttpRequest();
      call.open('POST', settings.syncPath, false);
      call.send(encode([pointer, channel, args] satisfies SyncCall));
      const reply = decode(call.responseText) as SyncReply;
      if ('error' in reply) throw new Error(reply.error);
      return reply.value;
    },
    request(channel, ...args) {
      return new Promise((resolve, reject) => {
        lastRequest += 1;
        waiting.set(lastRequest, { resolve, reject });
        tell(['request', pointer, lastRequest, channel, args]);
      });
    },
    send: (channel, ...args) => tell(['message', pointer, channel, args]),
    subscribe(channel, listener) {
      const entry = { listener };
      const entries = subscriptions.get(channel) ?? new Set();
      subscriptions.set(channel, entries.add(entry));
      return () => void entries.delete(entry);
    },
  });

  // The browser reports neither the pointer nor the window's moves to the main process.
  const followPointer = (event: Event) => {
    const { screenX, screenY } = event as MouseEvent;
    // The last event of a drag that ends elsewhere has no place.
    if (screenX || screenY) pointer = { x: screenX, y: screenY };
  };
  for (const name of ['pointermove', 'pointerdown', 'pointerup', 'drag', 'dragend']) {
    addEventListener(name, followPointer, { capture: true, passive: true });
  }
  let place = '';
  const reportPlace = () => {
    const now = [scope.screenX, scope.screenY, scope.outerWidth, scope.outerHeight].join();
    if (now !== place) tell(['placed']);
    place = now;
  };
  addEventListener('resize', () => tell(['placed']));
  setInterval(reportPlace, 400);
  addEventListener('visibilitychange', () => tell(['placed']));
  addEventListener('focus', () => tell(['focused']));
  addEventListener('blur', () => tell(['blurred']));

  // Closing the window is the app's decision, so the page holds the browser back; it lets real navigations pass.
  let leaving = false;
  const navigation = (scope as { navigation?: EventTarget }).navigation;
  navigation?.addEventListener('navigate', (event) => {
    if ((event as Event & { destination: { sameDocument: boolean } }).destination.sameDocument) return;
    leaving = true;
    setTimeout(() => {
      leaving = false;
    }, 100);
  });
  addEventListener('beforeunload', (event) => {
    if (!leaving) event.preventDefault();
  });

  // Outside addresses belong to the user's browser.
  scope.open = (url) => {
    tell(['open', new URL(String(url ?? ''), document.baseURI).href]);
    return null;
  };
  addEventListener('click', (event) => {
    const link = (event.target as Element | null)?.closest?.('a[href]') as HTMLAnchorElement | null;
    const elsewhere =
      event.ctrlKey || event.metaKey || event.shiftKey || (link?.target ?? '_self') !== '_self';
    if (!link || event.defaultPrevented || link.hasAttribute('download')) return;
    if (!elsewhere && link.origin === location.origin) return;
    event.preventDefault();
    tell(['open', link.href]);
  });

  const matches = (event: KeyboardEvent, shortcut: Shortcut) =>
    event.key.toLowerCase() === shortcut.key.toLowerCase() &&
    event.ctrlKey === (shortcut.control ?? false) &&
    event.metaKey === (shortcut.meta ?? false) &&
    event.altKey === (shortcut.alt ?? false) &&
    event.shiftKey === (shortcut.shift ?? false);
  addEventListener(
    'keydown',
    (event) => {
      const index = shortcuts.findIndex((shortcut) => matches(event, shortcut));
      if (index < 0) return;
      event.preventDefault();
      event.stopImmediatePropagation();
      tell(['shortcut', index]);
    },
    true,
  );
  // A browser's own commands have no place here: new windows, printing, bookmarks, page source, saving the page.
  addEventListener('keydown', (event) => {
    const command = settings.platform === 'darwin' ? event.metaKey : event.ctrlKey;
    const key = event.key.toLowerCase();
    if (key === 'f5' || (command && key === 'r')) {
      event.preventDefault();
      location.reload();
    } else if (command && 'deghjlnopstu'.includes(key)) {
      event.preventDefault();
    }
  });
  addEventListener('contextmenu', (event) => {
    const editable = (event.target as Element | null)?.closest?.('input, textarea, [contenteditable]');
    if (!editable && !getSelection()?.toString()) event.preventDefault();
  });

  tell(['started']);
  if (document.hasFocus()) tell(['focused']);
  addEventListener('DOMContentLoaded', () => {
    requestAnimationFrame(() => requestAnimationFrame(() => tell(['painted'])));
  });
}
