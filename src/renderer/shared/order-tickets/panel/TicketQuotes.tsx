import { memo } from 'react';
import { indexInstruments } from '@/shared-core/instruments/catalogue-index';
import { listedCombinationLegs } from '../../trading/instruments/combination-legs';
import { useCombinationDisplayQuote } from '../../trading/instruments/use-combination-display-quote';
import { useCtpTradingState } from '../../trading/provider/hooks';
import { LiveQuote } from '../../trading/quotes/LiveQuote';
import { readTopOfBook } from '../prices/quoted-price';
import type { TicketLeg } from '../ticket/ticket-draft';
import { formatQuotedPrice } from '../ticket/ticket-prices';

type Props = Pick<TicketLeg, 'instrumentId' | 'priceStep' | 'productClass'>;

/** The best prices of one contract, drawn anew alone when they move. */
export const TicketQuotes = memo(function TicketQuotes({
  instrumentId,
  priceStep,
  productClass = '',
}: Props) {
  const id = instrumentId.trim();
  const instruments = useCtpTradingState((state) => state.instruments);
  const legs = listedCombinationLegs(id, indexInstruments(instruments));
  const { bid, ask } = readTopOfBook(
    useCombinationDisplayQuote(id, legs, productClass, id !== ''),
    productClass,
  );
  return (
    <LiveQuote
      instrumentId={id}
      className="grid w-24 shrink-0 grid-cols-[auto_1fr] gap-x-2 text-2xs leading-4 tabular-nums"
    >
      <span className="text-muted-foreground">卖一</span>
      <span className="text-right text-up">{formatQuotedPrice(ask, priceStep, productClass)}</span>
      <span className="text-muted-foreground">买一</span>
      <span className="text-right text-down">{formatQuotedPrice(bid, priceStep, productClass)}</span>
    </LiveQuote>
  );
});
