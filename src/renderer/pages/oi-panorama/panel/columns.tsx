/*
 * Builds the columns of both panel tables from one recipe, so products and sectors differ in two
 * headers alone. The ids chg, oi and notional are also the keys by which sortPanelRows picks its
 * values, so an id renamed here alone would leave its column without effect on the order.
 */
import type { DataTableColumn } from '@/components/data-table/table-model';
import { formatNumber, formatNumberWithSign } from '@/shared-core/format/numbers';
import { getColorByParsedNumberSign } from '@/shared-core/format/sign-colors';
import { toYi } from '../data/market-summary';
import type { OiPanelRow } from './panel-rows';

const MISSING = <span className="text-muted-foreground">—</span>;

const nameColumn = (header: string): DataTableColumn<OiPanelRow> => ({
  id: 'name',
  header,
  minSize: 112,
  // Sector rows have an empty code and show just their name; for a product the code follows in
  // capitals.
  cell: ({ row: { original: row } }) => (
    <span>
      {row.code ? (
        <>
          <span className="text-muted-foreground">{row.nameCn}</span> {row.code.toUpperCase()}
        </>
      ) : (
        row.nameCn
      )}
      {row.fragmented && <small className="ml-1 text-2xs text-muted-foreground">分化</small>}
    </span>
  ),
});

/** Shows a change with its sign and sorts by how large it is. */
const absPctColumn = (
  id: string,
  header: string,
  pick: (row: OiPanelRow) => number | null,
): DataTableColumn<OiPanelRow> => ({
  id,
  header,
  meta: { align: 'right' },
  // A missing change becomes undefined and not 0, so it cannot pass for an unchanged value.
  accessorFn: (row) => {
    const value = pick(row);
    return value === null ? undefined : Math.abs(value);
  },
  // The colour is read from the formatted text and not from the raw number, so it agrees with the
  // figure on screen.
  cell: ({ row }) => {
    const value = pick(row.original);
    if (value === null) return MISSING;
    const text = formatNumberWithSign(formatNumber(value, 2, 2));
    return <span style={{ color: getColorByParsedNumberSign(text) }}>{text}</span>;
  },
});

const columnsOf = (name: string, notional: string): readonly DataTableColumn<OiPanelRow>[] => [
  nameColumn(name),
  absPctColumn('chg', '涨跌%', ({ chgPct }) => chgPct),
  absPctColumn('oi', '持仓变化%', ({ oiPct }) => oiPct),
  {
    id: 'notional',
    header: notional,
    meta: { align: 'right' },
    // Only a missing notional becomes undefined; a real 0 is kept, which a plain || would lose.
    accessorFn: (row) => row.notional ?? undefined,
    cell: ({ row: { original: row } }) =>
      row.notional === null ? MISSING : <span className="text-muted-foreground">{toYi(row.notional)}亿</span>,
  },
];

export const COLUMNS = columnsOf('品种', '持仓名义额');
export const SECTOR_COLUMNS = columnsOf('板块', '昨仓名义额');
