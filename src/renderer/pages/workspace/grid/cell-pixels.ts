import type { CSSProperties } from 'react';
import type { Box } from '@/ui/page-scale';
import { WORKSPACE_GRID } from '../../../ground/desk/tabs/workspace-tab';
import type { CellRect } from './placement/cells';

const { column, row, margin } = WORKSPACE_GRID;

const share = (cells: number, all: number) => `${(100 * cells) / all}%`;

/** Where the frame of an item at this place lies, as a style for a box on the canvas. */
export const frameStyle = ({ x, y, w, h }: CellRect): CSSProperties => ({
  left: `calc(${share(x, column)} + ${margin}px)`,
  top: `calc(${share(y, row)} + ${margin}px)`,
  width: `calc(${share(w, column)} - ${2 * margin}px)`,
  height: `calc(${share(h, row)} - ${2 * margin}px)`,
});

/** The area that two boxes share. */
export function getPixelOverlap(one: Box, other: Box): number {
  const width = Math.min(one.left + one.width, other.left + other.width) - Math.max(one.left, other.left);
  const height = Math.min(one.top + one.height, other.top + other.height) - Math.max(one.top, other.top);
  return Math.max(0, width) * Math.max(0, height);
}
