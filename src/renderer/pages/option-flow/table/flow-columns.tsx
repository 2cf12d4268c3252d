/*
 * Builds the columns of the alert table and fits them to the user's arrangement. Each column joins
 * an id and a minimum width with a function that draws its cell from an alert; product names and
 * price decimals reach these functions by closure, so new product data needs a new set of columns.
 * A set without products, made once when the module loads, yields the default arrangement, into
 * which a saved one is merged. That arrangement is finally applied to the real set, and narrow
 * columns are widened.
 */
import type { CSSProperties, ReactNode } from 'react';
import {
  applyColumnConfig,
  buildColumnConfig,
  type ColumnConfigEntry,
  mergeColumnConfig,
} from '@/components/column-config/column-list';
import type { DataTableColumn, DataTableColumnMeta } from '@/components/data-table/table-model';
import { ActionTip } from '@/components/values/ActionTip';
import { formatNumber, isFiniteNumber } from '@/shared-core/format/numbers';
import { formatTickPrice } from '@/shared-core/format/prices';
import { getColorByParsedNumberSign } from '@/shared-core/format/sign-colors';
import { cn } from '@/ui/cn';
import { type OptionFlowItem, parseOptionFlowInstrument } from '../alerts/option-flow-item';
import { FlowContractCell, type OpenFlowOption } from './FlowContractCell';
import { RuleCell, SentimentPill, SideCell } from './flow-cells';
import { RULE_TYPE_TIP_CONTENT } from './rule-tips';
import {
  formatOptionFlowDte,
  formatOptionFlowOpenInterest,
  formatOptionFlowTime,
  formatPctChangeDisplay,
  formatPremium,
  NONE,
} from './texts';

type Column = DataTableColumn<OptionFlowItem>;

/**
 * These must match the ids given in `createOptionFlowColumns`. The table pins them to the left,
 * and building and applying the arrangement use the same list.
 */
export const OPTION_FLOW_PINNED_COLUMN_KEYS = ['time', 'contract'];

const EMPHASISED = 'text-sm font-semibold';
const VOLUME = 'text-(--zent-yellow-bright) dark:text-(--zent-yellow-amber)';
const PREMIUM = 'text-(--zent-yellow-amber) dark:text-(--zent-yellow-bright)';

/**
 * Shared frame of the columns; sorting is off, so the rows keep the order of the data.
 */
function column(
  id: string,
  label: string,
  minSize: number,
  align: DataTableColumnMeta<OptionFlowItem>['align'],
  draw: (alert: OptionFlowItem) => ReactNode,
): Column {
  return {
    id,
    label,
    minSize,
    enableSorting: false,
    meta: { align },
    // Calls `draw` as a plain function with the alert, which is why cell components such as
    // `SideCell` can be passed directly. A hook inside one of them would belong to whatever
    // component calls `cell`.
    cell: ({ row }) => draw(row.original),
  };
}

/**
 * Without a colour no inline style is set, since it would override the colour of the class.
 */
const figure = (text: ReactNode, className?: string, color?: string) => (
  <span className={className} style={color ? { color } : undefined}>
    {text}
  </span>
);

/**
 * Lets 0 through, unlike a test for truth: a premium of 0 is formatted, whereas the volume column
 * tests `lots` itself and shows `NONE` for 0.
 */
const isMissing = (value: unknown): value is null | undefined => value === null || value === undefined;

/**
 * Colours the price by the sign of the change: "-47.95%" is read as -47.95, as parsing stops at
 * the percent sign. A missing change becomes the text "null" or "undefined", gives NaN and leaves
 * the price uncoloured.
 */
function priceColor({ pct_change }: OptionFlowItem): CSSProperties['color'] {
  const change = Number.parseFloat(String(pct_change));
  return Number.isFinite(change) ? getColorByParsedNumberSign(change) : undefined;
}

/** What the table needs to know of products, by symbol id. */
interface FlowProducts {
  readonly names: ReadonlyMap<string, string>;
  readonly priceDecimals: ReadonlyMap<string, number>;
}

