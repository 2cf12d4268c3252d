/*
 * Converts bubbles, whose places are shares of the plot, into shapes in canvas pixels and
 * interpolates between two such shapes. Circles are computed first, because the labels are placed
 * around their boxes. Results are matched by index, so the order of the bubbles must hold
 * throughout.
 */
import { textWidth } from '@/charts/surface/text-width';
import { clamp } from '@/shared-core/format/numbers';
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
/** A plot of this size takes bubbles as large as they are; in smaller ones they would cover each other. */
const FULL_PLOT = 480;
const SMALLEST_SCALE = 0.5;

/**
 * Used for measuring as well as drawing, so the width reserved fits the text shown.
 */
export const labelOf = ({ nameCn, name }: Bubble): string => nameCn || name;

export function plotOf({ width, height, gutter }: Room) {
  // At least one pixel, so a host without size gives no zero to divide by.
  const plotWidth = Math.max(1, width - gutter.left - gutter.right);
  const plotHeight = Math.max(1, height - gutter.top - gutter.bottom);
  return {
    bubbleScale: clamp(Math.min(plotWidth, plotHeight) / FULL_PLOT, SMALLEST_SCALE, 1),
    x: (share: number) => gutter.left + share * plotWidth,
    // Share 0 lies at the bottom edge, though canvas pixels count downwards.
    y: (share: number) => gutter.top + (1 - share) * plotHeight,
  };
}

export function layOutBubbles(bubbles: readonly Bubble[], room: Room, font: string): Shape[] {
  const plot = plotOf(room);
  const circles = bubbles.map(({ x, y, size }) => ({
    x: plot.x(x),
    y: plot.y(y),
    size: size * plot.bubbleScale,
  }));
  const labels = placeLabels(
    circles.map(({ x, y, size }, index) => ({
      bubble: { left: x - size / 2, top: y - size / 2, width: size, height: size },
      width: textWidth(labelOf(bubbles[index]!), font),
      height: LABEL_HEIGHT,
    })),
    room,
  );
  return circles.map((circle, index) => {
    const { left, top } = labels[index]!;
    // Offsets from the centre let a label travel with its bubble. The vertical one points to the
    // middle of the text: top 100 and centre 90 give 16.
    const labelY = top + LABEL_HEIGHT / 2 - circle.y;
    return { ...circle, labelX: left - circle.x, labelY, labelAlpha: 1 };
  });
}

/**
 * Plain linear mixing; any easing has to be in the share already.
 */
const mix = (from: number, to: number, share: number) => from + (to - from) * share;

export const between = (from: Shape, to: Shape, share: number): Shape => ({
  x: mix(from.x, to.x, share),
  y: mix(from.y, to.y, share),
  size: mix(from.size, to.size, share),
  labelX: mix(from.labelX, to.labelX, share),
  labelY: mix(from.labelY, to.labelY, share),
  labelAlpha: mix(from.labelAlpha, to.labelAlpha, share),
});
