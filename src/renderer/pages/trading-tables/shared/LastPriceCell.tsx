import { memo } from 'react';
import type { MarketTick } from '@/ctp-trading/records/market-tick';
import { parseInstrumentId } from '@/shared-core/instruments/instrument-id';
import { LiveQuote } from '../../../shared/trading/quotes/LiveQuote';
import { useCtpMarketDataValue } from '../../../shared/trading/quotes/quote-hooks';
import { isUsablePrice } from '../../../shared/trading/quotes/usable-price';
import { PriceCell } from './PriceCell';

/** Until a combination has traded, its last price comes as 0, which is none. */
function readLastPrice(tick: MarketTick | undefined): number | null {
  if (!tick) return null;
  const { instrumentId, lastPrice, volume } = tick;
  const isSpread = volume > 0 && parseInstrumentId(instrumentId).kind === 'combination';
  return isUsablePrice(lastPrice, isSpread) ? lastPrice : null;
}

/** The contract's last price as it moves. The widget around it asks for the quotes. */
export const LastPriceCell = memo(function LastPriceCell({ instrumentId }: { instrumentId: string }) {
  const price = useCtpMarketDataValue(instrumentId, true, readLastPrice);
  return (
    <LiveQuote instrumentId={instrumentId}>
      <PriceCell instrumentId={instrumentId} price={price} />
    </LiveQuote>
  );
});
