/*
 * Keeps the one status of the client's login and moves it through preparation, settlement and the
 * loss of either front. A login starts the preparation, which runs the steps in turn, then either
 * completes at once or shows the statement and waits for confirmStatement or declineStatement.
 * Changes go through #set, but clients hear of them only when publish or #pushProgress follows, so
 * each change must come before its message. A counter of preparations lets a later event cut off a
 * run that is still waiting.
 */
import type { Counter } from '../counter';
import type { OrderRoute } from '../desk/order-desk';
import { createPreparationSteps, type PreparationFeeds } from './preparation-steps';
import {
  type Bootstrap,
  bootstrapRow,
  connectionStatusRow,
  isReconciling,
  LOGGED_OUT,
  NO_BOOTSTRAP,
  type SessionStatus,
} from './session-status';

interface SessionContext extends PreparationFeeds {
  readonly counter: Counter;
}

/** Statements are long; the counter sends them in pieces. */
const STATEMENT_PIECE = 2000;

/** The client's login at the front, and its preparation until he may trade. */
export class TradingSession {
  readonly #context: SessionContext;
  #status: SessionStatus = LOGGED_OUT;
  /** Moves on when a preparation is broken off, so that nothing more comes of it. */
  #preparations = 0;

  constructor(context: SessionContext) {
    this.#context = context;
  }

  get status(): SessionStatus {
    return this.#status;
  }

  /** How the front marks what comes from this login. */
  get route(): OrderRoute {
    return { frontId: 1, sessionId: this.#status.generation };
  }

  /**
   * The market front does not count here: losing quotes leaves trading allowed. A lost trader
   * front forbids it even though the bootstrap may still say COMPLETE.
   */
  get mayTrade(): boolean {
    return this.#status.isTraderUp && this.#status.isLoggedIn && this.#status.bootstrap.status === 'COMPLETE';
  }

  get isReconciling(): boolean {
    return isReconciling(this.#status);
  }

  login(siteId: string, hasQuotes: boolean): void {
    // The higher generation sets this login apart from earlier ones, in the route of its orders
    // and for timers still pending. The revision starts again at 0, so the first step carries 1.
    this.#set({
      siteId,
      generation: this.#status.generation + 1,
      lifecycle: 'ACTIVE',
      isTraderUp: true,
      isMarketUp: true,
      isLoggedIn: true,
      hasQuotes,
      bootstrap: NO_BOOTSTRAP,
    });
    this.#prepare();
  }

