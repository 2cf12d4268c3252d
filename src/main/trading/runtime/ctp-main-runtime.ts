import type { MarketTick } from '@/ctp-trading/records/market-tick';
import type { TradingCommand } from '@/ctp-trading/requests/trading-command';
import type { TradingState } from '@/ctp-trading/state/trading-state';
import { checkCommand } from './command-checks';
import { type CommandHandlers, createCommandHandlers } from './command-handlers';
import { RuntimeLink } from './link/runtime-link';
import type { CtpMainRuntimeOptions } from './runtime-options';
import { RuntimeSession } from './runtime-session';
import { RuntimeTrading } from './runtime-trading';

/** They cancel an order and place another one. */
const AMENDMENTS: readonly TradingCommand['type'][] = ['reprice-order', 'replace-close-orders'];
/** The broker takes up to 5 s to release the lots of a cancelled order, and may ask for them twice. */
const AMENDMENT_LIMIT_MS = 10_000;
/** A logout that the gateway does not answer must not keep the app from ending. */
const LOGOUT_LIMIT_MS = 3_000;

/**
 * The one place where trading happens: holds the trading state, speaks with the gateway and carries out the
 * commands of all windows.
 */
export class CtpMainRuntime {
  readonly #options: CtpMainRuntimeOptions;
  readonly #link: RuntimeLink;
  readonly #session: RuntimeSession;
  readonly #trading: RuntimeTrading;
  readonly #commands: CommandHandlers;
  /** Settles when all that have been asked for have ended. */
  #amendments: Promise<unknown> = Promise.resolve();

  constructor(options: CtpMainRuntimeOptions) {
    this.#options = options;
    this.#link = new RuntimeLink(options, {
      leaveSession: () => this.#session.login.leaveSession(),
      onNewSocket: (isSameGateway) => this.#session.prepareNewLink(isSameGateway),
      onMessage: (message) => this.#session.handleMessage(message),
      onLinkLost: () => this.#session.handleLinkLost(),
      reloginLastSession: () => this.#session.login.reloginLastSession(),
      onOrderCommitted: (commit, { eventSource }) =>
        this.#trading.feedback.tellOrderChange(commit, eventSource),
      doubtOrders: () => this.#trading.sentOrders.doubt(),
    });
    this.#session = new RuntimeSession(options, this.#link, () => this.#trading.leaveSession());
    this.#trading = new RuntimeTrading(options, this.#link, this.#session);
    this.#commands = createCommandHandlers({
      link: this.#link,
      session: this.#session,
      trading: this.#trading,
      confirmWith: (senderId) => (request) => options.requestRisk(senderId, request),
    });
  }

  getSnapshot(): TradingState {
    return this.#link.store.getState();
  }

  getLatestMarketData(): MarketTick[] {
    return this.#session.marketFeed.getAll();
  }

  async execute(senderId: number, unchecked: TradingCommand): Promise<unknown> {
    const command = checkCommand(unchecked);
    if (command.type !== 'place-order') return this.#executeCommand(senderId, command);
    const { logger } = this.#options;
    const { clientOrderId, instrumentId, submissionSource = 'MANUAL' } = command.input;
    const order = { senderId, clientOrderId, instrumentId };
    const startedAt = Date.now();
    logger.info('CtpMainRuntime place-order IPC start', { ...order, submissionSource });
    try {
      const result = await this.#executeCommand(senderId, command);
      const elapsedMs = Date.now() - startedAt;
      logger.info('CtpMainRuntime place-order IPC complete', { ...order, elapsedMs });
      return result;
    } catch (error) {
      const elapsedMs = Date.now() - startedAt;
      const message = error instanceof Error ? error.message : String(error);
      logger.warn('CtpMainRuntime place-order IPC failed', { ...order, elapsedMs, error: message });
      throw error;
    }
  }

  /** The window can no longer be served. */
  clearSender(senderId: number): void {
    this.#trading.strategyBatches.clearSender(senderId);
    this.#session.clearSender(senderId);
  }

  /** Serves the windows as the runtime before did. */
  takeOwners(from: CtpMainRuntime): void {
    this.#session.takeOwners(from.#session);
  }

  /** The started gateway has ended: its port may be anybody's by now. */
  leaveEndedGateway(): void {
    this.#session.login.forgetCredentials();
    void this.#link.gateway.leaveEndedGateway();
  }

  /** Takes no longer than its two limits, whatever the gateway does. */
  async shutdown(): Promise<void> {
    // Nobody is left to hear how they end with the session: the next start tells of them.
    this.#trading.reversals.dispose();
    await within(AMENDMENT_LIMIT_MS, this.#finishAmendments());
    await within(LOGOUT_LIMIT_MS, this.#logOut());
  }

  async dispose(): Promise<void> {
    this.#link.sites.dispose();
    this.#session.dispose();
    this.#trading.dispose();
    this.#link.stop();
    this.#session.adapter.resetInitState();
    await this.#link.close();
    this.#session.login.dispose();
  }

  /** The old order may be gone already, and nobody would place the new one. */
  async #finishAmendments(): Promise<void> {
    const known = this.#amendments;
    await known;
    // The windows are still there, and may have sent another one.
    if (this.#amendments !== known) await this.#finishAmendments();
  }

  async #logOut(): Promise<void> {
    try {
      if (this.getSnapshot().isLoggedIn) await this.#session.login.logoutSession();
    } finally {
      await this.dispose();
    }
  }

  async #executeCommand(senderId: number, command: TradingCommand): Promise<unknown> {
    const execute = this.#commands[command.type] as (command: TradingCommand, senderId: number) => unknown;
    const result = execute(command, senderId);
    if (AMENDMENTS.includes(command.type)) {
      this.#amendments = Promise.allSettled([this.#amendments, result]);
    }
    return result;
  }
}

async function within(ms: number, end: Promise<unknown>): Promise<void> {
  let timer: NodeJS.Timeout | undefined;
  const limit = new Promise((resolve) => {
    timer = setTimeout(resolve, ms);
  });
  await Promise.race([end, limit]).finally(() => clearTimeout(timer));
}
