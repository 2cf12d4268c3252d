import type { MarketTick } from '@/ctp-trading/records/market-tick';
import { useCtpMarketDataDemand, useCtpMarketDataValue } from '../../../shared/trading/quotes/quote-hooks';
import { isUsablePrice } from '../../../shared/trading/quotes/usable-price';

const SIDES = [
  { label: '买一', select: (tick: MarketTick | undefined) => tick?.bidPrice1 },
  { label: '卖一', select: (tick: MarketTick | undefined) => tick?.askPrice1 },
] as const;

/** The market may have gone on while a question about an order stood open. */
export function PresentMarket({
  instrumentId,
  formatPrice,
}: {
  instrumentId: string;
  formatPrice: (price: number) => string;
}) {
  useCtpMarketDataDemand('risk-question', [instrumentId], true);
  const bid = useCtpMarketDataValue(instrumentId, true, SIDES[0].select);
  const ask = useCtpMarketDataValue(instrumentId, true, SIDES[1].select);
  return [bid, ask].map((price, side) => (
    <div key={SIDES[side]?.label} className="min-w-0">
      <dt className="text-2xs text-muted-foreground">{SIDES[side]?.label}</dt>
      <dd className="truncate text-sm font-semibold tabular-nums">
        {isUsablePrice(price) ? formatPrice(price) : '--'}
      </dd>
    </div>
  ));
}
