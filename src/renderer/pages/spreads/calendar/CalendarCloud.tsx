import { useDeferredValue } from 'react';
import type { CalendarSpreadRow } from '@/http/spreads/spreads-contract';
import { useSteadyHandler } from '@/ui/use-latest';
import { EmptyFilterPanel } from '../../../shared/spread-matrix/views/filter-parts';
import { SpreadIcon } from '../../../shared/spread-matrix/views/SpreadIcon';
import type { CalendarChoice } from './CalendarFilters';
import { useCalendarCloudFilters } from './calendar-groups';
import { ProductCard } from './ProductCard';

interface Props {
  rows: readonly CalendarSpreadRow[];
  choice: CalendarChoice;
  watchSet: ReadonlySet<string>;
  selected: CalendarSpreadRow | undefined;
  onSelect: (row: CalendarSpreadRow) => void;
  onMatrix: (row: CalendarSpreadRow) => void;
  onReset: () => void;
}

/** All products' spreads. They follow the filter in the time that typing leaves. */
export function CalendarCloud({ rows, choice, watchSet, selected, onReset, ...handlers }: Props) {
  const shownRows = useDeferredValue(rows, []);
  const filter = useDeferredValue(choice);
  const groups = useCalendarCloudFilters(shownRows, filter, watchSet);
  const onSelect = useSteadyHandler(handlers.onSelect);
  const onMatrix = useSteadyHandler(handlers.onMatrix);
  if (groups.length === 0 && shownRows.length > 0) {
    return (
      <EmptyFilterPanel
        icon={<SpreadIcon kind="cloud" />}
        title="没有符合条件的价差"
        description={
          choice.watchOnly && watchSet.size === 0
            ? '还没有关注任何价差：打开一个价差，在详情右上角点“关注”。'
            : '换一个品种、月份，或清除筛选后查看全部组合。'
        }
        onReset={onReset}
      />
    );
  }
  return (
    <div className="grid grid-cols-1 gap-4">
      {groups.map(({ name, count, products }) => (
        <section key={name} aria-label={name}>
          <h2 className="mb-1.5 flex items-baseline gap-2 text-base font-semibold">
            {name}
            <span className="text-2xs font-light text-muted-foreground">{count}组</span>
          </h2>
          {/* Laid out only near the view: all tiles at once would hold back the keys. What is so contained is cut at its edge, and a border may end on half a pixel. */}
          <div className="grid grid-flow-dense pr-px grid-cols-[repeat(auto-fill,minmax(20.5rem,1fr))] items-start gap-2 [contain-intrinsic-block-size:auto_20rem] [content-visibility:auto]">
            {products.map((list) => {
              const id = list[0]?.product_id;
              return (
                <ProductCard
                  key={id}
                  rows={list}
                  recent={filter.recent}
                  availability={filter.availability}
                  selectedId={selected?.product_id === id ? selected?.family_id : undefined}
                  onSelect={onSelect}
                  onMatrix={onMatrix}
                />
              );
            })}
          </div>
        </section>
      ))}
    </div>
  );
}
