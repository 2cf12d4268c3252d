/*
 * Puts a focusable, clipped element that fills the container into it, then makes a canvas host on
 * that element and measures it once, after it has been attached.
 */
import { CanvasHost } from '@/charts/surface/canvas-host';

/** The element that a chart fills. */
export function createChartBox(container: HTMLElement) {
  const element = document.createElement('div');
  element.style.cssText =
    'position:relative;width:100%;height:100%;outline:none;border:none;cursor:crosshair;box-sizing:border-box;' +
    'user-select:none;overflow:hidden;touch-action:none;overscroll-behavior:none';
  element.tabIndex = 0;
  container.append(element);
  const host = new CanvasHost(element);
  host.measure();
  return { element, host };
}
