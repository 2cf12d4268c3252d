import type { EChartsType } from 'echarts/core';
import { layOnPixels } from '@/charts/surface/canvas-host';
import { PixelGrid } from '@/charts/surface/pixel-ratio';
import { findVerticalScrollParent } from '@/ui/scroll-parent';

/**
 * How much of its element a chart takes, and where that lies among the screen's pixels. Of another size, or between two
 * pixels, its canvas would be stretched and its figures blurred.
 */
export function createChartPlace() {
  const pixels = new PixelGrid();
  const sizeIn = ({ clientWidth, clientHeight }: HTMLElement) => ({
    width: pixels.wholeWithin(clientWidth),
    height: pixels.wholeWithin(clientHeight),
  });
  return {
    /** For a new chart, which keeps the ratio. */
    measure(element: HTMLElement) {
      pixels.measure(element);
      return { devicePixelRatio: pixels.ratio, ...sizeIn(element) };
    },
    fit(chart: EChartsType): void {
      const { width, height } = sizeIn(chart.getDom());
      // Without any size it is only hidden.
      const isShown = width > 0 && height > 0;
      if (isShown && (chart.getWidth() !== width || chart.getHeight() !== height))
        chart.resize({ width, height });
    },
    /** After the element may have been moved. */
    align(chart: EChartsType): void {
      layOnPixels([chart.getZr().painter.getViewportRoot()], findVerticalScrollParent(chart.getDom()));
    },
  };
}
