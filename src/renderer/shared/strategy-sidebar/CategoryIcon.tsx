import { CalendarIcon, TrendingDownIcon, TrendingUpIcon } from 'lucide-react';
import { cn } from '@/ui/cn';
import { ThemedSvg } from './ThemedSvg';

interface Props {
  type: string;
  className?: string;
}

/** What a category expects of the market. Steady income has no picture. */
export function CategoryIcon({ type, className }: Props) {
  switch (type) {
    case 'bullish':
      return <TrendingUpIcon aria-hidden="true" className={cn('text-up', className)} />;
    case 'bearish':
      return <TrendingDownIcon aria-hidden="true" className={cn('text-down', className)} />;
    case 'calendar':
      return <CalendarIcon aria-hidden="true" className={cn('text-iv', className)} />;
    case 'neutral':
    case 'directional':
      return (
        <ThemedSvg
          address={`shared-static/strategy/category/${type}.svg`}
          className={cn('inline-flex [&>svg]:size-full', className)}
        />
      );
    default:
      return null;
  }
}
