import { ChevronLeftIcon, ChevronRightIcon, RefreshCwIcon } from 'lucide-react';
import { memo, useLayoutEffect, useRef } from 'react';
import { useSidewaysRow } from '@/components/navigation/use-sideways-row';
import { Button } from '@/ui/Button';
import { cn } from '@/ui/cn';
import { Tooltip, TooltipContent, TooltipTrigger } from '@/ui/Tooltip';
import type { ExpirationSelectorOption } from './expiration-selector-options';

export function ExpirationMonthBadge({
  monthLabel,
  showFrontTag,
}: {
  monthLabel: string;
  showFrontTag: boolean;
}) {
  return (
    <span className="relative tabular-nums">
      {monthLabel}
      {showFrontTag && (
        <span className="absolute -top-2 -right-3 rounded-xs bg-primary-soft px-0.5 text-[0.5625rem] leading-3 text-primary-ink">
          主
        </span>
      )}
    </span>
  );
}

interface Props {
  value: string;
  options: readonly ExpirationSelectorOption[];
  onValueChange: (expiration: string) => void;
  onRefresh?: () => void;
  emptyText?: string;
}

/** The months of a product in a row, one of them chosen. */
export const ExpirationSelector = memo(function ExpirationSelector(props: Props) {
  const { value, options, onValueChange, onRefresh, emptyText = '数据准备中' } = props;
  if (options.length === 0) {
    return (
      <span className="inline-flex items-center gap-1 text-muted-foreground">
        {emptyText}{' '}
        {onRefresh && (
          <button
            type="button"
            title="刷新数据"
            aria-label="刷新数据"
            onClick={onRefresh}
            className="group p-1"
          >
            <RefreshCwIcon className="size-3.5 transition-transform duration-200 group-hover:rotate-180 motion-reduce:transition-none" />
          </button>
        )}
      </span>
    );
  }
  return <MonthRow value={value} options={options} onValueChange={onValueChange} />;
});

function MonthRow({ value, options, onValueChange }: Pick<Props, 'value' | 'options' | 'onValueChange'>) {
  const row = useRef<HTMLDivElement>(null);
  const { left, right, move } = useSidewaysRow(row);
  const isLong = left || right;
  // The chosen month is in view, wherever it stands, until the user scrolls it away.
  // biome-ignore lint/correctness/useExhaustiveDependencies: see above
  useLayoutEffect(() => {
    const months = row.current;
    const chosen = months?.querySelector<HTMLElement>('[aria-pressed=true]');
    if (!months || !chosen) return;
    const reveal = () => chosen.scrollIntoView({ block: 'nearest', inline: 'nearest' });
    reveal();
    let end = months.clientWidth;
    const observer = new ResizeObserver(() => {
      const wasInView = chosen.offsetLeft + chosen.offsetWidth <= months.scrollLeft + end;
      end = months.clientWidth;
      if (wasInView) reveal();
    });
    observer.observe(months);
    return () => observer.disconnect();
  }, [value, isLong]);
  return (
    <div className="relative min-w-0">
      <div
        ref={row}
        className={cn('flex gap-2 overflow-x-auto pt-2 [scrollbar-width:none]', isLong && 'scroll-px-8 px-8')}
      >
        {options.map((option) => (
          <MonthButton
            key={option.value}
            option={option}
            isChosen={option.value === value}
            onChoose={() => onValueChange(option.value)}
          />
        ))}
      </div>
      {left && <EndArrow side="left" onMove={() => move(-1)} />}
      {right && <EndArrow side="right" onMove={() => move(1)} />}
    </div>
  );
}

function MonthButton({
  option,
  isChosen,
  onChoose,
}: {
  option: ExpirationSelectorOption;
  isChosen: boolean;
  onChoose: () => void;
}) {
  const { remainingLabel, disabled, disabledReason } = option;
  const button = (
    <Button
      variant={isChosen ? 'default' : 'outline'}
      aria-pressed={isChosen}
      disabled={disabled}
      title={!disabled && remainingLabel ? `剩余时间: ${remainingLabel}` : undefined}
      onClick={onChoose}
      className="h-auto min-h-7 flex-col gap-0 px-4 py-1 disabled:opacity-45"
    >
      <ExpirationMonthBadge monthLabel={option.monthLabel} showFrontTag={option.isFrontMonth} />
      {remainingLabel && <span className="text-[0.5625rem] leading-3 opacity-80">{remainingLabel}</span>}
    </Button>
  );
  if (!disabledReason) return button;
  return (
    <Tooltip delayDuration={200}>
      <TooltipTrigger asChild>
        <span className="shrink-0 cursor-not-allowed">{button}</span>
      </TooltipTrigger>
      <TooltipContent side="top">{disabledReason}</TooltipContent>
    </Tooltip>
  );
}

function EndArrow({ side, onMove }: { side: 'left' | 'right'; onMove: () => void }) {
  const Arrow = side === 'left' ? ChevronLeftIcon : ChevronRightIcon;
  return (
    <div
      className={cn(
        'pointer-events-none absolute inset-y-0 flex w-12 items-center from-background to-transparent pt-2',
        side === 'left' ? 'left-0 bg-linear-to-r' : 'right-0 justify-end bg-linear-to-l',
      )}
    >
      <button
        type="button"
        aria-label={side === 'left' ? '向左滚动' : '向右滚动'}
        onClick={onMove}
        className="pointer-events-auto rounded-full border bg-popover p-0.5 shadow-raised hover:bg-accent"
      >
        <Arrow className="size-4" />
      </button>
    </div>
  );
}
