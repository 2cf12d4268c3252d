import type { FeedbackNotification, RiskRequest } from '@/bridge';
import {
  CtpOrderRuntime,
  type OrderBatchResult,
  type OrderTransport,
} from '@/ctp-trading/orders/ctp-order-runtime';
import type { Order } from '@/ctp-trading/records/order';
import type {
  OrderSubmissionMode,
  OrderSubmissionResult,
  PlaceOrderInput,
} from '@/ctp-trading/requests/place-order';
import type { StartReversePositionInput } from '@/ctp-trading/requests/reverse-position';
import type {
  ReversePositionLeg,
  ReversePositionStatus,
  ReversePositionTask,
} from '@/ctp-trading/requests/reverse-position-task';
import { isTerminalReversePositionStatus } from '@/ctp-trading/requests/reverse-position-task';
import type { TradingStore } from '@/ctp-trading/state/trading-store';
import type { TradingLogger } from '@/ctp-trading/trading-logger';
import { describeEnd, findLeftOrders } from './describe-end';
import { describeOrderError } from './describe-order-error';
import { planReversePositionTask } from './plan-task';
import { describeMissingPrice, findReversalPrice, type GetMarketData } from './reversal-price';
import { StartLimit } from './start-limit';
import { type ReversePositionStorage, TaskJournal } from './task-journal';
import { hasExpectedPositions, readTaskProgress } from './task-progress';
import { waitForState } from './wait-for-state';

export const ORDER_WAIT_TIMEOUT_MS = 120_000;
export const POSITION_REFRESH_TIMEOUT_MS = 8_000;
/** The refusal of one order may come before the first report of another. */
const LAST_REPORTS_MS = 10_000;

/** What the service needs of the trading client. */
export interface ReversePositionClient {
  getOrderSubmissionMode(): OrderSubmissionMode;
  placeOrder(
    input: PlaceOrderInput,
    confirmOrderRisk: (request: RiskRequest) => Promise<boolean>,
    /** Asked at the last moment. */
    mayStillGo: () => boolean,
  ): Promise<OrderSubmissionResult | null>;
  queryOrderMarginPreview: OrderTransport['queryOrderMarginPreview'];
  refreshPositions(): void;
}

export interface ReversePositionServiceOptions {
  readonly store: TradingStore;
  readonly storage: ReversePositionStorage;
  readonly logger: TradingLogger;
  /** Throws when there is no connection. */
  readonly getClient: () => ReversePositionClient;
  readonly getMarketData: GetMarketData;
  /** Asks the window with this id; false when it is gone. */
  readonly requestRisk: (senderId: number, request: RiskRequest) => Promise<boolean>;
  readonly publishFeedback: (notification: FeedbackNotification) => void;
}

const NO_SENDER = 0;
const CUT_SHORT = '客户端重启后任务状态不确定，已停止自动续单，请人工核对持仓和委托';
const CLOSED_TOO_SLOWLY = '平仓委托未能在 5 秒内发出，已放弃，未发送任何委托';
const CLOSED_TOO_LATE = '平仓已成交，但已超过等待时间，未反向开仓';

const CLOSE_ORDERS_OUT: readonly ReversePositionStatus[] = ['submitting_close_batch', 'waiting_close_fills'];
const OPEN_ORDERS_OUT: readonly ReversePositionStatus[] = [
  'submitting_open_batch',
  'waiting_open_updates',
  'waiting_open_fills',
];

interface OrderWait {
  readonly timer: ReturnType<typeof setTimeout>;
  readonly endsAt: number;
}

interface LeftBehind {
  readonly task: ReversePositionTask;
  readonly orderIds: readonly string[];
  readonly told: string;
  /** From then on nothing new is expected. */
  readonly endsAt: number;
}

type Failure = 'failed_close' | 'failed_open' | 'interrupted';

/**
 * Reverses positions: closes one side, makes sure that it is gone, then opens the other. Nothing is ever
 * resumed by itself: a task cut short by a restart or a lost session is left for the user to check.
 */
export class ReversePositionService {
  readonly #options: ReversePositionServiceOptions;
  readonly #journal: TaskJournal;
  readonly #timers = new Map<string, OrderWait>();
  /** The window that started each running task: it answers the risk questions. */
  readonly #senders = new Map<string, number>();
  /** Of ended tasks, the orders that the user has been told still work, or may be told of yet. */
  readonly #left = new Map<string, LeftBehind>();
  readonly #unsubscribe: () => void;
  readonly #disposal = new AbortController();

