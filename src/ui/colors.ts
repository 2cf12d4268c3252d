import { type Color, formatHex, formatHex8, formatRgb, parse } from 'culori';

/** Colours by name, for series and their tips. */
export const BASE_COLORS = {
  red: 'var(--zent-red)',
  orange: 'var(--zent-skew)',
  green: 'var(--zent-green)',
  blue: 'var(--zent-border-blue)',
  purple: 'var(--zent-purple)',
  lightgray: 'var(--muted-foreground)',
} as const;

/** Converts a colour text and leaves alone what is none. */
function convert(color: string, write: (parsed: Color) => string): string {
  const parsed = parse(color);
  return parsed ? write(parsed) : color;
}

/** Any CSS colour as #rrggbb, or as #rrggbbaa when it is translucent. */
export function oklchStringToHex(color: string): string {
  return convert(color, (parsed) => ((parsed.alpha ?? 1) < 1 ? formatHex8(parsed) : formatHex(parsed)));
}

export function colorWithAlphaHex(color: string, alpha: number): string {
  return convert(color, (parsed) => formatHex8({ ...parsed, alpha }));
}

export function getColorWithOpacity(color: string, opacity: number): string {
  return convert(color, (parsed) => formatRgb({ ...parsed, alpha: Math.min(Math.max(opacity, 0), 1) }));
}

/** The value of a style variable of the theme, for charts and canvases, which know no variables. */
export function getCssVarColor(varName: string, element?: Element | null): string {
  const source = element ?? globalThis.document?.documentElement;
  if (!source) return '';
  return oklchStringToHex(getComputedStyle(source).getPropertyValue(varName).trim());
}
