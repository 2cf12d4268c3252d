import { textWidth } from '@/charts/surface/text-width';
import type { Gutter } from '../../market-parts/quadrant/quadrant-axis';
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

export interface Room {
  width: number;
  height: number;
  gutter: Gutter;
}

const LABEL_HEIGHT = 12;

export const labelOf = ({ nameCn, name }: Bubble): string => nameCn || name;

export function plotOf({ width, height, gutter }: Room) {
  const plotWidth = Math.max(1, width - gutter.left - gutter.right);
  const plotHeight = Math.max(1, height - gutter.top - gutter.bottom);
  return {
    x: (share: number) => gutter.left + share * plotWidth,
    y: (share: number) => gutter.top + (1 - share) * plotHeight,
  };
}

export function layOutBubbles(bubbles: readonly Bubble[], room: Room, font: string): Shape[] {
  const plot = plotOf(room);
  const centres = bubbles.map(({ x, y }) => ({ x: plot.x(x), y: plot.y(y) }));
  const labels = placeLabels(
    bubbles.map((bubble, index) => ({
      bubble: {
        left: centres[index]!.x - bubble.size / 2,
        top: centres[index]!.y - bubble.size / 2,
        width: bubble.size,
        height: bubble.size,
      },
      width: textWidth(labelOf(bubble), font),
      height: LABEL_HEIGHT,
    })),
    room,
  );
  return bubbles.map(({ size }, index) => {
    const { x, y } = centres[index]!;
    const { left, top } = labels[index]!;
    return { x, y, size, labelX: left - x, labelY: top + LABEL_HEIGHT / 2 - y, labelAlpha: 1 };
  });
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
