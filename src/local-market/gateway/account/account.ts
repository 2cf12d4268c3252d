import type { AutoOrder } from '../exchange/auto-order';
import type { BankCard, BankTransfer } from '../exchange/bank';
import type { ConditionalOrder } from '../exchange/conditional-order';
import type { ExecOrder } from '../exchange/exec-order';
import type { Ledger } from '../exchange/funds';
import type { Holding } from '../exchange/holdings';
import type { Order, Trade } from '../exchange/order';
import type { OrderCounts, OrderThreshold } from '../exchange/order-counts';

/** Raised when stored accounts can no longer be read as they are; a new one then takes their place. */
export const ACCOUNT_LAYOUT = 3;

/** All that the broker keeps of a client. */
export interface Account {
  readonly layout: typeof ACCOUNT_LAYOUT;
  readonly userId: string;
  readonly investorName: string;
  /** Sealed. */
  readonly password: string;
  readonly fundPassword: string;
  /** The day that positions and money have been carried to; they never go back. */
  readonly tradingDay: string;
  readonly ledger: Ledger;
  readonly holdings: readonly Holding[];
  /** Today's, in the order of their coming. */
  readonly orders: readonly Order[];
  readonly trades: readonly Trade[];
  readonly execOrders: readonly ExecOrder[];
  readonly autoOrders: readonly AutoOrder[];
  /** They wait from day to day. */
  readonly conditionalOrders: readonly ConditionalOrder[];
  readonly orderCounts: Readonly<Record<string, OrderCounts>>;
  readonly thresholds: readonly OrderThreshold[];
  /** Statements by trading day. */
  readonly statements: Readonly<Record<string, string>>;
  /** The last trading day whose opening statement the client has confirmed. */
  readonly confirmedDay: string;
  readonly cards: readonly BankCard[];
  readonly transfers: readonly BankTransfer[];
  /** The last number given to an order or a trade. */
  readonly sequence: number;
}
