import { PixelGrid, shiftToPixelGrid, watchPixelRatio } from '@/charts/surface/pixel-ratio';
import { frameClock } from '@/charts/surface/shared-frame-clock';

/** The element that a chart fills: how large it is, and where it lies among the screen's pixels. */
export class ChartBox {
  readonly element = document.createElement('div');
  readonly pixels = new PixelGrid();
  #shift = { x: 0, y: 0 };

  constructor(container: HTMLElement) {
    this.element.style.cssText =
      'position:relative;width:100%;height:100%;outline:none;border:none;cursor:crosshair;box-sizing:border-box;' +
      'user-select:none;overflow:hidden;touch-action:none;overscroll-behavior:none';
    this.element.tabIndex = 0;
    container.append(this.element);
    this.measure();
  }

  getSize(): { width: number; height: number } {
    const { clientWidth, clientHeight } = this.element;
    return { width: Math.floor(clientWidth), height: Math.floor(clientHeight) };
  }

  /** True when it lies elsewhere than before. A chart that began between two pixels would be blurred as a whole. */
  measure(): boolean {
    const shift = shiftToPixelGrid(this.element, this.#shift);
    if (shift.x !== this.#shift.x || shift.y !== this.#shift.y) {
      this.#shift = shift;
      this.element.style.transform =
        shift.x === 0 && shift.y === 0 ? '' : `translate(${shift.x}px, ${shift.y}px)`;
    }
    return this.pixels.measure(this.element);
  }

  /** Calls back when its size or its place may be another. Returns the end. */
  watch(check: () => void): () => void {
    let frame: number | null = null;
    const observer = new ResizeObserver(() => {
      frame ??= frameClock.request(() => {
        frame = null;
        check();
      });
    });
    observer.observe(this.element);
    const endRatio = watchPixelRatio(this.element, check);
    // A widget moved on its desk keeps its size, but not its place among the screen's pixels.
    this.element.addEventListener('pointerenter', check);
    return () => {
      if (frame !== null) frameClock.cancel(frame);
      observer.disconnect();
      endRatio();
      this.element.removeEventListener('pointerenter', check);
    };
  }
}
