import { bootstrapStepLabel } from '@/ctp-trading/vocabulary/bootstrap-steps';
import type { GatewayData } from '@/gateway-protocol/message';
import { readNumber, readNumberIfGiven } from '@/gateway-protocol/read-values';
import type { AdapterContext } from './adapter-context';
import {
  bootstrapFailureText,
  bootstrapStatusText,
  instrumentQueryText,
  SETTLEMENT_DECLINED,
} from './bootstrap-texts';
import type { InstrumentBatchInfo } from './catalog-messages';
import { type BootstrapState, type ConnectionStatus, readBootstrapChanges } from './connection-status';
import { endFailedLogin } from './failed-login';
import { SettlementFlow } from './settlement-flow';

const AWAITING_USER_PHASE = 'settlement_awaiting_user';
/** Shown like a step, though the gateway has none of this name. */
const AWAITING_USER_STEP = 'settlement.awaiting_user';
/** Of no interest to the user. */
const HIDDEN_STEP = 'query_trader.prepare';

interface BootstrapFrame {
  readonly sessionGeneration: number;
  readonly bootstrapRevision: number;
  readonly changes: Partial<BootstrapState>;
}

interface BootstrapHooks {
  readonly onBootstrapDeclineLogout?: () => void;
  /** A login session other than the one before. */
  readonly onNewSession: () => void;
  /** The login is complete. */
  readonly onReady: () => void;
}

/**
 * Follows the gateway's preparation of each login session and finds the one moment at which trading may begin.
 * Reports of an older session or of an older step change nothing.
 */
export class BootstrapTracker {
  readonly settlement: SettlementFlow;
  readonly #context: AdapterContext;
  readonly #hooks: BootstrapHooks;
  #latestReconciliation: ConnectionStatus | undefined;
  #lastReconciliationSessionGeneration = 0;
  #lastReconciliationRevision = 0;
  #activeSessionGeneration = 0;
  #acceptedBootstrapRevision = 0;
  /** The completion that trading was begun with. */
  #handledBootstrapKey = '';
  #bootstrapFailedLatched = false;
  /** Of a session that no connection status has told of yet. */
  #pendingBootstrapFrame: BootstrapFrame | undefined;
  #mainTdInstrumentQueryCount = 0;
  /** The session that the user has logged out of: the gateway may still speak of it. */
  #leftSessionGeneration = 0;
  /** Nothing has been said over it yet. */
  #isNewLink = false;

  constructor(context: AdapterContext, hooks: BootstrapHooks) {
    this.#context = context;
    this.#hooks = hooks;
    this.settlement = new SettlementFlow(context, {
      mayBeShown: () => this.#isInPhase(AWAITING_USER_PHASE),
      findExpectedGeneration: () => {
        const pending = this.#pendingBootstrapFrame;
        if (pending?.changes.bootstrapPhase === AWAITING_USER_PHASE) return pending.sessionGeneration;
        return this.#isInPhase('settlement', 'settlement.query_info')
          ? this.#activeSessionGeneration
          : undefined;
      },
    });
  }

  get sessionGeneration(): number {
    return this.#activeSessionGeneration;
  }

  get latestStatus(): ConnectionStatus | undefined {
    return this.#latestReconciliation;
  }

  reset(): void {
    this.#latestReconciliation = undefined;
    this.#lastReconciliationSessionGeneration = 0;
    this.#lastReconciliationRevision = 0;
    this.#activeSessionGeneration = 0;
    this.#acceptedBootstrapRevision = 0;
    this.#handledBootstrapKey = '';
    this.#bootstrapFailedLatched = false;
    this.#pendingBootstrapFrame = undefined;
    this.#mainTdInstrumentQueryCount = 0;
    this.settlement.reset();
  }

  ignoreSession(generation: number): void {
    this.#leftSessionGeneration = generation;
  }

  beginNewLink(): void {
    this.settlement.reset();
    this.#isNewLink = true;
  }

  isOfLeftSession({ sessionGeneration }: ConnectionStatus): boolean {
    return sessionGeneration > 0 && sessionGeneration === this.#leftSessionGeneration;
  }

