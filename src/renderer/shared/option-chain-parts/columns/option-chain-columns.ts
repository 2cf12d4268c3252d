import type { ColumnMenuItem } from '@/components/column-config/ColumnRow';
import type { StoredColumnConfig } from '@/components/column-config/column-config';
import {
  DEFAULT_OPTIONCHAIN_CALL_COLUMNS,
  type OptionChainColumn,
} from '@/shared-core/quotes/option-chain-columns';

/**
 * Columns are kept in call-side order, from the outer edge to the strike; the put side mirrors them. The column
 * menu lists them the other way round: the column next to the strike comes first.
 */
export type OptionChainColumnOptions = { includePosition?: boolean };

/** The user's net position in the contract of a row and side. */
export const POSITION_COLUMN: OptionChainColumn = { key: 'position', label: '持仓' };
export const BASE_OPTION_CHAIN_CALL_COLUMNS: readonly OptionChainColumn[] = [
  ...DEFAULT_OPTIONCHAIN_CALL_COLUMNS,
];
export const TARVIK_OPTION_CHAIN_CALL_COLUMNS: readonly OptionChainColumn[] = [
  ...BASE_OPTION_CHAIN_CALL_COLUMNS,
  POSITION_COLUMN,
];

const defaultColumns = ({ includePosition }: OptionChainColumnOptions) =>
  includePosition === true ? TARVIK_OPTION_CHAIN_CALL_COLUMNS : BASE_OPTION_CHAIN_CALL_COLUMNS;

function knownIds(stored: unknown, options: OptionChainColumnOptions): string[] | undefined {
  if (!Array.isArray(stored)) return undefined;
  const known = new Set<unknown>(defaultColumns(options).map(({ key }) => key));
  return stored.filter((id) => known.has(id));
}

/** The stored order; a column that it has never heard of goes next to the strike. */
export function getOptionChainColumnOrder(
  config: StoredColumnConfig,
  options: OptionChainColumnOptions = {},
): string[] {
  const defaults = defaultColumns(options).map(({ key }) => key);
  return [...new Set([...(knownIds(config.columnOrder, options) ?? []), ...defaults])];
}

export function getOptionChainHiddenColumnIds(
  config: StoredColumnConfig,
  options: OptionChainColumnOptions = {},
): string[] {
  return knownIds(config.hiddenColumnIds, options) ?? [];
}

/** The columns to draw; hiding all of them shows all of them. */
export function resolveOptionChainVisibleColumns(
  config: StoredColumnConfig | null | undefined,
  options: OptionChainColumnOptions = {},
): readonly OptionChainColumn[] {
  const columns = defaultColumns(options);
  const hidden = getOptionChainHiddenColumnIds(config ?? {}, options);
  const visible = getOptionChainColumnOrder(config ?? {}, options)
    .filter((id) => !hidden.includes(id))
    .flatMap((id) => columns.find(({ key }) => key === id) ?? []);
  return visible.length > 0 ? visible : columns;
}

export function resolveCallAndPutColumns(callColumns: readonly OptionChainColumn[]): {
  callColumns: readonly OptionChainColumn[];
  putColumns: readonly OptionChainColumn[];
} {
  const shown = callColumns.length > 0 ? callColumns : resolveOptionChainVisibleColumns({});
  return { callColumns: shown, putColumns: shown.toReversed() };
}

export function getOptionChainCustomizeColumnItems(options: OptionChainColumnOptions = {}): ColumnMenuItem[] {
  return defaultColumns(options)
    .map(({ key, label }) => ({ id: key, label }))
    .reverse();
}

export function getOptionChainMenuColumnState(
  config: StoredColumnConfig,
  options: OptionChainColumnOptions = {},
): { columnOrder: string[]; hiddenColumnIds: string[] } {
  return {
    columnOrder: getOptionChainColumnOrder(config, options).reverse(),
    hiddenColumnIds: getOptionChainHiddenColumnIds(config, options),
  };
}

/** Takes over what the column menu changed, back in call-side order. */
export function applyOptionChainMenuConfigChange(
  config: StoredColumnConfig,
  change: StoredColumnConfig,
  options: OptionChainColumnOptions = {},
): Record<string, unknown> & { columnOrder: string[]; hiddenColumnIds: string[] } {
  const menu = { ...getOptionChainMenuColumnState(config, options) };
  const changedOrder = Array.isArray(change.columnOrder) ? change.columnOrder : menu.columnOrder;
  const changedHidden = Array.isArray(change.hiddenColumnIds) ? change.hiddenColumnIds : menu.hiddenColumnIds;
  return {
    ...config,
    ...change,
    columnOrder: getOptionChainColumnOrder({ columnOrder: changedOrder.toReversed() }, options),
    hiddenColumnIds: getOptionChainHiddenColumnIds({ hiddenColumnIds: changedHidden }, options),
  };
}
