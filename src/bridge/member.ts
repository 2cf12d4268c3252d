/**
 * One member of the object that windows see. `signature` exists for the type checker alone: it carries the
 * arguments and the result that travel on the channel.
 */
interface Member<Kind extends string, Signature> {
  readonly kind: Kind;
  readonly channel: string;
  readonly signature?: Signature;
}

// biome-ignore lint/suspicious/noExplicitAny: the widest function type
type AnyFunction = (...args: any[]) => unknown;

/** The window waits for the answer: only for quick look-ups that a page needs before it can draw. */
export type SyncMember<F extends AnyFunction = AnyFunction> = Member<'sync', F>;
/** The window gets a promise of the handler's result. */
export type RequestMember<F extends AnyFunction = AnyFunction> = Member<'request', F>;
/** One way, window to main process. */
export type MessageMember<F extends AnyFunction = AnyFunction> = Member<'message', F>;
/** One way, main process to window. */
export type EventMember<Payload = unknown> = Member<'event', (payload: Payload) => void>;

export type BridgeMember = SyncMember | RequestMember | MessageMember | EventMember<never>;

export const sync = <F extends AnyFunction>(channel: string): SyncMember<F> => ({ kind: 'sync', channel });
export const request = <F extends AnyFunction>(channel: string): RequestMember<F> => ({
  kind: 'request',
  channel,
});
export const message = <F extends AnyFunction>(channel: string): MessageMember<F> => ({
  kind: 'message',
  channel,
});
export const event = <Payload>(channel: string): EventMember<Payload> => ({ kind: 'event', channel });
