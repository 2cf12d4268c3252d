/*
 * Answers what a cell of the table stands for: its contract and quote, the text of its value, and
 * what a click or a context menu on it means. Hits carry only indexes, so they are resolved
 * against the rows and columns of the table that is passed in, while quotes come from a separate
 * model snapshot. The functions keep no state, so a hit must be used with the table it was found
 * in.
 */
import { formatNumber } from '@/shared-core/format/numbers';
import type { OptionChainColumn } from '@/shared-core/quotes/option-chain-columns';
import {
  formatOptionQuoteColumn,
  formatUnderlyingQuotePrice,
  isTradableOptionQuotePrice,
} from '@/shared-core/quotes/quote-data';
import { isValidVol } from '@/shared-core/quotes/volatility';
import type { OptionLegClick } from '../legs/picked-legs';
import type {
  OptionChainModel,
  OptionChainModelSource,
  OptionChainQuote,
  OptionChainStaticRow,
  OptionType,
} from '../model/chain-model';
import { formatNetPosition, type NetPositions } from '../model/chain-rows';
import type { ChainHit, OptionHit } from './geometry';

/**
 * The underlying has a row of its own among the strikes, so an index into the rows is not a count
 * of strikes.
 */
export type ChainRow =
  { readonly kind: 'option'; readonly row: OptionChainStaticRow } | { readonly kind: 'underlying' };

/** What a chain's table shows, apart from the quotes. */
export interface ChainTable {
  /**
   * The canvas compares this array and both column lists by identity: a new array with equal
   * content still ends the hover.
   */
  readonly rows: readonly ChainRow[];
  readonly callColumns: readonly OptionChainColumn[];
  readonly putColumns: readonly OptionChainColumn[];
  readonly source: OptionChainModelSource;
  readonly productUnd: string;
  readonly activeExpiration: string;
  readonly optionPricePrecision: number;
  readonly optionMinimumPriceMove: number;
  readonly underlyingPricePrecision: number;
  readonly underlyingMinimumPriceMove: number;
  readonly netPositionsByInstrumentId: NetPositions;
  /** The exchange sends no quotes: its prices fade, as everywhere. */
  readonly isInterrupted?: boolean;
  /** Keys of `buildOptionLegSelectionKey`. */
  readonly selectedLegKeySet: ReadonlySet<string>;
}

export const columnsOf = ({ callColumns, putColumns }: ChainTable, optionType: OptionType) =>
  optionType === 'C' ? callColumns : putColumns;
export const codeOf = ({ callCode, putCode }: OptionChainStaticRow, optionType: OptionType) =>
  optionType === 'C' ? callCode : putCode;

/**
 * Undefined for the underlying's row and for an index outside the table alike, so callers need
 * only one check.
 */
export const optionRowAt = ({ rows }: Pick<ChainTable, 'rows'>, index: number) => {
  const shown = rows[index];
  return shown?.kind === 'option' ? shown.row : undefined;
};

/** -1 where the month has no such strike. */
export const indexOfStrike = (rows: readonly ChainRow[], strike: number | undefined): number =>
  strike === undefined
    ? -1
    : rows.findIndex((shown) => shown.kind === 'option' && shown.row.strike === strike);

/**
 * As a type guard it also lets callers read the quote's bid or ask by this key.
 */
export const isPriceColumn = (key: string): key is 'bid' | 'ask' => key === 'bid' || key === 'ask';

type PriceStep = Pick<ChainTable, 'optionPricePrecision' | 'optionMinimumPriceMove'>;

/** All prices of an option show the decimals of its price step. */
const formatPrice = (price: number, step: PriceStep) =>
  formatOptionQuoteColumn(price, { key: 'bid' }, step.optionPricePrecision, step.optionMinimumPriceMove);

/**
 * A strike is a price of the underlying, so it takes the underlying's decimals and price step, not
 * the option's.
 */
export const formatStrike = (strike: number, table: ChainTable) =>
  formatUnderlyingQuotePrice(strike, table.underlyingPricePrecision, table.underlyingMinimumPriceMove);

export const formatVolatility = (volatility: number) =>
  isValidVol(volatility) ? formatNumber(volatility, 2, 2) : '--';

