import { useEffect, useState } from 'react';
import { createFrameTask } from '@/components/charts/frame-task';
import { computeMinimapMetrics, type MinimapMetrics } from './minimap-metrics';
import type { SurfacemapProduct } from './surfacemap-data';

export interface MinimapLayoutItem {
  readonly row: SurfacemapProduct;
  /** Within the area of the tiles, in pixels. */
  readonly left: number;
  readonly top: number;
  readonly width: number;
  readonly height: number;
}

interface MinimapLayout {
  readonly metrics: MinimapMetrics;
  readonly items: readonly MinimapLayoutItem[];
}

function measure(rows: readonly SurfacemapProduct[], tiles: HTMLElement): MinimapLayout | null {
  const metrics = computeMinimapMetrics(tiles.scrollWidth, tiles.scrollHeight);
  if (!metrics) return null;
  const placed = new Map(
    [...tiles.querySelectorAll<HTMLElement>('[data-product-id]')].map((tile) => [
      tile.dataset.productId,
      tile,
    ]),
  );
  const items = rows.flatMap((row) => {
    const tile = placed.get(row.product);
    if (!tile) return [];
    const { offsetLeft: left, offsetTop: top, offsetWidth: width, offsetHeight: height } = tile;
    return [{ row, left, top, width, height }];
  });
  return { metrics, items };
}

/** Where the tiles lie; measured again when they or their area change. */
export function useMinimapLayout(rows: readonly SurfacemapProduct[], tiles: HTMLElement) {
  const [layout, setLayout] = useState<MinimapLayout | null>(null);
  useEffect(() => {
    const { schedule, cancel } = createFrameTask(() => setLayout(measure(rows, tiles)));
    const observer = new ResizeObserver(schedule);
    observer.observe(tiles);
    schedule();
    return () => {
      observer.disconnect();
      cancel();
    };
  }, [rows, tiles]);
  return layout;
}
