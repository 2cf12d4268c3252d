import type { InfoRateIndicator, ThresholdOperator } from '@/ctp-trading/records/info-rate';
import type {
  SaveThresholdsInput,
  SaveThresholdsResult,
  ThresholdCheckItem,
} from '@/ctp-trading/requests/thresholds';
import { normalizeThresholdCheckItems } from '../mapping/map-info-rate';
import type { ClientContext } from './client-context';
import { PendingReplies } from './pending-replies';

export const CHECK_TIMEOUT_MS = 8_000;
export const SET_TIMEOUT_MS = 5_000;
/** A click takes a tenth of a second. */
const EARLY_CHECK_MS = 1_000;

export interface InfoRateCheck {
  readonly success: boolean;
  readonly anyTriggered: boolean;
  readonly items: readonly ThresholdCheckItem[];
  readonly errorMsg: string;
  /** The gateway says nothing: whatever goes out now may be done much later. */
  readonly isOverdue?: true;
}

type ThresholdReply =
  | 'timeout'
  /** "isLost": the link or the session ended first, and the change may have been taken. */
  | { readonly success: boolean; readonly errorMsg: string; readonly isLost?: true };

interface ThresholdRef {
  readonly instrumentId: string;
  readonly indicator: InfoRateIndicator;
}

interface SetContext extends ThresholdRef {
  readonly op: ThresholdOperator;
  readonly threshold: number;
  readonly startedAt: number;
}

/** Thresholds on how often an instrument's orders may come and go, as the gateway watches them. */
export class ThresholdRequests {
  readonly #context: ClientContext;
  readonly #checks = new PendingReplies<InfoRateCheck, { readonly startedAt: number }>();
  readonly #sets = new PendingReplies<ThresholdReply, SetContext>();
  readonly #removes = new PendingReplies<ThresholdReply, ThresholdRef>();

  #early: { instrumentId: string; at: number; check: Promise<InfoRateCheck> } | undefined;

