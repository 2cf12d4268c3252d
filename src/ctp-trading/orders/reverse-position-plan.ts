import type { Order } from '../records/order';
import { mayShareExchange } from '../records/order-route';
import { closeFrozenVolume, DEFAULT_HEDGE_FLAG, type Position, type Positions } from '../records/position';
import type { ReversePositionPlan, ReversePositionPlanLeg } from '../requests/reverse-position';
import { type Direction, oppositeDirection } from '../vocabulary/directions';
import type { Offset } from '../vocabulary/offsets';
import { isWorkingOrderStatus } from '../vocabulary/order-status';
import { normalizeCode } from '../vocabulary/parse';
import { hasSplitClose } from '../vocabulary/split-close';

export interface ReversePositionPlanInput {
  readonly positions: Positions;
  readonly orders: readonly Order[];
  readonly instrumentId: string;
  readonly exchangeId: string;
  readonly hedgeFlag?: string;
  readonly sourceDirection: Direction;
  /** The largest volume of one order. */
  readonly maxVolume: number;
}

export type ReversePositionPlanResult =
  { readonly ok: true; readonly plan: ReversePositionPlan } | { readonly ok: false; readonly reason: string };

/** An instrument's position in one hedge flag, as the planner compares it. */
interface PositionScope {
  readonly instrumentId: string;
  readonly exchangeId: string;
  readonly hedgeFlag: string;
}

/** Window and main process plan with this one function and compare the results leg by leg. */
export function buildReversePositionPlan(input: ReversePositionPlanInput): ReversePositionPlanResult {
  const scope = normalizePositionScope(input);
  const { sourceDirection, maxVolume } = input;
  if (!scope.instrumentId || !scope.exchangeId) return refuse('合约或交易所信息缺失');
  if (!Number.isInteger(maxVolume) || maxVolume <= 0) return refuse('未找到有效的单笔最大下单量');
  if (sourceDirection !== 'LONG' && sourceDirection !== 'SHORT') return refuse('持仓方向无效，无法反手');

  const { long, short } = findPositions(input.positions, scope);
  const source = sourceDirection === 'LONG' ? long : short;
  if (!source) return refuse('当前方向没有可反手持仓');
  if ([long, short].some((position) => position && closeFrozenVolume(position) > 0)) {
    return refuse('存在平仓冻结量，请先处理现有委托');
  }
  if (hasActiveCloseOrder(input.orders, scope.instrumentId, scope.exchangeId, scope.hedgeFlag)) {
    return refuse('存在未完成平仓委托，请先处理现有委托');
  }
  const volume = heldVolume(source);
  if (volume === 0) return refuse('当前方向没有可反手持仓');

  const reverseDirection = oppositeDirection(sourceDirection);
  const legs = (offset: Offset, total: number) => splitVolume(reverseDirection, offset, total, maxVolume);

  let closeLegs = legs('CLOSE', volume);
  if (hasSplitClose(scope.exchangeId)) {
    const today = Math.min(volume, Math.max(source.todayPosition, 0));
    const yesterday = volume - today;
    if (yesterday > Math.max(source.ydPosition, 0)) return refuse('可用昨仓不足，无法完成反手平仓');
    closeLegs = [...legs('CLOSETODAY', today), ...legs('CLOSEYESTERDAY', yesterday)];
  }

  const initialLongPosition = heldVolume(long);
  const initialShortPosition = heldVolume(short);
  return {
    ok: true,
    plan: {
      ...scope,
      sourceDirection,
      reverseDirection,
      volume,
      initialLongPosition,
      initialShortPosition,
      expectedPostCloseLongPosition: sourceDirection === 'LONG' ? 0 : initialLongPosition,
      expectedPostCloseShortPosition: sourceDirection === 'SHORT' ? 0 : initialShortPosition,
      closeLegs,
      openLegs: legs('OPEN', volume),
    },
  };
}

