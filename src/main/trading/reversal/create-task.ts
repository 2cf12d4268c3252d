import type { ReversePositionPlan, ReversePositionPlanLeg } from '@/ctp-trading/requests/reverse-position';
import type { ReversePositionLeg, ReversePositionTask } from '@/ctp-trading/requests/reverse-position-task';
import type { TradingState } from '@/ctp-trading/state/trading-state';
import { generateSubmissionClientOrderId } from '@/ctp-trading/vocabulary/client-order-id';

/** The task of a confirmed plan. Open orders get their price when their time comes. */
export function createReversePositionTask(
  state: Pick<TradingState, 'account' | 'tradingDay'>,
  plan: ReversePositionPlan,
  priceMode: string,
  closePrice: number,
): ReversePositionTask {
  const taskId = crypto.randomUUID();
  const now = Date.now();

  const createLeg = (kind: 'close' | 'open', price: number) => {
    return (leg: ReversePositionPlanLeg, index: number): ReversePositionLeg => {
      const clientOrderId = generateSubmissionClientOrderId();
      return {
        legId: `${kind}-${index + 1}`,
        clientOrderId,
        input: {
          clientOrderId,
          submissionSource: 'REVERSE',
          submissionOwnerId: taskId,
          rendererPrecheck: 'PASSED',
          instrumentId: plan.instrumentId,
          exchangeId: plan.exchangeId,
          direction: leg.direction,
          offset: leg.offset,
          priceType: 'LIMIT',
          price,
          volume: leg.volume,
          hedgeFlag: plan.hedgeFlag,
          timeInForce: 'GFD',
        },
      };
    };
  };

  return {
    taskId,
    accountId: state.account.accountId,
    tradingDay: state.tradingDay,
    instrumentId: plan.instrumentId,
    exchangeId: plan.exchangeId,
    hedgeFlag: plan.hedgeFlag,
    sourceDirection: plan.sourceDirection,
    reverseDirection: plan.reverseDirection,
    volume: plan.volume,
    priceMode,
    status: 'submitting_close_batch',
    statusMessage: '正在提交反手平仓委托',
    initialLongPosition: plan.initialLongPosition,
    initialShortPosition: plan.initialShortPosition,
    expectedPostCloseLongPosition: plan.expectedPostCloseLongPosition,
    expectedPostCloseShortPosition: plan.expectedPostCloseShortPosition,
    closeFilledVolume: 0,
    openFilledVolume: 0,
    closeLegs: plan.closeLegs.map(createLeg('close', closePrice)),
    openLegs: plan.openLegs.map(createLeg('open', 0)),
    createdAt: now,
    updatedAt: now,
  };
}
