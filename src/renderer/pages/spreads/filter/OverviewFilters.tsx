import type { ReactNode } from 'react';
import type { SpreadMeta } from '@/http/spreads/spreads-contract';
import {
  type Availability,
  availabilityDimmed,
  type PositionedRow,
} from '../../../shared/spread-matrix/rules/position-bands';
import type { SpreadPollResult } from '../../../shared/spread-matrix/use-spread-polling';
import { HeatLegend } from '../../../shared/spread-matrix/views/blocks';
import {
  FilterSearch,
  NativeSelect,
  Segmented,
  SummaryChip,
} from '../../../shared/spread-matrix/views/filter-parts';
import { SpreadFreshness } from '../freshness/SpreadFreshness';
import type { SortOrder } from './search-words';

/** What both overviews can be narrowed by. */
export interface OverviewChoice {
  search: string;
  /** Compares with the last five years alone. */
  recent: boolean;
  sort: SortOrder;
  availability: Availability;
}

export const EVERYTHING: OverviewChoice = { search: '', recent: false, sort: 'extreme', availability: 'all' };

const CHIPS: readonly { availability: Availability; label: string }[] = [
  { availability: 'all', label: '全部' },
  { availability: 'priced', label: '有价格' },
  { availability: 'position', label: '有历史位置' },
  { availability: 'extreme', label: '历史两端' },
];

interface SelectProps {
  label: string;
  value: string;
  onChange: (value: string) => void;
  options: readonly (string | { value: string; label: string })[];
}

/** A filter that lets everything through unless one thing is chosen. */
export const FilterSelect = ({ label, value, onChange, options }: SelectProps) => (
  <NativeSelect aria-label={label} value={value} onChange={(event) => onChange(event.target.value)}>
    <option value="all">全部{label}</option>
    {options.map((option) => {
      const own = typeof option === 'string' ? { value: option, label: option } : option;
      return (
        <option key={own.value} value={own.value}>
          {own.label}
        </option>
      );
    })}
  </NativeSelect>
);

interface Props {
  choice: OverviewChoice;
  onChange: (change: Partial<OverviewChoice>) => void;
  placeholder: string;
  rows: readonly (PositionedRow & { spread: number | null })[];
  poll: SpreadPollResult<{ meta: SpreadMeta }>;
  /** Before the choices: what else the overview is narrowed by. */
  selects: ReactNode;
  /** Behind the counts. */
  chips?: ReactNode;
}

export function OverviewFilters({ choice, onChange, placeholder, rows, poll, selects, chips }: Props) {
  const { search, recent, sort, availability } = choice;
  const countOf = (chip: Availability) => rows.filter((row) => !availabilityDimmed(chip, row, recent)).length;
  return (
    <div className="mb-3 grid gap-2">
      <div className="flex flex-wrap items-start justify-end gap-3">
        <div className="flex flex-1 basis-56 flex-wrap items-center gap-2">
          <FilterSearch
            value={search}
            onChange={(text) => onChange({ search: text })}
            placeholder={placeholder}
            label="搜索"
          />
          {selects}
          <Segmented
            aria-label="历史范围"
            value={recent ? 'recent' : 'all'}
            onChange={(window) => onChange({ recent: window === 'recent' })}
            options={[
              { value: 'all', label: '全历史' },
              { value: 'recent', label: '近五年' },
            ]}
          />
          <NativeSelect
            aria-label="排序"
            value={sort}
            onChange={(event) => onChange({ sort: event.target.value as SortOrder })}
          >
            <option value="extreme">历史两端优先</option>
            <option value="name">按名称</option>
          </NativeSelect>
        </div>
        <SpreadFreshness meta={poll.data?.meta} lastSuccessAt={poll.lastSuccessAt} error={poll.error} />
      </div>
      <div className="flex flex-wrap items-center gap-2">
        {CHIPS.map((chip) => (
          <SummaryChip
            key={chip.availability}
            label={chip.label}
            value={poll.data ? countOf(chip.availability) : '—'}
            pressed={availability === chip.availability}
            onClick={() => onChange({ availability: chip.availability })}
          />
        ))}
        {chips}
        <div className="ml-auto">
          <HeatLegend label="价差历史位置" />
        </div>
      </div>
    </div>
  );
}
