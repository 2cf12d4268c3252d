import type { ComponentProps } from 'react';
import { cn } from '@/ui/cn';
import type { QuoteState } from './market-data-bus';
import { useCtpQuoteStatus } from './quote-hooks';

const AGED: Readonly<Partial<Record<QuoteState['status'], string>>> = {
  stale: '行情长时间未更新',
  disconnected: '行情已断开',
};

interface LiveQuoteProps extends ComponentProps<'span'> {
  instrumentId: string;
  staleAfterMs?: number;
}

/** Goes around figures that come from an instrument's quote: they fade when the quote is no longer live. */
export function LiveQuote({ instrumentId, staleAfterMs, className, ...props }: LiveQuoteProps) {
  const reason = AGED[useCtpQuoteStatus(instrumentId, staleAfterMs)];
  return (
    <span
      title={reason}
      className={cn(reason && 'opacity-45 grayscale transition-opacity', className)}
      {...props}
    />
  );
}
