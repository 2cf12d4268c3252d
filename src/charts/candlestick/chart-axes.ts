import type { YAxisImp } from './axis/y-axis';
import type { YAxisRequest } from './axis/y-axis-template';
import { ChartPanes } from './chart-panes';
import { PaneIdConstants, Y_AXIS_ID_PREFIX } from './constants';
import { RELAYOUT_AXES } from './layout/relayout';
import type { ContentPane } from './pane/content-pane';
import { createId } from './utils/create-id';

type YAxisFilter = { paneId?: string; id?: string; name?: string };

/** The y-axes of a chart's panes: a pane may have several, on either side. */
export abstract class ChartAxes extends ChartPanes {
  createYAxis(request: YAxisRequest): string | null {
    const pane = this.contentPane(request.paneId ?? PaneIdConstants.CANDLE);
    if (!pane) return null;
    const id = request.id ?? createId(Y_AXIS_ID_PREFIX);
    if (pane.getYAxisComponentById(id)) return id;
    pane.createOrOverrideYAxis({ ...this.store.getLayoutOptions().yAxis, ...request, id });
    pane.setManualYAxis(id, true);
    this.layout(RELAYOUT_AXES);
    return id;
  }

  getYAxes({ paneId, id, name }: YAxisFilter): YAxisImp[] {
    return this.panes.contentPanes
      .filter((pane) => paneId === undefined || pane.getId() === paneId)
      .flatMap((pane) => pane.getYAxisComponents())
      .filter((axis) => (id === undefined ? name === undefined || axis.name === name : axis.id === id));
  }

  /** Keeps the candles' own axis and those that an indicator is drawn against. */
  removeYAxis(filter: YAxisFilter): boolean {
    if (filter.id === undefined && filter.name === undefined) return false;
    const removed = this.getYAxes(filter).filter(({ id, paneId }) => {
      const pane = this.contentPane(paneId);
      const isKept = paneId === PaneIdConstants.CANDLE && pane?.isDefaultYAxis(id);
      const isUsed = this.store.getIndicatorsByPaneId(paneId).some((one) => one.yAxisId === id);
      return !isKept && !isUsed && pane?.removeYAxis(id);
    });
    if (removed.length > 0) this.layout(RELAYOUT_AXES);
    return removed.length > 0;
  }

  /** The pane and the id select; a name makes it another type. */
  overrideYAxis(request: YAxisRequest): void {
    const { paneId, id } = request;
    const axes = this.getYAxes({ paneId, id });
    for (const axis of axes)
      this.contentPane(axis.paneId)?.createOrOverrideYAxis({ ...request, id: axis.id });
    if (axes.length > 0) this.layout(RELAYOUT_AXES);
  }

  /** Gives an indicator its axis; one made by hand becomes the indicator's. */
  protected provideIndicatorYAxis(pane: ContentPane, yAxisId: string): boolean {
    if (pane.getYAxisComponentById(yAxisId)) {
      const wasManual = pane.isManualYAxis(yAxisId);
      pane.setManualYAxis(yAxisId, false);
      return wasManual;
    }
    pane.createOrOverrideYAxis({ ...this.store.getLayoutOptions().yAxis, id: yAxisId });
    return true;
  }

  protected removeOrphanYAxes(): void {
    for (const pane of this.panes.contentPanes) {
      const used = new Set(this.store.getIndicatorsByPaneId(pane.getId()).map(({ yAxisId }) => yAxisId));
      for (const { id } of pane.getYAxisComponents()) {
        if (!used.has(id) && !pane.isDefaultYAxis(id) && !pane.isManualYAxis(id)) pane.removeYAxis(id);
      }
    }
  }

  protected resetYAxes(): void {
    for (const axis of this.getYAxes({})) axis.setAutoCalcTickFlag(true);
  }
}
