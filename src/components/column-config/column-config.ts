import type { ColumnSizing } from '../data-table/column-sizing';

/** The columns that the menu offers: all that have a name. */
export function listColumnItems(
  columns: readonly { id?: string; accessorKey?: string; label?: string }[],
): { id: string; label: string }[] {
  return columns.flatMap(({ accessorKey, id = accessorKey, label }) => (id && label ? [{ id, label }] : []));
}

type FixedColumns = { fixedLeftId?: string; fixedRightId?: string };

export type ColumnConfigSpec = FixedColumns & {
  /** Every column of the table, the fixed ones included. */
  defaultOrder: readonly string[];
  defaultHiddenColumnIds?: readonly string[];
  /** Columns whose stored width is ignored; the fixed right one unless given. */
  nonResizableIds?: readonly string[];
};

/** What a widget stores about its table, beside whatever else it stores; nothing in it can be relied on. */
export type StoredColumnConfig = Readonly<Record<string, unknown>>;

export type ColumnConfigHelpers = {
  getColumnOrder: (config: StoredColumnConfig) => string[];
  getHiddenColumnIds: (config: StoredColumnConfig) => string[];
  getColumnSizing: (config: StoredColumnConfig) => ColumnSizing;
};

export function assembleColumnOrder(
  middle: readonly string[],
  { fixedLeftId, fixedRightId }: FixedColumns,
): string[] {
  return [fixedLeftId, ...middle, fixedRightId].filter((id) => id !== undefined);
}

/** Readers that turn whatever is stored into an order, a hidden list and widths that the table can use. */
export function createColumnConfigHelpers(spec: ColumnConfigSpec): ColumnConfigHelpers {
  const { defaultOrder, fixedLeftId, fixedRightId } = spec;
  const known = new Set(defaultOrder);
  const fixed = new Set([fixedLeftId, fixedRightId]);
  const nonResizable = new Set(spec.nonResizableIds ?? [fixedRightId]);
  const isKnown = (id: unknown): id is string => typeof id === 'string' && known.has(id);
  const defaultHidden = (spec.defaultHiddenColumnIds ?? []).filter(isKnown);

  return {
    getColumnOrder({ columnOrder }) {
      const stored = Array.isArray(columnOrder) ? columnOrder.filter(isKnown) : defaultOrder;
      const middle = [...new Set(stored)].filter((id) => !fixed.has(id));
      // A column that the stored order has never heard of goes behind the nearest one that it follows by default.
      for (const [position, id] of defaultOrder.entries()) {
        if (fixed.has(id) || middle.includes(id)) continue;
        const anchor = defaultOrder.slice(0, position).findLast((earlier) => middle.includes(earlier));
        middle.splice(anchor === undefined ? 0 : middle.indexOf(anchor) + 1, 0, id);
      }
      return assembleColumnOrder(middle, spec);
    },

    getHiddenColumnIds({ hiddenColumnIds }) {
      if (!Array.isArray(hiddenColumnIds)) return [...defaultHidden];
      return hiddenColumnIds.filter((id) => isKnown(id) && !fixed.has(id));
    },

    getColumnSizing({ columnSizing }) {
      if (typeof columnSizing !== 'object' || columnSizing === null || Array.isArray(columnSizing)) return {};
      const widths = Object.entries(columnSizing).filter(
        ([id, width]) => isKnown(id) && !nonResizable.has(id) && Number.isFinite(width) && width > 0,
      );
      return Object.fromEntries(widths);
    },
  };
}
