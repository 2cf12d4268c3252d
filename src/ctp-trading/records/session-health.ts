import type { TradingConnectionStatus } from './session';

/** What a window shows of the broker's books. */
export type SessionRecords = 'account' | 'positions' | 'orders' | 'trades' | 'execOrders';

/**
 * How far what a window shows can be trusted. A screen reads it with the hooks beside `useSessionHealth`; the main
 * process keeps it up to date, and mends by itself whatever it can.
 */
export interface SessionHealth {
  /**
   * "unresponsive": the link stands, but the gateway behind it does not answer. No new order goes out; cancels do.
   * What is on the screen stands still.
   */
  readonly gateway: 'responsive' | 'unresponsive';
  /** "silent": nothing has come for a minute of trading time, though busy contracts are subscribed. */
  readonly quotes: 'live' | 'silent';
  /** The broker's last answer to these is missing: they may be old. They are asked for until he gives one. */
  readonly outdated: readonly SessionRecords[];
}

export const SOUND_HEALTH: SessionHealth = { gateway: 'responsive', quotes: 'live', outdated: [] };

interface QuoteLink {
  readonly wsStatus: TradingConnectionStatus;
  readonly mdFrontConnected: boolean | null;
  readonly health: SessionHealth;
}

/**
 * Whether an order may take its price from the quotes by itself. A quiet contract's quote may be hours old and still
 * be right; that of a link which carries nothing is not.
 */
export function hasLiveQuotes({ wsStatus, mdFrontConnected, health }: QuoteLink): boolean {
  const { gateway, quotes } = health;
  return (
    wsStatus === 'connected' && mdFrontConnected !== false && gateway === 'responsive' && quotes === 'live'
  );
}
