import { layOnPixels } from '@/charts/surface/canvas-host';
import { exactPixelRatioOf } from '@/charts/surface/pixel-ratio';
import type { OptionChainQuote, OptionType } from '../model/chain-model';
import { type ChainSide, insideSide, layOutSide, type SideRow } from './chain-layout';
import { type ChainPalette, readPalette } from './chain-palette';
import type { ChainTable } from './chain-table';
import { type ChainViewport, getOptionChainTableWidth, OPTION_CHAIN_ROW_HEIGHT } from './geometry';
import { paintFigures, paintStrikes } from './paint-figures';
import { type ChainMarks, paintGround } from './paint-ground';
import { PriceFlashes } from './price-flashes';
import { paintSweep, type RowSweep } from './row-sweep';

type WrittenRows = Map<number, OptionChainQuote | undefined>;

/**
 * Two canvases, one over the other. To write figures takes by far the most time, so they stand on a canvas of their
 * own and are written when they change; what moves all the time, such as the light behind a new price, lies beneath.
 */
export class ChainSurface {
  isDark = true;
  /** What scrolls the table. */
  scroller: Element | null = null;
  readonly #ground: HTMLCanvasElement;
  readonly #figures: HTMLCanvasElement;
  readonly #flashes = new PriceFlashes();
  readonly #calm = matchMedia('(prefers-reduced-motion: reduce)');
  readonly #written: Record<OptionType, WrittenRows> = { C: new Map(), P: new Map() };
  #palette: ChainPalette | undefined;
  #drawn: ChainViewport | undefined;
  #ratio = 0;

  constructor(ground: HTMLCanvasElement, figures: HTMLCanvasElement) {
    this.#ground = ground;
    this.#figures = figures;
  }

  /** All figures may have changed, or the colours of the theme. */
  rewrite(): void {
    this.#palette = undefined;
    this.#drawn = undefined;
  }

  /** Tells whether something is still moving. */
  draw(table: ChainTable, viewport: ChainViewport, marks: ChainMarks, sweep?: RowSweep): boolean {
    const ground = this.#ground.getContext('2d', { alpha: false });
    const figures = this.#figures.getContext('2d');
    if (!ground || !figures || viewport.sideViewportWidth <= 0 || viewport.viewportHeight <= 0) return false;
    this.#fit(viewport);
    this.#palette ??= readPalette(this.#ground, this.isDark);
    const palette = this.#palette;
    const model = table.source.getSnapshot();
    const sides = (['C', 'P'] as const).map((type) => layOutSide(table, model, viewport, type));

    this.#place(figures, viewport);
    // Other parts of the page may have moved the table.
    this.align();
    const ratio = this.#ratio;
    figures.setTransform(ratio, 0, 0, ratio, 0, 0);
    for (const side of sides) this.#write({ context: figures, palette }, side, table, viewport);

    ground.setTransform(ratio, 0, 0, ratio, 0, 0);
    const now = performance.now();
    const brush = { context: ground, palette, flashes: this.#flashes, now, isCalm: this.#calm.matches };
    paintGround(brush, { table, model, viewport, marks, sides });
    const isSweeping = sweep !== undefined && paintSweep(brush, sweep, viewport);
    return this.#flashes.isRunning(now) || isSweeping;
  }

  #write(
    brush: Parameters<typeof paintFigures>[0],
    side: ChainSide,
    table: ChainTable,
    viewport: ChainViewport,
  ): void {
    const written = this.#written[side.optionType];
    const isNew = ({ index }: SideRow) => !written.has(index);
    const changed = side.rows.filter((row) => isNew(row) || written.get(row.index) !== row.quote);
    if (changed.length === 0) return;
    if (side.optionType === 'C') {
      paintStrikes(brush, table, changed.filter(isNew), viewport.sideViewportWidth);
    }
    insideSide(brush.context, side, viewport.viewportHeight, () => {
      for (const { y } of changed) {
        brush.context.clearRect(side.left, y, side.width, OPTION_CHAIN_ROW_HEIGHT);
      }
      paintFigures(brush, side, table, changed);
    });
    for (const { index, quote } of changed) written.set(index, quote);
  }

  /** Lays both canvases on whole pixels of the screen: between two of them every figure would be blurred. */
  align(): void {
    layOnPixels([this.#ground, this.#figures], this.scroller);
  }

  #move(): void {
    const transform = `translate(0, ${this.#drawn?.scrollTop ?? 0}px)`;
    for (const { style } of [this.#ground, this.#figures]) {
      if (style.transform !== transform) style.transform = transform;
    }
  }

  /** Begins with an empty sheet when the picture shows another part of the table. */
  #place(context: CanvasRenderingContext2D, viewport: ChainViewport): void {
    if (this.#drawn === viewport) return;
    this.#drawn = viewport;
    this.#move();
    context.resetTransform();
    context.clearRect(0, 0, this.#figures.width, this.#figures.height);
    for (const written of Object.values(this.#written)) written.clear();
  }

  /** One pixel of a canvas for one of the screen, at any zoom of the page: anything else would blur the figures. */
  #fit({ sideViewportWidth, viewportHeight }: ChainViewport): void {
    const ratio = exactPixelRatioOf(this.#ground);
    const width = wholePixels(getOptionChainTableWidth(sideViewportWidth), ratio);
    const height = wholePixels(viewportHeight, ratio);
    const [deviceWidth, deviceHeight] = [Math.round(width * ratio), Math.round(height * ratio)];
    const { width: lastWidth, height: lastHeight } = this.#ground;
    if (ratio === this.#ratio && lastWidth === deviceWidth && lastHeight === deviceHeight) return;
    this.#ratio = ratio;
    this.#drawn = undefined;
    for (const canvas of [this.#ground, this.#figures]) {
      canvas.width = deviceWidth;
      canvas.height = deviceHeight;
      canvas.style.width = `${width}px`;
      canvas.style.height = `${height}px`;
    }
  }
}

/** The next size that is whole both on the page and on the screen. The browser rounds others, and stretches the picture. */
function wholePixels(size: number, ratio: number): number {
  const start = Math.ceil(size);
  for (let next = start; next < start + 20; next++) {
    if (Math.abs(next * ratio - Math.round(next * ratio)) < 0.001) return next;
  }
  return start;
}
