import type { FeedbackNotification } from '@/bridge';
import type { TradingStore } from '@/ctp-trading/state/trading-store';
import type { GatewayData } from '@/gateway-protocol/message';
import type { GatewayRequestType } from '@/gateway-protocol/message-types';
import type { TradingEventEmitter } from '../../events/trading-event-emitter';

/** An order is answered within moments. */
const ANSWER_OVERDUE_MS = 1_500;
/** Time for a gateway that has woken up to answer what has piled up. */
const CATCH_UP_MS = 2_000;

/** What would be done minutes later, when the gateway wakes up, and the checks that come before. */
const NEW_BUSINESS: readonly GatewayRequestType[] = [
  'order.inforate.check',
  'order.new',
  'order.replace',
  'conditional_order.create',
  'conditional_order.modify',
  'exec_order.insert',
  'bank_transfer.deposit',
  'bank_transfer.withdraw',
];

interface WatchContext {
  readonly emitter: TradingEventEmitter;
  readonly store: TradingStore;
  readonly publishFeedback: (notification: FeedbackNotification) => void;
  /** Asks the gateway for a sign of life. */
  readonly checkPulse: () => void;
  /** The gateway is back: finds out what became of all that was under way. */
  readonly settle: () => void;
}

/** While the gateway hangs, nothing new goes out to it, and whoever trades knows. */
export class GatewayWatch {
  readonly #context: WatchContext;
  readonly #waits = new Map<string, ReturnType<typeof setTimeout>>();
  #isHanging = false;
  #catchUpTimer: ReturnType<typeof setTimeout> | undefined;
  readonly #undo: readonly (() => void)[];

  constructor(context: WatchContext) {
    this.#context = context;
    const { emitter, checkPulse } = context;
    this.#undo = [
      emitter.on('orderRequestSent', ({ reqId }) => {
        this.#waits.set(reqId, setTimeout(checkPulse, ANSWER_OVERDUE_MS));
      }),
      emitter.on('orderAck', ({ reqId }) => {
        clearTimeout(this.#waits.get(reqId));
        this.#waits.delete(reqId);
      }),
    ];
  }

  /** Fails while the gateway hangs, with the reason for the user. Cancels always go. */
  requireResponse(type: GatewayRequestType, data: GatewayData = {}): void {
    const isSwitchingOn = type === 'conditional_order.set_enabled' && data.enabled === true;
    if (!NEW_BUSINESS.includes(type) && !isSwitchingOn) return;
    if (this.#isHanging) throw new Error('交易网关没有响应，指令未发出；撤单仍可发出');
  }

  take(isResponsive: boolean): void {
    const { store, publishFeedback } = this.#context;
    this.#isHanging = !isResponsive;
    store.updateHealth({ gateway: isResponsive ? 'responsive' : 'unresponsive' });
    clearTimeout(this.#catchUpTimer);
    if (!store.getState().isLoggedIn) return;
    publishFeedback({
      type: 'notification',
      ...(isResponsive
        ? { title: '交易网关已恢复', description: '正在核对中断期间的委托、成交和持仓', tone: 'success' }
        : {
            title: '交易网关没有响应',
            description:
              '行情、委托和条件单已停滞，新委托暂不发出，撤单仍可发出。未确认的委托状态未知，恢复后自动核对。',
            tone: 'error',
          }),
    });
    if (isResponsive) this.#catchUpTimer = setTimeout(this.#context.settle, CATCH_UP_MS);
  }

  /** A new link has nothing to do with the state of the old one. */
  reset(): void {
    for (const timer of this.#waits.values()) clearTimeout(timer);
    this.#waits.clear();
    clearTimeout(this.#catchUpTimer);
    this.#isHanging = false;
    this.#context.store.updateHealth({ gateway: 'responsive' });
  }

  dispose(): void {
    this.reset();
    for (const remove of this.#undo) remove();
  }
}
