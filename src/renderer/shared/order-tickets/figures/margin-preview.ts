/*
 * Fits an estimate already received to the ticket's present volumes and turns its total into text.
 * Legs are matched to orders by `legId`, recomputed from their margin per unit, and added up if
 * they count. Since the old totals are not multiplied, a scaled preview can be scaled again
 * without the volumes piling up. The text depends on the `available` and `partial` flags that the
 * scaling sets.
 */
import type { MarginPreviewLegResult, OrderMarginPreview } from '@/ctp-trading/requests/margin-preview';
import type { LegOrder } from '../ticket/ticket-orders';

/** The gateway's estimate for the volumes that the ticket has now. */
export function scaleOrderMarginPreview(
  preview: OrderMarginPreview | undefined,
  orders: readonly Pick<LegOrder, 'legId' | 'input'>[],
): OrderMarginPreview | undefined {
  if (!preview) return undefined;
  const volumes = new Map(orders.map(({ legId, input }) => [legId, input.volume]));
  const legs = preview.legs.map((leg) => {
    const volume = volumes.get(leg.legId);
    // A leg without an order, or without an estimate, stays in the list as it came but adds
    // nothing to the totals.
    return volume === undefined || !leg.available
      ? { leg, counts: false }
      : { leg: scale(leg, volume), counts: true };
  });
  const counted = legs.flatMap(({ leg, counts }) => (counts ? leg : []));
  // The exchange's total may cover fewer legs than the broker's; `exchangeMarginAvailable` is true
  // only if it covers every counted leg.
  const onExchange = counted.filter(
    (leg) => leg.exchangeMarginAvailable && Number.isFinite(leg.exchangeTotalMargin),
  );
  return {
    ...preview,
    legs: legs.map(({ leg }) => leg),
    totalMargin: sum(counted.map((leg) => leg.totalMargin)),
    exchangeMarginAvailable: onExchange.length > 0 && onExchange.length === counted.length,
    exchangeTotalMargin:
      onExchange.length > 0
        ? sum(onExchange.map((leg) => leg.exchangeTotalMargin))
        : preview.exchangeTotalMargin,
    available: legs.length > 0 && counted.length === legs.length,
    partial: counted.length > 0 && counted.length < legs.length,
  };
}

const sum = (values: readonly number[]) => values.reduce((total, value) => total + value, 0);

function scale(leg: MarginPreviewLegResult, volume: number): MarginPreviewLegResult {
  // Without a usable exchange margin per unit, the leg keeps the exchange total it came with.
  const hasExchangeUnit = leg.exchangeMarginAvailable && Number.isFinite(leg.exchangePerUnitMargin);
  return {
    ...leg,
    totalMargin: leg.perUnitMargin * volume,
    exchangeTotalMargin: hasExchangeUnit ? leg.exchangePerUnitMargin * volume : leg.exchangeTotalMargin,
  };
}

const TEN_THOUSAND = 10_000;

export function formatMarginAmount(amount: number): string {
  if (!Number.isFinite(amount)) return '--';
  // The absolute value lets negative amounts switch units too: 12000 becomes 1.20万, while 9000
  // stays 9000.00.
  return Math.abs(amount) >= TEN_THOUSAND ? `${(amount / TEN_THOUSAND).toFixed(2)}万` : amount.toFixed(2);
}

/** The margin that the whole ticket would take. */
export function marginPreviewText({
  loading,
  preview,
}: {
  loading: boolean;
  preview: OrderMarginPreview | undefined;
}): string {
  if (loading || !preview) return '--';
  const { available, partial, totalMargin } = preview;
  // A total of zero from a complete estimate is shown as unknown, whereas a partial one is still
  // printed with its mark.
  if ((available && totalMargin === 0) || !(available || partial)) return '--';
  return formatMarginAmount(totalMargin) + (partial ? '（部分）' : '');
}
