import {
  type ColumnConfigHelpers,
  createColumnConfigHelpers,
  type StoredColumnConfig,
} from '@/components/column-config/column-config';
import {
  CONDITIONAL_ORDER_CUSTOMIZE_COLUMN_ITEMS,
  EXEC_ORDER_CUSTOMIZE_COLUMN_ITEMS,
  ORDERS_CUSTOMIZE_COLUMN_ITEMS,
} from './column-items';

export type OrdersView = 'all' | 'conditional' | 'exec';

/** The widget remembers the view that it shows; whatever else stands there means all orders. */
export const readOrdersView = ({ tab }: StoredColumnConfig): OrdersView =>
  tab === 'conditional' || tab === 'exec' ? tab : 'all';

/** Where in the widget's config a table keeps its arrangement. */
interface ConfigKeys {
  readonly columnOrder: string;
  readonly hiddenColumnIds: string;
  readonly columnSizing: string;
}

/** The columns of one of the three tables that share a widget, and what its readers take from the widget's config. */
export interface OrderColumnSet extends ColumnConfigHelpers {
  readonly items: readonly { readonly id: string; readonly label: string }[];
  readonly fixedLeftId: string;
  readonly fixedRightId: string;
  readonly fixedVisibleIds: readonly string[];
  readonly keys: ConfigKeys;
}

type SetSpec = Pick<OrderColumnSet, 'items' | 'fixedRightId' | 'keys'> & {
  /** The first one unless given. */
  fixedLeftId?: string;
  defaultHiddenColumnIds?: readonly string[];
};

/** One column stands at the left edge, the row's actions at the right one. */
function createOrderColumnSet({
  items,
  fixedLeftId = items[0]?.id ?? '',
  fixedRightId,
  keys,
  defaultHiddenColumnIds = [],
}: SetSpec) {
  const defaultOrder = [...items.map(({ id }) => id), fixedRightId];
  const helpers = createColumnConfigHelpers({
    defaultOrder,
    fixedLeftId,
    fixedRightId,
    defaultHiddenColumnIds,
  });
  const read = (config: StoredColumnConfig): StoredColumnConfig => ({
    columnOrder: config[keys.columnOrder],
    hiddenColumnIds: config[keys.hiddenColumnIds],
    columnSizing: config[keys.columnSizing],
  });
  return {
    items,
    fixedLeftId,
    fixedRightId,
    keys,
    fixedVisibleIds: [fixedLeftId, fixedRightId],
    getColumnOrder: (config) => helpers.getColumnOrder(read(config)),
    getHiddenColumnIds: (config) => helpers.getHiddenColumnIds(read(config)),
    getColumnSizing: (config) => helpers.getColumnSizing(read(config)),
  } satisfies OrderColumnSet;
}

/** Layouts that were stored while the status stood behind the order's number get it in its place of today. */
function moveStatusBehindType(order: readonly string[]): string[] {
  const follows = (id: string, earlier: string) => order[order.indexOf(earlier) + 1] === id;
  if (!follows('trigger', 'type') || !follows('status', 'orderSysId')) return [...order];
  const others = order.filter((id) => id !== 'status');
  return others.toSpliced(others.indexOf('type') + 1, 0, 'status');
}

const conditional = createOrderColumnSet({
  items: CONDITIONAL_ORDER_CUSTOMIZE_COLUMN_ITEMS,
  fixedRightId: 'conditionalActions',
  defaultHiddenColumnIds: ['timeInForce'],
  keys: {
    columnOrder: 'conditionalColumnOrder',
    hiddenColumnIds: 'conditionalHiddenColumnIds',
    columnSizing: 'conditionalColumnSizing',
  },
});

export const ORDER_COLUMN_SETS: Readonly<Record<OrdersView, OrderColumnSet>> = {
  all: createOrderColumnSet({
    items: ORDERS_CUSTOMIZE_COLUMN_ITEMS,
    fixedLeftId: 'instrument',
    fixedRightId: 'actions',
    keys: {
      columnOrder: 'columnOrder',
      hiddenColumnIds: 'hiddenColumnIds',
      columnSizing: 'columnSizing',
    },
  }),
  conditional: {
    ...conditional,
    getColumnOrder: (config) => moveStatusBehindType(conditional.getColumnOrder(config)),
  },
  exec: createOrderColumnSet({
    items: EXEC_ORDER_CUSTOMIZE_COLUMN_ITEMS,
    fixedRightId: 'execActions',
    keys: {
      columnOrder: 'execColumnOrder',
      hiddenColumnIds: 'execHiddenColumnIds',
      columnSizing: 'execColumnSizing',
    },
  }),
};
