/*
 * Paints the months of a product as a table on a canvas: a title, the skew and then the cells of
 * each column. The canvas is first sized for the screen, scaled and cleared, after which all
 * drawing is in CSS pixels. Texts, colours and frames come ready in the columns.
 */
import { layOnPixels } from '@/charts/surface/canvas-host';
import { exactPixelRatioOf } from '@/charts/surface/pixel-ratio';
import type { HeatmapColumn } from './heatmap-columns';
import { GRID_LAYOUT, HEATMAP_HEIGHT } from './tile-size';

const { expiryWidth, headerHeight, dataRowHeight } = GRID_LAYOUT;

/** At every zoom of the page so many pixels are a whole number of the screen's. */
const WHOLE_PIXELS = 20;
const FONT_SIZE = 11;

/** Lays the canvas on the pixels of the screen, or its small figures would be blurred. */
function fitCanvas(canvas: HTMLCanvasElement, columns: number): CanvasRenderingContext2D | null {
  const ratio = exactPixelRatioOf(canvas);
  const width = columns * expiryWidth;
  // Rounded up to a multiple of 20, so some empty ground may remain below the last row.
  const height = Math.ceil(HEATMAP_HEIGHT / WHOLE_PIXELS) * WHOLE_PIXELS;
  const [deviceWidth, deviceHeight] = [Math.round(width * ratio), Math.round(height * ratio)];
  // Setting a size resets the whole canvas, so it is done only on a change.
  if (canvas.width !== deviceWidth || canvas.height !== deviceHeight) {
    canvas.width = deviceWidth;
    canvas.height = deviceHeight;
    canvas.style.width = `${width}px`;
    canvas.style.height = `${height}px`;
  }
  layOnPixels([canvas], canvas.closest('[data-cloud]'));
  const context = canvas.getContext('2d');
  // Replaces the former transform; scaling anew at each drawing would multiply the ratios.
  context?.setTransform(ratio, 0, 0, ratio, 0, 0);
  context?.clearRect(0, 0, width, height);
  return context;
}

export function drawHeatmap(
  canvas: HTMLCanvasElement,
  columns: readonly HeatmapColumn[],
  titleColor: string,
): void {
  const context = fitCanvas(canvas, columns.length);
  if (!context) return;
  // Set after the fitting, because a resize puts font and alignment back to their defaults.
  context.font = `${FONT_SIZE}px ${getComputedStyle(canvas).fontFamily}`;
  context.textAlign = 'center';
  context.textBaseline = 'middle';
  const write = (text: string, color: string, x: number, middle: number) => {
    context.fillStyle = color;
    context.fillText(text, x + expiryWidth / 2, middle + 0.5);
  };
  columns.forEach(({ title, skew, cells }, column) => {
    const x = column * expiryWidth;
    write(title, titleColor, x, headerHeight / 2);
    write(skew.text, skew.color, x, headerHeight + dataRowHeight / 2);
    cells.forEach(({ text, look, frame }, row) => {
      // The skew takes the first row below the title, hence row + 1.
      const y = headerHeight + (row + 1) * dataRowHeight;
      context.fillStyle = look.backgroundColor;
      context.fillRect(x, y, expiryWidth, dataRowHeight);
      if (frame) {
        const { width, color } = frame;
        context.strokeStyle = color;
        context.lineWidth = width;
        // A stroke lies half on each side of its path. For a width of 4 the path is moved in by 2,
        // which keeps the frame off the neighbouring cells.
        context.strokeRect(x + width / 2, y + width / 2, expiryWidth - width, dataRowHeight - width);
      }
      // Written last, or ground and frame would cover it.
      write(text, look.color, x, y + dataRowHeight / 2);
    });
  });
}
