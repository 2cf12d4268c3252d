import { isFiniteNumber } from '../format/numbers';

export interface OptionChainColumn {
  key: string;
  label: string;
}

/** The call side from its outer edge to the strike; the put side mirrors it. */
export const DEFAULT_OPTIONCHAIN_CALL_COLUMNS: readonly OptionChainColumn[] = [
  { key: 'volume', label: '成交量' },
  { key: 'oi', label: '持仓量' },
  { key: 'iv', label: 'IV' },
  { key: 'delta', label: 'Delta' },
  { key: 'bid', label: '买价' },
  { key: 'ask', label: '卖价' },
  { key: 'last', label: '最新' },
  { key: 'ctn', label: '涨跌' },
];

export interface OptionChainColumnConfig extends OptionChainColumn {
  visible: boolean;
  order: number;
}

export function getDefaultOptionChainColumnConfig(): OptionChainColumnConfig[] {
  return DEFAULT_OPTIONCHAIN_CALL_COLUMNS.map((column, order) => ({ ...column, visible: true, order }));
}

/** Reads a saved configuration; one of other columns than today's gives the defaults. */
export function normalizeOptionChainColumnConfig(config: unknown): OptionChainColumnConfig[] {
  const defaults = getDefaultOptionChainColumnConfig();
  if (!Array.isArray(config) || config.length !== defaults.length) return defaults;
  const saved: Partial<OptionChainColumnConfig>[] = config.map((entry) => entry ?? {});
  if (!defaults.every(({ key }) => saved.some((entry) => entry.key === key))) return defaults;
  return renumber(
    saved.flatMap(({ key, visible, order }, index) => {
      const column = defaults.find((entry) => entry.key === key);
      if (!column) return [];
      return {
        ...column,
        visible: typeof visible === 'boolean' ? visible : column.visible,
        order: isFiniteNumber(order) ? order : index,
      };
    }),
  );
}

function renumber(columns: readonly OptionChainColumnConfig[]): OptionChainColumnConfig[] {
  return [...columns].sort((a, b) => a.order - b.order).map((column, order) => ({ ...column, order }));
}

/** The same columns from the strike outward, as the put side shows them. */
export function toPutMirroredOptionChainColumnConfig(
  config: readonly OptionChainColumnConfig[],
): OptionChainColumnConfig[] {
  return renumber(config.map((column) => ({ ...column, order: -column.order })));
}

export const toCallMirroredOptionChainColumnConfig = toPutMirroredOptionChainColumnConfig;
