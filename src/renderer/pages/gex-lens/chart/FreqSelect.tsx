import { CheckIcon, ChevronsUpDownIcon, StarIcon } from 'lucide-react';
import { useState } from 'react';
import { CHART_FREQ_LABELS, CHART_FREQS, type ChartFreq } from '@/shared-core/calendar/chart-timeframes';
import { Button } from '@/ui/Button';
import { cn } from '@/ui/cn';
import { Drawer, DrawerContent, DrawerHeader, DrawerTitle, DrawerTrigger } from '@/ui/Drawer';
import { Popover, PopoverContent, PopoverTrigger } from '@/ui/Popover';
import { type Timeframe, timeframeLimitTitle } from '../bars/timeframes';
import { PeriodChipGroup } from './PeriodChipGroup';

const CHART_FREQ_SHORT_LABELS: Readonly<Record<ChartFreq, string>> = {
  '1m': '1分',
  '5m': '5分',
  '15m': '15分',
  '30m': '30分',
  '1h': '1时',
  '1D': '日',
};

export interface FreqSelectProps extends Timeframe {
  onChange: (freq: ChartFreq) => void;
  favorites: readonly ChartFreq[];
  onFavoriteToggle: (freq: ChartFreq) => void;
  compact: boolean;
}

interface RowProps {
  item: ChartFreq;
  isCurrent: boolean;
  /** Why the window can't show it. */
  limit: string | undefined;
  compact: boolean;
  isFavorite: boolean;
  onSelect: () => void;
  onFavoriteToggle: () => void;
}

function FreqOptionRow(props: RowProps) {
  const { item, isCurrent, limit, compact, isFavorite, onSelect, onFavoriteToggle } = props;
  const label = CHART_FREQ_LABELS[item];
  const starName = limit ? `当前窗口不可用，无法收藏${label}` : `${isFavorite ? '取消收藏' : '收藏'}${label}`;
  return (
    <li
      title={limit}
      className={cn('flex items-center rounded-sm', isCurrent ? 'bg-secondary' : !limit && 'hover:bg-accent')}
    >
      <button
        type="button"
        disabled={limit !== undefined}
        aria-current={isCurrent}
        data-current={isCurrent}
        onClick={onSelect}
        className="flex h-7 flex-1 items-center gap-2 px-2 text-left disabled:cursor-not-allowed disabled:opacity-50"
      >
        <CheckIcon className={cn('size-3.5', !isCurrent && 'invisible')} />
        {compact ? CHART_FREQ_SHORT_LABELS[item] : label}
      </button>
      {!compact && (
        <button
          type="button"
          aria-label={starName}
          aria-pressed={isFavorite}
          disabled={limit !== undefined}
          onClick={onFavoriteToggle}
          className="px-2 text-muted-foreground enabled:hover:text-foreground disabled:cursor-not-allowed disabled:opacity-50"
        >
          <StarIcon className={cn('size-3.5', isFavorite && 'fill-current text-warning')} />
        </button>
      )}
    </li>
  );
}

/** How much time a bar stands for: a list, and beside it the ones that are used most. */
export function FreqSelect(props: FreqSelectProps) {
  const { window, freq, onChange, favorites, onFavoriteToggle, compact } = props;
  const [open, setOpen] = useState(false);
  const limitOf = (item: ChartFreq) => timeframeLimitTitle(item, window);
  const trigger = (
    <Button variant="outline" size="xs" aria-label="选择图表采样频率" className="px-2">
      {(compact ? CHART_FREQ_SHORT_LABELS : CHART_FREQ_LABELS)[freq]}
      <ChevronsUpDownIcon className="size-3 text-muted-foreground" />
    </Button>
  );
  const list = (
    <ul className="grid gap-px">
      {CHART_FREQS.map((item) => (
        <FreqOptionRow
          key={item}
          item={item}
          isCurrent={item === freq}
          limit={limitOf(item)}
          compact={compact}
          isFavorite={favorites.includes(item)}
          onSelect={() => {
            if (item !== freq) onChange(item);
            setOpen(false);
          }}
          onFavoriteToggle={() => onFavoriteToggle(item)}
        />
      ))}
    </ul>
  );
  if (compact) {
    return (
      <Drawer open={open} onOpenChange={setOpen}>
        <DrawerTrigger asChild>{trigger}</DrawerTrigger>
        <DrawerContent className="max-h-[80%]!" aria-describedby={undefined}>
          <DrawerHeader>
            <DrawerTitle>选择周期</DrawerTitle>
          </DrawerHeader>
          <div className="overflow-y-auto px-4 pb-4">{list}</div>
        </DrawerContent>
      </Drawer>
    );
  }
  return (
    <>
      <Popover open={open} onOpenChange={setOpen}>
        <PopoverTrigger asChild>{trigger}</PopoverTrigger>
        <PopoverContent
          align="start"
          className="w-40 p-1"
          onOpenAutoFocus={(event) => {
            event.preventDefault();
            const content = event.currentTarget as HTMLElement;
            content.querySelector<HTMLElement>('[data-current=true]')?.focus();
          }}
        >
          {list}
        </PopoverContent>
      </Popover>
      {favorites.length > 0 && (
        <PeriodChipGroup
          value={freq}
          options={favorites}
          labels={CHART_FREQ_LABELS}
          onChange={onChange}
          ariaLabel="常用周期"
          limitOf={limitOf}
        />
      )}
    </>
  );
}