  constructor(options: ReversePositionServiceOptions) {
    const { store, storage, logger } = options;
    this.#options = options;
    this.#journal = new TaskJournal(store, storage, logger);
    this.#journal.restoreInterrupted(CUT_SHORT, true);
    this.#unsubscribe = store.subscribe((state, patch) => {
      if (patch.isLoggedIn) this.#tellCutShort(state.account.accountId);
      if (patch.reversePositionTasks && state.reversePositionTasks.length === 0) this.#recoverFromReset();
      else if (patch.orders) this.#reconcileOrders(state.orders);
      if (patch.orders) this.#followLeft(state.orders);
    });
  }

  /** Whatever is still running stays in the journal as it is; the next service finds it interrupted. */
  dispose(): void {
    this.#disposal.abort();
    this.#unsubscribe();
    for (const taskId of [...this.#timers.keys()]) this.#clearTimer(taskId);
  }

  /**
   * Yields the task's id once its close orders have been submitted; null when it has failed by then, which its
   * notice tells. Up to the new task nothing waits, so that a second start in the same turn already meets it.
   */
  async start(senderId: number, input: StartReversePositionInput): Promise<string | null> {
    const { store, getMarketData } = this.#options;
    const task = planReversePositionTask(store.getState(), input, getMarketData);
    const { taskId } = task;
    this.#senders.set(taskId, senderId);
    try {
      this.#journal.add(task);
    } catch (cause) {
      const reason = '反手任务保存失败，未提交委托';
      this.#fail(taskId, 'failed_close', reason);
      throw new Error(reason, { cause });
    }
    await this.#submitCloseLegs(taskId);
    const status = this.#find(taskId)?.status;
    const stands = status && (status === 'completed' || !isTerminalReversePositionStatus(status));
    return stands ? taskId : null;
  }

  /** CTP may refuse an order by an error alone, without ever reporting it as cancelled. */
  noteInsertRejected(clientOrderId: string, message: string): void {
    if (!clientOrderId) return;
    const reason = message.trim() || '委托被柜台拒绝';
    const holdsOrder = (legs: readonly ReversePositionLeg[]) =>
      legs.some((leg) => leg.clientOrderId === clientOrderId);
    for (const { taskId, status, closeLegs, openLegs } of this.#journal.tasks) {
      if (CLOSE_ORDERS_OUT.includes(status) && holdsOrder(closeLegs)) {
        this.#fail(taskId, 'failed_close', reason);
      } else if (OPEN_ORDERS_OUT.includes(status) && holdsOrder(openLegs)) {
        this.#fail(taskId, 'failed_open', reason);
      }
    }
  }

  /** The user cancels all orders, and means those that a reversal would still place, too. */
  stopAll(): void {
    for (const { taskId } of this.#journal.tasks) {
      this.#fail(taskId, 'interrupted', '已全部撤单，反手任务已停止，请人工核对持仓和委托');
    }
  }

  async #submitCloseLegs(taskId: string): Promise<void> {
    const task = this.#find(taskId, 'submitting_close_batch');
    if (!task) return;
    // Nobody wants at the price of one moment what goes out in another.
    const limit = new StartLimit(() => this.#fail(taskId, 'failed_close', CLOSED_TOO_SLOWLY));
    let refusal: string | undefined;
    try {
      refusal = await this.#submitLegs(taskId, task.closeLegs, '平仓批次提交失败', limit);
    } catch (error) {
      this.#fail(taskId, 'failed_close', describeOrderError(error, '平仓批次提交异常'));
      return;
    } finally {
      limit.end();
    }
    if (!this.#find(taskId, 'submitting_close_batch')) return;
    if (refusal !== undefined) {
      this.#fail(taskId, 'failed_close', refusal);
      return;
    }
    this.#change(taskId, { status: 'waiting_close_fills', statusMessage: '等待全部反手平仓委托成交' });
    this.#startTimer(taskId, 'failed_close', '等待反手平仓成交超时');
    this.#reconcileOrders(this.#options.store.getState().orders);
  }

  async #openAfterClose(taskId: string): Promise<void> {
    try {
      if (!this.#find(taskId, 'validating_post_close_position')) return;
      this.#options.getClient().refreshPositions();
      const isAsExpected = await waitForState(this.#options.store, {
        fields: ['positions', 'orders'],
        isReached: (state) => {
          const task = this.#find(taskId);
          return task !== undefined && hasExpectedPositions(task, state);
        },
        timeoutMs: POSITION_REFRESH_TIMEOUT_MS,
        signal: this.#disposal.signal,
      });
      if (!this.#find(taskId, 'validating_post_close_position')) return;
      if (isAsExpected) await this.#submitOpenLegs(taskId);
      else this.#fail(taskId, 'interrupted', '平仓后持仓与预期不一致，已停止自动开仓');
    } catch (error) {
      this.#fail(taskId, 'failed_open', describeOrderError(error, '反向开仓提交失败'));
    }
  }

  async #submitOpenLegs(taskId: string): Promise<void> {
    const task = this.#find(taskId, 'validating_post_close_position');
    if (!task) return;
    const { store, getMarketData } = this.#options;
    const price = findReversalPrice(task, task.priceMode, store.getState(), getMarketData);
    if (!price) {
      this.#fail(taskId, 'failed_open', describeMissingPrice(store.getState(), '反向开仓'));
      return;
    }
    const openLegs = withPrice(task.openLegs, price);
    const statusMessage = '正在提交反向开仓委托';
    this.#change(taskId, { openLegs, status: 'submitting_open_batch', statusMessage });
    const refusal = await this.#submitLegs(taskId, openLegs, '开仓批次提交失败');
    if (!this.#find(taskId, 'submitting_open_batch')) return;
    if (refusal !== undefined) {
      this.#fail(taskId, 'failed_open', refusal);
      return;
    }
    this.#change(taskId, { status: 'waiting_open_updates', statusMessage: '等待反向开仓委托回报' });
    this.#startTimer(taskId, 'failed_open', '等待反向开仓成交超时');
    this.#reconcileOrders(store.getState().orders);
  }

  /**
   * Yields why the batch was not taken as a whole; nothing when it was. Each has an order runtime of its own: a question
   * holds up nobody else's reversal.
   */
  async #submitLegs(
    taskId: string,
    legs: readonly ReversePositionLeg[],
    fallback: string,
    limit?: StartLimit,
  ): Promise<string | undefined> {
    const { store, getClient, requestRisk } = this.#options;
    const sender = this.#senders.get(taskId) ?? NO_SENDER;
    const isRunning = () => {
      const task = this.#find(taskId);
      return task !== undefined && !isTerminalReversePositionStatus(task.status);
    };
    const ask = async (request: RiskRequest) => {
      if (!isRunning()) return false;
      const answer = requestRisk(sender, request);
      return limit ? limit.pauseFor(answer) : answer;
    };
    const orderRuntime = new CtpOrderRuntime({
      getOrderSubmissionMode: () => getClient().getOrderSubmissionMode(),
      queryOrderMarginPreview: (inputs) => getClient().queryOrderMarginPreview(inputs),
      placeOrder: async (input) => {
        // The first orders of a batch may be out when it is stopped; the others stay here.
        if (!isRunning()) return null;
        return getClient().placeOrder(input, ask, () => isRunning() && limit?.pass() !== false);
      },
    });
    const batch = await orderRuntime.submitMany(store.getState(), legs);
    return isFullyTaken(batch, legs)
      ? undefined
      : describeOrderError(batch.items.find((item) => item.error)?.error, fallback);
  }

  #reconcileOrders(orders: readonly Order[]): void {
    for (const task of this.#journal.tasks) {
      const { taskId, volume } = task;
      const progress = readTaskProgress(task, orders);
      switch (progress.step) {
        case 'waiting':
          if (progress.changes) this.#change(taskId, progress.changes);
          break;
        case 'failed':
          this.#fail(taskId, progress.status, progress.reason, progress.filled);
          break;
        case 'close-filled':
          // A computer that was asleep has held the timer, but not the market: nobody wants to open now.
          if (this.#hasWaitedTooLong(taskId)) {
            this.#fail(taskId, 'interrupted', CLOSED_TOO_LATE, { closeFilledVolume: volume });
            break;
          }
          this.#clearTimer(taskId);
          this.#change(taskId, {
            status: 'validating_post_close_position',
            statusMessage: '正在复核平仓后的持仓',
            closeFilledVolume: volume,
          });
          void this.#openAfterClose(taskId);
          break;
        case 'completed':
          this.#clearTimer(taskId);
          this.#change(taskId, { status: 'completed', statusMessage: '反手完成', openFilledVolume: volume });
          break;
      }
    }
  }

  /** A lost session or a logout has emptied the state's list. */
  #recoverFromReset(): void {
    for (const taskId of [...this.#timers.keys()]) this.#clearTimer(taskId);
    this.#senders.clear();
    const interrupted = this.#journal.restoreInterrupted(
      '交易会话已重置，反手任务已停止，请人工核对持仓和委托',
    );
    for (const task of interrupted) {
      this.#publishEnd({ ...task, statusMessage: '交易会话已重置，请人工核对持仓和委托' });
    }
  }

  #find(taskId: string, status?: ReversePositionStatus): ReversePositionTask | undefined {
    return this.#disposal.signal.aborted ? undefined : this.#journal.find(taskId, status);
  }

  #fail(
    taskId: string,
    status: Failure,
    statusMessage: string,
    changes: Partial<ReversePositionTask> = {},
  ): void {
    this.#clearTimer(taskId);
    if (this.#change(taskId, { ...changes, status, statusMessage })) {
      this.#options.logger.warn(`反手任务 ${taskId} 失败: ${statusMessage}`);
    }
  }

  /** Whether the task was still running and so has changed. */
  #change(taskId: string, changes: Partial<ReversePositionTask>): boolean {
    const task = this.#find(taskId) && this.#journal.change(taskId, changes);
    if (task && isTerminalReversePositionStatus(task.status)) {
      this.#senders.delete(taskId);
      this.#publishEnd(task);
    }
    return task !== undefined;
  }

  /** A restart has cut them short, and nobody was there to be told. */
  #tellCutShort(accountId: string): void {
    for (const task of this.#journal.tasks) {
      if (!task.isUntold || task.accountId !== accountId) continue;
      this.#journal.markTold(task.taskId);
      this.#publishEnd(task);
    }
  }

  #publishEnd(task: ReversePositionTask): void {
    this.#tellEnd(task, findLeftOrders(task, this.#options.store.getState().orders));
  }

  #tellEnd(
    task: ReversePositionTask,
    left: readonly Order[],
    more: Partial<FeedbackNotification> = {},
  ): void {
    const notice = describeEnd(task, left);
    this.#options.publishFeedback({ ...notice, ...more });
    const orderIds = left.map(({ clientOrderId }) => clientOrderId);
    const endsAt = notice.action ? Number.POSITIVE_INFINITY : Date.now() + LAST_REPORTS_MS;
    this.#left.set(task.taskId, { task, orderIds, told: notice.description, endsAt });
  }

  /** That notice stays until it is closed. Whoever believes it after the fill closes or opens his lots twice. */
  #followLeft(orders: readonly Order[]): void {
    for (const [taskId, { task, orderIds, told, endsAt }] of this.#left) {
      if (Date.now() > endsAt) this.#left.delete(taskId);
      const left = findLeftOrders(task, orders, orderIds);
      // A lost session takes its list along: that says nothing about them.
      if (left.length < orderIds.length || describeEnd(task, left).description === told) continue;
      // One that is reported only now is news also to whoever has closed the notice.
      this.#tellEnd(task, left, { corrects: left.length === orderIds.length, sound: undefined });
    }
  }

  #startTimer(taskId: string, status: Failure, reason: string): void {
    this.#clearTimer(taskId);
    const timer = setTimeout(() => this.#fail(taskId, status, reason), ORDER_WAIT_TIMEOUT_MS);
    this.#timers.set(taskId, { timer, endsAt: Date.now() + ORDER_WAIT_TIMEOUT_MS });
  }

  #hasWaitedTooLong(taskId: string): boolean {
    const wait = this.#timers.get(taskId);
    return wait !== undefined && Date.now() > wait.endsAt;
  }

  #clearTimer(taskId: string): void {
    clearTimeout(this.#timers.get(taskId)?.timer);
    this.#timers.delete(taskId);
  }
}

const withPrice = (legs: readonly ReversePositionLeg[], price: number): ReversePositionLeg[] =>
  legs.map((leg) => ({ ...leg, input: { ...leg.input, price } }));

function isFullyTaken(
  batch: OrderBatchResult<ReversePositionLeg>,
  legs: readonly ReversePositionLeg[],
): boolean {
  return (
    batch.status === 'success' &&
    legs.every((leg, index) => batch.items[index]?.clientOrderId === leg.clientOrderId)
  );
}
