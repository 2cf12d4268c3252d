import { type MouseEvent, useMemo } from 'react';
import type { DataTableExpanded } from '@/components/data-table/table-model';
import { arePositionsKnown } from '@/ctp-trading/orders/closable-lots';
import type { WidgetBodyProps } from '../../../ground/desk/catalogue/widget-view';
import { useWidgetTableConfig } from '../../../ground/desk/tabs/use-widget-table-config';
import { createWidgetMemory, useWidgetMemory } from '../../../ground/desk/tabs/widget-memory';
import { useAsk } from '../../../shared/order-tickets/questions/open-questions';
import { useCtpTradingState } from '../../../shared/trading/provider/hooks';
import { useCtpMarketDataDemand } from '../../../shared/trading/quotes/quote-hooks';
import { ExercisePanel } from '../exercise/ExercisePanel';
import { TableNotice } from '../shared/TableNotice';
import { TradingTable } from '../shared/TradingTable';
import { useRowPick } from '../shared/use-row-pick';
import { readFolding } from './folded-groups';
import { useFooterTotals } from './footer-live';
import type { BatchAction } from './model/batch-draft';
import { type CloseVolumeSpec, DEFAULT_CLOSE_VOLUME_SPEC } from './model/close-volume';
import {
  getPositionTableRowId,
  groupRowId,
  type PositionTableRow,
  positionsIn,
} from './model/position-groups';
import { getPositionRowId, type PositionRow } from './model/position-row';
import { PositionCommandsContext } from './PositionRowActions';
import { PositionsBatchActionBar } from './PositionsBatchActionBar';
import { PositionsBatchConfirmDialog } from './PositionsBatchConfirmDialog';
import {
  POSITION_DEFAULT_SORTING,
  POSITION_FIXED_LEFT_ID,
  POSITION_FIXED_VISIBLE_IDS,
  positionColumnHelpers,
  readPositionGrouping,
} from './position-column-config';
import { positionsColumns } from './position-columns';
import { createPositionsFooter } from './positions-footer';
import { useArrangedRows } from './use-arranged-rows';
import type { BatchRequest } from './use-position-batch';
import { usePositionRows } from './use-position-rows';
import { useRowSelection } from './use-row-selection';

/** How much the buttons close: the user goes by it for as long as he does by the selected rows. */
const closeVolumes = createWidgetMemory<CloseVolumeSpec>('close-volume', DEFAULT_CLOSE_VOLUME_SPEC);

const PINNING = { left: [POSITION_FIXED_LEFT_ID] };

const subRowsOf = (row: PositionTableRow) => (row.kind === 'group' ? row.subRows : undefined);

/** What the trader holds, valued at this moment, and the ways out of it. */
export function PositionsWidget(props: WidgetBodyProps) {
  const { widgetId } = props;
  const table = useWidgetTableConfig({
    widgetId,
    columnHelpers: positionColumnHelpers,
    fixedVisibleIds: POSITION_FIXED_VISIBLE_IDS,
    defaultSorting: POSITION_DEFAULT_SORTING,
  });
  const isGrouped = readPositionGrouping(table.config) === 'product';

  const { held } = usePositionRows();
  const ids = useMemo(() => held.map(({ instrumentId }) => instrumentId), [held]);
  useCtpMarketDataDemand(`positions:${widgetId}`, ids, true);
  const rows = useArrangedRows(held, isGrouped, table.sorting);
  const folding = readFolding(table.config, rows);
  const totals = useFooterTotals(held);
  const footerRow = useMemo(() => createPositionsFooter(held, totals), [held, totals]);

  const selection = useRowSelection(
    widgetId,
    useMemo(() => held.map(getPositionRowId), [held]),
    useCtpTradingState(arePositionsKnown),
  );
  const chosen = held.filter((row) => selection.selectedRowIds.has(getPositionRowId(row)));
  const [spec, setSpec] = useWidgetMemory(closeVolumes, widgetId);
  const ask = useAsk();
  const askForBatch = (request: BatchRequest) =>
    ask((close) => (
      <PositionsBatchConfirmDialog
        request={request}
        widgetId={widgetId}
        onClose={close}
        onDone={() => selection.drop(selection.selectedRowIds)}
      />
    ));
  const askForRow = (action: BatchAction, row: PositionRow) =>
    askForBatch({ action, rows: [row], origin: 'row', spec });

  const pick = useRowPick(props);
  const isOpen = (row: PositionTableRow) =>
    row.kind === 'position' || folding.openIds.includes(row.underlyingId);
  const clickRow = (row: PositionTableRow, event: MouseEvent) => {
    const isChoosing = event.shiftKey || event.ctrlKey || event.metaKey;
    if (row.kind === 'group') {
      if (!isChoosing) table.patchConfig(folding.toggle(row.underlyingId));
      return;
    }
    const shown = rows.filter(isOpen).flatMap(positionsIn).map(getPositionRowId);
    selection.click(getPositionRowId(row), shown, event);
    if (!isChoosing) pick(row.instrumentId);
  };
  const expand = (expanded: DataTableExpanded) =>
    table.patchConfig(folding.openOnly((id) => expanded === true || expanded[groupRowId(id)] === true));

  return (
    <PositionCommandsContext
      value={{
        spec,
        onSpecChange: setSpec,
        onClose: (row) => askForRow('close', row),
        onLock: (row) => askForRow('lock', row),
        onReverse: (row) => askForRow('reverse', row),
        onExercise: (row) => ask((close) => <ExercisePanel position={row} onClose={close} />),
      }}
    >
      <div className="flex size-full flex-col bg-card [container-type:size]">
        <TableNotice records="positions" />
        <TradingTable
          arrangement={table}
          ariaLabel="持仓"
          cellClassName="px-1"
          data={rows}
          columns={positionsColumns}
          getRowId={getPositionTableRowId}
          initialPinning={PINNING}
          manualSorting
          enableExpanding={isGrouped}
          getSubRows={subRowsOf}
          indentSubRows={false}
          expanded={Object.fromEntries(folding.openIds.map((id) => [groupRowId(id), true]))}
          onExpandedChange={expand}
          onRowClick={({ original }, event) => clickRow(original, event)}
          preventShiftTextSelection
          getRowClassName={({ id }) => (selection.selectedRowIds.has(id) ? 'bg-primary-soft' : undefined)}
          footerRow={footerRow}
          footerPlacement="container-bottom"
          emptyTitle="暂无持仓"
        />
        {chosen.length > 0 && (
          <PositionsBatchActionBar
            selectedCount={chosen.length}
            closeVolumeSpec={spec}
            onCloseVolumeSpecChange={setSpec}
            onAction={(action) => askForBatch({ action, rows: chosen, origin: 'batch', spec })}
            onCloseAll={() => askForBatch({ action: 'close', rows: held, origin: 'all' })}
            onClear={selection.clear}
          />
        )}
      </div>
    </PositionCommandsContext>
  );
}
