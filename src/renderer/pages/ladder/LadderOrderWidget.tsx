import { hasContractEnded, UNLISTED_CONTRACT } from '@/ctp-trading/orders/unlisted-contract';
import type { OrderSide } from '@/strategy-core/legs/leg-types';
import type { WidgetBodyProps } from '../../ground/desk/catalogue/widget-view';
import { useWidgetOrderInstrument } from '../../shared/order-tickets/order-keys/use-widget-order-instrument';
import { useDoubleClickGuard } from '../../shared/order-tickets/panel/use-double-click-guard';
import { openStopOrder } from '../../shared/order-tickets/stop-orders/open-stop-orders';
import { isAutoOffset } from '../../shared/order-tickets/ticket/order-options';
import { findAutoRefusal } from '../../shared/order-tickets/ticket/ticket-checks';
import { readCombinationDisplayQuote } from '../../shared/trading/instruments/combination-quote';
import { useCtpMarketDataBus, useCtpTradingState } from '../../shared/trading/provider/hooks';
import { useCtpMarketDataDemand } from '../../shared/trading/quotes/quote-hooks';
import { LadderMarketPanel } from './LadderMarketPanel';
import { LadderOrderTopBar } from './LadderOrderTopBar';
import { fitOffset, type LadderConfig, patchLadderConfig, readLadderConfig } from './ladder-config';
import type { LadderClick } from './ladder-view';
import { resolveQuickPrice, stepManualPrice } from './quick-price';
import { useEmptiedVolume, useManualPrice } from './typed-terms';
import { useLadderContract } from './use-ladder-contract';
import { useOrderEntry } from './use-order-entry';

/** Places orders of one contract with a single click on their price. */
export function LadderOrderWidget({
  widgetId,
  config: stored,
  onConfigChange,
  instrumentLink,
}: WidgetBodyProps) {
  const read = readLadderConfig(stored);
  const contract = useLadderContract(read.selectedInstrumentId);
  const { instrumentId, exchangeId, productClass, tick, legs } = contract;
  const offset = fitOffset(read.offset, exchangeId, productClass);
  const config = { ...read, offset };
  const patch = (change: Partial<LadderConfig>) => {
    const next = patchLadderConfig(stored, change);
    if (next) onConfigChange(next);
  };
  const [manualPrice, setManualPrice] = useManualPrice(widgetId, instrumentId);
  const [isVolumeEmptied, setVolumeEmptied] = useEmptiedVolume(widgetId);

  const watched = legs ? [instrumentId, legs.leg1InstrumentId, legs.leg2InstrumentId] : [instrumentId];
  useCtpMarketDataDemand(`ladder:${widgetId}`, watched, instrumentId !== '');
  useWidgetOrderInstrument(widgetId, instrumentId);
  const bus = useCtpMarketDataBus();
  const { prepare, submit, placing } = useOrderEntry(contract, config);
  // A saved desk may still show an option that has expired since.
  const hasEnded = useCtpTradingState((state) => hasContractEnded(instrumentId, state));
  const autoRefusal = findAutoRefusal({
    ...(isAutoOffset(offset) && { openCloseMode: offset }),
    timeInForce: config.timeInForce,
  });
  const missingTerm =
    offset === undefined ? '请选择开平' : isVolumeEmptied && instrumentId ? '请输入手数' : undefined;
  const refusal = hasEnded ? UNLISTED_CONTRACT : (missingTerm ?? autoRefusal);

  /** With the market of this very moment. */
  const askPrice = () => ({
    manualPrice,
    tick,
    productClass,
    market: readCombinationDisplayQuote(bus, instrumentId, legs, productClass),
  });
  const order = (side: OrderSide) => {
    const price = resolveQuickPrice(side, askPrice());
    if (price) submit({ side, ...price });
  };
  const clickLadder = ({ action, price, isSudden }: LadderClick) => {
    if (missingTerm || offset === undefined) return;
    if (action === 'LIMIT_BUY') return submit({ side: 'buy', price, mustConfirm: isSudden });
    if (action === 'LIMIT_SELL') return submit({ side: 'sell', price, mustConfirm: isSudden });
    if (hasEnded) return;
    const { volume, hedgeFlag, timeInForce } = config;
    openStopOrder({
      id: crypto.randomUUID(),
      instrumentId,
      exchangeId,
      productClass,
      tick,
      side: action,
      triggerPrice: price,
      volume,
      offset,
      hedgeFlag,
      timeInForce,
    });
  };
  const guardClick = useDoubleClickGuard();
  return (
    <div className="flex size-full flex-col bg-card" onClickCapture={guardClick}>
      <LadderOrderTopBar
        contract={contract}
        config={config}
        manualPrice={manualPrice}
        refusal={refusal}
        isVolumeEmptied={isVolumeEmptied}
        isPlacing={placing}
        onPick={(picked) => instrumentLink.submit({ kind: 'instrument', instrumentId: picked })}
        onPatch={patch}
        onVolumeChange={(volume) => {
          setVolumeEmptied(volume === undefined);
          if (volume !== undefined) patch({ volume: Math.max(1, Math.trunc(volume)) });
        }}
        onPriceChange={setManualPrice}
        onPriceStep={(direction) => {
          const price = stepManualPrice(direction, askPrice());
          if (price !== undefined) setManualPrice(price);
        }}
        onOrder={order}
      />
      <LadderMarketPanel contract={contract} onPress={prepare} onClickAction={clickLadder} />
    </div>
  );
}
