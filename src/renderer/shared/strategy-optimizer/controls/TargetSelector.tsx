import type { Sentiment } from '@/strategy-core/definitions/categories';
import type { Equity } from '@/strategy-core/instruments/equity';
import { cn } from '@/ui/cn';
import { PriceInput } from './PriceInput';
import { ProfitChanceBalancer } from './ProfitChanceBalancer';
import { SentimentSelector } from './SentimentSelector';

interface Props {
  /** The balance of return and chance. */
  tickValue: number;
  sentiment: Sentiment;
  targetPrice: number;
  underlying: Equity;
  onSentimentChange: (sentiment: Sentiment) => void;
  onTargetChange: (value: number) => void;
  onTickChange: (mix: number) => void;
  /** As wide as its container, which has little room. */
  isCompact?: boolean;
}

/** What the strategies are searched for. */
export const TargetSelector = ({ underlying, isCompact = false, ...props }: Props) => (
  <div className={cn('flex flex-col gap-3', !isCompact && 'mx-auto w-fit max-w-full')}>
    <div className={cn('flex gap-x-10 gap-y-3', isCompact ? 'flex-col' : 'flex-wrap items-center')}>
      <SentimentSelector
        selectedSentiment={props.sentiment}
        onSentimentChange={props.onSentimentChange}
        isCompact={isCompact}
      />
      <PriceInput
        sentiment={props.sentiment}
        targetPrice={props.targetPrice}
        currentPrice={underlying.quote.last}
        priceFormat={underlying.profile.priceFormat}
        onTargetChange={props.onTargetChange}
      />
    </div>
    <ProfitChanceBalancer tickValue={props.tickValue} onChange={props.onTickChange} />
  </div>
);