  /** Yields the status as it now stands, with what came before it; nothing for one that is out of date. */
  accept(reported: ConnectionStatus): ConnectionStatus | undefined {
    const { logger } = this.#context;
    // The first word over a new link is never old: that gateway was started anew, and counts from 1 again.
    const countsAnew = this.#isStaleReconciliation(reported) || !this.#bootstrapUpdateIsCurrent(reported);
    if (this.#isNewLink && countsAnew) this.reset();
    this.#isNewLink = false;
    if (this.#isStaleReconciliation(reported)) {
      logger.debug('忽略过期 connection.status', reported);
      return undefined;
    }
    if (!this.#bootstrapUpdateIsCurrent(reported)) {
      logger.debug('忽略过期 bootstrap connection.status', reported);
      return undefined;
    }
    const status = this.#applyPendingBootstrapFrame(reported);
    const { sessionGeneration, startupReconciliationRevision } = status;
    if (sessionGeneration > this.#lastReconciliationSessionGeneration) {
      this.#lastReconciliationSessionGeneration = sessionGeneration;
      this.#lastReconciliationRevision = 0;
    }
    if (startupReconciliationRevision > 0) this.#lastReconciliationRevision = startupReconciliationRevision;
    this.#latestReconciliation = status;
    return status;
  }

  handleFrame(data: GatewayData): void {
    const latest = this.#latestReconciliation;
    const sessionGeneration = readNumberIfGiven(data.session_generation) ?? latest?.sessionGeneration ?? 0;
    if (sessionGeneration <= 0) return;
    const changes = readBootstrapChanges(data);
    const bootstrapRevision = readNumber(data.bootstrap_revision);
    const isActive = sessionGeneration === this.#activeSessionGeneration;
    if (!isActive || latest?.sessionGeneration !== sessionGeneration) {
      if (sessionGeneration >= this.#activeSessionGeneration) {
        this.#keepPendingFrame({ sessionGeneration, bootstrapRevision, changes });
      }
      return;
    }
    const revision = bootstrapRevision || latest.bootstrapRevision;
    const status = { ...latest, ...changes, bootstrapRevision: revision };
    if (!this.#bootstrapUpdateIsCurrent(status)) return;
    this.#latestReconciliation = status;
    this.noteBootstrap(status);
  }

  noteBootstrap(status: ConnectionStatus): void {
    if (!this.#bootstrapUpdateIsCurrent(status)) return;
    if (this.isOfLeftSession(status)) return;
    const { sessionGeneration, bootstrapRevision } = status;
    if (sessionGeneration > 0 && sessionGeneration !== this.#activeSessionGeneration) {
      this.#beginSession(sessionGeneration);
    }
    this.#acceptedBootstrapRevision = Math.max(this.#acceptedBootstrapRevision, bootstrapRevision);
    if (status.bootstrapStatus === 'FAILED') {
      this.#failBootstrap(status);
      return;
    }
    // After a failure, nothing of the same session is shown as going on.
    if (this.#bootstrapFailedLatched) return;
    if (!this.#mayEnterTrading(status)) {
      this.#showProgress(status);
      return;
    }
    const key = `${this.#activeSessionGeneration}:${bootstrapRevision}`;
    if (key === this.#handledBootstrapKey) return;
    this.#handledBootstrapKey = key;
    this.#enterTrading(status);
  }

  /** Counts the instruments that a login waits for, on its status line. */
  noteMainTdInstrumentQueryCount({ source, queryPhase, count }: InstrumentBatchInfo): void {
    const { store } = this.#context;
    const { initializationQuery, isLoggedIn, wsStatus } = store.getState();
    if (source !== 'query' || queryPhase !== 'bootstrap' || count <= 0) return;
    if (initializationQuery !== 'query.instrument') return;
    this.#mainTdInstrumentQueryCount = count;
    if (!isLoggedIn) store.updateWSStatus(wsStatus, instrumentQueryText(count), 'preparing');
  }

  #isStaleReconciliation(status: ConnectionStatus): boolean {
    const { sessionGeneration: generation, startupReconciliationRevision: revision } = status;
    const last = this.#lastReconciliationSessionGeneration;
    if (generation <= 0 || last <= 0) return false;
    return (
      generation < last ||
      (generation === last && revision > 0 && revision < this.#lastReconciliationRevision)
    );
  }

  #bootstrapUpdateIsCurrent({ sessionGeneration, bootstrapRevision }: ConnectionStatus): boolean {
    const active = this.#activeSessionGeneration;
    if (sessionGeneration <= 0 || active <= 0) return true;
    if (sessionGeneration !== active) return sessionGeneration > active;
    return bootstrapRevision >= this.#acceptedBootstrapRevision;
  }

  #keepPendingFrame(frame: BootstrapFrame): void {
    const pending = this.#pendingBootstrapFrame;
    const isOlder =
      pending &&
      (frame.sessionGeneration < pending.sessionGeneration ||
        (frame.sessionGeneration === pending.sessionGeneration &&
          frame.bootstrapRevision < pending.bootstrapRevision));
    if (isOlder) return;
    const awaitsUser = frame.changes.bootstrapPhase === AWAITING_USER_PHASE;
    this.settlement.dropPendingInfo(awaitsUser ? frame.sessionGeneration : undefined);
    this.#pendingBootstrapFrame = frame;
  }

  #applyPendingBootstrapFrame(status: ConnectionStatus): ConnectionStatus {
    const frame = this.#pendingBootstrapFrame;
    if (!frame || frame.sessionGeneration > status.sessionGeneration) return status;
    this.#pendingBootstrapFrame = undefined;
    const applies =
      frame.sessionGeneration === status.sessionGeneration &&
      frame.bootstrapRevision >= status.bootstrapRevision;
    if (!applies) return status;
    return { ...status, ...frame.changes, bootstrapRevision: frame.bootstrapRevision };
  }

  #isInPhase(phase: string, step?: string): boolean {
    const latest = this.#latestReconciliation;
    return (
      !this.#bootstrapFailedLatched &&
      latest?.bootstrapPhase === phase &&
      latest.sessionGeneration === this.#activeSessionGeneration &&
      (step === undefined || latest.bootstrapStep === step)
    );
  }

  #beginSession(generation: number): void {
    this.#hooks.onNewSession();
    this.#mainTdInstrumentQueryCount = 0;
    this.#activeSessionGeneration = generation;
    this.#acceptedBootstrapRevision = 0;
    this.#handledBootstrapKey = '';
    this.#bootstrapFailedLatched = false;
    this.settlement.clearPresentation();
  }

