import type { Bar } from '../bar';
import { OVERLAY_ID_PREFIX, PaneIdConstants, UpdateLevel } from '../constants';
import type {
  ChartStore,
  Overlay,
  OverlayFilter,
  OverlayPointerHandler,
  OverlayPointerInfo,
  OverlayRequest,
  ProgressOverlay,
} from '../contract';
import { nothingAt } from '../drawings/figure-events';
import { keepPlacesAhead } from '../drawings/points';
import { overlayClasses } from '../registries';
import { createId } from '../utils/create-id';
import { IndicatorStore } from './indicator-store';
import { OverlayList } from './overlay-list';

const isSame = (one: OverlayPointerInfo, other: OverlayPointerInfo) =>
  one.overlay?.id === other.overlay?.id &&
  one.figureType === other.figureType &&
  one.figureIndex === other.figureIndex;

/** The state of one chart. It never draws: it asks its chart for a layout or a redraw. */
export class StoreImp extends IndicatorStore implements ChartStore {
  readonly #overlays = new OverlayList();
  #pressed = nothingAt('');
  #hovered = nothingAt('');
  #clicked = nothingAt('');

  // ---- Drawings

  getOverlaysByPaneId(paneId?: string): Overlay[] {
    return this.#overlays.ofPane(paneId);
  }

  getOverlaysByFilter(filter: OverlayFilter): Overlay[] {
    return this.#overlays.find(filter);
  }

  /** One id a request; null for an unknown kind. The flags tell which panes the caller chose. */
  addOverlays(requests: OverlayRequest[], appointPaneFlags: boolean[]): (string | null)[] {
    const panes = new Set<string>();
    const ids = requests.map((request, at) =>
      this.#addOverlay(request, appointPaneFlags[at] ?? false, panes),
    );
    if (panes.size > 0) {
      this.#overlays.sort();
      this.#redrawOverlays(panes);
    }
    return ids;
  }

  #addOverlay(request: OverlayRequest, appointPaneFlag: boolean, panes: Set<string>): string | null {
    const known = this.#overlays.ofPane().find(({ id }) => id === request.id);
    if (request.id !== undefined && known) return request.id;
    const OverlayClass = overlayClasses.get(request.name ?? '');
    if (!OverlayClass) return null;
    request.id ??= createId(OVERLAY_ID_PREFIX);
    request.paneId ??= PaneIdConstants.CANDLE;
    request.groupId ??= request.id;
    const { id, paneId } = request;
    request.zLevel ??= this.#overlays.ofPane(paneId).length;
    const overlay = new OverlayClass();
    overlay.override(request);
    panes.add(paneId);
    if (overlay.isDrawing()) this.#overlays.progress = { paneId, overlay, appointPaneFlag };
    else this.#overlays.add(paneId, overlay);
    if (overlay.isStart()) overlay.onDrawStart?.({ overlay, chart: this.chart });
    return id;
  }

  protected override appendBar(bar: Bar): void {
    const progress = this.#overlays.progress?.overlay;
    const overlays = [...this.#overlays.ofPane(), ...(progress ? [progress] : [])];
    keepPlacesAhead(overlays, this, () => super.appendBar(bar));
  }

  getProgressOverlayInfo(): ProgressOverlay | null {
    return this.#overlays.progress;
  }

  isOverlayDrawing(): boolean {
    return this.#overlays.progress?.overlay.isDrawing() ?? false;
  }

  progressOverlayComplete(): void {
    const { progress } = this.#overlays;
    if (!progress || progress.overlay.isDrawing()) return;
    this.#overlays.add(progress.paneId, progress.overlay);
    this.#overlays.progress = null;
  }

  updateProgressOverlayInfo(paneId: string, appointPane = false): void {
    const { progress } = this.#overlays;
    if (!progress) return;
    if (appointPane) progress.appointPaneFlag = true;
    progress.paneId = paneId;
    progress.overlay.override({ paneId });
  }

  overrideOverlay(request: OverlayRequest): boolean {
    const panes = new Set<string>();
    let unsorted = false;
    for (const overlay of this.#overlays.find(request)) {
      overlay.override(request);
      const { sort, draw } = overlay.shouldUpdate();
      unsorted ||= sort;
      if (sort || draw) panes.add(overlay.paneId);
    }
    if (unsorted) this.#overlays.sort();
    this.#redrawOverlays(panes);
    return panes.size > 0;
  }

  removeOverlay(filter: OverlayFilter = {}): boolean {
    const panes = new Set<string>();
    for (const overlay of this.#overlays.find(filter)) {
      overlay.onRemoved?.({ overlay, chart: this.chart });
      panes.add(overlay.paneId);
      this.#overlays.remove(overlay);
    }
    this.#redrawOverlays(panes);
    return panes.size > 0;
  }

  /** The time axis marks the points of a selected drawing. */
  #redrawOverlays(panes: Set<string>): void {
    if (panes.size === 0) return;
    for (const paneId of new Set([...panes, PaneIdConstants.X_AXIS])) {
      this.chart.updatePane(UpdateLevel.Overlay, paneId);
    }
  }

  // ---- Pointer on drawings

  getPressedOverlayInfo(): OverlayPointerInfo {
    return this.#pressed;
  }

  setPressedOverlayInfo(info: OverlayPointerInfo): void {
    this.#pressed = info;
  }

  getHoverOverlayInfo(): OverlayPointerInfo {
    return this.#hovered;
  }

  /** The hovered drawing lies above all others while it is hovered. */
  setHoverOverlayInfo(
    info: OverlayPointerInfo,
    enter: OverlayPointerHandler,
    leave: OverlayPointerHandler,
  ): void {
    const previous = this.#hovered;
    if (isSame(previous, info)) return;
    this.#hovered = info;
    if (previous.overlay?.id === info.overlay?.id) return;
    let handled = false;
    if (previous.overlay) {
      if (!previous.overlay.fixedZLevel) {
        previous.overlay.override({ zLevel: previous.overlay.getPrevZLevel() });
      }
      handled = leave(previous.overlay, previous.figure);
    }
    if (info.overlay) {
      if (!info.overlay.fixedZLevel) {
        info.overlay.setPrevZLevel(info.overlay.zLevel);
        info.overlay.override({ zLevel: Number.MAX_SAFE_INTEGER });
      }
      handled = enter(info.overlay, info.figure) || handled;
    }
    this.#overlays.sort();
    if (!handled) this.chart.updatePane(UpdateLevel.Overlay);
  }

  getClickOverlayInfo(): OverlayPointerInfo {
    return this.#clicked;
  }

  setClickOverlayInfo(
    info: OverlayPointerInfo,
    select: OverlayPointerHandler,
    deselect: OverlayPointerHandler,
  ): void {
    const previous = this.#clicked;
    if (isSame(previous, info)) return;
    this.#clicked = info;
    if (previous.overlay?.id === info.overlay?.id) return;
    if (previous.overlay) deselect(previous.overlay, previous.figure);
    if (info.overlay) select(info.overlay, info.figure);
    this.#redrawOverlays(new Set([info.paneId, previous.paneId].filter((id) => id !== '')));
  }

  destroy(): void {
    this.releaseIndicators();
    this.releaseData();
    this.stopExtendTexts();
    this.#overlays.clear();
    this.actions.clear();
  }
}
