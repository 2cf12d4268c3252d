import { cn } from '@/ui/cn';
import { Tooltip, TooltipContent, TooltipTrigger } from '@/ui/Tooltip';

/** Stands where a value is missing. */
export function WarningTips({ className }: { className?: string }) {
  return (
    <Tooltip delayDuration={0}>
      <TooltipTrigger asChild>
        <span role="img" aria-label="暂无数据" className={cn('text-muted-foreground', className)}>
          <span className="hidden md:inline">--</span>
        </span>
      </TooltipTrigger>
      <TooltipContent side="bottom">暂无数据</TooltipContent>
    </Tooltip>
  );
}
