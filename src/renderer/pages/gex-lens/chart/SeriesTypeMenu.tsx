import {
  ChartCandlestickIcon,
  ChartLineIcon,
  ChartNoAxesColumnIcon,
  ChevronsUpDownIcon,
  SplitIcon,
} from 'lucide-react';
import { useState } from 'react';
import type { ChartMode } from '@/shared-core/calendar/chart-timeframes';
import { Button } from '@/ui/Button';
import { cn } from '@/ui/cn';
import { Popover, PopoverContent, PopoverTrigger } from '@/ui/Popover';

const SERIES_TYPE_DEFS = [
  { key: 'baseline', title: '基准线', Icon: SplitIcon },
  { key: 'candlestick', title: 'K线', Icon: ChartCandlestickIcon },
  { key: 'line', title: '折线', Icon: ChartLineIcon },
  { key: 'bar', title: '美国线', Icon: ChartNoAxesColumnIcon },
] as const;

interface Props {
  value: ChartMode;
  onChange: (mode: ChartMode) => void;
}

/** How the prices are drawn. */
export function SeriesTypeMenu({ value, onChange }: Props) {
  const [open, setOpen] = useState(false);
  const { title, Icon } = SERIES_TYPE_DEFS.find(({ key }) => key === value) ?? SERIES_TYPE_DEFS[0];
  return (
    <Popover open={open} onOpenChange={setOpen}>
      <PopoverTrigger asChild>
        <Button
          variant="ghost"
          size="xs"
          title={title}
          aria-label={`图表类型：${title}`}
          className="gap-1 px-1.5"
        >
          <Icon />
          <ChevronsUpDownIcon className="size-3 text-muted-foreground" />
        </Button>
      </PopoverTrigger>
      <PopoverContent align="start" role="listbox" aria-label="图表类型" className="w-32 p-1">
        {SERIES_TYPE_DEFS.map(({ key, title: name, Icon: ItemIcon }) => (
          <button
            key={key}
            type="button"
            role="option"
            aria-selected={key === value}
            onClick={() => {
              if (key !== value) onChange(key);
              setOpen(false);
            }}
            className={cn(
              'flex h-7 w-full items-center gap-2 rounded-sm px-2',
              key === value ? 'bg-secondary' : 'hover:bg-accent',
            )}
          >
            <ItemIcon className="size-4 text-muted-foreground" />
            {name}
          </button>
        ))}
      </PopoverContent>
    </Popover>
  );
}
