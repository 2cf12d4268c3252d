import { getCssVarColor } from '@/ui/colors';

const VARIABLES = {
  /** Calls, and positive values. */
  call: '--zent-red',
  /** Puts, and negative values. */
  put: '--zent-green',
  flip: '--zent-yellow-amber',
  volatility: '--zent-iv',
  quiet: '--muted-foreground',
  ground: '--background',
} as const;

export type GexColor = keyof typeof VARIABLES;

/** The theme's colours and font as canvases take them. Reading them makes the browser work out its styles. */
export type GexPalette = Record<GexColor | 'fontFamily', string>;

export const getGexPalette = (): GexPalette => ({
  call: getCssVarColor(VARIABLES.call),
  put: getCssVarColor(VARIABLES.put),
  flip: getCssVarColor(VARIABLES.flip),
  volatility: getCssVarColor(VARIABLES.volatility),
  quiet: getCssVarColor(VARIABLES.quiet),
  ground: getCssVarColor(VARIABLES.ground),
  fontFamily: getComputedStyle(document.documentElement).fontFamily,
});

export const colorOfSign = ({ call, put }: GexPalette, value: number): string => (value < 0 ? put : call);

/** The same colours for the page's own elements. */
export const styleColor = (color: GexColor): string => `var(${VARIABLES[color]})`;
export const signColor = (value: number): string => styleColor(value < 0 ? 'put' : 'call');
export const signClass = (value: number): string => (value < 0 ? 'text-down' : 'text-up');
