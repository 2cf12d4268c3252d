import {
  bridgeMembers,
  type CtpFeedback,
  type ElectronApi,
  type FeedbackNotification,
  type InvokeCtp,
  type RiskRequest,
} from '@/bridge';
import { CtpOrderRuntime } from '@/ctp-trading/orders/ctp-order-runtime';
import type { MarketTick } from '@/ctp-trading/records/market-tick';
import { followTradingState } from '@/ctp-trading/replica/follow-trading-state';
import type { OneWayCommand, RequestCommand } from '@/ctp-trading/requests/trading-command';
import { DEFAULT_TRADING_STATE, type TradingState } from '@/ctp-trading/state/trading-state';
import type { ShellWindow } from '@/desktop-shell';
import type { TradingBridge } from '@/main/trading/bridge/trading-bridge';

type Listener = (payload: never) => void;

type PushedEvent =
  'onCtpFeedback' | 'onCtpRiskRequest' | 'onCtpStatePatch' | 'onCtpMarketBatch' | 'onCtpBankTransferStage';

const REFRESHABLE = [
  'account',
  'positions',
  'orders',
  'trades',
  'exec-orders',
  'conditional-orders',
] as const;

/** What one window of the app knows of trading: only what comes over the bridge. */
export class DeskWindow {
  state: TradingState = DEFAULT_TRADING_STATE;
  readonly quotes = new Map<string, MarketTick>();
  watched: readonly string[] = [];
  readonly notices: FeedbackNotification[] = [];
  readonly orders: CtpOrderRuntime;
  /** Says yes or no to a risky order. */
  answerRisk: (request: RiskRequest) => boolean | Promise<boolean> = () => true;
  readonly shellWindow: ShellWindow;
  readonly #bridge: TradingBridge;
  readonly #listeners = new Map<string, Set<Listener>>();
  #stopFollowing = () => {};

  constructor(id: number, bridge: TradingBridge) {
    this.#bridge = bridge;
    const send = (channel: string, payload: unknown) => {
      // Nothing is shared between processes.
      const copy = structuredClone(payload);
      for (const listener of this.#listeners.get(channel) ?? []) listener(copy as never);
    };
    const look = { isDestroyed: () => false, isMinimized: () => false };
    this.shellWindow = { id, ...look, send } as unknown as ShellWindow;
    this.orders = new CtpOrderRuntime({
      placeOrder: (input) => this.invoke({ type: 'place-order', input }),
      queryOrderMarginPreview: (inputs) => this.invoke({ type: 'query-order-margin-preview', inputs }),
      beginStrategyBatch: (batchId) => this.send({ type: 'begin-strategy-batch', batchId }),
      endStrategyBatch: (batchId) => this.send({ type: 'end-strategy-batch', batchId }),
    });
    this.#on('onCtpFeedback', (feedback: CtpFeedback) => {
      if (feedback.type === 'notification') this.notices.push(feedback);
    });
    this.#on('onCtpRiskRequest', ({ requestId, request }) => {
      const answer = request && this.answerRisk(request);
      const reply = (yes: boolean) => bridge.handlers.replyCtpRisk(this.shellWindow, requestId, yes);
      if (typeof answer === 'boolean') reply(answer);
      else void answer?.then(reply);
    });
  }

  open(): void {
    const { handlers } = this.#bridge;
    this.#stopFollowing = followTradingState(
      {
        subscribeCtp: async () => structuredClone(await handlers.subscribeCtp(this.shellWindow)),
        unsubscribeCtp: () => handlers.unsubscribeCtp(this.shellWindow),
        onCtpStatePatch: (listener) => this.#on('onCtpStatePatch', listener),
        onCtpMarketBatch: (listener) => this.#on('onCtpMarketBatch', listener),
      },
      {
        onSnapshot: (state, quotes) => {
          this.state = state;
          this.#takeQuotes(quotes, true);
        },
        onPatch: (patch) => {
          this.state = { ...this.state, ...patch };
        },
        onMarketBatch: ({ ticks, reset = false, gone = [] }) => {
          for (const instrumentId of gone) this.quotes.delete(instrumentId);
          this.#takeQuotes(ticks, reset);
        },
        onFailure: (error) => {
          throw error;
        },
      },
    );
    this.send({ type: 'acquire-account-refresh', ownerId: 'header' });
    this.watch(this.watched);
  }

  /** As when its page is loaded anew. */
  reopen(): void {
    this.#stopFollowing();
    this.open();
  }

  /** Shows the quotes of these and of no others. */
  watch(symbols: readonly string[]): void {
    this.watched = symbols;
    this.send({ type: 'sync-market-owner', ownerId: 'watchlist', symbols });
  }

  refresh(): void {
    for (const what of REFRESHABLE) this.send({ type: `refresh-${what}` });
  }

  readonly invoke: InvokeCtp = async (command) => {
    const copy = structuredClone(command) as RequestCommand;
    return structuredClone(await this.#bridge.handlers.invokeCtp(this.shellWindow, copy)) as never;
  };

  send(command: OneWayCommand): void {
    this.#bridge.handlers.sendCtp(this.shellWindow, structuredClone(command));
  }

  /** The bridge as a page in this window has it; for a window that is not opened otherwise. */
  pageBridge() {
    const { handlers } = this.#bridge;
    return {
      invokeCtp: this.invoke,
      sendCtp: (command: OneWayCommand) => this.send(command),
      subscribeCtp: async () => structuredClone(await handlers.subscribeCtp(this.shellWindow)),
      unsubscribeCtp: () => handlers.unsubscribeCtp(this.shellWindow),
      replyCtpRisk: () => {},
      onCtpStatePatch: (listener: Parameters<ElectronApi['onCtpStatePatch']>[0]) =>
        this.#on('onCtpStatePatch', listener),
      onCtpMarketBatch: (listener: Parameters<ElectronApi['onCtpMarketBatch']>[0]) =>
        this.#on('onCtpMarketBatch', listener),
      onCtpRiskRequest: () => () => {},
      onCtpFeedback: (listener: Parameters<ElectronApi['onCtpFeedback']>[0]) =>
        this.#on('onCtpFeedback', listener),
      onCtpBankTransferStage: (listener: Parameters<ElectronApi['onCtpBankTransferStage']>[0]) =>
        this.#on('onCtpBankTransferStage', listener),
    };
  }

  #takeQuotes(quotes: readonly MarketTick[], reset: boolean): void {
    if (reset) this.quotes.clear();
    for (const quote of quotes) this.quotes.set(quote.instrumentId, quote);
  }

  #on<Name extends PushedEvent>(event: Name, listener: Parameters<ElectronApi[Name]>[0]): () => void {
    const { channel } = bridgeMembers[event];
    const known = this.#listeners.get(channel) ?? new Set();
    this.#listeners.set(channel, known.add(listener as Listener));
    return () => void known.delete(listener as Listener);
  }
}
