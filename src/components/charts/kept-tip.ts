import type { EChartsType } from 'echarts/core';

/** A chart that is drawn from scratch loses its tip. Under a still pointer it comes back, with the new figures. */
export function createKeptTip(chart: EChartsType) {
  let pointer: { x: number; y: number } | undefined;
  const forget = () => {
    pointer = undefined;
  };
  const canvas = chart.getZr();
  canvas.on('mousemove', ({ offsetX: x, offsetY: y }) => {
    pointer = { x, y };
  });
  canvas.on('globalout', forget);

  return {
    /** Until the pointer moves again. */
    forget,
    showAgain(): void {
      if (pointer) chart.dispatchAction({ type: 'showTip', ...pointer });
    },
  };
}
