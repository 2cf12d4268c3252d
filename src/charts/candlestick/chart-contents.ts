import { ChartAxes } from './chart-axes';
import { PaneIdConstants, Y_AXIS_ID_PREFIX } from './constants';
import type { IndicatorFilter, IndicatorRequest, Overlay, OverlayFilter, OverlayRequest } from './contract';
import { RELAYOUT_ALL, RELAYOUT_AXES } from './layout/relayout';
import { indicatorClasses } from './registries';
import { createId } from './utils/create-id';

/** What is laid into a chart's panes: indicators with axes of their own, and drawings. */
export abstract class ChartContents extends ChartAxes {
  // ---- Indicators

  /** Without a pane it opens one of its own; without `isStack` it takes the place of those in the pane. */
  createIndicator(value: string | (IndicatorRequest & { name: string }), isStack = false): string | null {
    const request = typeof value === 'string' ? { name: value } : value;
    if (!indicatorClasses.has(request.name)) return null;
    request.id ??= createId(`${request.name}_`);
    request.paneId ??= createId(PaneIdConstants.INDICATOR);
    const { id, paneId } = request;
    const present = this.contentPane(paneId);
    request.yAxisId ??= present?.getDefaultYAxisId() ?? createId(Y_AXIS_ID_PREFIX);
    if (!this.store.addIndicator({ ...request, paneId }, isStack)) return null;
    this.provideIndicatorYAxis(present ?? this.addPane(paneId), request.yAxisId);
    this.removeOrphanYAxes();
    this.layout({ ...RELAYOUT_ALL, sort: !present });
    return id;
  }

  /** The ids and the name select, the rest is applied. True when something must be drawn anew. */
  overrideIndicator(request: IndicatorRequest): boolean {
    const selected = this.getIndicators(request);
    let changed = this.store.overrideIndicator(request);
    for (const { paneId, yAxisId } of selected) {
      const pane = this.contentPane(paneId);
      if (pane && this.provideIndicatorYAxis(pane, yAxisId)) changed = true;
    }
    if (changed) {
      this.removeOrphanYAxes();
      this.layout(RELAYOUT_AXES);
    }
    return changed;
  }

  removeIndicator(filter?: IndicatorFilter): boolean {
    if (!this.store.removeIndicator(filter)) return false;
    this.removeOrphanYAxes();
    const emptied = this.panes.contentPanes.filter(
      (pane) =>
        pane.getId() !== PaneIdConstants.CANDLE &&
        this.store.getIndicatorsByPaneId(pane.getId()).length === 0,
    );
    for (const pane of emptied) this.panes.remove(pane);
    const isFewer = emptied.length > 0;
    this.layout({ ...RELAYOUT_AXES, sort: isFewer, measureHeight: isFewer });
    return true;
  }

  // ---- Drawings

  createOverlay(value: (string | OverlayRequest)[]): (string | null)[];
  createOverlay(value: string | OverlayRequest): string | null;
  createOverlay(value: string | OverlayRequest | (string | OverlayRequest)[]) {
    const requests = (Array.isArray(value) ? value : [value]).map(
      (one): OverlayRequest => (typeof one === 'string' ? { name: one } : one),
    );
    const choosesPane = requests.map((request) => {
      const isKnown = request.paneId !== undefined && this.getDrawPaneById(request.paneId) !== null;
      if (!isKnown) request.paneId = PaneIdConstants.CANDLE;
      return isKnown;
    });
    const ids = this.store.addOverlays(requests, choosesPane);
    return Array.isArray(value) ? ids : (ids[0] ?? null);
  }

  getOverlays(filter: OverlayFilter = {}): Overlay[] {
    return this.store.getOverlaysByFilter(filter);
  }

  overrideOverlay(request: OverlayRequest): boolean {
    return this.store.overrideOverlay(request);
  }

  removeOverlay(filter?: OverlayFilter): boolean {
    return this.store.removeOverlay(filter);
  }
}
