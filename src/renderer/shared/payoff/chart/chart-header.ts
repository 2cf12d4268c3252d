import type { LineStyle } from '@/strategy-core/display/strategy-chart-lines';
import type { ChartBox } from './chart-frame';

type LegendKind = 'line' | 'probability' | 'previous' | 'target';

export interface LegendItem extends Partial<LineStyle> {
  key: string;
  kind: LegendKind;
  label: string;
}

export interface PlacedLegendItem extends LegendItem {
  /** Of the sample's left end, in the box. */
  x: number;
  y: number;
}

export interface ChartHeader {
  height: number;
  /** What the vertical axis shows. */
  name: string;
  items: PlacedLegendItem[];
}

/** All in pixels. */
const ROW_HEIGHT = 18;
const MIDDLE = 10;
const GAP = 12;
export const SAMPLE_WIDTH = 25;
export const SAMPLE_GAP = 6;

/** The name of the axis and the legend in as many rows as they need. A single line needs no legend. */
export function layOutHeader(name: string, items: readonly LegendItem[], box: ChartBox): ChartHeader {
  const end = box.width * box.scaleX;
  const placed: PlacedLegendItem[] = [];
  let x = box.measureText(name) + GAP;
  let row = 0;
  for (const item of items.length > 1 ? items : []) {
    const width = SAMPLE_WIDTH + SAMPLE_GAP + box.measureText(item.label);
    if (x > 0 && x + width > end) {
      x = 0;
      row++;
    }
    placed.push({ ...item, x: x / box.scaleX, y: (row * ROW_HEIGHT + MIDDLE) / box.scaleY });
    x += width + GAP;
  }
  return { height: ((row + 1) * ROW_HEIGHT) / box.scaleY, name, items: placed };
}
