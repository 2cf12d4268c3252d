import { PaneIdConstants } from '../constants';
import type { OverlayFilter, OverlayRequest } from '../contract';
import type { PaneStack } from '../layout/pane-stack';
import type { StoreImp } from '../store/store';

type DrawingControlsNeeds = {
  stack: PaneStack;
  store: Pick<StoreImp, 'addOverlays' | 'getOverlaysByFilter' | 'overrideOverlay' | 'removeOverlay'>;
};

/** Puts drawings on a chart's panes: on that of the candles unless the caller chooses another. */
export function createDrawingControls({ stack, store }: DrawingControlsNeeds) {
  function createOverlay(value: (string | OverlayRequest)[]): (string | null)[];
  function createOverlay(value: string | OverlayRequest): string | null;
  function createOverlay(value: string | OverlayRequest | (string | OverlayRequest)[]) {
    const requests = (Array.isArray(value) ? value : [value]).map(
      (one): OverlayRequest => (typeof one === 'string' ? { name: one } : one),
    );
    const choosesPane = requests.map((request) => {
      const isKnown = request.paneId !== undefined && stack.find(request.paneId) !== null;
      if (!isKnown) request.paneId = PaneIdConstants.CANDLE;
      return isKnown;
    });
    const ids = store.addOverlays(requests, choosesPane);
    return Array.isArray(value) ? ids : (ids[0] ?? null);
  }

  return {
    createOverlay,
    getOverlays: (filter: OverlayFilter = {}) => store.getOverlaysByFilter(filter),
    overrideOverlay: store.overrideOverlay,
    removeOverlay: store.removeOverlay,
  };
}
