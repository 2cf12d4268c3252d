import type { ChartTheme } from '../contract';
import type { DrawingStyle } from './drawing';

/** How drawings look that say nothing else themselves. */
export type DrawingOptions = DrawingStyle & {
  selectedColor?: string;
  /** Edge of the squares at a drawing's points. */
  handleSize?: number;
  /** How near a pointer must come. */
  hitTolerance?: number;
};

export type ResolvedDrawingOptions = DrawingOptions &
  Required<Pick<DrawingOptions, 'color' | 'selectedColor' | 'lineWidth' | 'handleSize' | 'hitTolerance'>>;

const DEFAULTS = { lineWidth: 1.5, handleSize: 8, hitTolerance: 6 };

/** Colours that are not given are the theme's, whichever it is. */
export function resolveDrawingOptions(
  given: DrawingOptions,
  { drawing }: Pick<ChartTheme, 'drawing'>,
): ResolvedDrawingOptions {
  return { color: drawing.line, selectedColor: drawing.selected, ...DEFAULTS, ...given };
}
