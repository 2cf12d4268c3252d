import type { ConditionalOrder } from './conditional-order';

export type WaitingStop = Pick<ConditionalOrder, 'conditionalId' | 'instrumentId' | 'side' | 'volume'> & {
  /** The user knows that its contract trades no more. */
  readonly isToldExpired?: boolean;
};

/** What is left of the order that a stop has sent. */
export type UnfilledStop = Pick<ConditionalOrder, 'conditionalId' | 'instrumentId' | 'side' | 'volume'> & {
  readonly left: number;
  /** That of the order: it ends with it. */
  readonly tradingDay: string;
  /** It was seen after the close: nothing of it has traded since. */
  readonly isClosed: boolean;
  readonly hasEnded: boolean;
  /** Why the exchange has not taken it. */
  readonly refusal?: string;
};

/** What a user counts on, as it was last seen; kept while the terminal is off. */
export interface AwaitedOrders {
  readonly stops: readonly WaitingStop[];
  readonly unfilledStops?: readonly UnfilledStop[];
  /** Exercise orders without a result. */
  readonly execOrders: readonly string[];
}