export function reversePositionPlansEqual(left: ReversePositionPlan, right: ReversePositionPlan): boolean {
  return (
    left.instrumentId === right.instrumentId &&
    left.exchangeId === right.exchangeId &&
    left.hedgeFlag === right.hedgeFlag &&
    left.sourceDirection === right.sourceDirection &&
    left.reverseDirection === right.reverseDirection &&
    left.volume === right.volume &&
    left.initialLongPosition === right.initialLongPosition &&
    left.initialShortPosition === right.initialShortPosition &&
    left.expectedPostCloseLongPosition === right.expectedPostCloseLongPosition &&
    left.expectedPostCloseShortPosition === right.expectedPostCloseShortPosition &&
    legsEqual(left.closeLegs, right.closeLegs) &&
    legsEqual(left.openLegs, right.openLegs)
  );
}

export function hasActiveCloseOrder(
  orders: readonly Order[],
  instrumentId: string,
  exchangeId: string,
  hedgeFlag: string,
): boolean {
  const scope = normalizePositionScope({ instrumentId, exchangeId, hedgeFlag });
  return orders.some(
    (order) =>
      order.offset !== 'OPEN' &&
      isWorkingOrderStatus(order.status) &&
      order.volumeTraded < order.volume &&
      isInReversal(order, scope),
  );
}

function normalizePositionScope(scope: {
  readonly instrumentId: string;
  readonly exchangeId: string;
  readonly hedgeFlag?: string;
}): PositionScope {
  return {
    instrumentId: scope.instrumentId.trim(),
    exchangeId: normalizeCode(scope.exchangeId),
    hedgeFlag: normalizeCode(scope.hedgeFlag) || DEFAULT_HEDGE_FLAG,
  };
}

/** The same for both directions of a contract: at most one reversal runs per contract and hedge flag. */
export function reversePositionTaskKey(record: Parameters<typeof normalizePositionScope>[0]): string {
  const { instrumentId, exchangeId, hedgeFlag } = normalizePositionScope(record);
  return `${instrumentId}|${exchangeId}|${hedgeFlag}`;
}

/** Whether a reversal is about the record. Some counters leave its exchange out: the contract says enough. */
export function isInReversal(
  record: Parameters<typeof normalizePositionScope>[0],
  reversal: Parameters<typeof normalizePositionScope>[0],
): boolean {
  const [own, other] = [normalizePositionScope(record), normalizePositionScope(reversal)];
  return (
    own.instrumentId === other.instrumentId &&
    own.hedgeFlag === other.hedgeFlag &&
    mayShareExchange(own.exchangeId, other.exchangeId)
  );
}

function findPositions(positions: Positions, scope: PositionScope): { long?: Position; short?: Position } {
  const found: { long?: Position; short?: Position } = {};
  for (const position of Object.values(positions)) {
    if (!isInReversal(position, scope)) continue;
    const direction = normalizeCode(position.posDirection);
    if (direction === 'LONG') found.long = position;
    if (direction === 'SHORT') found.short = position;
  }
  return found;
}

function heldVolume(position: Position | undefined): number {
  return Math.max(position?.position ?? 0, 0);
}

/** Full orders first, the rest last. */
function splitVolume(
  direction: Direction,
  offset: Offset,
  total: number,
  maxVolume: number,
): ReversePositionPlanLeg[] {
  const legs: ReversePositionPlanLeg[] = [];
  for (let left = total; left > 0; left -= maxVolume) {
    legs.push({ direction, offset, volume: Math.min(left, maxVolume) });
  }
  return legs;
}

function legsEqual(
  left: readonly ReversePositionPlanLeg[],
  right: readonly ReversePositionPlanLeg[],
): boolean {
  return (
    left.length === right.length &&
    left.every((leg, index) => {
      const other = right[index]!;
      return leg.direction === other.direction && leg.offset === other.offset && leg.volume === other.volume;
    })
  );
}

function refuse(reason: string): ReversePositionPlanResult {
  return { ok: false, reason };
}
