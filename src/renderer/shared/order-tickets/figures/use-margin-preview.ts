/*
 * Keeps a margin estimate for the orders at hand while asking the gateway as seldom as possible.
 * Orders and the latest quotes become inputs, the inputs become a key, and only a new key starts a
 * request after a quiet period. The answer is stored together with its key, and each render shows
 * it only if that key still holds, scaled to the present volumes. A new volume therefore takes
 * effect at once, without a request.
 */
import { useEffect, useMemo, useState } from 'react';
import { isOptionInstrument } from '@/ctp-trading/orders/volume-limit';
import type { OrderMarginPreview } from '@/ctp-trading/requests/margin-preview';
import { indexInstruments } from '@/shared-core/instruments/catalogue-index';
import { useCtpMarketDataBus, useCtpOrderRuntime, useCtpTradingState } from '../../trading/provider/hooks';
import type { MarketDataBatch } from '../../trading/quotes/market-data-bus';
import { useCtpMarketDataBatchValue } from '../../trading/quotes/quote-hooks';
import type { LegOrder } from '../ticket/ticket-orders';
import { scaleOrderMarginPreview } from './margin-preview';
import {
  buildOrderMarginPreviewInputsWithPriceRules,
  createOrderMarginPreviewQueryKey,
  validPositivePrice,
} from './margin-preview-inputs';

/** A price or a quantity is mostly typed in several strokes. */
const QUIET_MS = 500;

interface Estimate {
  readonly key: string;
  /**
   * Undefined when the request failed.
   */
  readonly preview: OrderMarginPreview | undefined;
}

/** Changes only when a price becomes known or is lost, not with every tick. */
const whichArePriced = (ticks: MarketDataBatch): string =>
  [...ticks.values()]
    .filter((tick) => validPositivePrice(tick.lastPrice) || validPositivePrice(tick.preSettlementPrice))
    .map(({ instrumentId }) => instrumentId)
    .join();

/** The margin that the orders would take, as the gateway estimates it; none for no orders. */
export function useMarginPreview(
  orders: readonly LegOrder[],
  underlyings: ReadonlyMap<string, string>,
  quietMs = QUIET_MS,
): { preview: OrderMarginPreview | undefined; loading: boolean } {
  const bus = useCtpMarketDataBus();
  const { previewMargin } = useCtpOrderRuntime();
  const instruments = useCtpTradingState((state) => state.instruments);
  const brokerTradingParams = useCtpTradingState((state) => state.brokerTradingParams);
  const watched = useMemo(
    () => [...orders.map(({ input }) => input.instrumentId), ...underlyings.values()],
    [orders, underlyings],
  );
  // The quotes below are read straight from the bus, which does not rerun the memo; this text does
  // so when a contract gains or loses its price.
  const priced = useCtpMarketDataBatchValue(watched, whichArePriced);

  // biome-ignore lint/correctness/useExhaustiveDependencies: `priced` tells that the quotes read here have changed
  const inputs = useMemo(() => {
    const byId = indexInstruments(instruments);
    const underlyingOf = ({ input }: LegOrder) => bus.getLatest(underlyings.get(input.instrumentId) ?? '');
    return buildOrderMarginPreviewInputsWithPriceRules(orders, {
      brokerTradingParams,
      isOptionOrder: ({ input: { instrumentId } }) =>
        isOptionInstrument(instrumentId, byId.get(instrumentId)),
      resolveOptionMarket: ({ input }) => bus.getLatest(input.instrumentId),
      resolveUnderlyingMarket: underlyingOf,
      resolveUnderlyingPrice: (order) => {
        const price = underlyingOf(order)?.lastPrice;
        return validPositivePrice(price) ? price : undefined;
      },
    });
  }, [orders, underlyings, instruments, brokerTradingParams, bus, priced]);
  // Without orders the empty key keeps the effect from asking and `loading` from turning true.
  const key = inputs.length > 0 ? createOrderMarginPreviewQueryKey(inputs) : '';

  const [estimate, setEstimate] = useState<Estimate>();
  // biome-ignore lint/correctness/useExhaustiveDependencies: another price or quantity only scales the answer
  useEffect(() => {
    if (key === '') return;
    let isWanted = true;
    const take = (preview?: OrderMarginPreview) => {
      if (isWanted) setEstimate({ key, preview });
    };
    // A failure is stored under its key too. That ends the loading state, and the request is not
    // repeated until the effect runs again.
    const timer = setTimeout(() => void previewMargin(inputs).then(take, () => take()), quietMs);
    // Runs on a new key and on unmounting. Clearing the timer stops a request not yet sent, while
    // the flag drops the answer to one already under way.
    return () => {
      isWanted = false;
      clearTimeout(timer);
    };
  }, [key, previewMargin, quietMs]);

  // Compared while rendering, so an outdated estimate disappears in the very render that brings
  // the new key, before the effect has run. If the earlier key returns before another answer has
  // arrived, its estimate is shown again.
  const isCurrent = estimate?.key === key;
  return {
    preview: isCurrent ? scaleOrderMarginPreview(estimate.preview, orders) : undefined,
    loading: key !== '' && !isCurrent,
  };
}
