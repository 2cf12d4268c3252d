import type { YAxisImp } from '../axis/y-axis';
import type { YAxisRequest } from '../axis/y-axis-template';
import { PaneIdConstants, Y_AXIS_ID_PREFIX } from '../constants';
import type { LayoutFlags } from '../contract';
import type { PaneStack } from '../layout/pane-stack';
import { RELAYOUT_AXES } from '../layout/relayout';
import type { ContentPane } from '../pane/content-pane';
import type { StoreImp } from '../store/store';
import { createId } from '../utils/create-id';

type YAxisControlsNeeds = {
  stack: PaneStack;
  store: Pick<StoreImp, 'getLayoutOptions' | 'getIndicatorsByPaneId'>;
  layout: (flags: LayoutFlags) => void;
};
type YAxisFilter = { paneId?: string; id?: string; name?: string };

/** The y-axes of a chart's panes: a pane may have several, on either side. */
export function createYAxisControls({ stack, store, layout }: YAxisControlsNeeds) {
  const getYAxes = ({ paneId, id, name }: YAxisFilter): YAxisImp[] =>
    stack.contentPanes
      .filter((pane) => paneId === undefined || pane.getId() === paneId)
      .flatMap((pane) => pane.getYAxisComponents())
      .filter((axis) => (id === undefined ? name === undefined || axis.name === name : axis.id === id));

  return {
    getYAxes,

    createYAxis(request: YAxisRequest): string | null {
      const pane = stack.findContent(request.paneId ?? PaneIdConstants.CANDLE);
      if (!pane) return null;
      const id = request.id ?? createId(Y_AXIS_ID_PREFIX);
      if (pane.getYAxisComponentById(id)) return id;
      pane.createOrOverrideYAxis({ ...store.getLayoutOptions().yAxis, ...request, id });
      pane.setManualYAxis(id, true);
      layout(RELAYOUT_AXES);
      return id;
    },

    /** Keeps the candles' own axis and those that an indicator is drawn against. */
    removeYAxis(filter: YAxisFilter): boolean {
      if (filter.id === undefined && filter.name === undefined) return false;
      const removed = getYAxes(filter).filter(({ id, paneId }) => {
        const pane = stack.findContent(paneId);
        const isKept = paneId === PaneIdConstants.CANDLE && pane?.isDefaultYAxis(id);
        const isUsed = store.getIndicatorsByPaneId(paneId).some((one) => one.yAxisId === id);
        return !isKept && !isUsed && pane?.removeYAxis(id);
      });
      if (removed.length > 0) layout(RELAYOUT_AXES);
      return removed.length > 0;
    },

    /** The pane and the id select; a name makes it another type. */
    overrideYAxis(request: YAxisRequest): void {
      const { paneId, id } = request;
      const axes = getYAxes({ paneId, id });
      for (const axis of axes)
        stack.findContent(axis.paneId)?.createOrOverrideYAxis({ ...request, id: axis.id });
      if (axes.length > 0) layout(RELAYOUT_AXES);
    },

    /** Gives an indicator its axis; one made by hand becomes the indicator's. */
    provideIndicatorYAxis(pane: ContentPane, yAxisId: string): boolean {
      if (pane.getYAxisComponentById(yAxisId)) {
        const wasManual = pane.isManualYAxis(yAxisId);
        pane.setManualYAxis(yAxisId, false);
        return wasManual;
      }
      pane.createOrOverrideYAxis({ ...store.getLayoutOptions().yAxis, id: yAxisId });
      return true;
    },

    removeOrphanYAxes(): void {
      for (const pane of stack.contentPanes) {
        const used = new Set(store.getIndicatorsByPaneId(pane.getId()).map(({ yAxisId }) => yAxisId));
        for (const { id } of pane.getYAxisComponents()) {
          if (!used.has(id) && !pane.isDefaultYAxis(id) && !pane.isManualYAxis(id)) pane.removeYAxis(id);
        }
      }
    },

    /** Their ranges follow the bars again. */
    resetYAxes(): void {
      for (const axis of getYAxes({})) axis.setAutoCalcTickFlag(true);
    },
  };
}

export type YAxisControls = ReturnType<typeof createYAxisControls>;
