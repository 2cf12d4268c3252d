import { isTradableOptionQuotePrice } from '@/shared-core/quotes/quote-data';
import { formatNetPosition } from '../model/chain-rows';
import { type Brush, coloursOfPrice } from './brush';
import { type ChainSide, pickedPrices, type SideColumn, type SideRow } from './chain-layout';
import {
  type ChainTable,
  formatStrike,
  formatVolatility,
  isPriceColumn,
  readMetricText,
} from './chain-table';
import { OPTION_CHAIN_COLUMN_WIDTH, OPTION_CHAIN_ROW_HEIGHT, OPTION_CHAIN_STRIKE_WIDTH } from './geometry';

const CENTRE = OPTION_CHAIN_COLUMN_WIDTH / 2;
const RIGHT = OPTION_CHAIN_COLUMN_WIDTH - 4;
const MIDDLE = OPTION_CHAIN_ROW_HEIGHT / 2;
const MOST_TEXT_WIDTH = OPTION_CHAIN_COLUMN_WIDTH - 6;
/** Texts up to this length fit in any of the fonts; to squeeze the others costs time. */
const SURELY_FITS = 7;

function drawText(context: CanvasRenderingContext2D, text: string, x: number, y: number): void {
  if (text.length <= SURELY_FITS) context.fillText(text, x, y);
  else context.fillText(text, x, y, MOST_TEXT_WIDTH);
}

/** Writes the rows of a side: column by column, so that fonts are set once and not for every cell. */
export function paintFigures(
  brush: Brush,
  side: ChainSide,
  table: ChainTable,
  rows: readonly SideRow[],
): void {
  brush.context.textBaseline = 'middle';
  // Figures need no kerning, and take a quarter less time without.
  brush.context.textRendering = 'optimizeSpeed';
  for (const column of side.columns) {
    const { key } = column.column;
    if (isPriceColumn(key)) paintPrices(brush, side, table, rows, column.x, key);
    else if (key === 'position') paintPositions(brush, table, rows, column.x);
    else paintMetrics(brush, table, rows, column);
  }
}

function paintPrices(
  brush: Brush,
  { optionType }: ChainSide,
  table: ChainTable,
  rows: readonly SideRow[],
  x: number,
  key: 'bid' | 'ask',
): void {
  const { context, palette } = brush;
  const { plain } = coloursOfPrice(brush, key);
  const isPicked = pickedPrices(table, optionType);
  const hasOrder = ({ quote }: SideRow) => isTradableOptionQuotePrice(quote?.[key]);
  const dead = table.isInterrupted ? palette.faint : undefined;
  context.textAlign = 'center';
  context.font = `700 13.5px ${palette.fontMono}`;
  for (const side of rows) {
    const isTradable = hasOrder(side);
    context.fillStyle = isPicked(side.row, key)
      ? palette.onFill
      : isTradable
        ? (dead ?? plain)
        : palette.faint;
    const text = isTradable ? readMetricText(side.quote, { key }, table) : '-';
    drawText(context, text, x + CENTRE, side.y + 11);
  }
  context.font = `10px ${palette.fontSans}`;
  for (const side of rows) {
    if (!hasOrder(side)) continue;
    const volatility = side.quote?.[key === 'ask' ? 'iv_ask' : 'iv_bid'] ?? 0;
    context.fillStyle = isPicked(side.row, key) ? palette.onFillFaint : (dead ?? palette.iv);
    drawText(context, formatVolatility(volatility), x + CENTRE, side.y + 23);
  }
}

function paintPositions(
  { context, palette }: Brush,
  { netPositionsByInstrumentId }: ChainTable,
  rows: readonly SideRow[],
  x: number,
): void {
  if (netPositionsByInstrumentId.size === 0) return;
  context.textAlign = 'center';
  context.font = `600 13.5px ${palette.fontMono}`;
  for (const { code, y } of rows) {
    const net = netPositionsByInstrumentId.get(code);
    if (net === undefined) continue;
    context.fillStyle = net === 0 ? palette.muted : (net > 0 ? palette.red : palette.green).plain;
    drawText(context, formatNetPosition(net), x + CENTRE, y + MIDDLE);
  }
}

function paintMetrics(
  { context, palette }: Brush,
  table: ChainTable,
  rows: readonly SideRow[],
  { x, column }: SideColumn,
): void {
  const { key } = column;
  const isCount = key === 'volume' || key === 'oi';
  context.font = `${key === 'iv' ? 'italic ' : ''}12px ${palette.fontSans}`;
  context.textAlign = isCount ? 'right' : 'center';
  context.fillStyle = key === 'iv' ? palette.iv : palette.foreground;
  for (const { quote, y } of rows) {
    if (key === 'ctn') {
      const change = quote?.ctn ?? 0;
      const colours = change > 0 ? palette.red : palette.green;
      context.fillStyle = change === 0 ? palette.foreground : colours.plain;
    }
    drawText(context, readMetricText(quote, column, table), x + (isCount ? RIGHT : CENTRE), y + MIDDLE);
  }
}

export function paintStrikes(
  { context, palette }: Brush,
  table: ChainTable,
  rows: readonly SideRow[],
  left: number,
): void {
  context.font = `700 12px ${palette.fontSans}`;
  context.textAlign = 'center';
  context.textBaseline = 'middle';
  context.fillStyle = palette.foreground;
  const centre = left + OPTION_CHAIN_STRIKE_WIDTH / 2;
  for (const { row, y } of rows) {
    context.fillText(formatStrike(row.strike, table), centre, y + MIDDLE, OPTION_CHAIN_STRIKE_WIDTH - 6);
  }
}
