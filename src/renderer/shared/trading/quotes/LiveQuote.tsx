import type { ComponentProps } from 'react';
import { cn } from '@/ui/cn';
import type { QuoteState } from './market-data-bus';
import { useCtpQuoteStatus } from './quote-hooks';

/** Of every price, and every order button at a price, while no quotes come. */
export const DEAD_FEED_LOOK = 'opacity-45 grayscale';

/** A quiet or closed market is nothing unusual: there the figures stay easy to read, and gains differ from losses. */
const AGED: Readonly<Partial<Record<QuoteState['status'], { reason: string; look: string }>>> = {
  stale: { reason: '行情长时间未更新', look: 'opacity-65' },
  disconnected: { reason: '行情已断开', look: DEAD_FEED_LOOK },
};

interface LiveQuoteProps extends ComponentProps<'span'> {
  instrumentId: string;
  staleAfterMs?: number;
}

/** Goes around figures that come from an instrument's quote: they fade when the quote is no longer live. */
export function LiveQuote({ instrumentId, staleAfterMs, className, ...props }: LiveQuoteProps) {
  const aged = AGED[useCtpQuoteStatus(instrumentId, staleAfterMs)];
  return (
    <span
      title={aged?.reason}
      className={cn(aged && 'transition-opacity', aged?.look, className)}
      {...props}
    />
  );
}
