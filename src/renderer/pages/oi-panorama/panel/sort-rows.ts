/*
 * Sorts panel rows into a new array by the first sorting entry alone. Without an entry, or with an
 * id that VALUES lacks, such as name, the given array itself comes back in its own order.
 */
import type { DataTableSorting } from '@/components/data-table/table-model';
import type { OiPanelRow } from './panel-rows';

const size = (change: number | null) => (change === null ? null : Math.abs(change));

/** Changes count by how large they are, whichever way. */
const VALUES: Readonly<Record<string, (row: OiPanelRow) => number | null>> = {
  chg: ({ chgPct }) => size(chgPct),
  oi: ({ oiPct }) => size(oiPct),
  notional: ({ notional }) => notional,
};

/** Missing values stand last both ways. */
export function sortPanelRows(
  rows: readonly OiPanelRow[],
  [sorting]: DataTableSorting,
): readonly OiPanelRow[] {
  const read = sorting && VALUES[sorting.id];
  if (!read) return rows;
  const direction = sorting.desc ? -1 : 1;
  return rows.toSorted((one, other) => {
    const [a, b] = [read(one), read(other)];
    // Direction is left out here on purpose of the rule above: one null gives 1 or -1 either way,
    // and two give 0, so the stable sort keeps their order.
    if (a === null || b === null) return Number(a === null) - Number(b === null);
    return direction * (a - b);
  });
}
