import { isOnTick, resolvePriceTick } from '@/ctp-trading/orders/price-tick';
import type { TradingState } from '@/ctp-trading/state/trading-state';
import { indexInstruments } from '@/shared-core/instruments/catalogue-index';

/** The exchange would refuse it, perhaps after the order that it was to replace has gone. */
export function isBetweenSteps(
  price: number,
  instrumentId: string,
  { instruments }: Pick<TradingState, 'instruments'>,
): boolean {
  const instrument = indexInstruments(instruments).get(instrumentId);
  return instrument !== undefined && !isOnTick(price, resolvePriceTick(instrument));
}

export const BETWEEN_STEPS = '价格不是最小变动价位的整数倍';
