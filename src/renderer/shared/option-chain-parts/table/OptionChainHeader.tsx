import { ArrowDownNarrowWideIcon, ArrowUpNarrowWideIcon } from 'lucide-react';
import type { CSSProperties, Ref } from 'react';
import type { OptionChainColumn } from '@/shared-core/quotes/option-chain-columns';
import { resolveCallAndPutColumns } from '../columns/option-chain-columns';
import {
  getOptionChainContentWidth,
  OPTION_CHAIN_COLUMN_GAP,
  OPTION_CHAIN_COLUMN_WIDTH,
  OPTION_CHAIN_STRIKE_WIDTH,
} from './geometry';
import type { TableScrollController } from './use-option-chain-table-scroll';

export type SortDirection = 'asc' | 'desc';

export const SORT_ICON_BY_DIRECTION = { asc: ArrowDownNarrowWideIcon, desc: ArrowUpNarrowWideIcon } as const;
const SORT_TITLES = { asc: '当前从低到高', desc: '当前从高到低' } as const;

const getOptionChainSideGridStyle = (columnCount: number): CSSProperties => ({
  gridTemplateColumns: `repeat(${columnCount}, ${OPTION_CHAIN_COLUMN_WIDTH}px)`,
  columnGap: OPTION_CHAIN_COLUMN_GAP,
  width: getOptionChainContentWidth(columnCount),
});

function ColumnHeader({ columns, ref }: { columns: readonly OptionChainColumn[]; ref: Ref<HTMLDivElement> }) {
  return (
    <div ref={ref} className="grid h-full items-center" style={getOptionChainSideGridStyle(columns.length)}>
      {columns.map(({ key, label }) => (
        <span key={key} className="truncate text-center">
          {label}
        </span>
      ))}
    </div>
  );
}

interface Props {
  callColumns: readonly OptionChainColumn[];
  onToggleSort: () => void;
  scrollController: TableScrollController;
  sortDirection: SortDirection;
}

/** Stays at the top of the scroller, above the rows. */
export function OptionChainHeader({ onToggleSort, scrollController, sortDirection, ...props }: Props) {
  const { callColumns, putColumns } = resolveCallAndPutColumns(props.callColumns);
  const { callViewportRef, callHeaderRef, putHeaderRef } = scrollController;
  const SortIcon = SORT_ICON_BY_DIRECTION[sortDirection];
  const columns = { gridTemplateColumns: `minmax(0, 1fr) ${OPTION_CHAIN_STRIKE_WIDTH}px minmax(0, 1fr)` };
  return (
    <div
      data-table-head
      className="sticky top-0 z-30 border-b bg-card text-2xs text-muted-foreground shadow-[0_-2px_0_var(--card)]"
    >
      <div className="grid h-7 items-center text-center text-xs font-medium" style={columns}>
        <span className="text-up">看涨期权</span>
        <span>行权价</span>
        <span className="text-down">看跌期权</span>
      </div>
      <div className="grid h-9" style={columns}>
        <div ref={callViewportRef} className="overflow-hidden">
          <ColumnHeader ref={callHeaderRef} columns={callColumns} />
        </div>
        <button
          type="button"
          title={SORT_TITLES[sortDirection]}
          onClick={onToggleSort}
          className="flex items-center justify-center gap-1 hover:text-foreground"
        >
          Strike
          <SortIcon className="size-3.5" />
        </button>
        <div className="overflow-hidden">
          <ColumnHeader ref={putHeaderRef} columns={putColumns} />
        </div>
      </div>
    </div>
  );
}
