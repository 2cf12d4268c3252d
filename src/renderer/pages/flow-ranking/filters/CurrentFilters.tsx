import { useEffect } from 'react';
import { useStore } from 'zustand';
import type { FlowFilterContent } from '@/http/flow/flow-contract';
import { Button } from '@/ui/Button';
import { useFlowRankingSettings } from '../settings';
import { DateRangeSlider } from './DateRangeSlider';
import { FilterField } from './FilterField';
import type { FilterStore } from './filter-store';
import { createDefaultFilters, EMPTY_RANGE_VALUE, hasActiveFilters } from './flow-filters';
import { FIELD_CONFIGS } from './option-fields';
import { QuickFilterTags } from './QuickFilterTags';
import type { QuickFilter } from './quick-filters';

const TYPING_PAUSE_MS = 300;

interface Props {
  filters: FilterStore;
  saveLabel: string;
  onSave: (filters: FlowFilterContent) => void;
}

/** The only part of the page that is drawn anew with every key. */
export function CurrentFilters({ filters, saveLabel, onSave }: Props) {
  const { shown, asked, setDteRange, setFilterValue, askNow, replace } = useStore(filters);
  const selectedSector = useFlowRankingSettings((settings) => settings.selectedSector);
  const setSelectedSector = useFlowRankingSettings((settings) => settings.setSelectedSector);
  useEffect(() => {
    if (shown === asked) return;
    const timer = setTimeout(askNow, TYPING_PAUSE_MS);
    return () => clearTimeout(timer);
  }, [shown, asked, askNow]);

  function applyQuickFilter({ dte, field, value }: QuickFilter): void {
    if (dte) setDteRange(dte);
    if (field && value) {
      setFilterValue(field, 'min', value.min);
      setFilterValue(field, 'max', value.max);
    }
    askNow();
  }
  function reset(): void {
    setSelectedSector('');
    replace(createDefaultFilters());
  }

  const content = { ...shown, selectedSector };
  const isActive = hasActiveFilters(content);
  return (
    <div className="flex h-full flex-col gap-3">
      <DateRangeSlider value={shown.dteRange} onChange={setDteRange} onRelease={askNow} />
      <QuickFilterTags onApply={applyQuickFilter} />
      <hr />
      <div className="-mr-2 flex min-h-0 flex-1 flex-col gap-1.5 overflow-y-auto pr-2">
        {FIELD_CONFIGS.map((config) => (
          <FilterField
            key={config.field}
            config={config}
            value={shown.filterValues[config.field] ?? EMPTY_RANGE_VALUE}
            onChange={setFilterValue}
            onSettled={askNow}
          />
        ))}
      </div>
      <div className="flex gap-2">
        <Button size="xs" className="flex-1" disabled={!isActive} onClick={() => onSave(content)}>
          {saveLabel}
        </Button>
        <Button variant="outline" size="xs" disabled={!isActive} onClick={reset}>
          清除
        </Button>
      </div>
    </div>
  );
}
