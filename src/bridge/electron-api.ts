import type { Platform } from './host-payloads';
import type { BridgeMember, EventMember, MessageMember, RequestMember, SyncMember } from './member';
import type { BridgeMembers } from './members';

type WindowSide<M> =
  M extends SyncMember<infer F>
    ? F
    : M extends RequestMember<infer F>
      ? (...args: Parameters<F>) => Promise<ReturnType<F>>
      : M extends MessageMember<infer F>
        ? (...args: Parameters<F>) => void
        : M extends EventMember<infer Payload>
          ? (callback: (payload: Payload) => void) => () => void
          : never;

/** What every window of the app finds under the global name `electronAPI`. */
export type ElectronApi = { readonly [Name in keyof BridgeMembers]: WindowSide<BridgeMembers[Name]> } & {
  readonly getPlatform: () => Platform;
};

/** The four ways over which a window's page reaches the main process. */
export interface BridgeTransport {
  sync(channel: string, args: readonly unknown[]): unknown;
  request(channel: string, args: readonly unknown[]): Promise<unknown>;
  message(channel: string, args: readonly unknown[]): void;
  /** Every call is a registration of its own; the result removes exactly this one. */
  subscribe(channel: string, listener: (payload: unknown) => void): () => void;
}

/**
 * Builds the window's object from the table. The main process sends this function to the windows as text, so
 * it must refer to nothing but its arguments.
 */
export function createElectronApi(
  members: Readonly<Record<string, BridgeMember>>,
  platform: Platform,
  transport: BridgeTransport,
): ElectronApi {
  const api: Record<string, unknown> = { getPlatform: () => platform };
  for (const [name, { kind, channel }] of Object.entries(members)) {
    api[name] =
      kind === 'event'
        ? (callback: (payload: unknown) => void) =>
            transport.subscribe(channel, (payload) => callback(payload))
        : (...args: unknown[]) => transport[kind](channel, args);
  }
  return Object.freeze(api) as unknown as ElectronApi;
}
