import { useMemo, useState } from 'react';
import { type Instrument, PRODUCT_CLASS } from '@/ctp-trading/records/catalog';
import type { MarketTick } from '@/ctp-trading/records/market-tick';
import { calculateChangePercentage } from '@/shared-core/format/numbers';
import { getTickPrecision } from '@/shared-core/format/prices';
import type { WidgetBodyProps } from '../../../ground/desk/catalogue/widget-view';
import { ChangePercentBadge } from '../../../ground/figures/ChangePercentBadge';
import { useWidgetOrderInstrument } from '../../../shared/order-tickets/order-keys/use-widget-order-instrument';
import { useCtpTradingState } from '../../../shared/trading/provider/hooks';
import { LiveQuote } from '../../../shared/trading/quotes/LiveQuote';
import { useCtpMarketDataDemand, useCtpMarketDataValue } from '../../../shared/trading/quotes/quote-hooks';
import { isUsablePrice } from '../../../shared/trading/quotes/usable-price';

const LISTED_PRODUCTS = 30;

const isFuture = ({ productClass, isTrading }: Instrument) =>
  productClass === PRODUCT_CLASS.future && isTrading;

/** The product that the tab follows, or the first month of each. */
function listContracts(instruments: readonly Instrument[], productUnd: unknown): readonly Instrument[] {
  const futures = instruments.filter(isFuture);
  const linked = futures.filter(({ productId }) => productId === productUnd);
  if (linked.length > 0) return linked;
  const products = new Map(futures.map((future) => [future.productId, future]));
  return [...products.values()].slice(0, LISTED_PRODUCTS);
}

export function TestQuotes({ widgetId, config }: WidgetBodyProps) {
  const instruments = useCtpTradingState((state) => state.instruments);
  const contracts = useMemo(() => listContracts(instruments, config.productUnd), [instruments, config]);
  const ids = useMemo(() => contracts.map(({ instrumentId }) => instrumentId), [contracts]);
  useCtpMarketDataDemand(`test-quotes:${widgetId}`, ids, true);
  const [picked, setPicked] = useState('');
  useWidgetOrderInstrument(widgetId, picked || (ids[0] ?? ''));
  return (
    <ul className="size-full overflow-auto text-xs tabular-nums">
      {contracts.map((contract) => (
        <li
          key={contract.instrumentId}
          onPointerDown={() => setPicked(contract.instrumentId)}
          className="flex h-6 items-center gap-2 border-b border-line px-2"
        >
          <span className="w-16 truncate">{contract.instrumentId}</span>
          <LiveQuote instrumentId={contract.instrumentId} className="flex flex-1 justify-end gap-3">
            <Price contract={contract} of="bidPrice1" />
            <Price contract={contract} of="askPrice1" />
            <Price contract={contract} of="lastPrice" />
            <Change instrumentId={contract.instrumentId} />
          </LiveQuote>
        </li>
      ))}
    </ul>
  );
}

interface PriceProps {
  contract: Instrument;
  of: 'bidPrice1' | 'askPrice1' | 'lastPrice';
}

function Price({ contract: { instrumentId, priceTick }, of }: PriceProps) {
  const price = useCtpMarketDataValue(instrumentId, true, (tick) => tick?.[of]);
  return (
    <span className="w-16 text-right">
      {isUsablePrice(price) ? price.toFixed(getTickPrecision(priceTick)) : '-'}
    </span>
  );
}

const changeOf = (tick: MarketTick | undefined) =>
  tick && isUsablePrice(tick.lastPrice) && isUsablePrice(tick.preSettlementPrice)
    ? calculateChangePercentage(tick.preSettlementPrice, tick.lastPrice)
    : Number.NaN;

function Change({ instrumentId }: { instrumentId: string }) {
  const change = useCtpMarketDataValue(instrumentId, true, changeOf);
  return (
    <span className="w-14 text-right">
      <ChangePercentBadge value={change} />
    </span>
  );
}
