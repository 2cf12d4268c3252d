import { use, useEffect, useMemo, useState } from 'react';
import { normalizeContractCode } from '@/ctp-trading/vocabulary/parse';
import { DATA_SOURCES } from '@/http/live/live-contract';
import { isFiniteNumber } from '@/shared-core/format/numbers';
import type { ProductProfile } from '@/shared-core/products/product-profile';
import { isRecord, toFigureOrNull } from '@/shared-core/records';
import { buildOptionChainGreeksFilter } from '@/shared-realtime/chain-filters';
import { RealtimeContext } from '@/shared-realtime/realtime-context';
import type { GreeksSnapshot } from '../../../shared/order-tickets/figures/cash-greeks';
import type { TicketLeg } from '../../../shared/order-tickets/ticket/ticket-draft';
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
  const optionsByMonth = useMemo(() => listOptions(order), [order]);
  const [first] = [...optionsByMonth.values()].flat();

  useEffect(() => {
    setLive(NONE);
    const stops = [...optionsByMonth].map(([month, options]) =>
      realtime?.subscribe(
        DATA_SOURCES.OPTIONGREEKS,
        buildOptionChainGreeksFilter(profile, month),
        ({ optiongreeks }) => setLive((last) => mergeGreeks(last, optiongreeks, options)),
      ),
    );
    return () => {
      for (const stop of stops) stop?.();
    };
  }, [realtime, profile, optionsByMonth]);

  return useMemo(() => {
    const isPriced = first && isFiniteNumber(underlyingPrice) && underlyingPrice > 0;
    const prices = isPriced ? [[getUnderlyingId(first), underlyingPrice] as const] : [];
    return { ...live, underlyingPriceByInstrumentId: new Map(prices) };
  }, [live, first, underlyingPrice]);
}

const getUnderlyingId = (option: TicketLeg | undefined) => option?.underlyingInstrumentId ?? '';

/** The ticket's options of each month. */
function listOptions(order: StrategyOrder | undefined): ReadonlyMap<string, readonly TicketLeg[]> {
  const months = new Map<string, TicketLeg[]>();
  for (const { id, expiration } of order?.optionLegs ?? []) {
    const legs = order?.ticket.legs.filter(({ sourceLegId }) => sourceLegId === id) ?? [];
    months.set(expiration, [...(months.get(expiration) ?? []), ...legs]);
  }
  return months;
}

/** A message may name only what has changed: the rest stays as it was. */
function mergeGreeks(last: LiveGreeks, message: unknown, options: readonly TicketLeg[]): LiveGreeks {
  const greeks = new Map(last.byInstrumentId);
  const forwards = new Map(last.forwardByUnderlyingId);
  for (const [key, value] of Object.entries(isRecord(message) ? message : {})) {
    if (!isRecord(value)) continue;
    const forward = toFigureOrNull(value.fwd);
    if (forward !== null) forwards.set(getUnderlyingId(options[0]), forward);
    const option = options.find((leg) => isNamed(leg, key, value.contract_code));
    if (!option) continue;
    const known = FIELDS.map((field) => [field, toFigureOrNull(value[field])]).filter(
      ([, figure]) => figure !== null,
    );
    const before = greeks.get(option.instrumentId) ?? option.theoreticalGreeks;
    greeks.set(option.instrumentId, { ...before, ...Object.fromEntries(known) });
  }
  return { byInstrumentId: greeks, forwardByUnderlyingId: forwards };
}

/** By its code, or in a message that leaves that out by side and strike: "C:3000". */
const isNamed = ({ instrumentId, optionType, strike }: TicketLeg, key: string, code: unknown): boolean =>
  typeof code === 'string'
    ? normalizeContractCode(code) === normalizeContractCode(instrumentId)
    : key === `${optionType}:${strike}`;