  #failBootstrap({ bootstrapError }: ConnectionStatus): void {
    const { store } = this.#context;
    const isFirstFailure = !this.#bootstrapFailedLatched;
    this.#bootstrapFailedLatched = true;
    endFailedLogin(this.#context);
    this.settlement.dropPendingInfo();
    this.settlement.clearPresentation();
    store.updateInitializationQuery('');
    store.updateWSStatus('connected', bootstrapFailureText(bootstrapError), 'preparation-failed');
    if (isFirstFailure && bootstrapError === SETTLEMENT_DECLINED) this.#hooks.onBootstrapDeclineLogout?.();
  }

  #mayEnterTrading({ sessionGeneration, bootstrapStatus, traderLoggedIn }: ConnectionStatus): boolean {
    return (
      bootstrapStatus === 'COMPLETE' &&
      sessionGeneration === this.#activeSessionGeneration &&
      // A session that has ended stays complete on record.
      traderLoggedIn === true
    );
  }

  #showProgress(status: ConnectionStatus): void {
    const { store, login } = this.#context;
    if (store.getState().isLoggedIn) {
      this.#publishReconnectQuery(status);
      return;
    }
    if (status.traderLoggedIn !== true) return;
    login.isInitializing = true;
    store.updateLoginStatus(false, true);
    const { bootstrapPhase, bootstrapStep } = status;
    if (bootstrapPhase === AWAITING_USER_PHASE) {
      store.updateInitializationQuery(AWAITING_USER_STEP);
      const isLoading = store.getState().settlement.content === '';
      store.updateSettlement({ visible: true, confirmed: false, loading: isLoading });
    } else if (bootstrapStep) {
      store.updateInitializationQuery(bootstrapStep);
    }
    if (bootstrapStep === HIDDEN_STEP) return;
    if (bootstrapStep !== 'query.instrument') this.#mainTdInstrumentQueryCount = 0;
    const text = bootstrapStatusText(status, this.#mainTdInstrumentQueryCount);
    store.updateWSStatus('connected', text, 'preparing');
  }

  /** What the windows show while a running session is restored behind their overlay. */
  #publishReconnectQuery({ bootstrapStatus, bootstrapPhase, bootstrapStep }: ConnectionStatus): void {
    const { store } = this.#context;
    const { connectionOverlay, initializationQuery } = store.getState();
    if (connectionOverlay !== 'ctp') return;
    if (bootstrapStatus !== 'RUNNING') {
      if (initializationQuery) store.updateInitializationQuery('');
      return;
    }
    if (bootstrapStep === HIDDEN_STEP) return;
    const step = bootstrapPhase === AWAITING_USER_PHASE ? AWAITING_USER_STEP : bootstrapStep;
    if (bootstrapStepLabel(step) && step !== initializationQuery) store.updateInitializationQuery(step);
  }

  #enterTrading(status: ConnectionStatus): void {
    const { store, login, emitter } = this.#context;
    login.isInitializing = false;
    login.isWaitingCtpReconnect = false;
    store.updateInitializationQuery('');
    this.settlement.markConfirmed();
    store.updateWSStatus('connected', '登录成功！', 'logged-in');
    store.updateLoginStatus(true, false);
    emitter.emit('bootstrapCompleted', {
      sessionGeneration: this.#activeSessionGeneration,
      bootstrapRevision: status.bootstrapRevision,
      refreshInstrumentCatalog: needsInstrumentRefresh(status) || store.getState().instruments.length === 0,
    });
    this.#hooks.onReady();
  }
}

/** The catalogue came from the gateway's cache, and the gateway has not brought it up to date itself. */
function needsInstrumentRefresh(status: BootstrapState): boolean {
  const { instrumentLoadedInBootstrap, instrumentRefreshStatus, instrumentRefreshError } = status;
  if (instrumentLoadedInBootstrap) return false;
  return instrumentRefreshStatus !== 'NOT_REQUIRED' || instrumentRefreshError !== '';
}
