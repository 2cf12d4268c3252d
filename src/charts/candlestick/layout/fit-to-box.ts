import type { CanvasHost } from '@/charts/surface/canvas-host';
import { frameClock } from '@/charts/surface/shared-frame-clock';
import { UpdateLevel } from '../constants';
import type { LayoutFlags } from '../contract';
import { RELAYOUT_ALL } from './relayout';

type FitNeeds = {
  host: CanvasHost;
  /** As the chart is laid out; kept up to date here. */
  size: { width: number; height: number };
  layout: (flags: LayoutFlags) => void;
  updatePane: (level: UpdateLevel) => void;
};

/** Keeps a chart as large as its element, and sharp wherever that lies. */
export function fitToBox({ host, size, layout, updatePane }: FitNeeds) {
  function resize(): void {
    host.measure();
    Object.assign(size, host.size);
    layout({ ...RELAYOUT_ALL, secondMeasureWidth: true });
  }
  let frame: number | null = null;
  const endFollowing = host.follow(() => {
    frame ??= frameClock.request(() => {
      frame = null;
      const { width, height } = host.size;
      if (width !== size.width || height !== size.height) resize();
      else updatePane(UpdateLevel.All);
    });
  });
  const endFit = () => {
    endFollowing();
    if (frame !== null) frameClock.cancel(frame);
  };
  return { resize, endFit };
}
