import { type Dispatch, useEffect, useEffectEvent, useMemo } from 'react';
import { useCtpMarketDataBatch } from '../../trading/quotes/quote-hooks';
import type { TicketAction, TicketState } from '../ticket/ticket-state';
import type { ResolvePriceModePrice } from './use-ticket-market';

/** Gives each leg of a strategy the price of the other side once, as soon as live quotes bring one. */
export function usePriceSeeding(
  { draft, pricedLegIds }: Pick<TicketState, 'draft' | 'pricedLegIds'>,
  resolvePrice: ResolvePriceModePrice,
  dispatch: Dispatch<TicketAction>,
  isLive: boolean,
): void {
  const unpriced = draft.mode === 'strategy' ? draft.legs.filter(({ id }) => !pricedLegIds.has(id)) : [];
  const ids = unpriced.map(({ instrumentId }) => instrumentId.trim()).join('\n');
  const watched = useMemo(() => ids.split('\n').filter(Boolean), [ids]);
  const seed = useEffectEvent(() => {
    const priceByLegId = new Map(
      unpriced.flatMap((leg): [string, number][] => {
        const price = resolvePrice('opponent', leg);
        return price === undefined ? [] : [[leg.id, price]];
      }),
    );
    if (priceByLegId.size > 0) dispatch({ type: 'quoted', priceByLegId });
  });
  useEffect(() => {
    if (isLive && watched.length > 0) seed();
  }, [isLive, watched]);
  useCtpMarketDataBatch(watched, isLive && watched.length > 0, () => seed());
}
