/*
 * Draws the page that ranks options, with its toolbar, table and filter panel. Sector and exchange
 * come from the page's settings, the other filters from a store made for this page, and both are
 * merged into conditions for useRankingPage. What the query returns is deferred before the table
 * gets it, so for a moment the table can lag behind the query. The export and the empty state take
 * that lag into account.
 */
import { useCallback, useDeferredValue, useMemo, useState } from 'react';
import { useStore } from 'zustand';
import { EmptyDataState } from '@/components/query-state/EmptyDataState';
import { QueryStateBoundary } from '@/components/query-state/QueryStateBoundary';
import type { OptionRankingRow } from '@/http/flow/flow-contract';
import { parseOptionInstrumentString } from '@/shared-core/instruments/instruments';
import { usePanelBeside } from '../../shared/market-parts/filters/use-panel-beside';
import { useTimeSeriesDialog } from '../../shared/market-parts/option-day/use-time-series-dialog';
import { FlowRankingToolbar } from './FlowRankingToolbar';
import { FilterPanel } from './filters/FilterPanel';
import { createFilterStore } from './filters/filter-store';
import { buildRankingConditions } from './filters/ranking-conditions';
import { RankingAdvancedFilter } from './RankingAdvancedFilter';
import { RankingTable } from './RankingTable';
import { useFlowRankingSettings } from './settings';
import { useRankingColumns } from './use-ranking-columns';
import { useRankingPage } from './use-ranking-page';

/**
 * One array for all renders, so the toolbar's rows prop keeps its identity while there is nothing
 * to export.
 */
const NO_ROWS: readonly OptionRankingRow[] = [];

/** The options of all products by how they are traded. */
export default function FlowRankingTarvikPage() {
  const settings = useFlowRankingSettings();
  const { activeTab, selectedSector, selectedExchange, sorting } = settings;
  const { columnConfig, saveColumnConfig } = useRankingColumns();
  // The function itself is passed, not its result: React calls it for the first render, and the
  // store then lives as long as this page.
  const [filters] = useState(createFilterStore);
  const asked = useStore(filters, (state) => state.asked);
  const [isPanelOpen, setPanelOpen] = usePanelBeside();
  // The panel has many fields: the page answers before they are drawn.
  const hasPanel = useDeferredValue(true, false);
  const { open, dialog } = useTimeSeriesDialog();

  // The array is built anew only when the sector, the exchange or the asked filters change, not on
  // every render.
  const conditions = useMemo(
    () => buildRankingConditions({ sector: selectedSector, exchange: selectedExchange, ...asked }),
    [selectedSector, selectedExchange, asked],
  );
  const { query, list, page, setPage } = useRankingPage({ conditions, sortConfig: sorting }, activeTab);
  // The rows are drawn between two keystrokes, not before the next one.
  const result = useDeferredValue(query.data);

  const openOption = useCallback(
    (product: string, instrument: string) => {
      // Text that cannot be parsed opens nothing. The right is reduced to C or P whatever its
      // case: c becomes C, and all else becomes P.
      const option = parseOptionInstrumentString(instrument);
      if (!option) return;
      const { exp, right, strike } = option;
      open({ product, exp, right: right.toUpperCase() === 'C' ? 'C' : 'P', strike });
    },
    [open],
  );

  // Rows are exported only if they belong to the present query and the deferred result has caught
  // up; otherwise the file could hold another list than the one asked for. The advanced filter
  // mark is worked out from asked alone, so a chosen sector does not light it. The boundary gets
  // the deferred result only while the query has data, which keeps old rows from outliving it.
  return (
    <main className="flex h-full min-h-0 flex-col gap-2.5 p-3">
      <FlowRankingToolbar
        rowsToExport={(!query.isFormer && result === query.data && result?.data) || NO_ROWS}
        onRefresh={() => query.refetch({ cancelRefetch: false, throwOnError: true })}
        isAdvancedFilterVisible={isPanelOpen}
        hasAdvancedFilter={buildRankingConditions(asked).length > 0}
        onToggleAdvancedFilter={() => setPanelOpen(!isPanelOpen)}
        columns={columnConfig}
        onSaveColumnConfig={(columns) => void saveColumnConfig(columns)}
      />
      <div className="flex min-h-0 flex-1">
        <div className="min-w-0 flex-1">
          <QueryStateBoundary
            query={{ ...query, data: query.data && result }}
            failedTitle="期权排名加载失败"
            isEmpty={({ totalCount }) => totalCount === 0}
            emptyFallback={
              <EmptyDataState
                className="h-full"
                title={conditions.length > 0 ? '没有符合条件的期权' : undefined}
              />
            }
          >
            {(shown) => (
              <RankingTable
                result={shown}
                list={list}
                page={page}
                columnConfig={columnConfig}
                sorting={sorting}
                onSortingChange={settings.setSorting}
                onPageChange={setPage}
                onOpenOption={openOption}
              />
            )}
          </QueryStateBoundary>
        </div>
        <FilterPanel open={isPanelOpen}>
          {hasPanel && <RankingAdvancedFilter filters={filters} />}
        </FilterPanel>
      </div>
      {dialog}
    </main>
  );
}
