import { buildReversePositionPlan, reversePositionTaskKey } from '@/ctp-trading/orders/reverse-position-plan';
import { resolveCtpOrderVolumeLimit } from '@/ctp-trading/orders/volume-limit';
import type { Instrument } from '@/ctp-trading/records/catalog';
import type { Position } from '@/ctp-trading/records/position';
import { isTerminalReversePositionStatus } from '@/ctp-trading/requests/reverse-position-task';
import type { TradingState } from '@/ctp-trading/state/trading-state';
import { indexInstruments } from '@/shared-core/instruments/catalogue-index';
import {
  type BatchAction,
  type BatchDraft,
  buildCloseBatchDraft,
  buildLockBatchDraft,
  buildReverseBatchDraft,
  type ResolveReversePlan,
} from './model/batch-draft';
import type { CloseVolumeSpec } from './model/close-volume';
import { getPositionRowId } from './model/position-row';
import { NOT_TRADING } from './row-refusals';

/** The largest limit order of the contract; undefined where nobody knows it, and the gateway decides. */
function findMaxVolume(instruments: readonly Instrument[], row: Position): number | undefined {
  const { instrumentId, exchangeId, hedgeFlag } = row;
  const question = { instrumentId, exchangeId, hedgeFlag, priceType: 'LIMIT', volume: 1 };
  const limit = resolveCtpOrderVolumeLimit(question, instruments);
  return limit.ok ? limit.maxVolume : undefined;
}

function createPlanResolver(
  { instruments, orders }: Pick<TradingState, 'instruments' | 'orders'>,
  held: readonly Position[],
): ResolveReversePlan {
  const positions = Object.fromEntries(held.map((position) => [getPositionRowId(position), position]));
  return (row) => {
    const { instrumentId, exchangeId, hedgeFlag, posDirection: sourceDirection } = row;
    if (!indexInstruments(instruments).get(instrumentId)?.isTrading) return { reason: NOT_TRADING };
    const maxVolume = findMaxVolume(instruments, row);
    if (maxVolume === undefined) return { reason: '未找到有效的单笔最大下单量' };
    const result = buildReversePositionPlan({
      positions,
      orders,
      instrumentId,
      exchangeId,
      hedgeFlag,
      sourceDirection,
      maxVolume,
    });
    return result.ok ? { plan: result.plan } : { reason: result.reason };
  };
}

/** The orders that the action needs for the chosen positions, as trading stands at this moment. */
export function buildPositionBatch(
  action: BatchAction,
  chosen: readonly Position[],
  spec: CloseVolumeSpec,
  held: readonly Position[],
  state: Pick<TradingState, 'instruments' | 'orders' | 'reversePositionTasks'>,
): BatchDraft {
  const maxVolumeOf = (row: Position) => findMaxVolume(state.instruments, row);
  switch (action) {
    case 'close':
      return buildCloseBatchDraft(chosen, maxVolumeOf, spec);
    case 'lock':
      return buildLockBatchDraft(chosen, held, maxVolumeOf);
    case 'reverse': {
      const running = state.reversePositionTasks.filter(
        ({ status }) => !isTerminalReversePositionStatus(status),
      );
      const keys = new Set(running.map(reversePositionTaskKey));
      return buildReverseBatchDraft(chosen, createPlanResolver(state, held), keys);
    }
  }
}
