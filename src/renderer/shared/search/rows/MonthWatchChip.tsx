import { StarIcon } from 'lucide-react';
import { type MouseEvent, memo } from 'react';
import { formatYYMM } from '@/shared-core/instruments/expiry';
import { cn } from '@/ui/cn';
import { isSecondHalf } from '@/ui/double-click';
import { Spinner } from '@/ui/Spinner';
import { Tooltip, TooltipContent, TooltipTrigger } from '@/ui/Tooltip';

export function WatchlistToggleTip({ expiration, isWatched }: { expiration: string; isWatched: boolean }) {
  return (
    <>
      <p>{`${isWatched ? '取消关注' : '关注'} ${expiration}`}</p>
      <p className="text-muted-foreground">{isWatched ? '点击取消关注此月份合约' : '点击关注此月份合约'}</p>
    </>
  );
}

type MonthWatchChipProps = {
  expiration: string;
  isFront: boolean;
  isWatched: boolean;
  isLoading: boolean;
  onToggle: (event: MouseEvent<HTMLButtonElement>) => void;
  isMobile?: boolean;
};

/** A month that is followed, or no longer, by pressing it. */
export const MonthWatchChip = memo(function MonthWatchChip({
  expiration,
  isFront,
  isWatched,
  isLoading,
  onToggle,
  isMobile = false,
}: MonthWatchChipProps) {
  const chip = (
    <button
      type="button"
      aria-pressed={isWatched}
      className={cn(
        'flex h-6 items-center gap-1 rounded-sm border px-2 text-2xs transition-colors',
        isWatched
          ? 'border-warning/50 bg-warning-soft text-warning'
          : 'border-border bg-accent hover:border-muted-foreground/50',
        isFront && 'border-l-2 border-l-primary-ink',
      )}
      onKeyDown={(event) => event.stopPropagation()}
      onClick={(event) => {
        // Keys add only; a click that a key has made has no count.
        if (!isSecondHalf(event) && (!isWatched || event.detail > 0)) onToggle(event);
      }}
    >
      {isLoading ? (
        <Spinner className="size-2.5" />
      ) : (
        isWatched && <StarIcon className="size-2.5 fill-current" />
      )}
      {formatYYMM(expiration)}
      {isFront && <span className="text-primary-ink">主</span>}
    </button>
  );
  if (isMobile) return chip;
  return (
    <Tooltip>
      <TooltipTrigger asChild>{chip}</TooltipTrigger>
      <TooltipContent side="top">
        <WatchlistToggleTip expiration={expiration} isWatched={isWatched} />
      </TooltipContent>
    </Tooltip>
  );
});
