/*
 * Computes where the entrance's dots stand and how they look, without touching a canvas. A frame
 * holds what depends on progress, and each dot is then derived from it by its distance to the
 * covering ellipse.
 */
import type { ColorScheme } from '../../../ground/window/theme/themes';

const GRID = 24;
const START_RADIUS = 9.5;
const END_RADIUS = 0.75;

export interface Point {
  x: number;
  y: number;
}

/** The centres of the grid's cells. */
export function createAnchors(width: number, height: number): Point[] {
  // Row by row: index 25 is column 1 of row 1, which in a field of 2400 by 1200 lies at 150, 75.
  return Array.from({ length: GRID * GRID }, (_, i) => ({
    x: (width * ((i % GRID) + 0.5)) / GRID,
    y: (height * (Math.floor(i / GRID) + 0.5)) / GRID,
  }));
}

const clamp = (t: number) => Math.min(Math.max(t, 0), 1);
/**
 * Fast at first, then slowing: halfway through, 0.75 of the way is done.
 */
const ease = (t: number) => 1 - (1 - clamp(t)) ** 2;
const smooth = (t: number) => clamp(t) ** 2 * (3 - 2 * clamp(t));

/** What all dots have in common at one moment, and the shrinking ellipse that covers the middle. */
export interface DotFieldFrame {
  settled: number;
  radius: number;
  opacity: number;
  mask: { x: number; y: number; opacity: number } | null;
}

/** `progress` runs from 0 to 1. */
export function createFrame(
  progress: number,
  width: number,
  height: number,
  colorScheme: ColorScheme,
): DotFieldFrame {
  const settled = ease(progress);
  const faded = 1 - (1 - progress) ** 3;
  // The half-axes shrink from 0.56 of the width and 0.62 of the height to 0.09 and 0.062. The
  // cover stays opaque until progress 0.45, then fades.
  const mask = {
    x: width * (0.09 + 0.47 * (1 - settled)),
    y: height * (0.062 + 0.558 * (1 - settled)),
    opacity: 1 - smooth((progress - 0.45) / 0.55),
  };
  return {
    settled,
    radius: START_RADIUS - (START_RADIUS - END_RADIUS) * settled,
    opacity: colorScheme === 'dark' ? 0.46 - 0.14 * faded : 0.55 - 0.19 * faded,
    mask: mask.opacity > 0.01 && mask.x > 1 && mask.y > 1 ? mask : null,
  };
}

/** Dots on the ellipse's rim start large and bright, all others small and faint. */
export function placeDot(frame: DotFieldFrame, anchor: Point, centre: Point) {
  const { radius, opacity, mask, settled } = frame;
  if (!mask) return { radius, opacity };
  // 1 means on the ellipse's rim, less means under the cover.
  const distance = Math.hypot((anchor.x - centre.x) / mask.x, (anchor.y - centre.y) / mask.y);
  const outside = Math.max(distance - 1, 0);
  // Rises between 0.9 and 1.08 and is gone again at 1.44, where `outer` takes over.
  const boundary = (1 - smooth(outside / 0.44)) * smooth((distance - 0.9) / 0.18);
  const outer = smooth((outside - 0.44) / 0.72);
  // At progress 0 a dot in the very centre has 0.18 of the radius 9.5, thus 1.71; at the end all
  // dots are equal.
  const moving = 1 - settled;
  return {
    radius: radius * Math.max(1 - moving * (0.82 - 1.05 * boundary - 0.18 * outer), 0.04),
    opacity: clamp(opacity * (1 - moving * (0.88 - 1.23 * boundary - 0.12 * outer))),
  };
}
