/*
 * Paints one column of one side of the chain, cell by cell downwards. paintColumn picks the
 * painter by the column's key, and each painter makes separate passes over the same rows, since
 * fills, flashes and texts need different canvas settings and must lie on top of each other in
 * that order. The painters leave font, alignment and fill colour as they last set them, so each
 * sets what it needs before drawing. Vertical positions start from the y of the row, horizontal
 * ones from the x of the column.
 */
import type { OptionChainColumn } from '@/shared-core/quotes/option-chain-columns';
import { isTradableOptionQuotePrice } from '@/shared-core/quotes/quote-data';
import type { OptionChainQuote, OptionChainStaticRow, OptionType } from '../model/chain-model';
import { buildOptionLegSelectionKey, formatNetPosition } from '../model/chain-rows';
import { type Brush, coloursOfPrice, coloursOfSide, drawText, fillRoundedRect } from './brush';
import { type ChainTable, formatVolatility, isPriceColumn, readMetricText } from './chain-table';
import { OPTION_CHAIN_COLUMN_WIDTH, OPTION_CHAIN_ROW_HEIGHT } from './geometry';

/** One side of a row that is about to be drawn. */
export interface SideRow {
  readonly y: number;
  readonly row: OptionChainStaticRow;
  readonly code: string;
  readonly quote: OptionChainQuote | undefined;
  /** The column under the pointer, if any. */
  readonly hoveredColumn: number | null;
}

export interface PaintedColumn {
  readonly column: OptionChainColumn;
  readonly index: number;
  /** Where it begins. */
  readonly x: number;
  readonly optionType: OptionType;
  readonly table: ChainTable;
  readonly maxOi: number;
}

const CENTRE = OPTION_CHAIN_COLUMN_WIDTH / 2;
const MIDDLE = OPTION_CHAIN_ROW_HEIGHT / 2;
const RIGHT = OPTION_CHAIN_COLUMN_WIDTH - 4;

/** Goes down a column, so that fonts and colours are set once and not for every cell. */
export function paintColumn(brush: Brush, painted: PaintedColumn, rows: readonly SideRow[]): void {
  const { key } = painted.column;
  // Set anew for each column, because paintMetrics may have left it on the right.
  brush.context.textAlign = 'center';
  // Open interest is painted twice: the bars here, then the numbers over them by paintMetrics
  // below.
  if (key === 'oi') paintBars(brush, painted, rows);
  if (isPriceColumn(key)) paintPrices(brush, painted, rows, key);
  else if (key === 'position') paintPositions(brush, painted, rows);
  else paintMetrics(brush, painted, rows);
}

function paintPrices(
  brush: Brush,
  { x, index, table, optionType }: PaintedColumn,
  rows: readonly SideRow[],
  key: 'bid' | 'ask',
): void {
  const { context, palette, flashes, now, isCalm } = brush;
  const colours = coloursOfPrice(palette, key);
  // Picking an ask means buying and picking a bid means selling, so the key is built with that
  // order side. The size check spares building keys while nothing is picked.
  const isPicked = (row: OptionChainStaticRow) =>
    table.selectedLegKeySet.size > 0 &&
    table.selectedLegKeySet.has(
      buildOptionLegSelectionKey({
        ...{ strike: row.strike, optionType, orderSide: key === 'ask' ? 'buy' : 'sell' },
        ...{ expiration: table.activeExpiration, productUnd: table.productUnd },
      }),
    );
  // Holds the row objects themselves, so the passes below must go over this same array.
  const picked = new Set(rows.filter(({ row }) => isPicked(row)));

  context.fillStyle = palette.price;
  // Collects the ordinary buttons in one path that is filled once; picked and hovered ones have
  // other colours and follow singly.
  context.beginPath();
  for (const side of rows) {
    if (picked.has(side) || side.hoveredColumn === index) continue;
    context.roundRect(x + 0.5, side.y + 2, 63, 28, 6);
  }
  context.fill();
  for (const side of rows) {
    if (!picked.has(side) && side.hoveredColumn !== index) continue;
    const colour = picked.has(side) ? colours.selected : palette.hoveredPrice;
    fillRoundedRect(brush, colour, [x + 0.5, side.y + 2, 63, 28]);
  }

  context.fillStyle = colours.plain;
  for (const { code, quote, y } of rows) {
    const strength = code && flashes.take(`${code}:${key}`, quote?.[key] ?? 0, now, isCalm);
    if (!strength) continue;
    // Even the strongest flash stays see-through: a strength of 0.6 gives an alpha of 0.3.
    context.globalAlpha = strength / 2;
    context.fillRect(x + 0.5, y + 2, 63, 28);
  }
  // The canvas keeps its alpha, so without this the prices would be drawn as faint as the last
  // flash.
  context.globalAlpha = 1;

  context.font = `700 13.5px ${palette.fontMono}`;
  // Rows with a tradable price, which get a volatility below it in the next pass; the others show
  // just a dash.
  const priced: SideRow[] = [];
  for (const side of rows) {
    const price = side.quote?.[key] ?? 0;
    const isTradable = isTradableOptionQuotePrice(price);
    if (isTradable) priced.push(side);
    const colour = isTradable ? colours.plain : palette.faint;
    // A picked cell has a coloured fill, so its text takes the colour meant for that, even when it
    // is only a dash.
    context.fillStyle = picked.has(side) ? palette.onFill : colour;
    drawText(brush, isTradable ? readMetricText(side.quote, { key }, table) : '-', x + CENTRE, side.y + 11);
  }
  context.font = `10px ${palette.fontSans}`;
  for (const side of priced) {
    const volatility = side.quote?.[key === 'ask' ? 'iv_ask' : 'iv_bid'] ?? 0;
    context.fillStyle = picked.has(side) ? palette.onFillFaint : palette.iv;
    drawText(brush, formatVolatility(volatility), x + CENTRE, side.y + 23);
  }
}