  /** For a client that has come back: it may have missed anything, even the end of its session. */
  resume(): void {
    // A full preparation sends all data again. Without a login, the status alone tells the client
    // where it stands, provided there was ever a login.
    if (this.#status.isLoggedIn) this.#prepare();
    else if (this.#status.generation > 0) this.publish();
  }

  /** The broker's front is away for a while; the gateway then logs in again by itself, unless that is refused. */
  loseTrader(ms: number, refusal?: string): void {
    const { generation, siteId, hasQuotes, isLoggedIn } = this.#status;
    if (!isLoggedIn) return;
    // Stops a running preparation after its current step; the login itself stays, so that the
    // timer can renew it.
    this.#preparations += 1;
    this.#set({ isTraderUp: false });
    this.publish();
    setTimeout(() => {
      // A logout in the meantime, or a newer login with a higher generation, makes this timer
      // void. It would otherwise log in a user who has left, or repeat a login already made.
      const isStillAwaited = this.#status.isLoggedIn && this.#status.generation === generation;
      if (!isStillAwaited) return;
      if (refusal === undefined) {
        this.login(siteId, hasQuotes);
        return;
      }
      this.#context.push('error', { context: 'Login', error_id: 7, message: refusal });
      this.logout();
    }, ms).unref();
  }

  loseMarket(ms: number): void {
    this.#set({ isMarketUp: false });
    this.publish();
    setTimeout(() => {
      this.#set({ isMarketUp: true });
      this.publish();
    }, ms).unref();
  }

  logout(): void {
    // Without this, a preparation still waiting on a step would go on and set the bootstrap to
    // RUNNING after the logout.
    this.#preparations += 1;
    this.#set({ isLoggedIn: false, hasQuotes: false, lifecycle: 'LOGIN_REQUIRED' });
    this.#advance({ status: '', phase: '', step: '', error: '' });
    this.publish();
  }

  confirmStatement(): boolean {
    // Only #showStatement sets this phase, so a confirmation that comes too early, or a second one
    // after completion, returns false and changes nothing.
    if (this.#status.bootstrap.phase !== 'settlement_awaiting_user') return false;
    const { counter, push } = this.#context;
    counter.store.update({ confirmedDay: counter.tradingDay() });
    push('settlement.confirm', { is_confirmed: true, is_query_response: false, is_last: true });
    this.#complete();
    return true;
  }

  declineStatement(): boolean {
    if (this.#status.bootstrap.phase !== 'settlement_awaiting_user') return false;
    this.#fail('SETTLEMENT_CONFIRM_CANCELLED');
    return true;
  }

  publish(): void {
    this.#context.push(
      'connection.status',
      connectionStatusRow(this.#status, this.#context.counter.tradingDay()),
    );
  }

  #prepare(): void {
    this.#preparations += 1;
    const preparation = this.#preparations;
    // Not awaited: the first step starts before login or resume returns, the others follow later.
    // A step that throws ends the run and leaves the bootstrap FAILED.
    this.#takeSteps(() => preparation === this.#preparations).catch((error: unknown) => {
      console.error('The login could not be prepared', error);
      this.#fail('GATEWAY_ERROR');
    });
  }

  async #takeSteps(isWanted: () => boolean): Promise<void> {
    const steps = createPreparationSteps(this.#context, this.#status.generation, isWanted);
    for (const { phase, step, run } of steps) {
      this.#beginStep(phase, step);
      await run();
      // Asked after each await, because a logout, a lost front or a newer preparation may have
      // come meanwhile. An outdated run must not overwrite the state of its successor.
      if (!isWanted()) return;
    }
    this.#beginStep('settlement', 'settlement.query_confirm');
    const { counter, push } = this.#context;
    // A confirmed day no earlier than the current trading day spares the user the statement.
    const isConfirmed = counter.account.confirmedDay >= counter.tradingDay();
    push('settlement.confirm', { is_confirmed: isConfirmed, is_query_response: true, is_last: true });
    if (isConfirmed) this.#complete();
    else this.#showStatement();
  }

  #beginStep(phase: string, step: string): void {
    // Compared before #advance overwrites the old phase. So 'query.trades' after a login publishes
    // the whole status, while 'query.orders' in the same phase sends just its progress.
    const isNewPhase = phase !== this.#status.bootstrap.phase;
    this.#advance({ status: 'RUNNING', phase, step, error: '' });
    if (isNewPhase) this.publish();
    else this.#pushProgress('bootstrap.progress');
  }

  #showStatement(): void {
    this.#advance({
      status: 'RUNNING',
      phase: 'settlement_awaiting_user',
      step: 'settlement.query_info',
      error: '',
    });
    this.publish();
    const text = Object.values(this.#context.counter.account.statements).at(-1) ?? '';
    // A text of 4500 characters goes out as 0–2000, 2000–4000 and 4000–4500, the last one marked
    // is_last. The test for 0 lets an empty text go out once too, so the client always gets a last
    // piece.
    for (let start = 0; start === 0 || start < text.length; start += STATEMENT_PIECE) {
      const end = start + STATEMENT_PIECE;
      this.#context.push('settlement.info', { content: text.slice(start, end), is_last: end >= text.length });
    }
  }

  #complete(): void {
    this.#advance({ status: 'COMPLETE', phase: 'complete', step: '', error: '' });
    this.publish();
    this.#pushProgress('bootstrap.complete');
  }

  #fail(error: string): void {
    this.#advance({ status: 'FAILED', phase: 'failed', step: '', error });
    this.publish();
  }

  #advance(changes: Omit<Bootstrap, 'revision'>): void {
    // The type keeps callers from passing a revision; it is counted here alone.
    this.#set({ bootstrap: { ...changes, revision: this.#status.bootstrap.revision + 1 } });
  }

  #pushProgress(type: 'bootstrap.progress' | 'bootstrap.complete'): void {
    const { generation, bootstrap } = this.#status;
    this.#context.push(type, { session_generation: generation, ...bootstrapRow(bootstrap) });
  }

  /**
   * Makes a new object each time, so a status that someone read earlier does not change under him.
   */
  #set(changes: Partial<SessionStatus>): void {
    this.#status = { ...this.#status, ...changes };
  }
}
