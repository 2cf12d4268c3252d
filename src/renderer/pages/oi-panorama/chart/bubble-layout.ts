import { textWidth } from '@/charts/surface/text-width';
import { clamp } from '@/shared-core/format/numbers';
import type { Gutter } from '../../../shared/market-parts/quadrant/quadrant-axis';
import type { Bubble } from './bubbles';
import { placeLabels } from './label-places';

/** A bubble on the canvas: its centre and size, and how far from the centre its label begins. */
export interface Shape {
  x: number;
  y: number;
  size: number;
  labelX: number;
  labelY: number;
  labelAlpha: number;
}

/** The part of the plot in view: its centre, and how much it is enlarged. */
export interface View {
  x: number;
  y: number;
  zoom: number;
}

export const WHOLE_PLOT: View = { x: 0.5, y: 0.5, zoom: 1 };

export interface Room {
  width: number;
  height: number;
  gutter: Gutter;
  view: View;
  /** Bubbles have a size for small screens already. */
  isSmallScreen: boolean;
}

const LABEL_HEIGHT = 12;
/** A plot of this size takes bubbles as large as they are; in smaller ones they would cover each other. */
const FULL_PLOT = 480;
const SMALLEST_SCALE = 0.5;

export const labelOf = ({ nameCn, name }: Bubble): string => nameCn || name;

export function plotOf({ width, height, gutter, view }: Room) {
  const plotWidth = Math.max(1, width - gutter.left - gutter.right);
  const plotHeight = Math.max(1, height - gutter.top - gutter.bottom);
  return {
    plotWidth,
    plotHeight,
    x: (share: number) => gutter.left + (0.5 + (share - view.x) * view.zoom) * plotWidth,
    y: (share: number) => gutter.top + (0.5 - (share - view.y) * view.zoom) * plotHeight,
  };
}

/** Where everything is to stand. The largest bubbles have the first choice of a place for their label. */
export function layOutBubbles(bubbles: readonly Bubble[], room: Room, font: string): Map<string, Shape> {
  const plot = plotOf(room);
  const share = Math.min(plot.plotWidth, plot.plotHeight) / FULL_PLOT;
  const scale = room.isSmallScreen ? 1 : clamp(share, SMALLEST_SCALE, 1);
  const circles = bubbles
    .toSorted((a, b) => b.size - a.size)
    .map((bubble) => ({ bubble, x: plot.x(bubble.x), y: plot.y(bubble.y), size: bubble.size * scale }));
  const labels = placeLabels(
    circles.map(({ bubble, x, y, size }) => ({
      bubble: { left: x - size / 2, top: y - size / 2, width: size, height: size },
      width: textWidth(labelOf(bubble), font),
      height: LABEL_HEIGHT,
    })),
    room,
  );
  return new Map(
    circles.map(({ bubble, x, y, size }, index) => {
      const { left, top, isCovered } = labels[index]!;
      const label = { labelX: left - x, labelY: top + LABEL_HEIGHT / 2 - y, labelAlpha: isCovered ? 0 : 1 };
      return [bubble.id, { x, y, size, ...label }];
    }),
  );
}

const mix = (from: number, to: number, share: number) => from + (to - from) * share;

export const between = (from: Shape, to: Shape, share: number): Shape => ({
  x: mix(from.x, to.x, share),
  y: mix(from.y, to.y, share),
  size: mix(from.size, to.size, share),
  labelX: mix(from.labelX, to.labelX, share),
  labelY: mix(from.labelY, to.labelY, share),
  labelAlpha: mix(from.labelAlpha, to.labelAlpha, share),
});
