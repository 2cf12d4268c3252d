/*
 * Shows the live price of a row's instrument and its change in percent, with a position mark when
 * the row has a summary. While quotes are interrupted the whole line takes on the dead feed's
 * look.
 */
import { memo } from 'react';
import { getColorByNumberSign } from '@/shared-core/format/sign-colors';
import { cn } from '@/ui/cn';
import { DEAD_FEED_LOOK } from '../../../shared/trading/quotes/LiveQuote';
import { useAreQuotesInterrupted, useCtpInstrumentQuote } from '../../../shared/trading/quotes/quote-hooks';
import { formatListPrice } from '../../../shared/watchlist/model/list-price';
import type { WatchlistRow } from '../../../shared/watchlist/model/watchlist-row';
import { PositionIndicator } from '../../../shared/watchlist/PositionIndicator';

/** Price and change, each in a place of its own width: a card keeps its size while they move. */
export const WatchlistStripQuote = memo(function WatchlistStripQuote({ row }: { row: WatchlistRow }) {
  const { price, hasChangePercent, changePercent } = useCtpInstrumentQuote(row.instrumentId, row);
  const isDead = useAreQuotesInterrupted();
  // The sign is taken before rounding: 1.234 reads ▲+1.23%, and 0.001 reads ▲+0.00%. A fall such
  // as -0.5 reads ▼-0.50%, its minus coming from toFixed, and an exact zero has neither arrow nor
  // sign. Without a known change two dashes stand there in the inherited colour.
  const arrow = changePercent > 0 ? '▲' : changePercent < 0 ? '▼' : '';
  return (
    <span className={cn('flex items-center gap-1 tabular-nums', isDead && DEAD_FEED_LOOK)}>
      <span className="flex w-18 items-center gap-1 font-semibold">
        {formatListPrice(price, row.priceDecimals)}
        {row.positionSummary && <PositionIndicator summary={row.positionSummary} />}
      </span>
      <span
        className="w-15 text-right text-2xs"
        style={{ color: hasChangePercent ? getColorByNumberSign(changePercent) : undefined }}
      >
        {hasChangePercent ? `${arrow}${changePercent > 0 ? '+' : ''}${changePercent.toFixed(2)}%` : '--'}
      </span>
    </span>
  );
});
