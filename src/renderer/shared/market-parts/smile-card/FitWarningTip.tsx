import { TriangleAlertIcon } from 'lucide-react';
import { useTipPress } from '@/components/values/use-tip-press';
import { cn } from '@/ui/cn';
import { Tooltip, TooltipContent, TooltipTrigger } from '@/ui/Tooltip';

const REASONS = `隐波数据已停止更新，可能不准确。

可能的原因包括：
1. 市场未开盘或处于收盘阶段，做市商尚未开始或突然停止报价
2. 流动性较差的品种和月份，做市商未提供足够的期权报价
3. 到期日当天下午我们会冻结隐波更新，是为了防止隐波数据失真`;

/** Stands before a month whose volatilities do not follow the market. */
export function FitWarningTip({ className }: { className?: string }) {
  const { tip, trigger } = useTipPress('toggles');
  return (
    <Tooltip delayDuration={0} {...tip}>
      <TooltipTrigger asChild>
        <button
          type="button"
          aria-label="隐波数据已停止更新"
          className={cn('text-warning', className)}
          {...trigger}
          onClick={(event) => {
            event.stopPropagation();
            event.preventDefault();
            trigger.onClick(event);
          }}
        >
          <TriangleAlertIcon className="size-3.5" aria-hidden="true" />
        </button>
      </TooltipTrigger>
      <TooltipContent side="bottom" className="max-w-80 text-left text-pretty whitespace-pre-line">
        {REASONS}
      </TooltipContent>
    </Tooltip>
  );
}
