/*
 * Paints the visible part of the option chain onto a canvas. paintChain clears the area, works out
 * which rows are in view and hands that one list to both sides and to the strikes between them, so
 * all three agree on each row's place. Within a side the order is row backgrounds, cells, focus
 * ring and row lines, each lying over the one before. The horizontal scroll of a side is contained
 * in the start of its content, and clipping keeps it within its bounds.
 */
import type { OptionChainModel, OptionType } from '../model/chain-model';
import { type Brush, drawText } from './brush';
import { type ChainTable, codeOf, columnsOf, formatStrike, optionRowAt } from './chain-table';
import {
  CELL_STEP,
  type ChainHit,
  type ChainViewport,
  contentStart,
  getOptionChainTableWidth,
  OPTION_CHAIN_COLUMN_WIDTH,
  OPTION_CHAIN_ROW_HEIGHT,
  OPTION_CHAIN_STRIKE_WIDTH,
} from './geometry';
import { paintColumn, type SideRow } from './paint-columns';

/** Where the user is on the table. */
export interface ChainMarks {
  readonly hovered: ChainHit | null;
  /** The cell that the keys act on, while they are in use. */
  readonly active: ChainHit | null;
  /**
   * An empty optionType matches neither side, so no row is marked then.
   */
  readonly selected: { readonly strike: number; readonly optionType: OptionType | '' } | null;
}

export interface ChainPicture {
  readonly table: ChainTable;
  readonly model: OptionChainModel | null;
  readonly viewport: ChainViewport;
  readonly marks: ChainMarks;
}

type ShownRow = Pick<SideRow, 'row' | 'y'> & { readonly index: number };

export function paintChain(brush: Brush, picture: ChainPicture): void {
  const { context, palette } = brush;
  const { table, viewport } = picture;
  const { scrollTop, viewportHeight, sideViewportWidth: side } = viewport;
  // Covers the previous picture, as the canvas keeps its pixels between paints.
  context.fillStyle = palette.background;
  context.fillRect(0, 0, getOptionChainTableWidth(side), viewportHeight);
  context.textBaseline = 'middle';

  // Takes in rows that are only partly in view. With rows 32 high, a scrollTop of 40 and a height
  // of 100 this gives first 1 and end 5, so rows 1 to 4 are drawn, the first of them at y -8.
  const first = Math.max(0, Math.floor(scrollTop / OPTION_CHAIN_ROW_HEIGHT));
  const end = Math.min(table.rows.length, Math.ceil((scrollTop + viewportHeight) / OPTION_CHAIN_ROW_HEIGHT));
  const rows: ShownRow[] = [];
  for (let index = first; index < end; index++) {
    const row = optionRowAt(table, index);
    // An index without an option row stays blank but keeps its space, so index, not the position
    // in this list, is what hits are compared with.
    if (row) rows.push({ index, row, y: index * OPTION_CHAIN_ROW_HEIGHT - scrollTop });
  }
  paintSide(brush, picture, 'C', rows);
  paintSide(brush, picture, 'P', rows);
  paintStrikes(brush, picture, rows);
  // Ends the two vertical lines at the last row when the table is shorter than the viewport.
  const height = Math.min(viewportHeight, end * OPTION_CHAIN_ROW_HEIGHT - scrollTop);
  context.fillStyle = palette.border;
  context.fillRect(side, 0, 1, height);
  context.fillRect(side + OPTION_CHAIN_STRIKE_WIDTH - 1, 0, 1, height);
}

function paintSide(
  brush: Brush,
  { table, model, viewport, marks }: ChainPicture,
  optionType: OptionType,
  rows: readonly ShownRow[],
): void {
  const { context, palette } = brush;
  const { sideViewportWidth: width, viewportHeight } = viewport;
  const left = optionType === 'C' ? 0 : width + OPTION_CHAIN_STRIKE_WIDTH;
  const isOnSide = (hit: ChainHit | null) => hit?.kind === 'option' && hit.optionType === optionType;
  const { hovered, active, selected } = marks;

  // The clip keeps half-scrolled columns off the strikes and the other side. It must be undone by
  // the restore at the end: clips intersect, so the second side would otherwise have no area left
  // to paint on.
  context.save();
  context.beginPath();
  context.rect(left, 0, width, viewportHeight);
  context.clip();
  const bandOf = (y: number) => [left, y, width, OPTION_CHAIN_ROW_HEIGHT] as const;
  for (const { index, row, y } of rows) {
    if (selected?.optionType === optionType && selected.strike === row.strike) {
      context.fillStyle = palette.selectedRow;
      context.fillRect(...bandOf(y));
    }
    // Comes after the selection, so a row that is both shows the hover colour on top.
    if (isOnSide(hovered) && hovered?.rowIndex === index) {
      context.fillStyle = palette.hoveredRow;
      context.fillRect(...bandOf(y));
    }
  }

  const columns = columnsOf(table, optionType);
  const start = contentStart(optionType, columns.length, viewport);
  // Looks up code and quote once per row, for all columns of the side.
  const sides = rows.map(({ index, row, y }): SideRow => {
    const code = codeOf(row, optionType);
    const isHovered = hovered?.kind === 'option' && isOnSide(hovered) && hovered.rowIndex === index;
    return {
      ...{ row, y, code, quote: model?.quotesByCode.get(code) },
      hoveredColumn: isHovered ? hovered.columnIndex : null,
    };
  });
  columns.forEach((column, index) => {
    const x = start + index * CELL_STEP;
    // Skips columns wholly outside the side; one that is partly inside is painted in full and cut
    // by the clip.
    if (x + OPTION_CHAIN_COLUMN_WIDTH <= left || x >= left + width) return;
    paintColumn(brush, { column, index, x, optionType, table, maxOi: model?.maxOi ?? 0 }, sides);
  });

  const ringed = active?.kind === 'option' && isOnSide(active) ? active : undefined;
  // Finds nothing when the active row is scrolled out of view, and then no ring is drawn.
  const ringedRow = rows.find(({ index }) => index === ringed?.rowIndex);
  if (ringed && ringedRow && ringed.columnIndex !== null) {
    context.strokeStyle = palette.ring;
    context.lineWidth = 2;
    context.beginPath();
    context.roundRect(start + ringed.columnIndex * CELL_STEP + 1, ringedRow.y + 2, 62, 28, 4);
    context.stroke();
  }
  context.fillStyle = palette.rowLine;
  for (const { y } of rows) context.fillRect(left, y + OPTION_CHAIN_ROW_HEIGHT - 1, width, 1);
  context.restore();
}

function paintStrikes(brush: Brush, { table, viewport }: ChainPicture, rows: readonly ShownRow[]): void {
  const { context, palette } = brush;
  const left = viewport.sideViewportWidth;
  context.font = `700 12px ${palette.fontSans}`;
  context.textAlign = 'center';
  context.fillStyle = palette.foreground;
  for (const { row, y } of rows) {
    const [x, middle] = [left + OPTION_CHAIN_STRIKE_WIDTH / 2, y + OPTION_CHAIN_ROW_HEIGHT / 2];
    drawText(brush, formatStrike(row.strike, table), x, middle, OPTION_CHAIN_STRIKE_WIDTH - 6);
  }
  context.fillStyle = palette.border;
  for (const { y } of rows) {
    context.fillRect(left, y + OPTION_CHAIN_ROW_HEIGHT - 1, OPTION_CHAIN_STRIKE_WIDTH, 1);
  }
}
