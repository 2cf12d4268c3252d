import {
  buildReversePositionPlan,
  reversePositionPlansEqual,
  reversePositionTaskKey,
} from '@/ctp-trading/orders/reverse-position-plan';
import { findSessionError } from '@/ctp-trading/orders/validate-place-order';
import { resolveCtpOrderVolumeLimit } from '@/ctp-trading/orders/volume-limit';
import type { StartReversePositionInput } from '@/ctp-trading/requests/reverse-position';
import {
  isTerminalReversePositionStatus,
  type ReversePositionTask,
} from '@/ctp-trading/requests/reverse-position-task';
import type { TradingState } from '@/ctp-trading/state/trading-state';
import { createReversePositionTask } from './create-task';
import {
  describeMissingPrice,
  findReversalPrice,
  findTrimmedInstrument,
  type GetMarketData,
} from './reversal-price';

/**
 * The task that the user confirmed, planned anew from the state as it is now. Throws with the reason when
 * it cannot be run, or when the plan is no longer the one that was confirmed.
 */
export function planReversePositionTask(
  state: TradingState,
  input: StartReversePositionInput,
  getMarketData: GetMarketData,
): ReversePositionTask {
  const { instrumentId, exchangeId, hedgeFlag, sourceDirection, priceMode } = input;
  const sessionError = findSessionError(state);
  if (sessionError) throw new Error(sessionError.message);
  if (sourceDirection !== 'LONG' && sourceDirection !== 'SHORT') throw new Error('持仓方向无效，无法反手');

  const key = reversePositionTaskKey(input);
  const isRunning = (task: ReversePositionTask) =>
    !isTerminalReversePositionStatus(task.status) && reversePositionTaskKey(task) === key;
  if (state.reversePositionTasks.some(isRunning)) throw new Error('该合约正在执行反手任务');

  const { instruments } = state;
  if (!findTrimmedInstrument(instruments, instrumentId)?.isTrading) throw new Error('合约当前不可交易');

  const limit = resolveCtpOrderVolumeLimit(
    { instrumentId, exchangeId, hedgeFlag, priceType: 'LIMIT', volume: 1 },
    instruments,
  );
  if (!limit.ok) throw new Error('未找到有效的单笔最大下单量');

  const result = buildReversePositionPlan({
    positions: state.positions,
    orders: state.orders,
    instrumentId,
    exchangeId,
    hedgeFlag,
    sourceDirection,
    maxVolume: limit.maxVolume,
  });
  if (!result.ok) throw new Error(result.reason);
  if (!reversePositionPlansEqual(result.plan, input.expectedPlan)) {
    throw new Error('确认反手前持仓或委托计划已变化，请重新打开反手确认框');
  }

  const closePrice = findReversalPrice(result.plan, priceMode, state, getMarketData);
  if (!closePrice) throw new Error(describeMissingPrice(state, '反手平仓'));
  return createReversePositionTask(state, result.plan, priceMode, closePrice);
}
