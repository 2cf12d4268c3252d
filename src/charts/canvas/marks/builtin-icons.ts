import type { ShapeName } from '../contract';

/** Side of the square that the paths are drawn in, and their size on the chart. */
export const BUILTIN_VIEWBOX = 24;
export const BUILTIN_SIZE = 12;

const filled = (d: string) => [{ d, fill: true }];

export const BUILTIN_ICONS: Record<ShapeName, { d: string; fill: boolean }[]> = {
  arrowUp: filled('M12 3 L21 13 H15.5 V21 H8.5 V13 H3 Z'),
  arrowDown: filled('M12 21 L3 11 H8.5 V3 H15.5 V11 H21 Z'),
  circle: filled('M12 4 A8 8 0 1 1 12 20 A8 8 0 1 1 12 4 Z'),
  diamond: filled('M12 3 L21 12 L12 21 L3 12 Z'),
  square: filled('M5 5 H19 V19 H5 Z'),
  flag: [...filled('M6 4 H19 L15.5 8.5 L19 13 H6 Z'), { d: 'M6 4 V21', fill: false }],
};
