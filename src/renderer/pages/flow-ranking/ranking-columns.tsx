/*
 * Builds the columns of the ranking table. Most come from one helper, figure, which settles the
 * id, the alignment and the dash for missing values, and leaves the text to a small draw function
 * given per column. The contract and the share bar are written out by hand, because they draw from
 * the entire row and cannot be sorted. The default arrangement is derived from the same columns,
 * so a column added here also reaches the configuration.
 */
import type { ReactNode } from 'react';
import { buildColumnConfig } from '@/components/column-config/column-list';
import type { DataTableColumn } from '@/components/data-table/table-model';
import { ActionTip } from '@/components/values/ActionTip';
import type { OptionRankingRow } from '@/http/flow/flow-contract';
import {
  formatNumber,
  formatNumberWithChineseUnit,
  formatNumberWithSign,
} from '@/shared-core/format/numbers';
import { getColorByParsedNumberSign } from '@/shared-core/format/sign-colors';
import { formatRankingDTE } from '@/shared-core/instruments/days-to-expiry';
import type { ProductProfile } from '@/shared-core/products/product-profile';
import { TooltipContents } from '../../ground/shortcuts/help-texts';
import { type OpenOption, OptionContractCell } from './OptionContractCell';
import { SideShareBar } from './SideShareBar';

type Column = DataTableColumn<OptionRankingRow>;
/**
 * Maps each key to itself if its type is a number and to never otherwise; never drops out of the
 * union, so figure cannot be called with a text field.
 */
type NumberField = {
  [F in keyof OptionRankingRow]: OptionRankingRow[F] extends number ? F : never;
}[keyof OptionRankingRow];

/**
 * Must match the id of the contract column below. A pinned column is left out of what the user can
 * arrange.
 */
export const RANKING_PINNED_KEYS = ['full_name'];

/**
 * The tip is a key into the help texts, not the text itself.
 */
const withHelp = (label: string, tip: string) => (
  <ActionTip trigger={label} content={TooltipContents[tip]} align="start" />
);

/** A figure that the service does not know shows as a dash; with `zeroIsNone` so does 0. */
function figure(
  field: NumberField,
  label: string,
  minSize: number,
  draw: (value: number, row: OptionRankingRow) => ReactNode,
  { tip, zeroIsNone = false, className }: { tip?: string; zeroIsNone?: boolean; className?: string } = {},
): Column {
  // The id is the field name, and sorting refers to it, as in { id: 'oi', desc: true }. Renaming
  // an id would therefore change what is asked for as well as what is saved for the column.
  return {
    id: field,
    accessorKey: field,
    label,
    header: tip ? withHelp(label, tip) : label,
    minSize,
    sortFn: 'basic',
    meta: { align: 'right' },
    cell: ({ row }) => {
      // The row type promises a number, but the service may send null, so the cast widens the type
      // to make the check below meaningful.
      const value = row.original[field] as number | null | undefined;
      // Draw functions never see null or undefined. A 0 reaches them unless zeroIsNone is set: a
      // price of 0 becomes a dash, a change of 0 is printed as 0.00%.
      const isNone = value === null || value === undefined || (zeroIsNone && value === 0);
      return <span className={className}>{isNone ? '-' : draw(value, row.original)}</span>;
    },
  };
}

/**
 * Colour follows the raw number and not the text, so a value rounded to 0 for display is still
 * coloured by its own sign.
 */
const signed = (value: number, text: string) => (
  <span style={{ color: getColorByParsedNumberSign(value) }}>{text}</span>
);
/** With the decimals of its tick; four at most while the tick is not known. */
const price = (value: number, decimals: number | undefined) =>
  decimals === undefined ? formatNumber(value, 4) : value.toFixed(decimals);
/**
 * Large values are shortened: 25000 lots read 2.5万.
 */
const amount = (value: number) => formatNumberWithChineseUnit(value, 2);
/**
 * Zero is caught first and shown as a plain 0, since for money it is a real value: -31000 reads
 * -3.1万, and 0 stays 0.
 */
