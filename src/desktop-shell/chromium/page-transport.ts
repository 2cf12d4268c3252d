import type { PageTransport, Point, Shortcut } from '../types';
import type {
  HostMessage,
  PageMessage,
  PageReport,
  PageSettings,
  SyncCall,
  SyncReply,
} from './page-messages';

/** The page's end of the way to the main process, and what the two parts of the page script share. */
export interface PageLink {
  readonly transport: PageTransport;
  report(message: PageReport): void;
  pointer: Point | null;
  shortcuts: readonly Shortcut[];
}

/**
 * Runs in the page, from its source text: it refers to nothing but its arguments. Answers null in documents that
 * are not the app's own.
 */
export function connectPage(
  settings: PageSettings,
  encode: (value: unknown) => string,
  decode: (text: string) => unknown,
): PageLink | null {
  const scope = globalThis as unknown as Window & Record<string, unknown>;
  const post = scope[settings.binding] as ((text: string) => void) | undefined;
  delete scope[settings.binding];
  if (scope !== scope.top || location.origin !== settings.origin || !post) return null;

  let lastRequest = 0;
  const waiting = new Map<number, { resolve(value: unknown): void; reject(error: Error): void }>();
  const subscriptions = new Map<string, Set<{ listener(payload: unknown): void }>>();
  const tell = (message: PageMessage) => post(encode(message));

  const link: PageLink = {
    pointer: null,
    shortcuts: [],
    report: tell,
    transport: {
      platform: settings.platform,
      capabilities: settings.capabilities,
      requestSync(channel, ...args) {
        const call = new XMLHttpRequest();
        call.open('POST', settings.syncPath, false);
        call.send(encode([link.pointer, channel, args] satisfies SyncCall));
        const reply = decode(call.responseText) as SyncReply;
        if ('error' in reply) throw new Error(reply.error);
        return reply.value;
      },
      request(channel, ...args) {
        return new Promise((resolve, reject) => {
          lastRequest += 1;
          waiting.set(lastRequest, { resolve, reject });
          tell(['request', link.pointer, lastRequest, channel, args]);
        });
      },
      send: (channel, ...args) => tell(['message', link.pointer, channel, args]),
      subscribe(channel, listener) {
        const entry = { listener };
        const entries = subscriptions.get(channel) ?? new Set();
        subscriptions.set(channel, entries.add(entry));
        return () => void entries.delete(entry);
      },
    },
  };

  const receive = (text: string) => {
    const message = decode(text) as HostMessage;
    if (message[0] === 'shortcuts') {
      link.shortcuts = message[1];
    } else if (message[0] === 'reply') {
      const [, id, reply] = message;
      const request = waiting.get(id);
      waiting.delete(id);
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
  return link;
}
