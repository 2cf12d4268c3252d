import { CheckIcon, FilterIcon, XIcon } from 'lucide-react';
import { useState } from 'react';
import { Button } from '@/ui/Button';
import { cn } from '@/ui/cn';
import { Popover, PopoverContent, PopoverTrigger } from '@/ui/Popover';
import { MetricRangeInputs } from './MetricRangeInputs';
import {
  EMPTY_MARKET_METRIC_RANGE,
  type MarketMetricField,
  type MarketMetricFilters,
  type MarketMetricRange,
  metricConfig,
} from './metric-fields';
import {
  formatMarketMetricRangeLabel,
  isMarketMetricRangeActive,
  isMarketMetricRangeEqual,
  toggleMarketMetricFieldPreset,
} from './metric-filters';
import { getRangeError } from './range-rules';

interface Props {
  field: MarketMetricField;
  value: MarketMetricFilters;
  onApply: (filters: MarketMetricFilters) => void;
}

/** Filters by one figure, straight from the toolbar. */
export function MarketMetricQuickFilter({ field, value, onApply }: Props) {
  const config = metricConfig(field);
  const range = value[field];
  const [open, setOpen] = useState(false);
  const [draft, setDraft] = useState(range);
  const active = isMarketMetricRangeActive(range);
  const error = getRangeError(draft, config);
  const commit = (next: MarketMetricRange) => {
    onApply({ ...value, [field]: { ...next } });
    setOpen(false);
  };
  const options = [{ label: '不限', range: EMPTY_MARKET_METRIC_RANGE }, ...(config.presets ?? [])];

  return (
    <Popover
      open={open}
      onOpenChange={(next) => {
        setDraft(range);
        setOpen(next);
      }}
    >
      <span
        className={cn(
          'inline-flex h-7 items-center rounded-md border border-input',
          active && 'border-primary-ink/40 bg-primary-soft text-primary-ink',
        )}
      >
        <PopoverTrigger className="flex h-full items-center gap-1.5 rounded-md px-2.5 hover:bg-foreground/6">
          <FilterIcon aria-hidden="true" className="size-3.5" />
          {active ? formatMarketMetricRangeLabel(range, config) : config.label}
        </PopoverTrigger>
        {active && (
          <button
            type="button"
            aria-label={`清除${config.label}筛选`}
            onClick={() => commit(EMPTY_MARKET_METRIC_RANGE)}
            className="flex h-full items-center rounded-md pr-2 pl-0.5 hover:text-foreground"
          >
            <XIcon className="size-3" />
          </button>
        )}
      </span>
      <PopoverContent align="end" className="flex w-60 flex-col gap-2.5">
        <fieldset aria-label={config.label} className="flex flex-col">
          {options.map((option) => {
            const chosen = isMarketMetricRangeEqual(draft, option.range);
            return (
              <button
                key={option.label}
                type="button"
                aria-pressed={chosen}
                onClick={() => commit(toggleMarketMetricFieldPreset(draft, option.range))}
                className="flex h-7 items-center justify-between rounded-md px-2 text-left hover:bg-accent"
              >
                {option.label === '不限' ? option.label : `${config.label} ${option.label}`}
                {chosen && <CheckIcon aria-hidden="true" className="size-3.5 text-primary-ink" />}
              </button>
            );
          })}
        </fieldset>
        <div>
          <MetricRangeInputs config={config} range={draft} error={error} onChange={setDraft} />
          {error && (
            <p role="alert" className="pt-1 text-destructive">
              {error}
            </p>
          )}
        </div>
        <div className="flex justify-end gap-2">
          <Button variant="ghost" size="xs" onClick={() => commit(EMPTY_MARKET_METRIC_RANGE)}>
            重置
          </Button>
          <Button size="xs" disabled={error !== null} onClick={() => commit(draft)}>
            应用
          </Button>
        </div>
      </PopoverContent>
    </Popover>
  );
}
