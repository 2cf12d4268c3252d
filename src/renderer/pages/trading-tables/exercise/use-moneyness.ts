import { useId } from 'react';
import { isOptionInstrumentInfo } from '@/ctp-trading/records/instrument-kind';
import { indexInstruments } from '@/shared-core/instruments/catalogue-index';
import { parseOptionInstrumentParts } from '@/shared-core/instruments/instrument-id';
import { useCtpTradingState } from '../../../shared/trading/provider/hooks';
import { useCtpMarketDataDemand, useCtpMarketDataValue } from '../../../shared/trading/quotes/quote-hooks';
import { isUsablePrice } from '../../../shared/trading/quotes/usable-price';

/** Whether exercising the option now is worth something or costs it; undefined at the money, and while nobody can tell. */
export function useMoneyness(instrumentId: string): 'in' | 'out' | undefined {
  const option = useCtpTradingState(({ instruments }) => indexInstruments(instruments).get(instrumentId));
  const { underlyingInstrumentId = '', strikePrice = 0 } = option ?? {};
  useCtpMarketDataDemand(`exercise:${useId()}`, [underlyingInstrumentId], underlyingInstrumentId !== '');
  const underlyingPrice = useCtpMarketDataValue(underlyingInstrumentId, true, (tick) => tick?.lastPrice);
  if (!isOptionInstrumentInfo(option) || !isUsablePrice(underlyingPrice) || strikePrice <= 0)
    return undefined;
  const isCall = parseOptionInstrumentParts(instrumentId)?.right === 'C';
  const value = isCall ? underlyingPrice - strikePrice : strikePrice - underlyingPrice;
  if (value === 0) return undefined;
  return value > 0 ? 'in' : 'out';
}