  constructor(context: ClientContext) {
    this.#context = context;
    const { store, logger, listen } = context;

    listen('orderInfoRateCheck', ({ reqId, success, anyTriggered, items, errorMsg }) => {
      this.#checks.settle(reqId, ({ startedAt }) => {
        const elapsedMs = Date.now() - startedAt;
        const itemCount = items.length;
        logger.info('TradingClient order.inforate.check ack', {
          elapsedMs,
          success,
          anyTriggered,
          itemCount,
        });
        // A computer that was asleep has held the timer: whoever wanted the order then is asked whether he still does.
        if (elapsedMs > CHECK_TIMEOUT_MS) return failedCheck(OVERDUE);
        return { success, anyTriggered, errorMsg, items: normalizeThresholdCheckItems(items) };
      });
    });
    listen('thresholdSetResponse', ({ reqId, success, errorMsg }) => {
      this.#sets.settle(reqId, ({ instrumentId, indicator, op, threshold, startedAt }) => {
        const elapsedMs = Date.now() - startedAt;
        logger.info('TradingClient inforate.threshold.set ack', {
          instrumentId,
          indicator,
          elapsedMs,
          success,
        });
        if (success) store.updateInstrumentThresholdCache(instrumentId, indicator, op, threshold);
        return { success, errorMsg };
      });
    });
    listen('thresholdRemoveResponse', ({ reqId, success, errorMsg }) => {
      this.#removes.settle(reqId, ({ instrumentId, indicator }) => {
        if (success) store.removeInstrumentThresholdCache(instrumentId, indicator);
        return { success, errorMsg };
      });
    });
  }

  /** Begins while the user still presses what sends the order: the answer is there when he lets go. */
  checkAhead(instrumentId: string): void {
    if (!this.#context.store.getState().isLoggedIn) return;
    try {
      this.#early = { instrumentId, at: Date.now(), check: this.#requestInfoRateCheck(instrumentId) };
    } catch {
      // The order will say why nothing can be sent.
    }
  }

  /** An early check serves a single order: the next one has to be counted with it. */
  checkOrder(instrumentId: string): Promise<InfoRateCheck> {
    const early = this.#early;
    this.#early = undefined;
    const isFresh = early?.instrumentId === instrumentId && Math.abs(Date.now() - early.at) <= EARLY_CHECK_MS;
    return isFresh ? early.check : this.#requestInfoRateCheck(instrumentId);
  }

  #requestInfoRateCheck(instrumentId: string): Promise<InfoRateCheck> {
    const { gateway, logger } = this.#context;
    const reqId = gateway.send('order.inforate.check', { instrument_id: instrumentId });
    logger.info('TradingClient order.inforate.check sent', { reqId, instrumentId });
    return this.#checks.wait(reqId, { startedAt: Date.now() }, CHECK_TIMEOUT_MS, () => {
      logger.warn('TradingClient order.inforate.check timeout', { reqId, elapsedMs: CHECK_TIMEOUT_MS });
      return overdueCheck();
    });
  }

  requestThresholdSet(
    instrumentId: string,
    indicator: InfoRateIndicator,
    op: ThresholdOperator,
    threshold: number,
  ): Promise<ThresholdReply> {
    const { gateway, logger } = this.#context;
    this.#early = undefined;
    const rule = { instrument_id: instrumentId, indicator, op, threshold, enabled: true };
    const reqId = gateway.send('inforate.threshold.set', rule);
    logger.info('TradingClient inforate.threshold.set sent', { reqId, instrumentId, indicator });
    const context = { instrumentId, indicator, op, threshold, startedAt: Date.now() };
    return this.#sets.wait(reqId, context, SET_TIMEOUT_MS, () => {
      logger.warn('TradingClient inforate.threshold.set timeout', { reqId, elapsedMs: SET_TIMEOUT_MS });
      return 'timeout';
    });
  }

  requestThresholdRemove(instrumentId: string, indicator: InfoRateIndicator): Promise<ThresholdReply> {
    const reqId = this.#context.gateway.send('inforate.threshold.remove', {
      instrument_id: instrumentId,
      indicator,
    });
    return this.#removes.wait(reqId, { instrumentId, indicator }, SET_TIMEOUT_MS, () => 'timeout');
  }

  /** The template counts only when every single change has been taken. */
  async saveInfoRateThresholds(input: SaveThresholdsInput): Promise<SaveThresholdsResult> {
    const { set, remove, templateConfig } = input;
    const changes = [
      ...set.map((rule) => ({
        ...refOf(rule),
        kind: 'set' as const,
        reply: this.requestThresholdSet(rule.instrumentId, rule.indicator, rule.op, rule.threshold),
      })),
      ...remove.map((rule) => ({
        ...refOf(rule),
        kind: 'remove' as const,
        reply: this.requestThresholdRemove(rule.instrumentId, rule.indicator),
      })),
    ];
    const replies = await Promise.all(changes.map((change) => change.reply));
    const failures = changes.flatMap(({ reply: _reply, ...change }, index) => {
      const reply = replies[index]!;
      if (reply === 'timeout') return { ...change, message: '保存超时' };
      return reply.success ? [] : { ...change, message: reply.errorMsg };
    });
    const success = failures.length === 0;
    if (success && templateConfig) this.#context.store.updateProductThresholdConfig(templateConfig);
    return {
      success,
      templateOnly: changes.length === 0,
      failures,
      timedOut: replies.some((reply) => reply === 'timeout' || reply.isLost),
      ...(success && templateConfig && { productThresholdConfig: templateConfig }),
    };
  }

  clear(errorMsg: string): void {
    this.#early = undefined;
    this.#checks.settleAll(() => failedCheck(errorMsg));
    this.#sets.settleAll(() => ({ success: false, errorMsg, isLost: true }));
    this.#removes.settleAll(() => ({ success: false, errorMsg, isLost: true }));
  }
}

function refOf({ instrumentId, indicator }: ThresholdRef): ThresholdRef {
  return { instrumentId, indicator };
}

const OVERDUE = `阈值预检查超时（${CHECK_TIMEOUT_MS} ms）`;

const overdueCheck = (): InfoRateCheck => ({
  ...failedCheck(OVERDUE),
  isOverdue: true,
});

function failedCheck(errorMsg: string): InfoRateCheck {
  return { success: false, anyTriggered: false, items: [], errorMsg };
}
