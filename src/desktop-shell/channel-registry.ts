import type { ChannelHandler, ShellChannels, ShellWindow, Undo } from './types';

type Kind = 'sync' | 'request' | 'message';
type AnyHandler = (sender: ShellWindow, ...args: unknown[]) => unknown;

/** The handlers of the main process, by the kind and the name of their channel. */
export class ChannelRegistry implements ShellChannels {
  readonly #handlers = new Map<string, AnyHandler>();

  handleSync = (channel: string, handler: ChannelHandler) => this.#register('sync', channel, handler);
  handle = (channel: string, handler: ChannelHandler) => this.#register('request', channel, handler);
  onMessage = (channel: string, handler: ChannelHandler) => this.#register('message', channel, handler);

  #register(kind: Kind, channel: string, handler: ChannelHandler): Undo {
    const key = `${kind} ${channel}`;
    if (this.#handlers.has(key)) throw new Error(`The channel "${channel}" already has a handler.`);
    this.#handlers.set(key, handler as AnyHandler);
    return () => {
      if (this.#handlers.get(key) === handler) this.#handlers.delete(key);
    };
  }

  async call(kind: Kind, channel: string, sender: ShellWindow, args: readonly unknown[]): Promise<unknown> {
    const handler = this.#handlers.get(`${kind} ${channel}`);
    if (!handler) throw new Error(`Nobody answers the channel "${channel}".`);
    return handler(sender, ...args);
  }
}