const money = (value: number) => (value === 0 ? '0' : formatNumberWithChineseUnit(value));

/**
 * The two pairs mirror each other: volume is the bright one in the light theme, the money columns
 * in the dark one.
 */
const BRIGHT_IN_LIGHT = 'text-(--zent-yellow-bright) dark:text-(--zent-yellow-amber)';
const BRIGHT_IN_DARK = 'text-(--zent-yellow-amber) dark:text-(--zent-yellow-bright)';

/**
 * Found per row by product, as the options of a product and its underlying can have different
 * ticks.
 */
type PriceDecimals = Pick<ProductProfile, 'optionPricePrecision' | 'underlyingPricePrecision'>;

/** The columns of the ranking of options. */
export const createRankingColumns = (
  handleOptionClick?: OpenOption,
  decimalsOf: (productUnd: string) => PriceDecimals | undefined = () => undefined,
): Column[] => [
  {
    id: 'full_name',
    accessorKey: 'full_name',
    label: '期权合约',
    minSize: 180,
    enableSorting: false,
    // Without a click handler the columns still work, which the default configuration and the test
    // rely on.
    cell: ({ row }) => <OptionContractCell row={row.original} onOpen={handleOptionClick} />,
  },
  figure(
    'last_trade_price',
    '合约价格',
    100,
    (value, row) => price(value, decimalsOf(row.product_und)?.optionPricePrecision),
    { zeroIsNone: true },
  ),
  figure('ctnPct', '涨幅', 100, (value) => signed(value, `${formatNumber(value, 2, 2)}%`), {
    tip: 'option_ctn',
  }),
  figure('dte', '剩余时间', 95, (value) =>
    value === 0 ? <span className="text-muted-foreground">已过期</span> : formatRankingDTE(value),
  ),
  figure(
    'underlying_price',
    '标的价格',
    100,
    (value, row) => price(value, decimalsOf(row.product_und)?.underlyingPricePrecision),
    { zeroIsNone: true },
  ),
  figure(
    'otmPct',
    '实虚值%',
    110,
    (value) => (
      <span className={value > 0 ? 'text-(--zent-otmPct-yellow)' : 'text-(--zent-otmPct-blue)'}>
        {formatNumber(value, 1)}%
      </span>
    ),
    { tip: 'otmPct' },
  ),
  figure('volume', '成交量', 80, amount, { zeroIsNone: true, className: BRIGHT_IN_LIGHT }),
  figure('volume_value', '成交额', 100, money, { className: BRIGHT_IN_DARK }),
  figure('oi', '持仓量', 78, amount, { zeroIsNone: true, className: 'text-open-interest' }),
  figure('prevOi', '昨持仓', 75, amount, { zeroIsNone: true, className: 'text-muted-foreground' }),
  figure('oiChange', '增仓量', 75, (value) => signed(value, formatNumberWithSign(value))),
  figure('oiChangePct', '增仓率', 100, (value) => signed(value, `${formatNumber(value, 1)}%`), {
    tip: 'oiChangePct',
  }),
  figure('oiChangeVal', '增仓额', 120, money, { tip: 'oiChangeVal', className: BRIGHT_IN_DARK }),
  {
    id: 'bidAskRatio',
    accessorKey: 'bid_percentage',
    label: '买卖比',
    header: withHelp('买卖比', 'bidAskRatio'),
    minSize: 100,
    enableSorting: false,
    meta: { align: 'center' },
    // The accessor names the bid share only, but the bar is given the whole row.
    cell: ({ row }) => <SideShareBar row={row.original} />,
  },
];

/**
 * Neither the handler nor the decimals affect ids, labels or order, so the columns can be made
 * without them here.
 */
export const getDefaultRankingColumnConfig = () =>
  buildColumnConfig(createRankingColumns(), RANKING_PINNED_KEYS);
