import type { RiskRequest } from '@/bridge';
import type { TradingStore } from '@/ctp-trading/state/trading-store';
import type { TradingLogger } from '@/ctp-trading/trading-logger';
import type { GatewayData } from '@/gateway-protocol/message';
import type { GatewayRequestType } from '@/gateway-protocol/message-types';
import type { TradingEventEmitter } from '../events/trading-event-emitter';

/** The link to the gateway: writes one request and yields its id, or throws when the link is down. */
export interface GatewaySender {
  send(type: GatewayRequestType, data?: GatewayData): string;
}

/** Asks the user about an order; true to go on. */
export type ConfirmOrderRisk = (request: RiskRequest) => Promise<boolean>;

/** What every part of the trading client works with. */
export interface ClientContext {
  readonly gateway: GatewaySender;
  readonly store: TradingStore;
  readonly logger: TradingLogger;
  readonly emitter: TradingEventEmitter;
  /** Listens until the client is disposed. */
  readonly listen: TradingEventEmitter['on'];
  readonly orderFlow: OrderFlow;
}

/**
 * Moves on whenever orders that wait for their checks are not to be sent any more: when their session ends, or when
 * the user cancels all orders. Whoever waits before sending an order compares the epoch afterwards, and sends nothing
 * when it has moved.
 */
export class OrderFlow {
  #current = 0;
  #words = '';

  get epoch(): number {
    return this.#current;
  }

  /** Why it has moved last, for the user. */
  get reason(): string {
    return this.#words;
  }

  invalidate(reason: string): void {
    this.#current += 1;
    this.#words = reason;
  }
}
