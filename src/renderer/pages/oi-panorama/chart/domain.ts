import type { OiFrame } from '@/http/panorama/panorama-contract';
import { type QuadrantDomain, spanQuadrants } from '../../../shared/market-parts/quadrant/quadrant-domain';
import type { OiViewMode } from '../data/panorama-store';

/** An axis reaches so many times as far as the largest change. */
const ROOM = 1.15;

/** One picture for the whole day: neither the replay nor hidden products move its axes. */
export function collectDomain(frames: readonly OiFrame[], mode: OiViewMode): QuadrantDomain {
  const xs: number[] = [];
  const ys: number[] = [];
  for (const frame of frames) {
    const [x = [], y = []] =
      mode === 'symbol'
        ? [frame.oi_chg_pct, frame.chg_pct]
        : [frame.sector_agg?.x_pct, frame.sector_agg?.y_pct];
    x.forEach((interest, index) => {
      const price = y[index];
      if (interest === null || price === null || price === undefined) return;
      xs.push(interest);
      ys.push(price);
    });
  }
  return spanQuadrants(xs, ys, ROOM);
}
