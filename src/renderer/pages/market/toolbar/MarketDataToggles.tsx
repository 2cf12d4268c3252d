import { useId } from 'react';
import { cn } from '@/ui/cn';
import { Switch } from '@/ui/Switch';
import { NightTradingFilter } from '../../../shared/market-parts/filters/NightTradingFilter';

interface Props {
  nightTradingOnly: boolean;
  onNightTradingChange: (only: boolean) => void;
  showOverseas: boolean;
  onShowOverseasChange: (show: boolean) => void;
  className?: string;
}

export function MarketDataToggles(props: Props) {
  const id = useId();
  return (
    <div className={cn('flex items-center gap-3', props.className)}>
      <NightTradingFilter
        checked={props.nightTradingOnly}
        onCheckedChange={props.onNightTradingChange}
        showTooltip
      />
      <span aria-hidden="true" className="h-4 w-px bg-border" />
      <span className="inline-flex items-center gap-1.5">
        <Switch id={id} checked={props.showOverseas} onCheckedChange={props.onShowOverseasChange} />
        <label
          htmlFor={id}
          className={cn(
            'cursor-pointer select-none',
            props.showOverseas ? 'text-primary-ink' : 'text-muted-foreground',
          )}
        >
          外盘
        </label>
      </span>
    </div>
  );
}
