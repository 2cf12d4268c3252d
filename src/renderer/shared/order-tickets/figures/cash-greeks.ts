/*
 * Adds up the greeks of a ticket's legs as amounts of money. Each leg goes through two lookups,
 * one for its greeks and one for its forward, and both prefer the page's snapshot to what the leg
 * itself carries. A leg lacking either, or a positive multiplier, is skipped and clears
 * `complete`, so the sums may cover only part of the ticket. A ticket without legs gives zeros and
 * counts as complete.
 */
import type { GreekKey } from '@/strategy-core/display/greek-tables';
import { isUsablePrice } from '../../trading/quotes/usable-price';
import type { OrderTicketDraft, TicketLeg } from '../ticket/ticket-draft';

export type LegGreeks = Partial<Record<GreekKey, number | null | undefined>>;

/** What the pages around a ticket know of its contracts, each by its code. */
export interface GreeksSnapshot {
  readonly byInstrumentId: ReadonlyMap<string, LegGreeks>;
  readonly forwardByUnderlyingId: ReadonlyMap<string, number>;
  readonly underlyingPriceByInstrumentId: ReadonlyMap<string, number>;
}

export interface CashGreeks extends Record<GreekKey, number> {
  /** Every leg has contributed every greek. */
  readonly complete: boolean;
}

const UNDERLYING: LegGreeks = { delta: 1, gamma: 0, vega: 0, theta: 0 };

export function resolveLegGreeks(
  leg: TicketLeg,
  snapshot: GreeksSnapshot | undefined,
): LegGreeks | undefined {
  if (leg.kind === 'underlying') return UNDERLYING;
  // A snapshot entry wins as a whole: a greek that is null in it is not filled in from the leg.
  return snapshot?.byInstrumentId.get(leg.instrumentId.trim()) ?? leg.theoreticalGreeks;
}

/** The price that the leg's greeks are reckoned from. */
export function resolveForward(leg: TicketLeg, snapshot: GreeksSnapshot | undefined): number | undefined {
  // `||` lets an empty underlying code fall back to the leg's own code as well.
  const underlyingId = (leg.underlyingInstrumentId || leg.instrumentId).trim();
  return [
    snapshot?.forwardByUnderlyingId.get(underlyingId),
    snapshot?.underlyingPriceByInstrumentId.get(underlyingId),
    leg.forward,
    leg.kind === 'underlying' ? leg.price : undefined,
  ].find((price) => isUsablePrice(price));
}

/** What the whole ticket gains in yuan: for a move of 1 %, a point of volatility, a day. */
export function calculateOrderTicketCashGreeks(
  { legs, quantity }: Pick<OrderTicketDraft, 'legs' | 'quantity'>,
  snapshot: GreeksSnapshot | undefined,
): CashGreeks {
  const sum = { delta: 0, gamma: 0, vega: 0, theta: 0, complete: true };
  for (const leg of legs) {
    const greeks = resolveLegGreeks(leg, snapshot);
    const forward = resolveForward(leg, snapshot);
    const multiplier = leg.volumeMultiple ?? Number.NaN;
    // The negated test also catches the NaN of a missing multiplier, which `multiplier <= 0` would
    // let through.
    if (!greeks || forward === undefined || !(multiplier > 0)) {
      sum.complete = false;
      continue;
    }
    const amount = quantity * leg.ratioQuantity * (leg.side === 'sell' ? -1 : 1) * multiplier;
    const onePercent = 0.01 * forward;
    // At a forward of 4000 the unit of delta is 40 and that of gamma 1600; vega and theta are
    // taken as they are.
    const units = { delta: onePercent, gamma: onePercent ** 2, vega: 1, theta: 1 };
    for (const greek of ['delta', 'gamma', 'vega', 'theta'] as const) {
      const value = greeks[greek];
      // `?? 0` only satisfies the type checker, as null and undefined are not finite.
      if (Number.isFinite(value)) sum[greek] += (value ?? 0) * amount * units[greek];
      else sum.complete = false;
    }
  }
  return sum;
}
