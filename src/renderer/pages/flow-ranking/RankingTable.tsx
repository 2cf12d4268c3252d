import { memo, useEffect, useMemo, useRef } from 'react';
import { applyColumnConfig, type ColumnConfigEntry } from '@/components/column-config/column-list';
import { DataTable } from '@/components/data-table/DataTable';
import type { DataTableSorting } from '@/components/data-table/table-model';
import type { RankingPage } from '@/http/flow/flow-api';
import type { OptionRankingRow } from '@/http/flow/flow-contract';
import { useProductProfiles } from '../../shared/products/product-runtime';
import type { OpenOption } from './OptionContractCell';
import { createRankingColumns, RANKING_PINNED_KEYS } from './ranking-columns';

interface Props {
  result: RankingPage;
  /** Tells one ranking from another. */
  list: string;
  /** The one that was asked for; the rows of the last stay until it comes. */
  page: number;
  columnConfig: readonly ColumnConfigEntry[];
  sorting: DataTableSorting;
  onSortingChange: (sorting: DataTableSorting) => void;
  onPageChange: (page: number) => void;
  onOpenOption: OpenOption;
}

const PINNING = { left: RANKING_PINNED_KEYS };
// Rows come and go while the table is scrolled or the panel beside it slides: fifty are many to lay out.
const VIRTUALIZATION = { enabled: true, estimateRowHeight: 37, overscan: 6 };
const rowId = ({ contract_code, instrument }: OptionRankingRow) => contract_code || instrument;

/** One page of the ranking; the service has sorted it. */
export const RankingTable = memo(function RankingTable({ result, columnConfig, sorting, ...props }: Props) {
  const { onOpenOption } = props;
  const profiles = useProductProfiles();
  const columns = useMemo(() => {
    const byProduct = new Map(profiles.map((profile) => [profile.productUnd, profile]));
    const all = createRankingColumns(onOpenOption, (product) => byProduct.get(product));
    return applyColumnConfig(all, columnConfig, RANKING_PINNED_KEYS);
  }, [profiles, onOpenOption, columnConfig]);
  const frame = useRef<HTMLDivElement>(null);
  // biome-ignore lint/correctness/useExhaustiveDependencies: other rows are read from the top
  useEffect(() => {
    frame.current?.querySelector('[data-slot="data-table-scroll"]')?.scrollTo({ top: 0 });
  }, [props.list, props.page]);

  const { pageSize, totalCount } = result;
  return (
    <div ref={frame} className="size-full">
      <DataTable
        ariaLabel="期权排名"
        data={result.data}
        columns={columns}
        getRowId={rowId}
        enableSorting
        manualSorting
        sorting={sorting.filter(({ id }) => columns.some((column) => column.id === id))}
        onSortingChange={props.onSortingChange}
        initialPinning={PINNING}
        stickyHeader="container"
        virtualization={VIRTUALIZATION}
        pagination={{ currentPage: props.page, pageSize, totalCount, onPageChange: props.onPageChange }}
        className="rounded-lg border"
      />
    </div>
  );
});
