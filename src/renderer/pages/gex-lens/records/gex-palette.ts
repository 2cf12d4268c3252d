import { getCssVarColor } from '@/ui/colors';

/** Calls and positive values are red, puts and negative ones green. */
export interface GexPalette {
  call: string;
  put: string;
  up: string;
  down: string;
  amber: string;
  cyan: string;
}

const readColor = (name: string, fallback: string) => getCssVarColor(name) || fallback;

/** The theme's colours for canvases, read afresh at every call. */
export function getGexPalette(): GexPalette {
  const red = readColor('--zent-red', '#ea3943');
  const green = readColor('--zent-green', '#16c784');
  return {
    call: red,
    put: green,
    up: red,
    down: green,
    amber: readColor('--zent-yellow-amber', '#b8860b'),
    cyan: readColor('--zent-rv', '#01c6d1'),
  };
}

/** The same colours for the page's own elements. */
export const signColor = (value: number): string => (value < 0 ? 'var(--zent-green)' : 'var(--zent-red)');
export const signClass = (value: number): string => (value < 0 ? 'text-down' : 'text-up');
