import { useMemo } from 'react';
import type { CalendarSpreadRow, SpreadMeta } from '@/http/spreads/spreads-contract';
import { padMonth } from '../../../shared/spread-matrix/rules/spread-texts';
import type { SpreadPollResult } from '../../../shared/spread-matrix/use-spread-polling';
import { Segmented, SummaryChip } from '../../../shared/spread-matrix/views/filter-parts';
import { EVERYTHING, FilterSelect, type OverviewChoice, OverviewFilters } from '../filter/OverviewFilters';
import { ALL, bySector, type CalendarFilter } from './calendar-groups';
import type { Watchlist } from './use-watchlist';

export type CalendarChoice = OverviewChoice & CalendarFilter;

export const ALL_CALENDAR_SPREADS: Omit<CalendarChoice, 'watchOnly'> = {
  ...EVERYTHING,
  sector: ALL,
  exchange: ALL,
  month: ALL,
};

const MONTHS = Array.from({ length: 12 }, (_, i) => ({
  value: padMonth(i + 1),
  label: `${padMonth(i + 1)}月`,
}));

interface Props {
  choice: CalendarChoice;
  onChange: (change: Partial<CalendarChoice>) => void;
  /** The common spreads only. */
  core: boolean;
  onCore: (core: boolean) => void;
  watchlist: Watchlist;
  rows: readonly CalendarSpreadRow[];
  poll: SpreadPollResult<{ meta: SpreadMeta }>;
}

export function CalendarFilters({ choice, onChange, core, onCore, watchlist, rows, poll }: Props) {
  const { sectors, exchanges } = useMemo(
    () => ({
      sectors: [...new Set(rows.map(({ sector }) => sector))].sort(bySector),
      exchanges: [...new Set(rows.map(({ exchange }) => exchange))].sort(),
    }),
    [rows],
  );
  const { watch, watchOnly, setWatchOnly } = watchlist;
  return (
    <OverviewFilters
      choice={choice}
      onChange={onChange}
      placeholder="品种、代码、合约或月份"
      rows={rows}
      poll={poll}
      selects={
        <>
          <Segmented
            aria-label="组合范围"
            value={core ? 'core' : 'every'}
            onChange={(scope) => onCore(scope === 'core')}
            options={[
              { value: 'core', label: '常用组合' },
              { value: 'every', label: '全部组合' },
            ]}
          />
          <FilterSelect
            label="板块"
            value={choice.sector}
            onChange={(sector) => onChange({ sector })}
            options={sectors}
          />
          <FilterSelect
            label="交易所"
            value={choice.exchange}
            onChange={(exchange) => onChange({ exchange })}
            options={exchanges}
          />
          <FilterSelect
            label="月份"
            value={choice.month}
            onChange={(month) => onChange({ month })}
            options={MONTHS}
          />
        </>
      }
      chips={
        <SummaryChip
          label="只看关注"
          value={watch.length}
          pressed={watchOnly}
          onClick={() => setWatchOnly(!watchOnly)}
        />
      }
    />
  );
}
