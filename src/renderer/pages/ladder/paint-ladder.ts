/*
 * Paints one frame of the price ladder on a canvas: background, visible rows with their volume
 * bars and prices, then the pill of the hovered order. Everything is placed from the scroll offset
 * and from a price column centred in the view, whose edges are where the bars start. The bars of
 * the best bid and ask take their height from the GlidingBars object, which outlives the frame;
 * its begin and end must enclose the row loop. The returned flag tells the caller whether a bar is
 * still moving.
 */
import { textWidth } from '@/charts/surface/text-width';
import { formatLadderPrice } from '../../shared/order-tickets/ticket/ticket-prices';
import type { GlidingBars } from './gliding-bars';
import { LADDER_FONT, LADDER_ROW_COUNT, PAD_X, PRICE_COL_WIDTH, ROW_HEIGHT } from './ladder-layout';
import type { LadderPalette } from './ladder-palette';
import type { LadderPicture } from './ladder-view';
import { drawOrderPill } from './paint-order-pill';

/** What the mark of the last price takes beside the prices. */
const MARK_SPACE = 13;

type Canvas = CanvasRenderingContext2D;

interface Brush {
  readonly context: Canvas;
  readonly palette: LadderPalette;
  readonly bars: GlidingBars;
  readonly tick: number;
  /** The user wants no movement. */
  readonly isCalm: boolean;
}

/** Draws the stretch of the ladder that can be seen; yields whether a bar is still on its way. */
export function paintLadder(brush: Brush, picture: LadderPicture): boolean {
  const { context, palette, bars, tick, isCalm } = brush;
  const { rows, scroll, width, height, hover } = picture;
  const middle = width / 2;
  // Six digits and more need room beside the mark of the last price.
  const longest = formatLadderPrice(rows[0]?.price ?? 0, tick);
  // The mark's space is added on both sides to keep the prices centred: a text 60 wide needs 86,
  // and the fixed width holds if it is larger.
  const column = Math.max(PRICE_COL_WIDTH, textWidth(longest, LADDER_FONT) + 2 * MARK_SPACE);
  const left = middle - column / 2;
  const right = middle + column / 2;

  context.fillStyle = palette.background;
  context.fillRect(0, 0, width, height);
  context.textBaseline = 'middle';
  context.font = LADDER_FONT;

  bars.begin();
  // One spare row is taken at either end, within the ladder's bounds. Were rows 30 high, a scroll
  // of 95 and a height of 300 would give rows 2 to 15.
  const first = Math.max(0, Math.floor(scroll / ROW_HEIGHT) - 1);
  const last = Math.min(LADDER_ROW_COUNT - 1, Math.ceil((scroll + height) / ROW_HEIGHT) + 1);
  for (let index = first; index <= last; index++) {
    const row = rows[index];
    // The picture may hold fewer rows than LADDER_ROW_COUNT, or none.
    if (!row) continue;
    const top = index * ROW_HEIGHT - scroll;
    if (row.isCurrent) {
      context.fillStyle = palette.currentRow;
      context.fillRect(0, top, width, ROW_HEIGHT);
      context.fillStyle = palette.currentDot;
      context.beginPath();
      // The dot reaches from 5.5 to 10.5 inside the column's edge, within the 13 kept free by
      // MARK_SPACE.
      context.arc(left + 8, top + ROW_HEIGHT / 2, 2.5, 0, 2 * Math.PI);
      context.fill();
    }
    // Neither a missing volume nor one of zero gets a bar. Only the best bid's bar glides; deeper
    // levels are drawn right at their row.
    if (row.buyVolume) {
      drawVolumeBar(context, {
        volume: row.buyVolume,
        ratio: row.buyVolumeRatio,
        extendsLeft: true,
        edge: left,
        sideWidth: left - 2 * PAD_X,
        y: row.isBid ? bars.place('buy', top, isCalm) : top,
        ...volumeBarPaint(palette, 'buy', row.buyDepth),
      });
    }
    if (row.sellVolume) {
      drawVolumeBar(context, {
        volume: row.sellVolume,
        ratio: row.sellVolumeRatio,
        extendsLeft: false,
        edge: right,
        sideWidth: width - right - 2 * PAD_X,
        y: row.isAsk ? bars.place('sell', top, isCalm) : top,
        ...volumeBarPaint(palette, 'sell', row.sellDepth),
      });
    }
    context.fillStyle = row.isCurrent ? palette.foreground : palette.otherPrices;
    context.textAlign = 'center';
    context.fillText(formatLadderPrice(row.price, tick), middle, top + ROW_HEIGHT / 2);
  }
  // Drawn after the rows, so that the pill covers their prices and bars.
  if (hover) {
    const { hit, y } = hover;
    drawOrderPill(context, { hit, y, width, price: formatLadderPrice(hit.row.price, tick) }, palette);
  }
  return bars.end();
}

/**
 * Depth counts from 0, the best level, which gets the strong accent; a row without a depth is
 * painted the same way.
 */
const volumeBarPaint = (palette: LadderPalette, side: 'buy' | 'sell', depth = 0) =>
  depth === 0
    ? { fill: palette[side].accent, ink: palette.onFill }
    : { fill: palette[side].deeperBar, ink: palette.foreground };

interface VolumeBar {
  readonly volume: number;
  readonly ratio: number;
  readonly fill: string;
  readonly ink: string;
  /** The side of the price column at which the bar begins. */
  readonly edge: number;
  readonly sideWidth: number;
  readonly y: number;
  readonly extendsLeft: boolean;
}

function drawVolumeBar(context: Canvas, bar: VolumeBar): void {
  const { volume, ratio, edge, sideWidth, y, extendsLeft } = bar;
  const text = String(Math.trunc(volume));
  // The number must fit whatever the ratio. With a side 100 wide and a text of 20, a ratio of 0.5
  // gives 50, but 0.1 would give 10 and is raised to 32.
  const width = Math.max(textWidth(text, LADDER_FONT) + 12, Math.max(8, sideWidth) * ratio);
  context.fillStyle = bar.fill;
  context.beginPath();
  context.roundRect(extendsLeft ? edge - width : edge, y + 3, width, ROW_HEIGHT - 6, 3);
  context.fill();
  context.fillStyle = bar.ink;
  // The number hangs on the price column's side, 6 from the edge, so it stays put while the bar's
  // length changes.
  context.textAlign = extendsLeft ? 'right' : 'left';
  context.fillText(text, extendsLeft ? edge - 6 : edge + 6, y + ROW_HEIGHT / 2);
}
