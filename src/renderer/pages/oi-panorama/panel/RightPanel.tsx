/*
 * Shows the products or sectors of the current view as a sortable, virtualized table under tabs
 * and sector chips. Tab, sector filter and sorting are local state, while the selection comes from
 * the parent and goes back through onSelect. Rows pass through the panel-row converters into
 * sortPanelRows, and the result feeds both the table and the scroll hook, so both count rows in
 * the same order.
 */
import { memo, type ReactNode, useMemo, useRef, useState } from 'react';
import { DataTable } from '@/components/data-table/DataTable';
import type { DataTableRecordRow, DataTableSorting } from '@/components/data-table/table-model';
import { PillTabs } from '@/components/navigation/PillTabs';
import { trackGexOiActivated } from '../../../ground/session/page-events';
import { isOiSymbolPresent, type OiSectorRow, type OiSymbolRow } from '../data/frame-rows';
import { type OiSelection, selectionId } from '../data/panorama-store';
import { Chip } from './Chip';
import { COLUMNS, SECTOR_COLUMNS } from './columns';
import {
  type OiPanelRow,
  type PanelTab,
  selectionOf,
  toSectorPanelRows,
  toSymbolPanelRows,
} from './panel-rows';
import { sortPanelRows } from './sort-rows';
import { ROW_HEIGHT, useScrollToSelection } from './use-scroll-to-selection';

interface Props {
  rows: readonly OiSymbolRow[];
  sectorRows: readonly OiSectorRow[];
  selected: OiSelection | null;
  onSelect: (entity: OiSelection) => void;
  symbolFilter: ReactNode;
}

/** Each tab begins with its own order. */
const FIRST_SORTING: Record<PanelTab, DataTableSorting> = {
  all: [],
  rank: [{ id: 'notional', desc: true }],
  sector: [],
};
/**
 * The estimate is the height that the scroll hook multiplies by the row index, so both must keep
 * using the same constant.
 */
const VIRTUALIZATION = { enabled: true, estimateRowHeight: ROW_HEIGHT, overscan: 4 };
const UNIT_NOTE = '金额单位：亿元，非资金流向。';
const NOTES = {
  symbol: `持仓变化为所选时点相对昨日持仓的增减比例；金额为持仓名义额。 ${UNIT_NOTE}`,
  sector: `板块变化按昨日名义基准加权；昨仓名义额按昨日持仓与结算基准计。 ${UNIT_NOTE}`,
};

export const RightPanel = memo(function RightPanel(props: Props) {
  const { rows, sectorRows, selected, onSelect, symbolFilter } = props;
  const [tab, setTab] = useState<PanelTab>('all');
  // Survives a visit to the sector tab, so coming back finds the same filter. Null means all
  // sectors.
  const [sector, setSector] = useState<string | null>(null);
  const table = useRef<HTMLDivElement>(null);
  // The tabs 'all' and 'rank' share the symbol kind: they show the same rows and differ in the
  // sorting they begin with.
  const kind = tab === 'sector' ? 'sector' : 'symbol';
  const [sorting, setSorting] = useState(FIRST_SORTING.all);
  const panelRows = useMemo(
    () =>
      sortPanelRows(
        kind === 'sector' ? toSectorPanelRows(sectorRows) : toSymbolPanelRows(rows, sector),
        sorting,
      ),
    [kind, rows, sectorRows, sector, sorting],
  );
  // A selection of the other kind counts as none: with a product selected, the sector tab gets
  // null here, so it neither highlights nor scrolls to a row.
  const selectedId = selected?.kind === kind ? selectionId(selected) : null;
  useScrollToSelection(table, selectedId, panelRows);

  const filterBy = (name: string | null) => () => {
    setSector(name);
    trackGexOiActivated('sector_filter');
  };
  // The count leaves the sector chip out of account and takes present products alone, so it equals
  // the table's length when no sector is chosen.
  const tabs: { key: PanelTab; label: string }[] = [
    { key: 'all', label: `全品种 (${rows.filter(isOiSymbolPresent).length})` },
    { key: 'rank', label: '榜单' },
    { key: 'sector', label: '板块' },
  ];
  // Rows that do not stand on the chart are faded, and the click handler below ignores them as
  // well.
  const lookOf = ({ original: row }: DataTableRecordRow<OiPanelRow>) =>
    `${row.chartable ? '' : 'opacity-40'} ${row.id === selectedId ? 'bg-primary-soft' : ''}`;
  return (
    <section aria-label="品种与板块" className="flex h-full flex-col bg-card">
      <div className="flex shrink-0 items-center justify-between gap-2 px-2.5 pt-2">
        <PillTabs
          items={tabs}
          activeKey={tab}
          onChange={(next) => {
            setTab(next);
            // The sorting lives here and not in the table, so the new key alone would not reset it
            // and the last tab's order would carry over.
            setSorting(FIRST_SORTING[next]);
            trackGexOiActivated('panel_tab');
          }}
        />
        {kind === 'symbol' && symbolFilter}
      </div>
      {kind === 'symbol' && (
        <div className="flex shrink-0 flex-wrap gap-1 px-2.5 pt-2">
          <Chip active={sector === null} label="全部" onClick={filterBy(null)} />
          {sectorRows.map(({ name }) => (
            <Chip key={name} active={sector === name} label={name} onClick={filterBy(name)} />
          ))}
        </div>
      )}
      <p className="shrink-0 px-2.5 py-2 text-2xs text-muted-foreground">{NOTES[kind]}</p>
      <div ref={table} className="min-h-0 flex-1 border-t">
        <DataTable
          key={tab}
          ariaLabel={kind === 'sector' ? '板块' : '品种'}
          data={panelRows}
          columns={kind === 'sector' ? SECTOR_COLUMNS : COLUMNS}
          getRowId={({ id }) => id}
          enableSorting
          sorting={sorting}
          onSortingChange={setSorting}
          manualSorting
          virtualization={VIRTUALIZATION}
          stickyHeader="container"
          getRowClassName={lookOf}
          onRowClick={({ original: row }) => row.chartable && onSelect(selectionOf(row))}
        />
      </div>
    </section>
  );
});
