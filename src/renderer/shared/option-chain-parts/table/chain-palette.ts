/*
 * Turns the theme's CSS variables into the colours and font names for painting, with the opacities
 * already worked in. The result is a plain snapshot: it doesn't follow a change of theme and has
 * to be read again.
 */
import { colorWithAlphaHex, getCssVarColor } from '@/ui/colors';

export interface ChainPalette {
  readonly background: string;
  readonly foreground: string;
  readonly faint: string;
  readonly muted: string;
  readonly border: string;
  readonly rowLine: string;
  readonly hoveredRow: string;
  readonly selectedRow: string;
  readonly price: string;
  readonly hoveredPrice: string;
  readonly ring: string;
  readonly ringOff: string;
  readonly iv: string;
  readonly onFill: string;
  readonly onFillFaint: string;
  /** Of rises, of the ask and of calls. */
  readonly red: SideColours;
  /** Of falls, of the bid and of puts. */
  readonly green: SideColours;
  readonly fontMono: string;
  readonly fontSans: string;
}

/**
 * The three shades that are derived from one base colour.
 */
export interface SideColours {
  readonly plain: string;
  readonly selected: string;
  readonly bar: string;
}

/** Reads the theme's colours, with their opacities; once for every theme. */
export function readPalette(element: Element, isDark: boolean): ChainPalette {
  const read = (name: string) => getCssVarColor(name, element);
  const faded = colorWithAlphaHex;
  // Names and variables are matched by position, and the cast hides a difference in their number,
  // so change both lists together.
  const [foreground, border, ring, onFill] = ['--foreground', '--border', '--ring', '--on-fill'].map(
    read,
  ) as [string, string, string, string];
  // The selected shade depends on the theme, 0.75 when dark and 0.9 when light; the bar stays at
  // 0.32 in both.
  const sideOf = (plain: string): SideColours => ({
    plain,
    selected: faded(plain, isDark ? 0.75 : 0.9),
    bar: faded(plain, 0.32),
  });
  // Font names aren't colours, so they bypass the colour helper; spaces around a custom property's
  // value are trimmed.
  const style = getComputedStyle(element);
  return {
    foreground,
    ring,
    onFill,
    background: read('--card'),
    iv: read('--zent-iv'),
    faint: faded(foreground, 0.4),
    muted: faded(foreground, 0.65),
    border: faded(border, 0.5),
    rowLine: faded(border, 0.3),
    hoveredRow: faded(read('--accent'), 0.55),
    selectedRow: faded(ring, 0.08),
    price: faded(foreground, 0.08),
    hoveredPrice: faded(foreground, 0.16),
    ringOff: faded(ring, 0),
    onFillFaint: faded(onFill, 0.8),
    red: sideOf(read('--zent-red')),
    green: sideOf(read('--zent-green')),
    fontMono: style.getPropertyValue('--font-mono').trim(),
    fontSans: style.getPropertyValue('--font-sans').trim(),
  };
}
