import { CheckIcon, RotateCcwIcon, XIcon } from 'lucide-react';
import { useState } from 'react';
import { Button } from '@/ui/Button';
import { DialogClose, DialogDescription, DialogHeader, DialogTitle } from '@/ui/Dialog';
import { MetricRangeField } from './MetricRangeField';
import {
  MARKET_METRIC_FIELD_KEYS,
  MARKET_METRIC_QUICK_FILTERS,
  type MarketMetricFilters,
} from './metric-fields';
import {
  createDefaultMarketMetricFilters,
  getActiveMarketMetricFieldKeys,
  isMarketMetricQuickFilterApplied,
  toggleMarketMetricQuickFilter,
} from './metric-filters';
import { areMetricFiltersValid } from './range-rules';

interface Props {
  value: MarketMetricFilters;
  onApply: (filters: MarketMetricFilters) => void;
}

/** Works on a draft, which is gone with the dialog unless it is applied. */
export function MarketMetricFilterPanel({ value, onApply }: Props) {
  const [draft, setDraft] = useState(value);
  const count = getActiveMarketMetricFieldKeys(draft).length;
  return (
    <>
      <DialogHeader>
        <DialogTitle>数值筛选</DialogTitle>
        <DialogDescription>设置各指标的取值范围，留空表示不限制</DialogDescription>
        <DialogClose asChild>
          <Button variant="ghost" size="icon-xs" aria-label="关闭" className="absolute top-2.5 right-2.5">
            <XIcon className="text-muted-foreground" />
          </Button>
        </DialogClose>
      </DialogHeader>
      <section className="flex flex-wrap items-center gap-1.5">
        <h3 className="pr-1 text-muted-foreground">快速筛选</h3>
        {MARKET_METRIC_QUICK_FILTERS.map((quick) => {
          const applied = isMarketMetricQuickFilterApplied(draft, quick);
          return (
            <Button
              key={quick.label}
              variant={applied ? 'default' : 'outline'}
              size="xs"
              aria-pressed={applied}
              onClick={() => setDraft(toggleMarketMetricQuickFilter(draft, quick))}
            >
              {applied && <CheckIcon />}
              {quick.label}
            </Button>
          );
        })}
      </section>
      <div className="grid min-h-0 gap-x-4 gap-y-2.5 overflow-y-auto sm:grid-cols-2">
        {MARKET_METRIC_FIELD_KEYS.map((field) => (
          <MetricRangeField
            key={field}
            field={field}
            range={draft[field]}
            onChange={(range) => setDraft({ ...draft, [field]: range })}
          />
        ))}
      </div>
      <div className="flex items-center gap-2 border-t pt-3">
        <span className="mr-auto text-muted-foreground">
          {count > 0 ? `已设置 ${count} 项条件` : '尚未设置条件'}
        </span>
        <Button
          variant="ghost"
          size="sm"
          disabled={count === 0}
          onClick={() => setDraft(createDefaultMarketMetricFilters())}
        >
          <RotateCcwIcon />
          重置
        </Button>
        <Button size="sm" disabled={!areMetricFiltersValid(draft)} onClick={() => onApply(draft)}>
          应用
        </Button>
      </div>
    </>
  );
}
