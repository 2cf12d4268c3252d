import { indexInstruments } from '@/shared-core/instruments/catalogue-index';
import { listedCombinationLegs } from '../../trading/instruments/combination-legs';
import { useCombinationDisplayQuote } from '../../trading/instruments/use-combination-display-quote';
import { useCtpTradingState } from '../../trading/provider/hooks';
import { LiveQuote } from '../../trading/quotes/LiveQuote';
import { useCtpMarketDataDemand } from '../../trading/quotes/quote-hooks';
import { TicketField } from '../panel/TicketField';
import { readTopOfBook } from '../prices/quoted-price';
import { formatQuotedPrice } from '../ticket/ticket-prices';
import { describeTriggerDoubt, isTriggerReached, type StopOrderRequest } from './stop-order-request';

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
