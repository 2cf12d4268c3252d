/** One column as the user has arranged it. */
export interface ColumnConfigEntry {
  key: string;
  title: string;
  visible: boolean;
  /** Smaller comes first. */
  order: number;
  width?: number;
}

type Arrangement = Pick<ColumnConfigEntry, 'key' | 'visible' | 'order'>;

/** Whether a list from outside arranges columns; one with a broken entry counts as none. */
export const isColumnArrangement = (list: unknown): list is Arrangement[] =>
  Array.isArray(list) &&
  list.every((entry: Partial<Arrangement> | null) => {
    const { key, visible, order } = entry ?? {};
    return typeof key === 'string' && typeof visible === 'boolean' && Number.isFinite(order);
  });

/** What a column of a table says about itself. */
export interface ConfigurableColumn {
  id?: string;
  accessorKey?: string;
  label?: string;
  header?: unknown;
  size?: number;
  minSize?: number;
}

export const getColumnKey = ({ id, accessorKey }: ConfigurableColumn): string => id ?? accessorKey ?? '';

const getColumnTitle = (column: ConfigurableColumn): string =>
  column.label ?? (typeof column.header === 'string' ? column.header : getColumnKey(column));

const byOrder = (a: ColumnConfigEntry, b: ColumnConfigEntry) => a.order - b.order;

/** Every column shown, in its own place. Pinned columns can't be arranged. */
export function buildColumnConfig(
  columns: readonly ConfigurableColumn[],
  pinnedKeys: readonly string[],
): ColumnConfigEntry[] {
  return columns.flatMap((column, order) => {
    const key = getColumnKey(column);
    if (key === '' || pinnedKeys.includes(key)) return [];
    const width = column.size ?? column.minSize;
    return [{ key, title: getColumnTitle(column), visible: true, order, ...(width && { width }) }];
  });
}

/**
 * A stored arrangement for today's columns: lost ones drop out, new ones are shown in their own place.
 * One that can't be read counts as none.
 */
export function mergeColumnConfig(
  defaults: readonly ColumnConfigEntry[],
  saved: unknown,
): ColumnConfigEntry[] {
  if (!isColumnArrangement(saved)) return [...defaults];
  return defaults
    .map((entry) => {
      const stored = saved.find(({ key }) => key === entry.key);
      return stored ? { ...entry, visible: stored.visible, order: stored.order } : entry;
    })
    .sort(byOrder);
}

/** The columns to show: the pinned ones, then the visible ones as they are arranged. */
export function applyColumnConfig<C extends ConfigurableColumn>(
  columns: readonly C[],
  config: readonly ColumnConfigEntry[],
  pinnedKeys: readonly string[],
): C[] {
  const byKey = new Map(columns.map((column) => [getColumnKey(column), column]));
  const arranged = config.filter(({ key, visible }) => visible && !pinnedKeys.includes(key)).sort(byOrder);
  return [...pinnedKeys, ...arranged.map(({ key }) => key)].flatMap((key) => byKey.get(key) ?? []);
}
