import type { PriceLevel } from '../../market/futures/underlying-market';

/** How a contract stands at a moment. */
export interface Quote {
  /** YYYYMMDD; in an evening the next one */
  tradingDay: string;
  /** The instant that the figures belong to: while the market is closed, its last close. */
  time: number;
  isOpen: boolean;
  last: number;
  open: number;
  /** Last price of the trading day before; it is also that day's settlement. */
  previousClose: number;
  /** Lots since the trading day began. */
  volume: number;
  openInterest: number;
  previousOpenInterest: number;
  /** The best first. */
  bids: readonly PriceLevel[];
  asks: readonly PriceLevel[];
}

export interface PriceLimits {
  lower: number;
  upper: number;
}
