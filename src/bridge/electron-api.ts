import type {
  RequestCommand,
  RequestCommandResult,
  RequestCommandType,
} from '@/ctp-trading/requests/trading-command';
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
export type ElectronApi = {
  readonly [Name in Exclude<keyof BridgeMembers, 'invokeCtp'>]: WindowSide<BridgeMembers[Name]>;
} & {
  readonly getPlatform: () => Platform;
  readonly invokeCtp: InvokeCtp;
};

/** Each command has a result of its own. */
export type InvokeCtp = <Type extends RequestCommandType>(
  command: { readonly type: Type } & RequestCommand<Type>,
) => Promise<RequestCommandResult<Type>>;

/** The ways over which a window's page reaches the main process. */
export interface BridgeTransport {
  /** Node's name of the operating system. */
  readonly platform: string;
  requestSync(channel: string, ...args: unknown[]): unknown;
  request(channel: string, ...args: unknown[]): Promise<unknown>;
  send(channel: string, ...args: unknown[]): void;
  subscribe(channel: string, listener: (payload: unknown) => void): () => void;
}

/**
 * Builds the window's object from the table. The main process sends this function to the windows as text, so
 * it must refer to nothing but its arguments.
 */
export function createElectronApi(
  members: Readonly<Record<string, BridgeMember>>,
  transport: BridgeTransport,
): ElectronApi {
  const member = {
    sync:
      (channel: string) =>
      (...args: unknown[]) =>
        transport.requestSync(channel, ...args),
    request:
      (channel: string) =>
      (...args: unknown[]) =>
        transport.request(channel, ...args),
    message:
      (channel: string) =>
      (...args: unknown[]) =>
        transport.send(channel, ...args),
    event: (channel: string) => (callback: (payload: unknown) => void) =>
      transport.subscribe(channel, (payload) => callback(payload)),
  };
  const api: Record<string, unknown> = { getPlatform: () => transport.platform };
  for (const [name, { kind, channel }] of Object.entries(members)) api[name] = member[kind](channel);
  return Object.freeze(api) as unknown as ElectronApi;
}
