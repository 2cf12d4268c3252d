import { reversePositionTaskKey } from '@/ctp-trading/orders/reverse-position-plan';
import type { Position } from '@/ctp-trading/records/position';
import type { ReversePositionPlan } from '@/ctp-trading/requests/reverse-position';
import { type Direction, oppositeDirection } from '@/ctp-trading/vocabulary/directions';
import type { Offset } from '@/ctp-trading/vocabulary/offsets';
import {
  resolveClosePositionBuckets,
  takeCloseBuckets,
} from '../../../../shared/order-tickets/ticket/close-buckets';
import { type CloseVolumeSpec, DEFAULT_CLOSE_VOLUME_SPEC, resolveCloseTargetVolume } from './close-volume';
import { lockGroupKey, resolvePositionLockPlan, resolvePositionLockRevisions } from './lock-plan';
import { getPositionRowId } from './position-row';

export type BatchAction = 'close' | 'lock' | 'reverse';

interface BatchLock {
  readonly protectedPositionSide: Direction;
  /** One for all orders of a lock. */
  readonly lockPlanId: string;
  readonly longPositionRevision: number;
  readonly shortPositionRevision: number;
  readonly loginGeneration: number;
}

/** An order to be confirmed. Its price comes from the market when it is sent. */
export interface BatchRow {
  readonly id: string;
  readonly instrumentId: string;
  readonly exchangeId: string;
  readonly hedgeFlag: string;
  readonly direction: Direction;
  readonly offset: Offset;
  readonly volume: number;
  readonly needsMargin: boolean;
  readonly lock?: BatchLock;
}

export interface BatchDraft {
  readonly action: BatchAction;
  readonly rows: readonly BatchRow[];
  /** Chosen positions for which nothing is sent, and why. */
  readonly skippedCount: number;
  readonly skipReasons: readonly string[];
  readonly reversePlans: readonly ReversePositionPlan[];
}

/** The largest volume that one order may have; undefined for no limit. */
type ResolveMaxVolume = (row: Position) => number | undefined;

function splitVolumesByMax(volume: number, max = Number.POSITIVE_INFINITY): number[] {
  if (!(max > 0) || volume <= max) return [volume];
  const full = Math.floor(volume / max);
  const rest = volume - full * max;
  return [...Array<number>(full).fill(max), ...(rest > 0 ? [rest] : [])];
}

const scopeOf = ({ instrumentId, exchangeId, hedgeFlag }: Position | ReversePositionPlan) => ({
  instrumentId,
  exchangeId,
  hedgeFlag,
});

/** Gathers the orders of a draft, and the positions that get none. */
function createDraft(action: BatchAction) {
  const rows: BatchRow[] = [];
  const reversePlans: ReversePositionPlan[] = [];
  const skipReasons = new Set<string>();
  let skippedCount = 0;
  return {
    rows,
    reversePlans,
    skip(reason: string, count = 1) {
      skippedCount += count;
      skipReasons.add(reason);
    },
    finish: (): BatchDraft => ({ action, rows, skippedCount, skipReasons: [...skipReasons], reversePlans }),
  };
}

export function buildCloseBatchDraft(
  selected: readonly Position[],
  resolveMaxVolume: ResolveMaxVolume,
  spec: CloseVolumeSpec = DEFAULT_CLOSE_VOLUME_SPEC,
): BatchDraft {
  const draft = createDraft('close');
  for (const row of selected) {
    const buckets = resolveClosePositionBuckets(row);
    const taken = takeCloseBuckets(buckets, resolveCloseTargetVolume(row.position, spec));
    if (taken.length === 0) {
      draft.skip(buckets.length === 0 ? '可平仓数量为 0' : '按所选手数可平数量为 0');
      continue;
    }
    for (const { offset, volume } of taken) {
      const parts = splitVolumesByMax(volume, resolveMaxVolume(row));
      const orders = parts.map((part, index) => ({
        id: `close-${getPositionRowId(row)}-${offset}-${index}`,
        ...scopeOf(row),
        direction: oppositeDirection(row.posDirection),
        offset,
        volume: part,
        needsMargin: false,
      }));
      draft.rows.push(...orders);
    }
  }
  return draft.finish();
}

/** Both sides of a contract share one lock, whichever of them is chosen. */
export function buildLockBatchDraft(
  selected: readonly Position[],
  positions: readonly Position[],
  resolveMaxVolume: ResolveMaxVolume,
): BatchDraft {
  const draft = createDraft('lock');
  const chosenByKey = new Map<string, Position[]>();
  for (const row of selected) {
    const key = lockGroupKey(row);
    chosenByKey.set(key, [...(chosenByKey.get(key) ?? []), row]);
  }
  for (const [key, chosen] of chosenByKey) {
    const row = chosen[0]!;
    const result = resolvePositionLockPlan({ row, positions });
    if (!result.ok) {
      const isCovered = result.reason === 'LOCK_NOT_NEEDED';
      draft.skip(isCovered ? '当前净敞口已被反向持仓覆盖' : '持仓信息无效', chosen.length);
      continue;
    }
    const { direction, protectedPositionSide, volume } = result.plan;
    const revisions = resolvePositionLockRevisions(positions, row);
    const lock = { protectedPositionSide, lockPlanId: crypto.randomUUID(), ...revisions };
    const orders = splitVolumesByMax(volume, resolveMaxVolume(row)).map((part, index) => ({
      id: `lock-${key}-${index}`,
      ...scopeOf(row),
      ...({ direction, offset: 'OPEN', volume: part, needsMargin: true, lock } as const),
    }));
    draft.rows.push(...orders);
  }
  return draft.finish();
}

export type ResolveReversePlan = (
  row: Position,
) => { readonly plan: ReversePositionPlan } | { readonly plan?: undefined; readonly reason?: string };

/** The orders are shown only: the reversal sends them itself, the opening ones once all is closed. */
export function buildReverseBatchDraft(
  selected: readonly Position[],
  resolveReversePlan: ResolveReversePlan,
  runningTaskKeys: ReadonlySet<string>,
): BatchDraft {
  const draft = createDraft('reverse');
  const taken = new Set<string>();
  for (const row of selected) {
    const key = reversePositionTaskKey(row);
    if (runningTaskKeys.has(key)) {
      draft.skip('该合约正在执行反手任务');
      continue;
    }
    if (taken.has(key)) {
      draft.skip('同一合约投保只能同时反手一个方向');
      continue;
    }
    const result = resolveReversePlan(row);
    if (!result.plan) {
      draft.skip(result.reason || '无法反手');
      continue;
    }
    const { plan } = result;
    taken.add(key);
    const number = draft.reversePlans.push(plan) - 1;
    const rowsOf = (kind: 'close' | 'open') =>
      plan[`${kind}Legs`].map((leg, index) => ({
        id: `reverse-${number}-${kind}-${index}`,
        ...scopeOf(plan),
        ...leg,
        needsMargin: kind === 'open',
      }));
    draft.rows.push(...rowsOf('close'), ...rowsOf('open'));
  }
  return draft.finish();
}
