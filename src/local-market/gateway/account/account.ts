import type { ExecOrder } from '../exchange/exec-order';
import type { Ledger } from '../exchange/funds';
import type { Holding } from '../exchange/holdings';
import type { Order, Trade } from '../exchange/order';

/** How often an account has ordered, cancelled and traded in a contract today. */
export interface OrderCounts {
  readonly orders: number;
  readonly cancels: number;
  readonly trades: number;
}

/** All that the broker keeps of a client. */
export interface Account {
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
  readonly orderCounts: Readonly<Record<string, OrderCounts>>;
  /** Statements by trading day. */
  readonly statements: Readonly<Record<string, string>>;
  /** The last trading day whose opening statement the client has confirmed. */
  readonly confirmedDay: string;
  /** The last number given to an order or a trade. */
  readonly sequence: number;
}
