/*
 * Reads the gateway's loosely typed messages into records with fixed fields, so that the
 * connection rules need not look at raw data. A full status goes through readConnectionStatus,
 * which sets every field and names a fallback for some. A bootstrap frame goes through
 * readBootstrapChanges, which returns only what the frame gave, to be laid over an earlier
 * BootstrapState. Both share one check of the bootstrap status, and nothing here keeps state
 * between calls.
 */
import type { GatewayData } from '@/gateway-protocol/message';
import { readFlag, readNumber, readOptionalBoolean, readText } from '@/gateway-protocol/read-values';

type BootstrapStatus = 'RUNNING' | 'COMPLETE' | 'FAILED';

/**
 * The compiler does not ask for completeness here: a status added to the type alone would still be
 * read as undefined.
 */
const BOOTSTRAP_STATUSES: readonly BootstrapStatus[] = ['RUNNING', 'COMPLETE', 'FAILED'];

/**
 * Serves both as the fallback for a missing lifecycle and as the value that isLoginRequired looks
 * for in the raw message.
 */
export const LOGIN_REQUIRED = 'LOGIN_REQUIRED';

/** The gateway's preparation of a trading session, as far as it has come. */
export interface BootstrapState {
  /**
   * Undefined when the gateway gave no status or one that is not in the list.
   */
  readonly bootstrapStatus: BootstrapStatus | undefined;
  readonly bootstrapPhase: string;
  readonly bootstrapStep: string;
  readonly bootstrapError: string;
  /**
   * Has no third value, unlike the states of the fronts: a reader of the full status cannot tell a
   * missing flag from a given one.
   */
  readonly queryTraderPrepared: boolean;
  readonly instrumentLoadedInBootstrap: boolean;
  readonly instrumentRefreshStatus: string;
  readonly instrumentRefreshError: string;
}

/** What the gateway knows of its fronts and its session. Generations and revisions of 0 are not given. */
export interface ConnectionStatus extends BootstrapState {
  /**
   * Undefined means that the gateway did not say. ConnectionRules tests for exactly false or true,
   * so silence about a front never counts as its loss.
   */
  readonly siteConnected: boolean | undefined;
  readonly traderConnected: boolean | undefined;
  readonly traderLoggedIn: boolean | undefined;
  readonly traderReady: boolean | undefined;
  readonly traderSettlementConfirmed: boolean | undefined;
  readonly mdConnected: boolean | undefined;
  readonly mdLoggedIn: boolean | undefined;
  readonly siteId: string;
  /**
   * Kept as text. ConnectionRules takes it only as eight digits starting with 20, where comparing
   * texts also compares days: '20240105' comes after '20240104'.
   */
  readonly tradingDay: string;
  /** Grows with every login session. */
  readonly sessionGeneration: number;
  readonly persistenceReadiness: string;
  readonly persistenceError: string;
  /**
   * Because of its fallback, LOGIN_REQUIRED here may only mean that nothing was said; ask
   * isLoginRequired before ending a session over it.
   */
  readonly sessionLifecycle: string;
  /** The gateway says in so many words that it will not bring the session back by itself. */
  readonly isLoginRequired: boolean;
  readonly startupReconciliation: string;
  readonly startupReconciliationRevision: number;
  readonly startupReconciliationSessionGeneration: number;
  readonly startupReconciliationReason: string;
  readonly startupReconciliationError: string;
  /** Grows with every step within a session. */
  readonly bootstrapRevision: number;
}

/**
 * The login flag is worked out from the raw fields, not from the filled ones. A message without a
 * lifecycle gets LOGIN_REQUIRED as its sessionLifecycle but false for isLoginRequired, so an
 * incomplete message does not expire a session.
 */
export function readConnectionStatus(data: GatewayData): ConnectionStatus {
  return {
    siteConnected: readOptionalBoolean(data.site_connected),
    traderConnected: readOptionalBoolean(data.trader_connected),
    traderLoggedIn: readOptionalBoolean(data.trader_logged_in),
    traderReady: readOptionalBoolean(data.trader_ready),
    traderSettlementConfirmed: readOptionalBoolean(data.trader_settlement_confirmed),
    mdConnected: readOptionalBoolean(data.md_connected),
    mdLoggedIn: readOptionalBoolean(data.md_logged_in),
    siteId: readText(data.site_id),
    tradingDay: readText(data.trading_day),
    sessionGeneration: readNumber(data.session_generation),
    persistenceReadiness: readText(data.persistence_readiness, 'READY'),
    persistenceError: readText(data.persistence_error),
    sessionLifecycle: readText(data.session_lifecycle, LOGIN_REQUIRED),
    isLoginRequired: data.session_lifecycle === LOGIN_REQUIRED && data.trader_logged_in === false,
    startupReconciliation: readText(data.startup_reconciliation),
    startupReconciliationRevision: readNumber(data.startup_reconciliation_revision),
    startupReconciliationSessionGeneration: readNumber(data.startup_reconciliation_session_generation),
    startupReconciliationReason: readText(data.startup_reconciliation_reason),
    startupReconciliationError: readText(data.startup_reconciliation_error),
    bootstrapStatus: readBootstrapStatus(data.bootstrap_status),
    bootstrapRevision: readNumber(data.bootstrap_revision),
    bootstrapPhase: readText(data.bootstrap_phase),
    bootstrapStep: readText(data.bootstrap_step),
    bootstrapError: readText(data.bootstrap_error),
    queryTraderPrepared: readFlag(data.query_trader_prepared),
    instrumentLoadedInBootstrap: readFlag(data.instrument_loaded_in_bootstrap),
    instrumentRefreshStatus: readText(data.instrument_refresh_status, 'NOT_REQUIRED'),
    instrumentRefreshError: readText(data.instrument_refresh_error),
  };
}

/** What a bootstrap frame says anew; what it leaves out stays as it was. */
export function readBootstrapChanges(data: GatewayData): Partial<BootstrapState> {
  // Starts empty, since a field set to undefined would overwrite the earlier value when the
  // changes are spread over it.
  const changes: { -readonly [Field in keyof BootstrapState]?: BootstrapState[Field] } = {};
  const bootstrapStatus = readBootstrapStatus(data.bootstrap_status);
  // An unknown status is left out like a missing one, so the earlier status survives.
  if (bootstrapStatus) changes.bootstrapStatus = bootstrapStatus;
  const texts = {
    bootstrapPhase: data.bootstrap_phase,
    bootstrapStep: data.bootstrap_step,
    bootstrapError: data.bootstrap_error,
    instrumentRefreshStatus: data.instrument_refresh_status,
    instrumentRefreshError: data.instrument_refresh_error,
  };
  // The keys must be names of text fields in BootstrapState, because Object.entries gives them
  // back as plain strings and the cast hides a mismatch. An empty string counts as given, so a
  // frame can replace an earlier error with it.
  for (const [field, value] of Object.entries(texts)) {
    if (value !== undefined && value !== null) changes[field as keyof typeof texts] = readText(value);
  }
  // Tests the type and not the truth, so that false is passed on as a change while null or a
  // missing flag is not.
  if (typeof data.query_trader_prepared === 'boolean')
    changes.queryTraderPrepared = data.query_trader_prepared;
  if (typeof data.instrument_loaded_in_bootstrap === 'boolean') {
    changes.instrumentLoadedInBootstrap = data.instrument_loaded_in_bootstrap;
  }
  return changes;
}

function readBootstrapStatus(value: unknown): BootstrapStatus | undefined {
  // Returns the entry of the list rather than the text, which gives the narrow type without a
  // cast.
  return BOOTSTRAP_STATUSES.find((status) => status === readText(value));
}
