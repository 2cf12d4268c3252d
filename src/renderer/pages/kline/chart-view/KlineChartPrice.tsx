import { getTickPrecision } from '@/shared-core/format/prices';
import type { OrderSide } from '@/strategy-core/legs/leg-types';
import type { KlineSeries } from '../../../shared/candles/loader/kline-series';
import {
  readKlineChartPriceValue,
  type SnapshotSource,
  useKlineChartPriceValue,
} from '../../../shared/candles/values/kline-price';
import {
  ProductExpirationChange,
  ProductExpirationLatestPrice,
} from '../../../shared/candles/view/ProductExpirationPrice';
import { LiveQuote } from '../../../shared/trading/quotes/LiveQuote';
import { TradePriceButton, TradePriceValue } from './TradePriceButton';

interface Props {
  instrumentId: string;
  /** Gets the price that the button showed when it was pressed. */
  onTrade?: (side: OrderSide, price: number | undefined) => void;
  priceIndicatorId: string;
  priceTick: number;
  series: KlineSeries;
  source: SnapshotSource;
}

/** What the contract can be sold and bought at, and where it stands. */
export function KlineChartPrice(props: Props) {
  const { instrumentId, onTrade, priceIndicatorId, priceTick, series, source } = props;
  const last = useKlineChartPriceValue('last', series, source);
  const bid = useKlineChartPriceValue('bid', series, source);
  const ask = useKlineChartPriceValue('ask', series, source);
  const preClose = useKlineChartPriceValue('preClose', series, source);
  if (last === undefined && bid === undefined && ask === undefined) return null;

  const trade = (side: OrderSide) =>
    onTrade?.(side, readKlineChartPriceValue(side === 'buy' ? 'ask' : 'bid', series, source));
  const decimals = getTickPrecision(priceTick);
  return (
    <LiveQuote instrumentId={instrumentId} className="flex items-center gap-2">
      {onTrade && (
        <span className="flex gap-1">
          <TradePriceButton side="sell" instrumentId={instrumentId} onClick={() => trade('sell')}>
            <TradePriceValue price={bid} priceTick={priceTick} />
          </TradePriceButton>
          <TradePriceButton side="buy" instrumentId={instrumentId} onClick={() => trade('buy')}>
            <TradePriceValue price={ask} priceTick={priceTick} />
          </TradePriceButton>
        </span>
      )}
      <ProductExpirationLatestPrice price={last} priceIndicatorId={priceIndicatorId} decimals={decimals} />
      <ProductExpirationChange price={last} preClose={preClose} decimals={decimals} />
    </LiveQuote>
  );
}
