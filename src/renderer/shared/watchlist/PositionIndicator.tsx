import { CircleCheckIcon } from 'lucide-react';
import { formatNumber } from '@/shared-core/format/numbers';
import { Tooltip, TooltipContent, TooltipTrigger } from '@/ui/Tooltip';
import type { PositionSummary } from './model/watchlist-row';

/** Says that the user holds the product, and how much. */
export function PositionIndicator({ summary }: { summary: PositionSummary }) {
  const { longPosition, shortPosition } = summary;
  const text = [
    longPosition > 0 && `多头 ${formatNumber(longPosition, 0)} 手`,
    shortPosition > 0 && `空头 ${formatNumber(shortPosition, 0)} 手`,
  ]
    .filter(Boolean)
    .join(' · ');
  return (
    <Tooltip>
      <TooltipTrigger asChild>
        <span role="img" aria-label={`持仓量：${text}`} className="inline-flex shrink-0">
          <CircleCheckIcon aria-hidden="true" className="size-3 text-primary-ink" />
        </span>
      </TooltipTrigger>
      <TooltipContent side="top">{text}</TooltipContent>
    </Tooltip>
  );
}
