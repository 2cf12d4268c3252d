import { indexInstruments } from '@/shared-core/instruments/catalogue-index';
import { readTopOfBook } from '../../../shared/order-tickets/prices/quoted-price';
import { useCtpTradingState } from '../../../shared/trading/provider/hooks';
import { useCtpMarketDataDemand, useCtpMarketDataValue } from '../../../shared/trading/quotes/quote-hooks';

const LABELS = ['买一', '卖一'];

/** The market may have gone on while a question about an order stood open. */
export function PresentMarket({
  instrumentId,
  formatPrice,
}: {
  instrumentId: string;
  formatPrice: (price: number) => string;
}) {
  useCtpMarketDataDemand('risk-question', [instrumentId], true);
  const productClass = useCtpTradingState(
    ({ instruments }) => indexInstruments(instruments).get(instrumentId)?.productClass,
  );
  const bid = useCtpMarketDataValue(instrumentId, true, (tick) => readTopOfBook(tick, productClass).bid);
  const ask = useCtpMarketDataValue(instrumentId, true, (tick) => readTopOfBook(tick, productClass).ask);
  return [bid, ask].map((price, side) => (
    <div key={LABELS[side]} className="min-w-0">
      <dt className="text-2xs text-muted-foreground">{LABELS[side]}</dt>
      <dd className="truncate text-sm font-semibold tabular-nums">
        {price === undefined ? '--' : formatPrice(price)}
      </dd>
    </div>
  ));
}
