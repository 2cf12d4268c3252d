import type { CtpFeedback, RiskRequest } from '@/bridge';
import { writeMarketBatch } from '@/ctp-trading/replica/market-batch';
import type { TradingCommand } from '@/ctp-trading/requests/trading-command';
import type { TradingState, TradingStatePatch } from '@/ctp-trading/state/trading-state';
import type { DesktopShell, ShellWindow } from '@/desktop-shell';
import type { TradingHost, TradingHostOptions } from '../../host/trading-host';
import { sendToWindow } from '../../host/windows/send-to-window';
import { URGENT_NOTICE } from '../feedback/trading-feedback';
import type { CtpMainRuntime } from '../runtime/ctp-main-runtime';
import type { CtpMainRuntimeOptions } from '../runtime/runtime-options';
import { describeCtpCommandError } from './command-errors';
import { findLostFailure } from './lost-answers';
import { RiskQuestions } from './risk-questions';
import { StateFeed } from './state-feed';

const NOT_STARTED = 'CTP runtime 尚未启动';
const COMMAND_FAILED = 'CTP 操作失败';

/** The window that sent them tells of their failure: in a ticket, for instance. */
const TOLD_BY_WINDOW: readonly TradingCommand['type'][] = [
  'place-order',
  'place-orders',
  'reprice-order',
  'replace-close-orders',
  'start-reverse-position',
];

/** Commands whose failure needs no notice from here. */
const NOT_TOLD: readonly TradingCommand['type'][] = [
  ...TOLD_BY_WINDOW,
  'logout',
  // Windows ask for it by themselves: nothing that the user wanted has failed.
  'query-order-margin-preview',
  'refresh-trades',
];

interface Subscriber {
  readonly win: ShellWindow;
  readonly feed: StateFeed;
  /** It has the snapshot of the quotes, and gets every later one. */
  hasQuotes: boolean;
}

type BridgeOptions = Pick<TradingHostOptions, 'getAppWindow'> & {
  readonly shell: Pick<DesktopShell, 'windows'>;
};

/** The windows' only way to trading: takes their commands and tells them what happens. */
export class TradingBridge {
  readonly #options: BridgeOptions;
  readonly #risks = new RiskQuestions();
  /** In the order in which they subscribed. */
  readonly #ctpSubscribers = new Map<number, Subscriber>();
  #runtime: CtpMainRuntime | undefined;
  /** What concerns every window and has come while the only page was being loaded anew. */
  #untold: readonly CtpFeedback[] = [];
  /** What the windows have been told. */
  #published: TradingState | undefined;

  constructor(options: BridgeOptions) {
    this.#options = options;
  }

  readonly handlers: Omit<TradingHost['handlers'], 'getCtpRuntimeEndpoint' | 'restartCtpGateway'> = {
    subscribeCtp: (win) => this.#subscribe(win),
    unsubscribeCtp: (win) => this.clearSender(win.id),
    invokeCtp: (win, command) => this.#invoke(win, command),
    sendCtp: (win, command) => void this.#send(win, command),
    replyCtpRisk: (win, requestId, confirmed) => this.#risks.reply(win.id, requestId, confirmed),
  };

