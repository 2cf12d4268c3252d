/*
 * Maps each option on a ticket to the contract code of its underlying. A code is first recognised
 * as an option, then matched to a product profile and expiration, from which the underlying
 * contract is looked up. Codes that fail at any step are left out of the map, so callers must
 * expect gaps.
 */
import { useMemo } from 'react';
import { isOptionInstrument } from '@/ctp-trading/orders/volume-limit';
import type { Instrument } from '@/ctp-trading/records/catalog';
import { indexInstruments } from '@/shared-core/instruments/catalogue-index';
import { useProductProfiles } from '../../products/product-runtime';
import {
  resolveCtpUnderlyingContractCode,
  resolveProfileSelectionFromInstrument,
} from '../../trading/positions/linked-products';
import type { TicketLeg } from '../ticket/ticket-draft';

/** The future behind each option of a ticket, by the option's code. */
export function useTicketUnderlyings(
  { legs }: { readonly legs: readonly Pick<TicketLeg, 'instrumentId'>[] },
  instruments: readonly Instrument[],
): ReadonlyMap<string, string> {
  const profiles = useProductProfiles();
  // One string makes the memo depend on the codes alone: a new `legs` array after a change of
  // price or quantity yields the same map. The codes are trimmed, and so are the map's keys.
  const ids = legs.map(({ instrumentId }) => instrumentId.trim()).join('\n');
  return useMemo(() => {
    const byId = indexInstruments(instruments);
    return new Map(
      ids.split('\n').flatMap((id): [string, string][] => {
        if (!isOptionInstrument(id, byId.get(id))) return [];
        const selection = resolveProfileSelectionFromInstrument(id, profiles);
        if (selection.status !== 'resolved') return [];
        const { profile, expiration } = selection;
        const underlying = resolveCtpUnderlyingContractCode(profile, expiration, instruments);
        return underlying ? [[id, underlying]] : [];
      }),
    );
  }, [ids, profiles, instruments]);
}
