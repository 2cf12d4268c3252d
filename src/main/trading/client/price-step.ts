import { isPriceAlignedToTick, resolvePriceTick } from '@/ctp-trading/orders/price-tick';
import { isLimitPrice } from '@/ctp-trading/orders/validate-place-order';
import type { TradingState } from '@/ctp-trading/state/trading-state';
import { indexInstruments } from '@/shared-core/instruments/catalogue-index';

type Catalogue = Pick<TradingState, 'instruments'>;

/** The exchange would refuse it, perhaps after the order that it was to replace has gone. */
export function isBetweenSteps(price: number, instrumentId: string, { instruments }: Catalogue): boolean {
  const instrument = indexInstruments(instruments).get(instrumentId);
  return instrument !== undefined && !isPriceAlignedToTick(price, resolvePriceTick(instrument));
}

export const BETWEEN_STEPS = '价格不是最小变动价位的整数倍';

export const isPriceOf = (price: number, instrumentId: string, { instruments }: Catalogue): boolean =>
  isLimitPrice(price, indexInstruments(instruments).get(instrumentId));
