/*
 * Draws the row of filters above the time value field: metric tabs, a search box and three
 * drop-downs. It holds no state of its own: values come in through filters, and a change goes out
 * through onChange with just the field that was touched. The owner merges that into its state and
 * passes the result back.
 */
import { SearchIcon } from 'lucide-react';
import { PillTabs } from '@/components/navigation/PillTabs';
import type { TimeValueMetric, TimeValueScope, TimeValueSide } from '@/http/time-value/time-value-api';
import { Input } from '@/ui/Input';
import { Select, SelectContent, SelectItem, SelectTrigger, SelectValue } from '@/ui/Select';
import { EXCHANGES, METRICS } from './model/texts';

/**
 * Metric, side and scope go into the workbench's query, so changing them may load data. Exchange
 * and search narrow the points that are already there.
 */
export interface Filters {
  readonly metric: TimeValueMetric;
  readonly side: TimeValueSide;
  readonly scope: TimeValueScope;
  readonly exchange: string;
  readonly search: string;
}

/**
 * "all" stands for no restriction, and an empty search matches every point.
 */
export const INITIAL_FILTERS: Filters = {
  metric: 'decay_24h_pct',
  side: 'all',
  scope: 'all',
  exchange: 'all',
  search: '',
};

type Choices = Readonly<Record<string, string>>;
/**
 * The keys of choices are the values that go into Filters, the texts are what the user sees. The
 * outer keys must be names of Filters fields, since the bar uses them both to read the value and
 * to report the change.
 */
const CHOICES: Readonly<Record<'exchange' | 'side' | 'scope', { label: string; choices: Choices }>> = {
  exchange: { label: '交易所', choices: { all: '全部交易所', ...EXCHANGES } },
  side: { label: '期权方向', choices: { all: '看涨 + 看跌', C: '仅看涨', P: '仅看跌' } },
  scope: { label: '合约范围', choices: { all: '全部合约', atm_otm: '平值 + 虚值' } },
};

interface Props {
  filters: Filters;
  /**
   * The workbench looks at which keys are present, not at their values, to decide what to reset
   * and track. Passing the whole Filters object here would make each keystroke look like a change
   * of metric.
   */
  onChange: (change: Partial<Filters>) => void;
}

/**
 * The three drop-downs share one loop, and the computed key sends, for example, { side: 'C' } when
 * calls are chosen.
 */
export const FilterBar = ({ filters, onChange }: Props) => (
  <div className="flex flex-wrap items-center gap-2">
    <PillTabs items={METRICS} activeKey={filters.metric} onChange={(metric) => onChange({ metric })} />
    <div className="relative">
      <SearchIcon
        aria-hidden="true"
        className="pointer-events-none absolute top-1/2 left-2 size-3.5 -translate-y-1/2 text-muted-foreground"
      />
      <Input
        size="xs"
        className="w-44 pl-7"
        placeholder="搜索品种 / 月份"
        aria-label="搜索品种或合约月份"
        value={filters.search}
        onChange={({ target }) => onChange({ search: target.value })}
      />
    </div>
    {(['exchange', 'side', 'scope'] as const).map((key) => (
      <Select key={key} value={filters[key]} onValueChange={(value) => onChange({ [key]: value })}>
        <SelectTrigger size="xs" aria-label={CHOICES[key].label}>
          <SelectValue />
        </SelectTrigger>
        <SelectContent>
          {Object.entries(CHOICES[key].choices).map(([value, label]) => (
            <SelectItem key={value} value={value}>
              {label}
            </SelectItem>
          ))}
        </SelectContent>
      </Select>
    ))}
  </div>
);
