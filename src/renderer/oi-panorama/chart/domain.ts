import type { OiFrame } from '@/http/panorama/panorama-contract';
import { median, oom } from '../../market-parts/quadrant/symmetric-log';
import type { OiViewMode } from '../data/panorama-store';

/** The ends of both axes in percent, and up to where each is nearly even. */
export interface OiDomain {
  xMin: number;
  xMax: number;
  yMin: number;
  yMax: number;
  xL: number;
  yL: number;
}

/** Half the range of an axis is never less. */
const MIN_PAD = 0.5;
const ROOM = 1.15;

function spread(values: readonly number[]) {
  const sizes = values.map(Math.abs).filter((size) => size > 0);
  const largest = sizes.reduce((most, size) => Math.max(most, size), 0) || MIN_PAD;
  return { half: Math.max(ROOM * largest, MIN_PAD), threshold: oom(median(sizes, 1)) };
}

/** One picture for the whole day: neither the replay nor hidden products move its axes. */
export function collectDomain(frames: readonly OiFrame[], mode: OiViewMode): OiDomain {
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
  const x = spread(xs);
  const y = spread(ys);
  return { xMin: -x.half, xMax: x.half, yMin: -y.half, yMax: y.half, xL: x.threshold, yL: y.threshold };
}