  /** What a runtime tells the windows. */
  readonly publishers: Pick<
    CtpMainRuntimeOptions,
    | 'publishStatePatch'
    | 'publishMarketBatch'
    | 'publishFeedback'
    | 'publishBankTransferStage'
    | 'requestRisk'
    | 'withdrawRisks'
  > = {
    publishStatePatch: (patch) => this.#publishState(patch),
    publishMarketBatch: (batch) => {
      const readers = [...this.#ctpSubscribers.values()].filter(({ hasQuotes }) => hasQuotes);
      if (readers.length === 0) return;
      const text = writeMarketBatch(batch);
      for (const { win } of readers) sendToWindow(win, 'onCtpMarketBatch', text);
    },
    publishFeedback: (feedback) => this.#sendCtpFeedback(feedback),
    publishBankTransferStage: (stage) => {
      for (const { win } of this.#ctpSubscribers.values()) sendToWindow(win, 'onCtpBankTransferStage', stage);
    },
    requestRisk: (senderId, request) => this.#requestCtpRisk(senderId, request),
    withdrawRisks: () => this.#risks.withdraw(this.#options.shell.windows.all()),
  };

  /** From now on the windows deal with this runtime; those that follow the trading state stay. */
  setRuntime(runtime: CtpMainRuntime | undefined): void {
    this.#runtime = runtime;
    if (runtime) this.#publishState(runtime.getSnapshot());
  }

  /** The window can no longer be served, or wants it no longer. */
  clearSender(windowId: number): void {
    this.#ctpSubscribers.get(windowId)?.feed.end();
    this.#ctpSubscribers.delete(windowId);
    this.#risks.decline(windowId);
    this.#runtime?.clearSender(windowId);
  }

  declineRisks(): void {
    this.#risks.decline();
  }

  #publishState(patch: TradingStatePatch): void {
    this.#published = { ...this.#published, ...patch } as TradingState;
    for (const { feed } of this.#ctpSubscribers.values()) void feed.publish(this.#published);
  }

  async #subscribe(win: ShellWindow) {
    const published = this.#published;
    if (!this.#runtime || !published) throw new Error(NOT_STARTED);
    // A page that was loaded anew cannot answer what the one before was asked.
    this.#risks.decline(win.id);
    this.#ctpSubscribers.get(win.id)?.feed.end();
    const feed = new StateFeed((update) => sendToWindow(win, 'onCtpStatePatch', update));
    const subscriber = { win, feed, hasQuotes: false };
    this.#ctpSubscribers.set(win.id, subscriber);
    await feed.publish(published);
    subscriber.hasQuotes = true;
    const untold = this.#untold;
    this.#untold = [];
    for (const feedback of untold) this.#sendCtpFeedback(feedback);
    return { marketData: this.#runtime?.getLatestMarketData() ?? [] };
  }

  async #invoke(win: ShellWindow, command: TradingCommand): Promise<unknown> {
    if (!this.#runtime) throw new Error(NOT_STARTED);
    const page = this.#ctpSubscribers.get(win.id);
    /** It was closed, or loaded anew: nobody there hears the answer. */
    const isGone = () => page !== undefined && this.#ctpSubscribers.get(win.id) !== page;
    try {
      const result = await this.#runtime.execute(win.id, command);
      const failure = isGone() ? findLostFailure(command, result) : undefined;
      if (failure) this.#tellOfLost(failure);
      return result;
    } catch (error) {
      const description = describeCtpCommandError(command, error);
      if (isGone() && TOLD_BY_WINDOW.includes(command?.type)) this.#tellOfLost(description);
      else this.#tellFailure(command, description);
      // Nothing but an error's message reaches the window.
      throw error instanceof Error ? error : new Error(description, { cause: error });
    }
  }

  async #send(win: ShellWindow, command: TradingCommand): Promise<void> {
    if (!this.#runtime) {
      this.#tellFailure(command, NOT_STARTED);
      return;
    }
    try {
      await this.#runtime.execute(win.id, command);
    } catch (error) {
      this.#tellFailure(command, describeCtpCommandError(command, error));
    }
  }

  #requestCtpRisk(senderId: number, request: RiskRequest): Promise<boolean> {
    return this.#risks.ask(
      this.#options.shell.windows.all().find((win) => win.id === senderId),
      request,
    );
  }

  #tellOfLost(description: string): void {
    // Some may stand.
    const title = '请核对窗口关闭前的委托';
    this.#sendCtpFeedback({ ...URGENT_NOTICE, title, description, multiline: true });
  }

  #tellFailure(command: TradingCommand, description: string): void {
    if (NOT_TOLD.includes(command?.type)) return;
    this.#sendCtpFeedback({ type: 'notification', title: COMMAND_FAILED, description, tone: 'error' });
  }

  /** Errors concern every window, good news the one that is looked at; only that one makes a sound. */
  #sendCtpFeedback(feedback: CtpFeedback): void {
    const active = this.#getActiveCtpSubscriber();
    if (feedback.type === 'sound') {
      if (active) sendToWindow(active, 'onCtpFeedback', feedback);
      return;
    }
    const playSound = feedback.sound !== undefined;
    if (feedback.tone === 'error' || feedback.id) {
      if (!active) this.#untold = [...this.#untold, feedback];
      for (const { win } of this.#ctpSubscribers.values()) {
        sendToWindow(win, 'onCtpFeedback', { ...feedback, playSound: playSound && win === active });
      }
    } else if (active) {
      sendToWindow(active, 'onCtpFeedback', { ...feedback, playSound });
    }
  }

  /** A minimised window shows nothing: it is told only when there is no other. */
  #getActiveCtpSubscriber(): ShellWindow | undefined {
    const { shell, getAppWindow } = this.#options;
    const subscribed = [...this.#ctpSubscribers.values()].map(({ win }) => win);
    const living = [shell.windows.focused(), getAppWindow(), ...subscribed].filter(
      (win) => win !== null && !win.isDestroyed() && this.#ctpSubscribers.has(win.id),
    );
    return living.find((win) => !win?.isMinimized()) ?? living[0] ?? undefined;
  }
}
