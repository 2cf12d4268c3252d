/*
 * Shows the filtered alerts in a virtualised table with the columns as the user has arranged them.
 * The unfiltered list serves beside it to tell which alerts are new and why the table may be
 * empty. Row ids and the tracking of new alerts share one key function, and the highlight depends
 * on that: `isNew` is asked with the row id.
 */
import { useMemo } from 'react';
import type { ColumnConfigEntry } from '@/components/column-config/column-list';
import { DataTable } from '@/components/data-table/DataTable';
import type { DataTableRecordRow } from '@/components/data-table/table-model';
import { useNewRows } from '@/components/data-table/use-new-rows';
import { EmptyDataState } from '@/components/query-state/EmptyDataState';
import type { ProductProfile } from '@/shared-core/products/product-profile';
import {
  makeOptionFlowItemKey,
  type OptionFlowItem,
  parseOptionFlowInstrument,
} from '../alerts/option-flow-item';
import type { OpenFlowOption } from './FlowContractCell';
import {
  applyOptionFlowColumnConfig,
  createOptionFlowColumns,
  OPTION_FLOW_PINNED_COLUMN_KEYS,
} from './flow-columns';
import { getOptionFlowSentimentLabel } from './labels';

/** How new alerts are told from the others. */
const NEWS = { keyOf: makeOptionFlowItemKey, durationMs: 3000 };
/**
 * These settings stay outside the component, so the table gets the same objects at each render.
 * The cell class `h-9` equals 36 pixels at a root font of 16: change it together with the
 * estimate.
 */
const OPTION_FLOW_VIRTUALIZATION = { enabled: true, estimateRowHeight: 36, overscan: 12 };
const PINNING = { left: OPTION_FLOW_PINNED_COLUMN_KEYS };
/**
 * A neutral alert gets no tint, even while it is new.
 */
const HIGHLIGHTS = { bullish: 'bg-up-soft', bearish: 'bg-down-soft', neutral: undefined };

/**
 * The tint needs both the side of the trade and the right of the option, so an instrument that
 * can't be parsed gets none.
 */
function highlightOf({ side, instrument }: OptionFlowItem): string | undefined {
  const option = parseOptionFlowInstrument(instrument);
  return option ? HIGHLIGHTS[getOptionFlowSentimentLabel(side, option.right).kind] : undefined;
}

interface Props {
  /** All alerts, and those of them that pass the filters. */
  sourceData: readonly OptionFlowItem[];
  displayData: readonly OptionFlowItem[];
  profiles: readonly ProductProfile[];
  columnConfig: readonly ColumnConfigEntry[];
  onOpen: OpenFlowOption;
}

/** The alerts, newest first; new ones light up in the colour of what they tell. */
export function OptionFlowTable({ sourceData, displayData, profiles, columnConfig, onOpen }: Props) {
  // Watches the unfiltered list on purpose: with the filtered one, old alerts that a looser filter
  // brings back would count as new.
  const isNew = useNewRows(sourceData, NEWS);
  // Both maps are keyed by symbol id for a direct lookup in each cell; if two profiles share an
  // id, the later one counts. The columns are built again only when the products, the handler or
  // the arrangement change.
  const columns = useMemo(() => {
    const names = new Map(profiles.map((profile) => [profile.symbolId, profile.productAlias]));
    const priceDecimals = new Map(
      profiles.map((profile) => [profile.symbolId, profile.optionPricePrecision]),
    );
    return applyOptionFlowColumnConfig(
      createOptionFlowColumns({ names, priceDecimals }, onOpen),
      columnConfig,
    );
  }, [profiles, onOpen, columnConfig]);
  return (
    <DataTable
      ariaLabel="期权异动"
      className="rounded-lg border"
      data={displayData}
      columns={columns}
      getRowId={makeOptionFlowItemKey}
      initialPinning={PINNING}
      stickyHeader="container"
      // As high as the estimate says: rows of another height are laid out a second time.
      cellClassName="h-9 py-0"
      virtualization={OPTION_FLOW_VIRTUALIZATION}
      emptyState={
        <EmptyDataState
          variant="inline"
          title={sourceData.length > 0 ? '没有符合筛选条件的异动' : undefined}
        />
      }
      getRowClassName={({ id, original }: DataTableRecordRow<OptionFlowItem>) =>
        isNew(id) ? highlightOf(original) : undefined
      }
    />
  );
}
