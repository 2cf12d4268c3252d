import { textWidth } from './text-width';

const SHARE_BEFORE = { center: 0.5, right: 1 };

/**
 * Writes a number that changes all the time, into a context that aligns texts to the left. The browser works out anew how
 * a text looks that it has not written lately, which takes far longer than the writing; pairs of digits it soon knows.
 */
export function fillFigures(
  context: CanvasRenderingContext2D,
  text: string,
  x: number,
  y: number,
  font: string,
  align: keyof typeof SHARE_BEFORE,
): void {
  const pairs = text.match(/..?/g) ?? [];
  const widths = pairs.map((pair) => textWidth(pair, font));
  let left = x - widths.reduce((sum, width) => sum + width, 0) * SHARE_BEFORE[align];
  pairs.forEach((pair, index) => {
    context.fillText(pair, left, y);
    left += widths[index]!;
  });
}
