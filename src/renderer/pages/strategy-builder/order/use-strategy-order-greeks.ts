import { use, useEffect, useMemo, useState } from 'react';
import { normalizeContractCode } from '@/ctp-trading/vocabulary/parse';
import { DATA_SOURCES } from '@/http/live/live-contract';
import { isFiniteNumber } from '@/shared-core/format/numbers';
import type { ProductProfile } from '@/shared-core/products/product-profile';
import { isRecord } from '@/shared-core/records';
import { buildOptionChainGreeksFilter } from '@/shared-realtime/chain-filters';
import { RealtimeContext } from '@/shared-realtime/realtime-context';
import type { GreeksSnapshot, LegGreeks } from '../../../shared/order-tickets/figures/cash-greeks';
import type { StrategyOrder } from './create-order-draft';

type LiveGreeks = Pick<GreeksSnapshot, 'byInstrumentId' | 'forwardByUnderlyingId'>;

const NONE: LiveGreeks = { byInstrumentId: new Map(), forwardByUnderlyingId: new Map() };
const FIELDS = ['delta', 'gamma', 'vega', 'theta'] as const;

/** The live greeks of an open ticket's months, each month with the forward of its own underlying. */
export function useStrategyOrderGreeks(
  profile: ProductProfile,
  order: StrategyOrder | undefined,
  underlyingPrice: number | undefined,
): GreeksSnapshot {
  const realtime = use(RealtimeContext);
  const [live, setLive] = useState(NONE);
  const underlyingByMonth = useMemo(() => listUnderlyings(order), [order]);
  const idByCode = useMemo(
    () => new Map(order?.ticket.legs.map(({ instrumentId: id }) => [normalizeContractCode(id), id])),
    [order],
  );
  const [first] = underlyingByMonth.values();

  useEffect(() => {
    setLive(NONE);
    const stops = [...underlyingByMonth].map(([month, underlyingId]) =>
      realtime?.subscribe(
        DATA_SOURCES.OPTIONGREEKS,
        buildOptionChainGreeksFilter(profile, month),
        ({ optiongreeks }) => setLive((last) => mergeGreeks(last, optiongreeks, underlyingId, idByCode)),
      ),
    );
    return () => {
      for (const stop of stops) stop?.();
    };
  }, [realtime, profile, underlyingByMonth, idByCode]);

  return useMemo(() => {
    const isPriced = first !== undefined && isFiniteNumber(underlyingPrice) && underlyingPrice > 0;
    return { ...live, underlyingPriceByInstrumentId: new Map(isPriced ? [[first, underlyingPrice]] : []) };
  }, [live, first, underlyingPrice]);
}

function listUnderlyings(order: StrategyOrder | undefined): ReadonlyMap<string, string> {
  const legs = new Map(order?.ticket.legs.map((leg) => [leg.sourceLegId, leg]));
  return new Map(
    order?.optionLegs.map(({ id, expiration }) => [expiration, legs.get(id)?.underlyingInstrumentId ?? '']),
  );
}

function mergeGreeks(
  last: LiveGreeks,
  message: unknown,
  underlyingId: string,
  idByCode: ReadonlyMap<string, string>,
): LiveGreeks {
  const values = isRecord(message) ? Object.values(message).filter(isRecord) : [];
  const greeks = values.flatMap((value): [string, LegGreeks][] => {
    const code = typeof value.contract_code === 'string' ? normalizeContractCode(value.contract_code) : '';
    const id = idByCode.get(code);
    const known = FIELDS.filter((field) => isFiniteNumber(value[field]));
    return id ? [[id, Object.fromEntries(known.map((field) => [field, value[field]]))]] : [];
  });
  const forward = values.map(({ fwd }) => fwd).find(isFiniteNumber);
  if (greeks.length === 0 && forward === undefined) return last;
  return {
    byInstrumentId: new Map([...last.byInstrumentId, ...greeks]),
    forwardByUnderlyingId:
      forward === undefined
        ? last.forwardByUnderlyingId
        : new Map([...last.forwardByUnderlyingId, [underlyingId, forward]]),
  };
}
