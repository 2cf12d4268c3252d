/*
 * Works out how large the small map is, how the tile area is scaled onto it, and which short label
 * in which size fits a drawn product.
 */
import { clamp } from '@/shared-core/format/numbers';

/** In pixels. */
const CONTENT = { minWidth: 140, maxWidth: 280, minHeight: 160, maxHeight: 320 } as const;
export const MINIMAP_PADDING = 8;

/** How the small map pictures the area of the tiles. */
export interface MinimapMetrics {
  readonly minimapContentWidth: number;
  readonly minimapContentHeight: number;
  readonly totalWidth: number;
  readonly totalHeight: number;
  /** Pixels of the picture for one of the area. */
  readonly scaleX: number;
  readonly scaleY: number;
}

export function computeMinimapMetrics(contentWidth: number, contentHeight: number): MinimapMetrics | null {
  // An area without extent has no picture, which also keeps the divisions below from dividing by
  // zero.
  if (contentWidth <= 0 || contentHeight <= 0) return null;
  const { minWidth, maxWidth, minHeight, maxHeight } = CONTENT;
  // Shrinks to fit and never enlarges; only the minimum sizes can stretch. At 200 by 100 the
  // height is raised to 160, so scaleY is 1.6 while scaleX stays 1.
  const scale = Math.min(maxWidth / contentWidth, maxHeight / contentHeight, 1);
  const width = clamp(Math.round(contentWidth * scale), minWidth, maxWidth);
  const height = clamp(Math.round(contentHeight * scale), minHeight, maxHeight);
  return {
    minimapContentWidth: width,
    minimapContentHeight: height,
    totalWidth: width + 2 * MINIMAP_PADDING,
    totalHeight: height + 2 * MINIMAP_PADDING,
    scaleX: width / contentWidth,
    scaleY: height / contentHeight,
  };
}

const MARKET_NAME = /^(沪深|中证|上证|深证)/;
const KIND_OF_CONTRACT = /(指数期货|期货指数|主连|连续)$/;

/** 沪深300指数期货 → 300 */
export function getMinimapLabel(label: string): string {
  // Spaces go first, so that both patterns meet their ends of the name.
  const short = label.replace(/\s/g, '').replace(MARKET_NAME, '').replace(KIND_OF_CONTRACT, '');
  return short || label.trim();
}

export const getMinimapLabelFontSize = (drawnWidth: number): string =>
  drawnWidth < 30 ? '7px' : drawnWidth < 44 ? '8px' : '10px';
