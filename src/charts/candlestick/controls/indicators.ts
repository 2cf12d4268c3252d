import { PaneIdConstants, Y_AXIS_ID_PREFIX } from '../constants';
import type { IndicatorFilter, IndicatorRequest, LayoutFlags } from '../contract';
import type { PaneStack } from '../layout/pane-stack';
import { RELAYOUT_ALL, RELAYOUT_AXES } from '../layout/relayout';
import type { ContentPane } from '../pane/content-pane';
import { indicatorClasses } from '../registries';
import type { StoreImp } from '../store/store';
import { createId } from '../utils/create-id';
import type { YAxisControls } from './y-axes';

type IndicatorControlsNeeds = Pick<YAxisControls, 'provideIndicatorYAxis' | 'removeOrphanYAxes'> & {
  stack: PaneStack;
  store: Pick<
    StoreImp,
    | 'addIndicator'
    | 'overrideIndicator'
    | 'removeIndicator'
    | 'getIndicatorsByFilter'
    | 'getIndicatorsByPaneId'
    | 'getLayoutOptions'
    | 'getOverlaysByFilter'
    | 'removeOverlay'
  >;
  layout: (flags: LayoutFlags) => void;
};

/** Lays indicators into a chart's panes, with the axes and panes that they need. */
export function createIndicatorControls(needs: IndicatorControlsNeeds) {
  const { stack, store, layout, provideIndicatorYAxis, removeOrphanYAxes } = needs;

  /** With all that is drawn on it; a drawing without a point yet goes to another pane. */
  function removePane(pane: ContentPane): void {
    stack.remove(pane);
    for (const overlay of store.getOverlaysByFilter({}))
      if (overlay.paneId === pane.getId() && !overlay.isStart()) store.removeOverlay({ id: overlay.id });
  }

  return {
    /** Without a pane it opens one of its own; without `isStack` it takes the place of those in the pane. */
    createIndicator(value: string | (IndicatorRequest & { name: string }), isStack = false): string | null {
      const request = typeof value === 'string' ? { name: value } : value;
      if (!indicatorClasses.has(request.name)) return null;
      request.id ??= createId(`${request.name}_`);
      request.paneId ??= createId(PaneIdConstants.INDICATOR);
      const { id, paneId } = request;
      const present = stack.findContent(paneId);
      request.yAxisId ??= present?.getDefaultYAxisId() ?? createId(Y_AXIS_ID_PREFIX);
      if (!store.addIndicator({ ...request, paneId }, isStack)) return null;
      const pane = present ?? stack.add({ ...store.getLayoutOptions().pane, id: paneId });
      provideIndicatorYAxis(pane, request.yAxisId);
      removeOrphanYAxes();
      layout({ ...RELAYOUT_ALL, sort: !present });
      return id;
    },

    /** The ids and the name select, the rest is applied. True when something must be drawn anew. */
    overrideIndicator(request: IndicatorRequest): boolean {
      const selected = store.getIndicatorsByFilter(request);
      let changed = store.overrideIndicator(request);
      for (const { paneId, yAxisId } of selected) {
        const pane = stack.findContent(paneId);
        if (pane && provideIndicatorYAxis(pane, yAxisId)) changed = true;
      }
      if (changed) {
        removeOrphanYAxes();
        layout(RELAYOUT_AXES);
      }
      return changed;
    },

    removeIndicator(filter?: IndicatorFilter): boolean {
      if (!store.removeIndicator(filter)) return false;
      removeOrphanYAxes();
      const emptied = stack.contentPanes.filter(
        (pane) =>
          pane.getId() !== PaneIdConstants.CANDLE && store.getIndicatorsByPaneId(pane.getId()).length === 0,
      );
      for (const pane of emptied) removePane(pane);
      const isFewer = emptied.length > 0;
      layout({ ...RELAYOUT_AXES, sort: isFewer, measureHeight: isFewer });
      return true;
    },
  };
}
