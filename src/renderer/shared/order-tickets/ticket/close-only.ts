import { type Position, type Positions, positionKey } from '@/ctp-trading/records/position';
import type { Offset } from '@/ctp-trading/vocabulary/offsets';
import { hasSplitClose } from '@/ctp-trading/vocabulary/split-close';
import { type CloseBucket, resolveClosePositionBuckets, takeCloseBuckets } from './close-buckets';
import { labelOf, OFFSET_OPTIONS, type OpenCloseMode, type OrderOption } from './order-options';
import type { OrderTicketDraft } from './ticket-draft';
import type { LegOrder } from './ticket-orders';

/** The position that a ticket closes; undefined for all that may open one. */
export function findClosedPosition(
  { closeOnlyOffsets, legs: [leg], hedgeFlag = '' }: OrderTicketDraft,
  positions: Positions,
): Position | undefined {
  if (!closeOnlyOffsets || !leg) return undefined;
  return positions[positionKey(leg.instrumentId, leg.side === 'sell' ? 'LONG' : 'SHORT', hedgeFlag)];
}

/**
 * Whoever closes a position never opens another one. The gateway's own choice would: it opens what it finds no free
 * lots for. So the orders name the lots that they close, and are refused where others hold them.
 */
export function closeHeldLots(
  orders: readonly LegOrder[],
  { openCloseMode }: OrderTicketDraft,
  held: Position | undefined,
): { readonly orders: readonly LegOrder[]; readonly refusal?: string } {
  const [order] = orders;
  if (!order) return { orders };
  const { openCloseMode: _mode, parentIntentId: _parent, ...input } = order.input;
  const lots = held && held.position > 0 ? closableLots(held, openCloseMode, input.offset) : [];
  const total = lots.reduce((sum, { volume }) => sum + volume, 0);
  if (input.volume > total) {
    const kind = openCloseMode ? '平仓' : labelOf(OFFSET_OPTIONS, input.offset);
    return { orders: [], refusal: total > 0 ? `当前只有 ${total} 手可${kind}` : `当前没有持仓可${kind}` };
  }
  return {
    orders: takeCloseBuckets(lots, input.volume).map((part) => ({ ...order, input: { ...input, ...part } })),
  };
}

export function closableLots(
  held: Parameters<typeof resolveClosePositionBuckets>[0],
  mode: OpenCloseMode | undefined,
  offset: Offset = 'OPEN',
): CloseBucket[] {
  const lots = resolveClosePositionBuckets(held);
  if (mode === 'AUTO_YESTERDAY_FIRST') return lots.reverse();
  return mode || offset === 'OPEN' ? lots : lots.filter((part) => part.offset === offset);
}

/** What such a ticket offers. */
export function closeOnlyOptions(
  exchangeId: string | undefined,
): readonly OrderOption<Offset | OpenCloseMode>[] {
  const closing = OFFSET_OPTIONS.filter(({ value }) =>
    hasSplitClose(exchangeId) ? value === 'CLOSETODAY' || value === 'CLOSEYESTERDAY' : value === 'CLOSE',
  );
  if (!hasSplitClose(exchangeId)) return closing;
  return [
    ...closing,
    { value: 'AUTO_TODAY_FIRST', label: '平仓（平今优先）' },
    { value: 'AUTO_YESTERDAY_FIRST', label: '平仓（平昨优先）' },
  ];
}
