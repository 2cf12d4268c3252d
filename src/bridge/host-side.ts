import type { EventMember, MessageMember, RequestMember, SyncMember } from './member';
import type { BridgeMembers } from './members';

type NamesOf<Kind> = {
  [Name in keyof BridgeMembers]: BridgeMembers[Name] extends Kind ? Name : never;
}[keyof BridgeMembers];

/** The members that a window calls; each needs one handler in the main process. */
export type BridgeCall = NamesOf<SyncMember | RequestMember | MessageMember>;
/** The members over which the main process tells a window something. */
export type BridgeEvent = NamesOf<EventMember<never>>;

/** A handler gets the calling window, then the arguments. Only requests may take their time. */
type BridgeHandler<Name extends BridgeCall, Sender> =
  BridgeMembers[Name] extends RequestMember<infer F>
    ? (sender: Sender, ...args: Parameters<F>) => ReturnType<F> | Promise<ReturnType<F>>
    : BridgeMembers[Name] extends SyncMember<infer F> | MessageMember<infer F>
      ? (sender: Sender, ...args: Parameters<F>) => ReturnType<F>
      : never;

export type BridgeHandlers<Sender> = { readonly [Name in BridgeCall]: BridgeHandler<Name, Sender> };

export type BridgeEventPayload<Name extends BridgeEvent> =
  BridgeMembers[Name] extends EventMember<infer Payload> ? Payload : never;
