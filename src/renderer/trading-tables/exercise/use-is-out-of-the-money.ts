import { useId } from 'react';
import { isOptionInstrumentInfo } from '@/ctp-trading/records/instrument-kind';
import { indexInstruments } from '@/shared-core/instruments/catalogue-index';
import { parseOptionInstrumentParts } from '@/shared-core/instruments/instrument-id';
import { useCtpTradingState } from '../../trading/provider/hooks';
import { useCtpMarketDataDemand, useCtpMarketDataValue } from '../../trading/quotes/quote-hooks';
import { isUsablePrice } from '../../trading/quotes/usable-price';

/** Whether exercising the option now costs more than the market does; false while nobody can tell. */
export function useIsOutOfTheMoney(instrumentId: string): boolean {
  const option = useCtpTradingState(({ instruments }) => indexInstruments(instruments).get(instrumentId));
  const { underlyingInstrumentId = '', strikePrice = 0 } = option ?? {};
  useCtpMarketDataDemand(`exercise:${useId()}`, [underlyingInstrumentId], underlyingInstrumentId !== '');
  const underlyingPrice = useCtpMarketDataValue(underlyingInstrumentId, true, (tick) => tick?.lastPrice);
  if (!isOptionInstrumentInfo(option) || !isUsablePrice(underlyingPrice) || strikePrice <= 0) return false;
  const isCall = parseOptionInstrumentParts(instrumentId)?.right === 'C';
  return isCall ? underlyingPrice < strikePrice : underlyingPrice > strikePrice;
}
