/*
 * Draws the form for the filters: a range of days, quick tags, one row for each configured field,
 * and buttons to save and clear. It keeps no state, so every edit goes up through a callback and
 * shows only once new filters come down. Edits and the end of an edit are reported apart, which
 * lets the owner wait while the user types and act at once on onSettled.
 */
import type { FlowFilterContent } from '@/http/flow/flow-contract';
import { Button } from '@/ui/Button';
import { DateRangeSlider } from './DateRangeSlider';
import { FilterField } from './FilterField';
import { type DteRange, EMPTY_RANGE_VALUE, hasActiveFilters } from './flow-filters';
import { FIELD_CONFIGS } from './option-fields';
import { QuickFilterTags } from './QuickFilterTags';
import type { QuickFilter } from './quick-filters';

export interface FilterEdits {
  onDteRangeChange: (range: DteRange) => void;
  /**
   * Changes one bound per call, so a whole range takes two calls.
   */
  onFilterValueChange: (field: string, bound: 'min' | 'max', text: string) => void;
  /** The user has finished a change: nothing more is waited for. */
  onSettled: () => void;
  onReset: () => void;
}

interface Props extends FilterEdits {
  filters: FlowFilterContent;
  saveLabel: string;
  onSave: () => void;
}

export function CurrentFilters({ filters, saveLabel, onSave, ...edits }: Props) {
  const { onDteRangeChange, onFilterValueChange, onSettled } = edits;
  // Without an active filter there is nothing to save or clear, and both buttons are off.
  const isActive = hasActiveFilters(filters);
  // A quick filter may carry a range of days, a field with its bounds, or both. A part that it
  // lacks leaves the present values alone.
  const applyQuickFilter = ({ dte, field, value }: QuickFilter) => {
    if (dte) onDteRangeChange(dte);
    if (field && value) {
      // Two calls in one event: the handler must build on the latest state, not on the last
      // render, or the second call would undo the first.
      onFilterValueChange(field, 'min', value.min);
      onFilterValueChange(field, 'max', value.max);
    }
    // Comes after the edits, so that they are part of what is settled.
    onSettled();
  };
  return (
    <div className="flex h-full flex-col gap-3">
      <DateRangeSlider value={filters.dteRange} onChange={onDteRangeChange} onRelease={onSettled} />
      <QuickFilterTags onApply={applyQuickFilter} />
      <div className="-mr-2 flex min-h-0 flex-1 flex-col gap-1.5 overflow-y-auto border-t pt-2.5 pr-2">
        {FIELD_CONFIGS.map((config) => (
          <FilterField
            key={config.field}
            config={config}
            value={filters.filterValues[config.field] ?? EMPTY_RANGE_VALUE}
            onChange={onFilterValueChange}
            onSettled={onSettled}
          />
        ))}
      </div>
      <div className="flex gap-2">
        <Button size="xs" className="flex-1" disabled={!isActive} onClick={onSave}>
          {saveLabel}
        </Button>
        <Button variant="outline" size="xs" disabled={!isActive} onClick={edits.onReset}>
          清除
        </Button>
      </div>
    </div>
  );
}
