/*
 * Turns the theme's CSS variables into finished colours for painting the ladder. They are read at
 * the given element, because a canvas cannot resolve the variables itself, and the opacities are
 * mixed in at the same time. The result is a snapshot: after a change of theme it has to be read
 * again.
 */
import { getColorWithOpacity, getCssVarColor } from '@/ui/colors';

const DEEPER_BAR_ALPHA = 0.38;

/** The colours of one side of the market. */
interface SidePalette {
  /**
   * The full colour, from which the others are thinned; on a dark theme the border keeps it whole.
   */
  readonly accent: string;
  /** The bar of a level behind the best one. */
  readonly deeperBar: string;
  /**
   * Twice as strong on a dark theme, 0.4 against 0.2, as is the other end with 0.3 against 0.15.
   */
  readonly pillStart: string;
  readonly pillEnd: string;
  readonly pillBorder: string;
}

export interface LadderPalette {
  readonly background: string;
  readonly foreground: string;
  readonly otherPrices: string;
  readonly currentRow: string;
  readonly currentDot: string;
  readonly onFill: string;
  readonly pill: string;
  readonly pillMiddle: string;
  readonly pillPrice: string;
  readonly buy: SidePalette;
  readonly sell: SidePalette;
}

/** Reads the theme's colours; a drawing needs them ready, with their opacities. */
export function readPalette(element: Element, isDark: boolean): LadderPalette {
  const read = (name: string) => getCssVarColor(name, element);
  const [background, foreground, onFill] = [read('--card'), read('--foreground'), read('--on-fill')];
  const yellow = read('--zent-yellow-bright');
  const pill = read('--ladder-pill');
  const sideOf = (accent: string): SidePalette => ({
    accent,
    deeperBar: getColorWithOpacity(accent, DEEPER_BAR_ALPHA),
    pillStart: getColorWithOpacity(accent, isDark ? 0.4 : 0.2),
    pillEnd: getColorWithOpacity(accent, isDark ? 0.3 : 0.15),
    pillBorder: isDark ? accent : getColorWithOpacity(accent, 0.7),
  });
  return {
    background,
    foreground,
    onFill,
    pill,
    otherPrices: getColorWithOpacity(foreground, 0.88),
    currentRow: getColorWithOpacity(yellow, 0.18),
    currentDot: yellow,
    pillMiddle: getColorWithOpacity(pill, isDark ? 0.92 : 0.96),
    pillPrice: isDark ? onFill : foreground,
    buy: sideOf(read('--zent-red')),
    sell: sideOf(read('--zent-green')),
  };
}
