/*
 * Describes the state of a login as immutable values and turns it into the rows that clients
 * receive. TradingSession replaces the status at each change and has connectionStatusRow derive
 * the many flags of a row from it, so no flag is stored twice. The bootstrap part has a row
 * function of its own because progress messages carry it without the rest.
 */
import type { GatewayData } from '@/gateway-protocol/message';

/** How far the preparation of a login has come. */
export interface Bootstrap {
  readonly status: 'RUNNING' | 'COMPLETE' | 'FAILED' | '';
  /** Moves on with every step. */
  readonly revision: number;
  /**
   * More than a label: 'fact_reconciliation' makes isReconciling true, and
   * 'settlement_awaiting_user' is what lets the session accept or decline a statement.
   */
  readonly phase: string;
  readonly step: string;
  readonly error: string;
}

export interface SessionStatus {
  readonly siteId: string;
  /** Counts the logins. */
  readonly generation: number;
  readonly lifecycle: 'ACTIVE' | 'ENDING' | 'LOGIN_REQUIRED';
  readonly isTraderUp: boolean;
  readonly isMarketUp: boolean;
  readonly isLoggedIn: boolean;
  /** Password changes log in without quotes. */
  readonly hasQuotes: boolean;
  readonly bootstrap: Bootstrap;
}

export const NO_BOOTSTRAP: Bootstrap = { status: '', revision: 0, phase: '', step: '', error: '' };

/**
 * Generation 0 means that nobody has logged in yet; resume then tells a client nothing.
 */
export const LOGGED_OUT: SessionStatus = {
  siteId: '',
  generation: 0,
  lifecycle: 'LOGIN_REQUIRED',
  isTraderUp: false,
  isMarketUp: false,
  isLoggedIn: false,
  hasQuotes: false,
  bootstrap: NO_BOOTSTRAP,
};

/** Trades and positions are being compared with the broker's: nobody else may ask for them now. */
export const isReconciling = ({ bootstrap }: SessionStatus) =>
  bootstrap.status === 'RUNNING' && bootstrap.phase === 'fact_reconciliation';

export function connectionStatusRow(status: SessionStatus, tradingDay: string): GatewayData {
  const { isTraderUp, isMarketUp, isLoggedIn, hasQuotes, generation, bootstrap } = status;
  // Readiness and the confirmed settlement both hang on this: while a statement awaits the user,
  // the status is still RUNNING, so trader_logged_in can be true while trader_ready is false.
  const isComplete = bootstrap.status === 'COMPLETE';
  return {
    site_id: status.siteId,
    site_connected: true,
    trader_connected: isTraderUp,
    trader_logged_in: isTraderUp && isLoggedIn,
    trader_ready: isTraderUp && isLoggedIn && isComplete,
    trader_settlement_confirmed: isComplete,
    md_connected: isMarketUp,
    md_logged_in: isMarketUp && isLoggedIn && hasQuotes,
    trading_day: tradingDay,
    session_generation: generation,
    session_lifecycle: status.lifecycle,
    persistence_readiness: 'READY',
    startup_reconciliation: isReconciling(status) ? 'PENDING' : 'COMPLETE',
    startup_reconciliation_revision: bootstrap.revision,
    startup_reconciliation_session_generation: generation,
    query_trader_prepared: isLoggedIn,
    instrument_loaded_in_bootstrap: isComplete,
    instrument_refresh_status: 'NOT_REQUIRED',
    ...bootstrapRow(bootstrap),
  };
}

/**
 * Spread into the connection status and the progress messages alike, so both name these fields the
 * same way.
 */
export const bootstrapRow = (bootstrap: Bootstrap): GatewayData => ({
  bootstrap_status: bootstrap.status,
  bootstrap_revision: bootstrap.revision,
  bootstrap_phase: bootstrap.phase,
  bootstrap_step: bootstrap.step,
  bootstrap_error: bootstrap.error,
});
