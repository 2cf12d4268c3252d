import type { ChannelRegistry } from '../channel-registry';
import type { Point } from '../types';
import type { ChromiumWindow } from './chromium-window';
import type { PageMessage, SyncCall, SyncReply } from './page-messages';
import { decodePayload, encodePayload } from './payload';

export interface PageCallsOptions {
  readonly channels: ChannelRegistry;
  /** Pages tell with each call where they last saw the pointer. */
  readonly onPointer: (place: Point) => void;
  readonly onError: (message: string, error: unknown) => void;
}

/** Carries what a window's page asks to the handlers of the main process. */
export function createPageCalls({ channels, onPointer, onError }: PageCallsOptions) {
  async function replyTo(
    kind: 'sync' | 'request',
    window: ChromiumWindow,
    channel: string,
    args: unknown[],
  ): Promise<SyncReply> {
    try {
      return { value: await channels.call(kind, channel, window, args) };
    } catch (error) {
      return { error: error instanceof Error ? error.message : String(error) };
    }
  }

  return {
    async answerSync(window: ChromiumWindow | undefined, text: string): Promise<string> {
      if (!window) return encodePayload({ error: 'This window has gone.' });
      const [place, channel, args] = decodePayload(text) as SyncCall;
      if (place) onPointer(place);
      return encodePayload(await replyTo('sync', window, channel, args));
    },
    async handle(window: ChromiumWindow, message: PageMessage): Promise<void> {
      if (message[0] === 'request') {
        const [, place, id, channel, args] = message;
        if (place) onPointer(place);
        const document = window.page.currentDocument();
        const reply = await replyTo('request', window, channel, args);
        // A new document counts its requests from the start again.
        if (window.page.currentDocument() === document) window.page.post(['reply', id, reply]);
      } else if (message[0] === 'message') {
        const [, place, channel, args] = message;
        if (place) onPointer(place);
        try {
          await channels.call('message', channel, window, args);
        } catch (error) {
          onError(`A message on "${channel}" could not be handled`, error);
        }
      } else {
        window.handleReport(message);
      }
    },
  };
}
