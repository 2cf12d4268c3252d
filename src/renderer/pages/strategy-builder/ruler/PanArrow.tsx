import { ChevronLeftIcon, ChevronRightIcon } from 'lucide-react';
import { cn } from '@/ui/cn';

interface Props {
  side: 'left' | 'right';
  hidden: boolean;
  onPan: () => void;
}

/** Moves the ruler on; there only while there is more that way. */
export function PanArrow({ side, hidden, onPan }: Props) {
  if (hidden) return null;
  const isLeft = side === 'left';
  const Icon = isLeft ? ChevronLeftIcon : ChevronRightIcon;
  return (
    <button
      type="button"
      aria-label={isLeft ? '更低行权价' : '更高行权价'}
      onClick={onPan}
      className={cn(
        'absolute top-12 z-1 flex h-10 w-10 items-center from-muted from-40% to-transparent text-muted-foreground hover:text-foreground',
        isLeft ? 'left-0 justify-start bg-linear-to-r' : 'right-0 justify-end bg-linear-to-l',
      )}
    >
      <Icon className="size-4" />
    </button>
  );
}
