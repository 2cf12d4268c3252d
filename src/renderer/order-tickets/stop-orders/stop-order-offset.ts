import type { ConditionalOrderSide } from '@/ctp-trading/records/conditional-order';
import { DEFAULT_HEDGE_FLAG } from '@/ctp-trading/records/position';
import type { ConditionalOrderInput } from '@/ctp-trading/requests/conditional-order';
import type { TradingState } from '@/ctp-trading/state/trading-state';
import type { Offset } from '@/ctp-trading/vocabulary/offsets';
import { hasSplitClose, isOpenCloseMode, type OpenCloseMode } from '../order-options';
import { isCombination } from '../quoted-price';
import type { StopOrderRequest } from './stop-order-request';

/** The lots that a stop could close, as the exchange tells them apart. */
export interface ClosableLots {
  readonly today: number;
  readonly earlier: number;
}

/** The flags that a stop order can carry; a broker's own ones count as the usual one. */
export const toStopHedgeFlag = (value: string): string =>
  value === 'HEDGE' || value === 'ARBITRAGE' ? value : DEFAULT_HEDGE_FLAG;

/** A stop to buy closes short positions, one to sell long ones, and each only those of its own hedge flag. */
export function findClosableLots(
  { positions, positionCombines }: Pick<TradingState, 'positions' | 'positionCombines'>,
  instrumentId: string,
  side: ConditionalOrderSide,
  hedgeFlag: string,
): ClosableLots {
  const direction = side === 'BUY_STP' ? 'SHORT' : 'LONG';
  const isClosed = (held: { readonly hedgeFlag: string; readonly position: number }) =>
    toStopHedgeFlag(held.hedgeFlag) === toStopHedgeFlag(hedgeFlag) && held.position > 0;
  const held = Object.values(positions).find(
    (position) =>
      position.instrumentId === instrumentId && position.posDirection === direction && isClosed(position),
  );
  if (held) return { today: held.todayPosition, earlier: held.ydPosition };
  // Some counters tell of a combination in its details alone.
  const combined = positionCombines.find(
    (detail) =>
      detail.combInstrumentId === instrumentId && detail.direction === direction && isClosed(detail),
  );
  return { today: 0, earlier: combined?.position ?? 0 };
}

/** A stop that waits for its trigger must say beforehand which lots it will close. */
function resolveConditionalAutoOffset(
  mode: OpenCloseMode,
  exchangeId: string,
  { today, earlier }: ClosableLots,
): Offset {
  if (!hasSplitClose(exchangeId)) return 'CLOSE';
  if (mode === 'AUTO_YESTERDAY_FIRST') return earlier > 0 ? 'CLOSEYESTERDAY' : 'CLOSETODAY';
  return today > 0 || earlier <= 0 ? 'CLOSETODAY' : 'CLOSEYESTERDAY';
}

interface SubmittedOffset {
  readonly offset: Offset;
  readonly volume: number;
}

/** For a stop that protects a position: the lots of one kind, all that are wanted or else as many as there are. */
function resolveChartStopLossOffset(
  choice: Offset | OpenCloseMode,
  exchangeId: string,
  { today, earlier }: ClosableLots,
  volume: number,
): SubmittedOffset {
  if (!isOpenCloseMode(choice)) return { offset: choice === 'OPEN' ? 'CLOSE' : choice, volume };
  if (!hasSplitClose(exchangeId)) return { offset: 'CLOSE', volume };
  const kinds = [
    { offset: 'CLOSETODAY', lots: today },
    { offset: 'CLOSEYESTERDAY', lots: earlier },
  ] as const;
  const [first, second] = choice === 'AUTO_TODAY_FIRST' ? kinds : [kinds[1], kinds[0]];
  if (first.lots >= volume || second.lots <= 0) return { offset: first.offset, volume };
  return { offset: second.offset, volume: Math.min(second.lots, volume) };
}

type Terms = Pick<StopOrderRequest, 'exchangeId' | 'productClass' | 'closeOnlyOffsets'>;

/** What the gateway is told of the user's choice. */
export function toSubmittedOffset(
  choice: Offset | OpenCloseMode,
  volume: number,
  { exchangeId, productClass, closeOnlyOffsets }: Terms,
  lots: ClosableLots,
): SubmittedOffset {
  if (closeOnlyOffsets) return resolveChartStopLossOffset(choice, exchangeId, lots, volume);
  if (!isOpenCloseMode(choice)) return { offset: choice, volume };
  if (isCombination(productClass)) return { offset: 'OPEN', volume };
  return { offset: resolveConditionalAutoOffset(choice, exchangeId, lots), volume };
}

/** How many lots the order can close; undefined for one that opens. */
export function countClosable(
  { offset, exchangeId }: Pick<ConditionalOrderInput, 'offset' | 'exchangeId'>,
  { today, earlier }: ClosableLots,
): number | undefined {
  if (offset === 'OPEN') return undefined;
  if (offset === 'CLOSETODAY') return today;
  // Where today's lots have an offset of their own, plain closing leaves them alone.
  return offset === 'CLOSEYESTERDAY' || hasSplitClose(exchangeId) ? earlier : today + earlier;
}
