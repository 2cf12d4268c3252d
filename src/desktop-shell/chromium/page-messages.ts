import type { Point, ShellCapabilities, Shortcut } from '../types';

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

/** From the page. Requests and messages carry the pointer's place, for nobody else can tell it. */
export type PageMessage =
  | readonly [kind: 'request', pointer: Point | null, id: number, channel: string, args: unknown[]]
  | readonly [kind: 'message', pointer: Point | null, channel: string, args: unknown[]]
  | PageReport;

/** What the page tells of the window that it is in. */
export type PageReport =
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
