/*
 * Draws the star that sets or ends the following of a month, either as a button in a row or as a
 * small badge on the corner of a month. It keeps no state: the caller passes whether the month is
 * followed or loading, and `onToggle` hands each accepted click back. The label, the tip and the
 * look all derive from those props.
 */
import { StarIcon } from 'lucide-react';
import { type MouseEvent, memo } from 'react';
import { cn } from '@/ui/cn';
import { isSecondHalf } from '@/ui/double-click';
import { Spinner } from '@/ui/Spinner';
import { Tooltip, TooltipContent, TooltipTrigger } from '@/ui/Tooltip';

type WatchlistButtonProps = {
  /** The month as the star names it, or 主力. */
  expiration: string;
  isWatched: boolean;
  /**
   * Puts a spinner in the star's place and keeps it in sight without the pointer.
   */
  isLoading: boolean;
  onToggle: (event: MouseEvent<HTMLButtonElement>, expiration: string) => void;
  isMobile?: boolean;
  /** What shows a star that isn't set: the pointer over the month, or over the row. */
  hoverGroupName?: 'group' | 'month';
  /**
   * Needed where no element around the star has the `group` class: an unset star would otherwise
   * stay at opacity 0 on a desktop.
   */
  alwaysVisible?: boolean;
  /** The browser's own tip, for lists of hundreds of stars; the text field keeps the focus. */
  nativeTooltip?: boolean;
};

/** The star that follows a month of a product. */
export const WatchlistButton = memo(function WatchlistButton({
  expiration,
  isWatched,
  isLoading,
  onToggle,
  isMobile = false,
  hoverGroupName = 'group',
  alwaysVisible = false,
  nativeTooltip = false,
}: WatchlistButtonProps) {
  // Names what a click will do, not the present state: 关注 202512 while unset, 取消关注 202512 once
  // set.
  const label = `${isWatched ? '取消关注' : '关注'} ${expiration}`;
  const detail = isWatched ? '点击取消关注此月份合约' : '点击关注此月份合约';
  // The month form is placed absolutely, so the element around it must be positioned and carry
  // `group/month`.
  const onMonth = hoverGroupName === 'month';
  const star = (
    <button
      type="button"
      aria-label={label}
      aria-pressed={isWatched}
      title={nativeTooltip ? `${label}：${detail}` : undefined}
      className={cn(
        'flex shrink-0 items-center justify-center rounded-full transition-opacity hover:text-warning',
        onMonth ? 'absolute -top-1.5 -right-1.5 size-4 bg-popover' : 'size-6',
        isWatched ? 'text-warning' : 'text-muted-foreground',
        !isWatched &&
          !isLoading &&
          !alwaysVisible &&
          !isMobile &&
          (onMonth
            ? 'opacity-0 group-focus-within/month:opacity-100 group-hover/month:opacity-100'
            : 'opacity-0 group-focus-within:opacity-100 group-hover:opacity-100'),
      )}
      onPointerDown={nativeTooltip ? (event) => event.preventDefault() : undefined}
      onMouseDown={nativeTooltip ? (event) => event.preventDefault() : undefined}
      onKeyDown={(event) => event.stopPropagation()}
      onClick={(event) => {
        // The click ends here, so that a row around the star isn't chosen as well. What
        // `isSecondHalf` recognises is dropped before `onToggle`, or a double click would toggle
        // twice.
        event.stopPropagation();
        if (!isSecondHalf(event)) onToggle(event, expiration);
      }}
    >
      {isLoading ? (
        <Spinner className={onMonth ? 'size-2.5' : 'size-3.5'} />
      ) : (
        <StarIcon
          className={cn('text-inherit', onMonth ? 'size-2.5' : 'size-4', isWatched && 'fill-current')}
        />
      )}
    </button>
  );
  // The `title` attribute already carries the text, so no tooltip components are mounted for each
  // star.
  if (nativeTooltip) return star;
  return (
    <Tooltip>
      <TooltipTrigger asChild>{star}</TooltipTrigger>
      <TooltipContent side="top">
        <p>{label}</p>
        <p className="text-muted-foreground">{detail}</p>
      </TooltipContent>
    </Tooltip>
  );
});