export function readMetricText(
  quote: OptionChainQuote | undefined,
  { key }: Pick<OptionChainColumn, 'key'>,
  step: PriceStep,
): string {
  // A position is not part of the quote; describeHit takes it from the net positions instead.
  if (key === 'position') return '';
  // A missing quote or field counts as 0, and the branches below decide how that reads.
  const value = Number(quote?.[key as keyof OptionChainQuote] ?? 0);
  // The value is a fraction: 0.0123 becomes 1.23 before the percent sign is added, and exactly 0
  // gives a dash.
  if (key === 'ctn') return value === 0 ? '-' : `${formatNumber(value * 100, 2, 2)}%`;
  if (key === 'iv') return formatVolatility(value);
  if (isPriceColumn(key) || key === 'last') return formatPrice(value, step);
  return formatOptionQuoteColumn(value, { key });
}

export type ChainActivation =
  | { readonly type: 'select-instrument'; readonly instrumentId: string }
  | { readonly type: 'toggle-option'; readonly payload: OptionLegClick };

interface Activated {
  readonly columns: readonly OptionChainColumn[];
  readonly hit: OptionHit;
  readonly item: ChainRow | undefined;
  readonly quote: OptionChainQuote | undefined;
}

/** What a click on a cell means: a leg at a price, elsewhere the contract. Nothing for a side without an order. */
export function resolveCanvasOptionChainActivation(activated: Activated): ChainActivation | undefined {
  const { columns, hit, item, quote } = activated;
  // In a gap, or on a column that is partly cut off, the index is null and the click does nothing.
  const column = hit.columnIndex === null ? undefined : columns[hit.columnIndex];
  if (item?.kind !== 'option' || !column || !quote) return undefined;
  const { key } = column;
  if (!isPriceColumn(key)) {
    // A code of nothing but spaces selects no contract.
    const instrumentId = quote.contract_code.trim();
    return instrumentId ? { type: 'select-instrument', instrumentId } : undefined;
  }
  // Only the price that was clicked is checked, so the bid can be picked while the ask has no
  // order.
  if (!isTradableOptionQuotePrice(quote[key])) return undefined;
  const { strike } = item.row;
  return { type: 'toggle-option', payload: { columnKey: key, optionType: hit.optionType, quote, strike } };
}

/** The option whose day a click on one of its prices asks for. */
export function resolveCanvasOptionChainTimeSeries({
  hit,
  rows,
  callColumns,
  putColumns,
}: Pick<ChainTable, 'rows' | 'callColumns' | 'putColumns'> & { hit: ChainHit | null }) {
  // Needs no quote, unlike an activation: the strike and the side are enough, so an option without
  // a tradable price has a series too.
  if (hit?.kind !== 'option' || hit.columnIndex === null) return undefined;
  const column = (hit.optionType === 'C' ? callColumns : putColumns)[hit.columnIndex];
  const row = optionRowAt({ rows }, hit.rowIndex);
  if (!row || !column || !isPriceColumn(column.key)) return undefined;
  return { strike: row.strike, optionType: hit.optionType };
}

/**
 * Undefined when the row holds no option, when there is no model yet, or when the model has no
 * quote for the code.
 */
export const quoteAt = (table: ChainTable, model: OptionChainModel | null, hit: OptionHit) => {
  const row = optionRowAt(table, hit.rowIndex);
  return row && model?.quotesByCode.get(codeOf(row, hit.optionType));
};

export const sideName = (optionType: OptionType) => (optionType === 'C' ? '看涨' : '看跌');

/** What a cell says to those who can't see it. */
export function describeHit(table: ChainTable, model: OptionChainModel | null, hit: ChainHit | null): string {
  // Without an option row the name of the whole table is given instead of a cell's.
  const row = hit && optionRowAt(table, hit.rowIndex);
  if (!hit || !row) return 'T 型报价表';
  const strike = formatStrike(row.strike, table);
  if (hit.kind === 'strike') return `行权价 ${strike}`;
  const quote = quoteAt(table, model, hit);
  const column = hit.columnIndex === null ? undefined : columnsOf(table, hit.optionType)[hit.columnIndex];
  const net = table.netPositionsByInstrumentId.get(codeOf(row, hit.optionType));
  // A position comes from the net positions and other columns from the quote. In a gap the
  // contract code is read out, or a dash if there is none.
  const text =
    column?.key === 'position'
      ? formatNetPosition(net)
      : column
        ? readMetricText(quote, column, table)
        : quote?.contract_code || '-';
  return [sideName(hit.optionType), strike, column?.label ?? '合约', text].join(' ');
}
