import { isProductTrading, MAY_BE_CLOSED } from '@/ctp-trading/orders/product-hours';
import type { InfoRateIndicator } from '@/ctp-trading/records/info-rate';
import type { ThresholdCheckItem } from '@/ctp-trading/requests/thresholds';
import { getExchangeFromInstrument } from '@/ctp-trading/state/instrument-lookups';
import type { GatewayData } from '@/gateway-protocol/message';
import { findProductId } from '@/shared-core/instruments/catalogue-index';
import type { ClientContext, ConfirmOrderRisk } from './client-context';
import { SET_TIMEOUT_MS, type ThresholdRequests } from './threshold-requests';

/** Cancelling too often is no reason to hold a new order back. */
const NEW_ORDER_INDICATORS: readonly InfoRateIndicator[] = [
  'order_count',
  'info_count',
  'otr',
  'cancel_order_ratio',
];

/** True also when the gateway has recovered while the question stands. */
const LATE_FILL = '交易网关未及时响应，委托可能延迟成交';

/** The data of a new order that waits to be sent. */
export type OrderPayload = GatewayData & { readonly instrument_id: string };

/**
 * Whether an order may go out: the gateway's thresholds allow it, or the user goes on in spite of them. `besides`: what
 * the cancel that comes before it reaches. False, too, when the session has ended meanwhile.
 */
export async function mayOrder(
  context: ClientContext,
  thresholds: ThresholdRequests,
  orderPayload: OrderPayload,
  confirmOrderRisk: ConfirmOrderRisk,
  besides: readonly ThresholdCheckItem[] = [],
): Promise<boolean> {
  const { logger, orderFlow, store } = context;
  const instrumentId = orderPayload.instrument_id;
  const { epoch } = orderFlow;
  const startedAt = Date.now();
  const hasEnded = () => orderFlow.epoch !== epoch;

  const question = await fillInThresholds(context, thresholds, instrumentId);
  if (hasEnded()) return false;
  if (question && !(await confirmOrderRisk({ ...question, orderPayload }))) return false;
  if (hasEnded()) return false;

  const check = await thresholds.checkOrder(instrumentId);
  if (hasEnded()) return false;
  const { success, anyTriggered, errorMsg, isOverdue } = check;
  const items = [...check.items.filter(({ indicator }) => !besides.some(isAbout(indicator))), ...besides];
  logger.info('TradingClient threshold check complete', {
    instrumentId,
    elapsedMs: Date.now() - startedAt,
    success,
    anyTriggered,
    itemCount: items.length,
  });

  const isAmendment = orderPayload.submission_source === 'REPRICE';
  // The exchange would take the cancel of the old order, and not the new one.
  const isOpen = isProductTrading(instrumentId, store.getState().tradingDay);
  const warning = isAmendment && !isOpen && MAY_BE_CLOSED;
  const inOneText = (...parts: (string | false | undefined)[]) => parts.filter(Boolean).join('。');
  if (!success) {
    const message = inOneText(`阈值预检查失败：${errorMsg}`, isOverdue && LATE_FILL, warning);
    const reason = 'threshold_check_failed';
    if (!(await confirmOrderRisk({ reason, orderPayload, message, items }))) return false;
  } else {
    const isCounted = ({ indicator }: ThresholdCheckItem) =>
      NEW_ORDER_INDICATORS.includes(indicator) || besides.some(isAbout(indicator));
    const alarms = items.filter((item) => item.triggered && isCounted(item));
    const hasAlarms = alarms.length > 0;
    const reason = hasAlarms ? 'threshold_triggered' : 'market_closed';
    const action = isAmendment ? '改单' : '下单';
    const message = inOneText(hasAlarms && `${action}将触发委托次数阈值告警`, warning);
    const goesOn = !message || (await confirmOrderRisk({ reason, orderPayload, message, items: alarms }));
    if (!goesOn) return false;
  }
  return !hasEnded();
}

const isAbout = (indicator: InfoRateIndicator) => (item: ThresholdCheckItem) => item.indicator === indicator;

/** Sets the product's thresholds for the instrument where they are missing; yields what to ask when it fails. */
async function fillInThresholds(
  { store }: ClientContext,
  thresholds: ThresholdRequests,
  instrumentId: string,
) {
  const { instruments, productThresholdConfig, instrumentThresholdCache } = store.getState();
  const exchangeId = getExchangeFromInstrument(instrumentId, instruments);
  const wanted = productThresholdConfig[exchangeId]?.[findProductId(instrumentId, instruments)] ?? {};
  const known = instrumentThresholdCache[instrumentId] ?? {};
  const missing = (Object.keys(wanted) as InfoRateIndicator[]).flatMap((indicator) => {
    const { op, threshold = null } = wanted[indicator] ?? {};
    const isUsable = op && threshold !== null && Number.isFinite(Number(threshold));
    return isUsable && !known[indicator] ? { indicator, op, threshold: Number(threshold) } : [];
  });
  if (missing.length === 0) return undefined;

  const replies = await Promise.all(
    missing.map(({ indicator, op, threshold }) =>
      thresholds.requestThresholdSet(instrumentId, indicator, op, threshold),
    ),
  );
  if (replies.includes('timeout')) {
    const message = `阈值规则补充超时（${SET_TIMEOUT_MS} ms），合约 ${instrumentId} 的部分品种规则可能未生效。${LATE_FILL}`;
    return { reason: 'threshold_auto_set_timeout', message } as const;
  }
  const failures = missing.flatMap(({ indicator }, index) => {
    const reply = replies[index]!;
    return reply === 'timeout' || reply.success ? [] : { indicator, message: reply.errorMsg };
  });
  if (failures.length === 0) return undefined;
  const message = `自动补规则部分失败，合约 ${instrumentId} 的相关阈值未生效`;
  return { reason: 'threshold_auto_set_failed', message, failures } as const;
}
