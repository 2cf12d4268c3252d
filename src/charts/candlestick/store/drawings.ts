/*
 * Creates, changes and removes drawings through the shared overlay list. Each operation gathers
 * the panes it touched in a set and redraws them once at the end, after sorting where levels may
 * have changed.
 */
import { OVERLAY_ID_PREFIX, PaneIdConstants } from '../constants';
import type { Chart, OverlayFilter, OverlayRequest } from '../contract';
import { overlayClasses } from '../registries';
import { createId } from '../utils/create-id';
import type { OverlayList } from './overlay-list';

type DrawingsNeeds = {
  /** Handed to the drawings' own callbacks. */
  chart: Chart;
  overlays: OverlayList;
  redrawOverlays: (paneIds: ReadonlySet<string>) => void;
};

/** The drawings on a chart, as pages and tools make, change and remove them. */
export function createDrawings({ chart, overlays, redrawOverlays }: DrawingsNeeds) {
  function addOverlay(request: OverlayRequest, appointPaneFlag: boolean, panes: Set<string>): string | null {
    const known = overlays.ofPane().find(({ id }) => id === request.id);
    // A drawing whose id is already in use is left as it is; the caller gets the id back as if it
    // had been added.
    if (request.id !== undefined && known) return request.id;
    const OverlayClass = overlayClasses.get(request.name ?? '');
    if (!OverlayClass) return null;
    // The defaults are written into the request object itself, so the caller finds the generated
    // id there. Without a group the drawing forms one of its own, named by its id.
    request.id ??= createId(OVERLAY_ID_PREFIX);
    request.paneId ??= PaneIdConstants.CANDLE;
    request.groupId ??= request.id;
    const { id, paneId } = request;
    // Counted before the drawing joins: the fourth on a pane gets level 3, above three that have
    // levels 0 to 2.
    request.zLevel ??= overlays.ofPane(paneId).length;
    const overlay = new OverlayClass();
    overlay.override(request);
    panes.add(paneId);
    // A drawing that still needs points waits as progress, where it replaces one that was there
    // before; a complete one goes straight into the list.
    if (overlay.isDrawing()) overlays.progress = { paneId, overlay, appointPaneFlag };
    else overlays.add(paneId, overlay);
    // Called after the drawing is stored, so the callback can already find it on the chart.
    if (overlay.isStart()) overlay.onDrawStart?.({ overlay, chart });
    return id;
  }

  return {
    getOverlaysByPaneId: (paneId?: string) => overlays.ofPane(paneId),
    getOverlaysByFilter: (filter: OverlayFilter) => overlays.find(filter),

    /** One id a request; null for an unknown kind. The flags tell which panes the caller chose. */
    addOverlays(requests: OverlayRequest[], appointPaneFlags: boolean[]): (string | null)[] {
      const panes = new Set<string>();
      const ids = requests.map((request, at) => addOverlay(request, appointPaneFlags[at] ?? false, panes));
      if (panes.size > 0) {
        overlays.sort();
        redrawOverlays(panes);
      }
      return ids;
    },

    overrideOverlay(request: OverlayRequest): boolean {
      const panes = new Set<string>();
      let unsorted = false;
      for (const overlay of overlays.find(request)) {
        overlay.override(request);
        const { sort, draw } = overlay.shouldUpdate();
        unsorted ||= sort;
        // The pane is read after the override, so a drawing moved by the request marks its new
        // pane.
        if (sort || draw) panes.add(overlay.paneId);
      }
      if (unsorted) overlays.sort();
      redrawOverlays(panes);
      return panes.size > 0;
    },

    removeOverlay(filter: OverlayFilter = {}): boolean {
      const panes = new Set<string>();
      for (const overlay of overlays.find(filter)) {
        // Told before the removal, while the drawing is still in the list.
        overlay.onRemoved?.({ overlay, chart });
        panes.add(overlay.paneId);
        overlays.remove(overlay);
      }
      redrawOverlays(panes);
      return panes.size > 0;
    },
  };
}
