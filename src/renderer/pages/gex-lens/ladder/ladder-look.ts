import type { ChartTheme } from '@/charts/canvas/contract';
import { type GexPalette, getGexPalette } from '../records/gex-palette';

/** What the ladder is drawn with: read once for each theme. */
export interface LadderLook extends GexPalette {
  axis: ChartTheme['axis'];
  crosshair: ChartTheme['crosshair'];
  border: string;
  font: (size: number, weight?: number) => string;
}

export function readLadderLook({ axis, crosshair, border }: ChartTheme): LadderLook {
  const palette = getGexPalette();
  return {
    ...palette,
    axis,
    crosshair,
    border: border.standard,
    font: (size, weight = 400) => `${weight} ${size}px ${palette.fontFamily}`,
  };
}
