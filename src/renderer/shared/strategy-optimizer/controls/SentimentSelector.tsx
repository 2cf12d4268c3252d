import type { Sentiment } from '@/strategy-core/definitions/categories';
import { cn } from '@/ui/cn';
import { SENTIMENT_OPTIONS } from './sentiment-options';

interface Props {
  selectedSentiment: Sentiment;
  onSentimentChange: (sentiment: Sentiment) => void;
  isCompact?: boolean;
}

/** What the user expects of the market. */
export const SentimentSelector = ({ selectedSentiment, onSentimentChange, isCompact = false }: Props) => (
  // biome-ignore lint/a11y/useSemanticElements: a fieldset has a frame and a legend of its own
  <div role="group" aria-label="市场观点" className={cn('flex max-w-full', !isCompact && 'w-96')}>
    {SENTIMENT_OPTIONS.map(({ sentiment, label, shortLabel, Icon, ink, fill }) => {
      const isSelected = sentiment === selectedSentiment;
      return (
        <button
          key={sentiment}
          type="button"
          aria-label={label}
          aria-pressed={isSelected}
          className={cn(
            'group flex flex-1 flex-col items-center gap-1 rounded-md text-xs whitespace-nowrap',
            isSelected ? 'font-semibold' : 'text-muted-foreground hover:text-foreground',
          )}
          onClick={() => onSentimentChange(sentiment)}
        >
          <span
            className={cn(
              'flex size-8 items-center justify-center rounded-full border transition-colors',
              isSelected ? 'border-transparent text-on-fill' : 'border-input group-hover:bg-accent',
            )}
            style={isSelected ? { background: fill } : { color: ink }}
          >
            <Icon aria-hidden="true" className="size-4" />
          </span>
          {isCompact ? shortLabel : label}
        </button>
      );
    })}
  </div>
);
