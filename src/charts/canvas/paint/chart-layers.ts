import { CanvasHost } from '@/charts/surface/canvas-host';

const NAMES = ['background', 'series', 'interaction'] as const;
type ChartLayerName = (typeof NAMES)[number];

function createRoot(): HTMLElement {
  const root = document.createElement('div');
  root.style.cssText =
    'position:relative;width:100%;height:100%;min-width:0;min-height:0;overflow:hidden;user-select:none;' +
    'touch-action:none;overscroll-behavior:contain;outline:none;cursor:crosshair';
  // It takes the pointer and the keys.
  root.tabIndex = 0;
  return root;
}

function createLayer(root: HTMLElement, name: ChartLayerName) {
  const canvas = document.createElement('canvas');
  canvas.dataset.layer = name;
  canvas.style.cssText = 'position:absolute;top:0;left:0;pointer-events:none';
  const context = canvas.getContext('2d');
  if (!context) throw new Error(`Canvas layer has no 2-D context: ${name}`);
  root.append(canvas);
  return { canvas, context };
}

/** Three canvases, one over the other: a move of the crosshair redraws only the uppermost. */
export class ChartLayers {
  readonly root = createRoot();
  readonly host: CanvasHost;
  readonly #layers: Record<ChartLayerName, ReturnType<typeof createLayer>>;
  #fittedAs = '';

  constructor(container: HTMLElement) {
    this.#layers = {
      background: createLayer(this.root, 'background'),
      series: createLayer(this.root, 'series'),
      interaction: createLayer(this.root, 'interaction'),
    };
    container.append(this.root);
    this.host = new CanvasHost(this.root);
  }

  /** One pixel of the canvases for one of the screen. Only sizes that are whole on both stay sharp. */
  fit(width: number, height: number): void {
    const { ratio, step } = this.host.pixels;
    const unit = step || 1;
    const [boxWidth, boxHeight] = [Math.ceil(width / unit) * unit, Math.ceil(height / unit) * unit];
    const fit = [boxWidth, boxHeight, ratio].join();
    if (fit === this.#fittedAs) return;
    this.#fittedAs = fit;
    for (const name of NAMES) {
      const { canvas } = this.#layers[name];
      canvas.width = Math.round(boxWidth * ratio);
      canvas.height = Math.round(boxHeight * ratio);
      canvas.style.width = `${boxWidth}px`;
      canvas.style.height = `${boxHeight}px`;
      canvas.style.imageRendering = step > 0 ? 'crisp-edges' : 'auto';
    }
  }

  /** A layer without anything on it would only cost the browser time. */
  show(name: ChartLayerName, isVisible: boolean): void {
    const { style } = this.#layers[name].canvas;
    const display = isVisible ? '' : 'none';
    if (style.display !== display) style.display = display;
  }

  /** An empty layer that counts in the chart's pixels. */
  begin(name: ChartLayerName): CanvasRenderingContext2D {
    const { canvas, context } = this.#layers[name];
    context.setTransform(1, 0, 0, 1, 0, 0);
    context.clearRect(0, 0, canvas.width, canvas.height);
    return this.resume(name);
  }
  /** The same with what stands on it. */
  resume(name: ChartLayerName): CanvasRenderingContext2D {
    const { context } = this.#layers[name];
    const { ratio } = this.host.pixels;
    context.setTransform(ratio, 0, 0, ratio, 0, 0);
    return context;
  }
}
