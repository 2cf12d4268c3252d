import { toStopHedgeFlag } from '@/ctp-trading/orders/closable-lots';
import { type Position, type Positions, positionKey } from '@/ctp-trading/records/position';
import type { OrderTicketDraft } from './ticket-draft';

type Held = Pick<Position, 'instrumentId' | 'posDirection' | 'hedgeFlag' | 'position'>;

const keyOf = ({ instrumentId, posDirection, hedgeFlag }: Held) =>
  positionKey(instrumentId, posDirection, hedgeFlag);

/** Lots that have come while the user is asked whether to close what he held: an earlier order was filled, say. */
export function describeAddedLots(before: readonly Held[], now: readonly Held[]): string | undefined {
  const lots = new Map(before.map((held) => [keyOf(held), held.position]));
  const added = now
    .filter((held) => held.position > (lots.get(keyOf(held)) ?? 0))
    .map(({ instrumentId }) => instrumentId);
  return added.length > 0 ? `持仓已增加，新增部分不在其中：${[...new Set(added)].join('、')}` : undefined;
}

/** For a ticket that only closes. Whoever has lowered its lots leaves some on purpose. */
export function describeLotsLeftOut(
  { closeOnlyOffsets, opened, quantity, hedgeFlag = '', legs: [leg] }: OrderTicketDraft,
  { positions }: { readonly positions: Positions },
): string | undefined {
  if (!closeOnlyOffsets || !opened || !leg || quantity < opened.quantity) return undefined;
  const closed = leg.side === 'sell' ? 'LONG' : 'SHORT';
  const raisedBy = quantity - opened.quantity;
  const now = Object.values(positions)
    .filter(
      (held) =>
        held.instrumentId === leg.instrumentId &&
        toStopHedgeFlag(held.hedgeFlag) === toStopHedgeFlag(hedgeFlag),
    )
    .map((held) => (held.posDirection === closed ? { ...held, position: held.position - raisedBy } : held));
  return describeAddedLots(Object.values(opened.positions), now);
}
