import type { OptionChainModel } from '../model/chain-model';
import { type Brush, coloursOfPrice, coloursOfSide } from './brush';
import { type ChainSide, insideSide, pickedPrices } from './chain-layout';
import { type ChainTable, isPriceColumn } from './chain-table';
import {
  CELL_STEP,
  type ChainHit,
  type ChainViewport,
  OPTION_CHAIN_COLUMN_WIDTH,
  OPTION_CHAIN_ROW_HEIGHT,
  OPTION_CHAIN_STRIKE_WIDTH,
} from './geometry';
import type { PriceFlashes } from './price-flashes';

const FLASH_GROUND = 0.12;

/** Where the user is on the table. */
export interface ChainMarks {
  readonly hovered: ChainHit | null;
  /** The cell that the keys act on, while they are in use. */
  readonly active: ChainHit | null;
  readonly selected: { readonly strike: number; readonly optionType: 'C' | 'P' | '' } | null;
}

export interface GroundBrush extends Brush {
  readonly flashes: PriceFlashes;
  readonly now: number;
  /** The user's system asks for less movement. */
  readonly isCalm: boolean;
}

interface Ground {
  readonly table: ChainTable;
  readonly model: OptionChainModel | null;
  readonly viewport: ChainViewport;
  readonly marks: ChainMarks;
  readonly sides: readonly ChainSide[];
}

/** All that lies under the figures: it moves with every picture, while the figures stay until they change. */
export function paintGround(brush: GroundBrush, { table, model, viewport, marks, sides }: Ground): void {
  const { context, palette } = brush;
  const { sideViewportWidth, viewportHeight } = viewport;
  context.fillStyle = palette.background;
  // The canvas ends a little beyond the table. It counts pixels of the screen, which may be fewer than the page's.
  context.fillRect(0, 0, context.canvas.width * 2, context.canvas.height * 2);
  for (const side of sides) {
    insideSide(context, side, viewportHeight, () => {
      paintBands(brush, side, marks);
      for (const { column, x, index } of side.columns) {
        if (column.key === 'oi') paintBars(brush, side, x, model?.maxOi ?? 0);
        if (isPriceColumn(column.key)) paintButtons(brush, side, table, marks, { x, index, key: column.key });
      }
      paintRing(brush, side, marks);
      context.fillStyle = palette.rowLine;
      for (const { y } of side.rows) {
        context.fillRect(side.left, y + OPTION_CHAIN_ROW_HEIGHT - 1, side.width, 1);
      }
    });
  }
  context.fillStyle = palette.border;
  for (const { y } of sides[0]?.rows ?? []) {
    context.fillRect(sideViewportWidth, y + OPTION_CHAIN_ROW_HEIGHT - 1, OPTION_CHAIN_STRIKE_WIDTH, 1);
  }
  context.fillRect(sideViewportWidth, 0, 1, viewportHeight);
  context.fillRect(sideViewportWidth + OPTION_CHAIN_STRIKE_WIDTH - 1, 0, 1, viewportHeight);
}

const optionHitOn = ({ optionType }: ChainSide, hit: ChainHit | null) =>
  hit?.kind === 'option' && hit.optionType === optionType ? hit : undefined;

function paintBands({ context, palette }: Brush, side: ChainSide, { selected, hovered }: ChainMarks): void {
  const hoveredRow = optionHitOn(side, hovered)?.rowIndex;
  for (const { index, row, y } of side.rows) {
    const band = [side.left, y, side.width, OPTION_CHAIN_ROW_HEIGHT] as const;
    if (selected?.optionType === side.optionType && selected.strike === row.strike) {
      context.fillStyle = palette.selectedRow;
      context.fillRect(...band);
    }
    if (hoveredRow === index) {
      context.fillStyle = palette.hoveredRow;
      context.fillRect(...band);
    }
  }
}

/** Open interest as bars that grow away from the strike. */
function paintBars(brush: Brush, { optionType, rows }: ChainSide, x: number, maxOi: number): void {
  if (maxOi <= 0) return;
  brush.context.fillStyle = coloursOfSide(brush, optionType).bar;
  for (const { quote, y } of rows) {
    if (!quote || quote.oi <= 0) continue;
    const width = OPTION_CHAIN_COLUMN_WIDTH * Math.min(1, quote.oi / maxOi);
    const left = optionType === 'C' ? x + OPTION_CHAIN_COLUMN_WIDTH - width : x;
    brush.context.fillRect(left, y + 4, width, 24);
  }
}

function paintButtons(
  brush: GroundBrush,
  side: ChainSide,
  table: ChainTable,
  { hovered }: ChainMarks,
  { x, index, key }: { x: number; index: number; key: 'bid' | 'ask' },
): void {
  const { context, palette, flashes, now, isCalm } = brush;
  const colours = coloursOfPrice(brush, key);
  const isPicked = pickedPrices(table, side.optionType);
  const hit = optionHitOn(side, hovered);
  const hoveredRow = hit?.columnIndex === index ? hit.rowIndex : undefined;
  const colourOf = (row: (typeof side.rows)[number]) => {
    if (isPicked(row.row, key)) return colours.selected;
    return row.index === hoveredRow ? palette.hoveredPrice : palette.price;
  };
  for (const colour of [palette.price, palette.hoveredPrice, colours.selected]) {
    context.fillStyle = colour;
    context.beginPath();
    for (const row of side.rows) {
      if (colourOf(row) === colour) context.roundRect(x + 0.5, row.y + 2, 63, 28, 6);
    }
    context.fill();
  }
  context.fillStyle = colours.plain;
  context.strokeStyle = colours.plain;
  context.lineWidth = 1.5;
  for (const { code, quote, y } of side.rows) {
    const strength = code && flashes.take(`${code}:${key}`, quote?.[key] ?? 0, now, isCalm);
    if (!strength) continue;
    context.beginPath();
    context.roundRect(x + 1.25, y + 2.75, 61.5, 26.5, 5.25);
    context.globalAlpha = strength;
    context.stroke();
    // The price has the same colour: on a strong ground nobody could read it.
    context.globalAlpha = strength * FLASH_GROUND;
    context.fill();
  }
  context.globalAlpha = 1;
}

function paintRing({ context, palette }: Brush, side: ChainSide, { active }: ChainMarks): void {
  const hit = optionHitOn(side, active);
  const row = side.rows.find(({ index }) => index === hit?.rowIndex);
  const [first] = side.columns;
  if (!row || !first || typeof hit?.columnIndex !== 'number') return;
  const x = first.x + (hit.columnIndex - first.index) * CELL_STEP;
  context.strokeStyle = palette.ring;
  context.lineWidth = 2;
  context.beginPath();
  context.roundRect(x + 1, row.y + 2, 62, 28, 4);
  context.stroke();
}
