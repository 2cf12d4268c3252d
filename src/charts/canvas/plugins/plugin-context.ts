import type { LayerName, Overlay } from '../contract';
import { InvalidationMask } from '../invalidation-mask';
import type { CanvasOverlayHost } from '../layers/canvas-overlay-host';
import type { CanvasStateExtension } from '../state/state-extensions';

type RenderedLayer = 'all' | 'background' | 'series' | 'interaction';

export interface CanvasPluginContext<Chart> {
  readonly apiVersion: 1;
  /** Neither the bars nor the options of the chart are a plug-in's to change. */
  readonly chart: Chart;
  /** Returns its end; so does the next one. */
  registerOverlay(overlay: Overlay): () => void;
  registerStateExtension(extension: CanvasStateExtension): () => void;
  requestRender(layer?: RenderedLayer): void;
}

interface ContextSource<Chart> {
  chart: Chart;
  overlayHost: CanvasOverlayHost;
  registerStateExtension(extension: CanvasStateExtension): () => void;
  isDestroyed(): boolean;
  invalidate(mask: number): void;
}

const MASKS: Record<RenderedLayer, number> = {
  all: InvalidationMask.All,
  background: InvalidationMask.Background,
  series: InvalidationMask.Series,
  interaction: InvalidationMask.Interaction,
};

const layerOf = (layer?: LayerName) => (layer === 'interaction' ? layer : 'series');

/** What a plug-in has of a chart. All that it registers goes with it. */
export function createPluginContext<Chart>(
  { chart, overlayHost, registerStateExtension, isDestroyed, invalidate }: ContextSource<Chart>,
  pluginId: string,
  onDispose: (dispose: () => void) => void,
): CanvasPluginContext<Chart> {
  const requestRender = (layer: RenderedLayer = 'all') => {
    if (!isDestroyed()) invalidate(MASKS[layer]);
  };
  return {
    apiVersion: 1,
    chart,
    registerOverlay(overlay) {
      const unregister = overlayHost.register(pluginId, overlay);
      const end = () => {
        unregister();
        requestRender(layerOf(overlay.layer));
      };
      onDispose(end);
      requestRender(layerOf(overlay.layer));
      return end;
    },
    registerStateExtension(extension) {
      const unregister = registerStateExtension(extension);
      onDispose(unregister);
      return unregister;
    },
    requestRender,
  };
}
