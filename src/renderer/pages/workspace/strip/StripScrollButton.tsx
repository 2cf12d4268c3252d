/*
 * Draws a chevron button on the left or right edge of its positioned parent, which decides when it
 * is there and what a click does.
 */
import { ChevronLeftIcon, ChevronRightIcon } from 'lucide-react';
import { cn } from '@/ui/cn';

/** Covers one edge of the cards while there are more behind it. */
export function StripScrollButton({ to, onClick }: { to: 'left' | 'right'; onClick: () => void }) {
  const Chevron = to === 'left' ? ChevronLeftIcon : ChevronRightIcon;
  // Positioned absolutely, it takes no width from the cards when it appears.
  return (
    <button
      type="button"
      aria-label={to === 'left' ? '向左滚动' : '向右滚动'}
      onClick={onClick}
      className={cn(
        'absolute inset-y-0 z-10 flex w-6 items-center justify-center bg-card text-muted-foreground hover:text-foreground',
        to === 'left' ? 'left-0 border-r' : 'right-0 border-l',
      )}
    >
      <Chevron className="size-4" />
    </button>
  );
}
