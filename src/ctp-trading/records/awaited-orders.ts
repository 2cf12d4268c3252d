import type { ConditionalOrder } from './conditional-order';

export type WaitingStop = Pick<ConditionalOrder, 'conditionalId' | 'instrumentId' | 'side' | 'volume'> & {
  /** The user knows that its contract trades no more. */
  readonly isToldExpired?: boolean;
};

/** What a user counts on, as it was last seen; kept while the terminal is off. */
export interface AwaitedOrders {
  readonly stops: readonly WaitingStop[];
  /** Exercise orders without a result. */
  readonly execOrders: readonly string[];
}
