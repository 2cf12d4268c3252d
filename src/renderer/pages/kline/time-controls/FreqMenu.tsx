import { CheckIcon, StarIcon } from 'lucide-react';
import { useRef, useState } from 'react';
import {
  CHART_FREQ_LABELS,
  CHART_FREQS,
  CHART_WINDOW_FREQS,
  type ChartFreq,
  type ChartWindow,
} from '@/shared-core/calendar/chart-timeframes';
import { Button } from '@/ui/Button';
import { cn } from '@/ui/cn';
import { Popover, PopoverContent, PopoverTrigger } from '@/ui/Popover';
import { TriggerLabel } from './pickers';

interface Props {
  window: ChartWindow;
  freq: ChartFreq;
  favoriteFreqs: readonly ChartFreq[];
  onFreqChange: (freq: ChartFreq) => void;
  onFavoriteFreqToggle: (freq: ChartFreq) => void;
}

/** All frequencies, with a star for those that are to be at hand. */
export function FreqMenu({ window, freq, favoriteFreqs, onFreqChange, onFavoriteFreqToggle }: Props) {
  const [open, setOpen] = useState(false);
  const current = useRef<HTMLButtonElement>(null);
  return (
    <Popover open={open} onOpenChange={setOpen}>
      <PopoverTrigger asChild>
        <Button variant="ghost" size="mini" aria-label="选择图表采样频率">
          <TriggerLabel value={CHART_FREQ_LABELS[freq]} />
        </Button>
      </PopoverTrigger>
      <PopoverContent
        align="end"
        className="w-40 p-1"
        onOpenAutoFocus={(event) => {
          event.preventDefault();
          current.current?.focus();
        }}
      >
        {CHART_FREQS.map((item) => {
          const label = CHART_FREQ_LABELS[item];
          const isFavorite = favoriteFreqs.includes(item);
          return (
            <div key={item} className={cn('flex items-center rounded-sm', item === freq && 'bg-secondary')}>
              <Button
                ref={item === freq ? current : undefined}
                variant="ghost"
                size="xs"
                className="min-w-0 flex-1 justify-start px-2"
                disabled={!CHART_WINDOW_FREQS[window].includes(item)}
                onClick={() => {
                  onFreqChange(item);
                  setOpen(false);
                }}
              >
                <CheckIcon className={cn('size-3.5', item !== freq && 'invisible')} />
                {label}
              </Button>
              <Button
                variant="ghost"
                size="icon-xs"
                aria-label={`${isFavorite ? '取消收藏' : '收藏'}${label}`}
                aria-pressed={isFavorite}
                onClick={() => onFavoriteFreqToggle(item)}
              >
                <StarIcon className={cn('size-3.5', isFavorite && 'fill-current text-warning')} />
              </Button>
            </div>
          );
        })}
      </PopoverContent>
    </Popover>
  );
}