export function createOptionFlowColumns(
  { names, priceDecimals }: FlowProducts,
  handleOptionClick: OpenFlowOption,
): Column[] {
  // The decimals come from the product of the instrument, so prices in one column may differ in
  // their precision. A price that isn't a finite number shows `NONE`.
  const priceText = ({ instrument, price }: OptionFlowItem) =>
    isFiniteNumber(price)
      ? formatTickPrice(price, priceDecimals.get(parseOptionFlowInstrument(instrument)?.symbolId ?? ''))
      : NONE;
  return [
    column('time', '时间', 108, 'left', ({ time }) => formatOptionFlowTime(time)),
    column('contract', '期权合约', 220, 'left', (alert) => (
      <FlowContractCell alert={alert} names={names} onOpen={handleOptionClick} />
    )),
    {
      ...column('rule_type', '异动类型', 80, 'left', RuleCell),
      header: <ActionTip trigger="异动类型" content={RULE_TYPE_TIP_CONTENT} side="bottom" align="start" />,
      size: 80,
    },
    column('window_volume', '区间成交量', 120, 'right', ({ window_volume: lots }) =>
      figure(lots ? formatNumber(lots, 0) : NONE, cn(EMPHASISED, VOLUME)),
    ),
    column('window_premium', '区间成交额', 120, 'right', ({ window_premium: premium }) =>
      figure(isMissing(premium) ? NONE : formatPremium(premium), cn(EMPHASISED, PREMIUM)),
    ),
    column('pct_change', '区间涨幅', 120, 'right', ({ pct_change: change }) => {
      // The missing case is sorted out first, so the formatter gets only real values; its colour
      // is used along with its text.
      const { text, color } = isMissing(change)
        ? { text: NONE, color: undefined }
        : formatPctChangeDisplay(change);
      return figure(text, EMPHASISED, color);
    }),
    column('sentiment', '标签', 200, 'center', SentimentPill),
    column('side', '买卖方向', 55, 'center', SideCell),
    column('price', '最新价', 55, 'right', (alert) => figure(priceText(alert), undefined, priceColor(alert))),
    column('ctn', '涨幅', 55, 'right', ({ ctn = '' }) =>
      Number.isNaN(Number.parseFloat(ctn)) ? NONE : figure(ctn, undefined, getColorByParsedNumberSign(ctn)),
    ),
    column('open_interest', '持仓量', 55, 'right', ({ open_interest: lots }) =>
      figure(isMissing(lots) ? NONE : formatOptionFlowOpenInterest(lots), 'text-open-interest'),
    ),
    column('dte', '剩余天数', 72, 'right', (alert) => {
      // Only null or undefined leads to the muted placeholder, so a text for zero days would still
      // be shown.
      const days = formatOptionFlowDte(alert);
      return days ?? figure(NONE, 'text-muted-foreground');
    }),
  ];
}

/**
 * Serves for ids, labels and order alone, which don't depend on products; the table builds its own
 * set with names, decimals and a real click handler.
 */
const COLUMNS = createOptionFlowColumns({ names: new Map(), priceDecimals: new Map() }, () => {});

export const getDefaultOptionFlowColumnConfig = () =>
  buildColumnConfig(COLUMNS, OPTION_FLOW_PINNED_COLUMN_KEYS);

/**
 * Starts from the defaults, so a null for an unreadable or absent arrangement can be passed as it
 * is.
 */
export const mergeOptionFlowColumnConfig = (saved: unknown) =>
  mergeColumnConfig(getDefaultOptionFlowColumnConfig(), saved);

/** What these columns take where the table is too narrow to widen them: -47.95%, 买卖方向 */
const ROOM_FOR_FIGURES = 68;

/**
 * Example: `side` has a minimum of 55 and no size, so it gets 68; `dte` with 72 is wide enough and
 * stays as it is. A size that is already set is kept. Widened columns are copies, so the ones
 * passed in don't change.
 */
export const applyOptionFlowColumnConfig = (
  columns: readonly Column[],
  config: readonly ColumnConfigEntry[],
): Column[] =>
  applyColumnConfig(columns, config, OPTION_FLOW_PINNED_COLUMN_KEYS).map((column) =>
    column.minSize && column.minSize < ROOM_FOR_FIGURES && !column.size
      ? { ...column, size: ROOM_FOR_FIGURES }
      : column,
  );
