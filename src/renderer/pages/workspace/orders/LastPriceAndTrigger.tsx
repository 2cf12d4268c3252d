import { indexInstruments } from '@/shared-core/instruments/catalogue-index';
import { TicketField } from '../../../shared/order-tickets/panel/TicketField';
import { readTopOfBook } from '../../../shared/order-tickets/prices/quoted-price';
import {
  describeTriggerDoubt,
  isTriggerReached,
  type StopOrderRequest,
} from '../../../shared/order-tickets/stop-orders/stop-order-request';
import { formatQuotedPrice } from '../../../shared/order-tickets/ticket/ticket-prices';
import { listedCombinationLegs } from '../../../shared/trading/instruments/combination-legs';
import { useCombinationDisplayQuote } from '../../../shared/trading/instruments/use-combination-display-quote';
import { useCtpTradingState } from '../../../shared/trading/provider/hooks';
import { LiveQuote } from '../../../shared/trading/quotes/LiveQuote';
import { useCtpMarketDataDemand } from '../../../shared/trading/quotes/quote-hooks';

interface Props {
  request: StopOrderRequest;
  triggerPrice: number;
}

/** The market has gone on since the trigger was chosen: says so when the order would go out at once. */
export function LastPriceAndTrigger({ request, triggerPrice }: Props) {
  const { id, instrumentId, productClass, tick, side, isPaused } = request;
  const instruments = useCtpTradingState((state) => state.instruments);
  const legs = listedCombinationLegs(instrumentId, indexInstruments(instruments));
  const watched = legs ? [instrumentId, legs.leg1InstrumentId, legs.leg2InstrumentId] : [instrumentId];
  useCtpMarketDataDemand(`conditional-order:${id}`, watched, true);
  const { last } = readTopOfBook(
    useCombinationDisplayQuote(instrumentId, legs, productClass, true),
    productClass,
  );
  const deed = isPaused ? '启动' : '提交';
  const doubt = useCtpTradingState((state) => describeTriggerDoubt(state, last, deed));
  const warning =
    doubt ?? (isTriggerReached({ side, triggerPrice }, last) && `最新价已到触发价，${deed}后会立即触发`);
  return (
    <>
      <TicketField label="最新价">
        <LiveQuote instrumentId={instrumentId} className="block px-2 text-right text-last tabular-nums">
          {formatQuotedPrice(last, tick, productClass)}
        </LiveQuote>
      </TicketField>
      {warning && (
        <p role="status" className="w-84 text-2xs text-warning">
          {warning}
        </p>
      )}
    </>
  );
}