function paintPositions(brush: Brush, { x, table }: PaintedColumn, rows: readonly SideRow[]): void {
  const { context, palette } = brush;
  if (table.netPositionsByInstrumentId.size === 0) return;
  context.font = `600 13.5px ${palette.fontMono}`;
  for (const { code, y } of rows) {
    const net = table.netPositionsByInstrumentId.get(code);
    // Only a missing entry is skipped; a net position of 0 is drawn in the muted colour.
    if (net === undefined) continue;
    context.fillStyle = net === 0 ? palette.muted : (net > 0 ? palette.red : palette.green).plain;
    drawText(brush, formatNetPosition(net), x + CENTRE, y + MIDDLE);
  }
}

/** Open interest as bars that grow away from the strike. */
function paintBars(
  { context, palette }: Brush,
  { x, optionType, maxOi }: PaintedColumn,
  rows: readonly SideRow[],
): void {
  context.fillStyle = coloursOfSide(palette, optionType).bar;
  for (const { quote, y } of rows) {
    // Also keeps the division below from a maxOi of 0.
    if (!quote || maxOi <= 0 || quote.oi <= 0) continue;
    // An open interest of 500 against a maximum of 2000 fills a quarter of the column; the cap
    // holds the bar inside it should the quote exceed the maximum.
    const width = OPTION_CHAIN_COLUMN_WIDTH * Math.min(1, quote.oi / maxOi);
    // Calls stand left of the strikes, so their bars are fixed to the right edge, those of puts to
    // the left.
    const left = optionType === 'C' ? x + OPTION_CHAIN_COLUMN_WIDTH - width : x;
    context.fillRect(left, y + 4, width, 24);
  }
}

function paintMetrics(brush: Brush, { x, column, table }: PaintedColumn, rows: readonly SideRow[]): void {
  const { context, palette } = brush;
  const { key } = column;
  const isCount = key === 'volume' || key === 'oi';
  context.font = `${key === 'iv' ? 'italic ' : ''}12px ${palette.fontSans}`;
  context.textAlign = isCount ? 'right' : 'center';
  context.fillStyle = key === 'iv' ? palette.iv : palette.foreground;
  for (const { quote, y } of rows) {
    // The only metric whose colour depends on the cell; for the others the one set above holds for
    // the whole column.
    if (key === 'ctn') {
      const change = quote?.ctn ?? 0;
      context.fillStyle =
        change === 0 ? palette.foreground : (change > 0 ? palette.red : palette.green).plain;
    }
    drawText(brush, readMetricText(quote, column, table), x + (isCount ? RIGHT : CENTRE), y + MIDDLE);
  }
}
