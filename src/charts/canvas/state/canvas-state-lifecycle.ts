import type { CanvasDrawingController } from '../drawings/canvas-drawing-controller';
import { InvalidationMask } from '../invalidation-mask';
import type { ManagedSeries } from '../scene/managed-series';
import type { PanesApi } from '../scene/panes';
import type { PriceScalesApi } from '../scene/price-scales';
import type { Scene } from '../scene/scene';
import type { SeriesApi } from '../scene/series';
import type { StudyColors } from '../studies/plot-styles';
import type { StudyOptions } from '../studies/studies-api';
import type { CanvasStudyHost } from '../studies/study-host';
import type { TimeScale } from '../time/time-scale';
import { type CanvasChartState, normalizeCanvasChartState } from './chart-state';
import { cloneJsonRecord, isPlainRecord } from './json-value';
import { type CanvasStateExtension, StateExtensions } from './state-extensions';
import { type ReferenceSource, validateCanvasStateReferences } from './state-references';

interface StateLifecycleOptions {
  scene: Scene;
  panes: PanesApi;
  priceScales: PriceScalesApi;
  series: SeriesApi;
  studyHost: CanvasStudyHost;
  studyColors(): StudyColors;
  drawings: CanvasDrawingController;
  timeScale: TimeScale;
  plotWidth(): number;
  /** While it is on, nobody hears of the view. */
  setRestoringState(isRestoring: boolean): void;
  emitCrosshairChange(reason: string): void;
}

const ADD_SERIES = {
  line: 'addLine',
  baseline: 'addBaseline',
  candlestick: 'addCandlestick',
  histogram: 'addHistogram',
} as const;

/** Without what no text can hold: a colour that follows the theme does so again in the restored series. */
function withoutFunctions(value: unknown): unknown {
  if (Array.isArray(value)) return value.map(withoutFunctions);
  if (!isPlainRecord(value)) return value;
  const kept = Object.entries(value).filter(([, item]) => item !== undefined && typeof item !== 'function');
  return Object.fromEntries(kept.map(([key, item]) => [key, withoutFunctions(item)]));
}

/** Takes a chart's make-up out of it as one record, and builds it again from one. */
export class CanvasStateLifecycle {
  readonly #options: StateLifecycleOptions;
  readonly #extensions = new StateExtensions();
  /** Those that the chart was made with. */
  readonly #basePaneIds: readonly string[];

  /** Made before anything is added to the chart. */
  constructor(options: StateLifecycleOptions) {
    this.#options = options;
    this.#basePaneIds = options.scene.model.panes.map(({ id }) => id);
  }

  registerStateExtension(extension: CanvasStateExtension): () => void {
    this.#options.scene.assertMutable();
    return this.#extensions.register(extension);
  }

  exportState(): CanvasChartState {
    const { scene, priceScales, studyHost, drawings, timeScale } = this.#options;
    scene.assertMutable();
    const panes = this.#persistentPanes();
    const paneIds = new Set(panes.map(({ id }) => id));
    const scales = priceScales.list().filter(({ paneId }) => paneIds.has(paneId));
    return {
      version: 3,
      panes: panes
        .filter(({ id }) => !this.#basePaneIds.includes(id))
        .map(({ id, priceScales: own }) => ({
          id,
          heightWeight: scene.weights.weightOf(id),
          priceScalePosition: own.find((scale) => scale.id === `${id}-${scale.position}`)?.position,
        })),
      priceScales: scales
        .filter(({ id }) => scene.publicScaleIds.has(id))
        .map(({ id, paneId, position, scaleMargins }) => ({
          id,
          paneId,
          mode: scene.scales.require(id).mode,
          position,
          ...((scaleMargins.top > 0 || scaleMargins.bottom > 0) && { scaleMargins: { ...scaleMargins } }),
        })),
      priceRanges: scales.map(({ id, autoScale, range }) => ({ id, autoScale, range: { ...range } })),
      series: [...scene.managedSeries.values()].map((series) => seriesEntry(series, paneIds)),
      studies: studyHost.exportOptions().map(({ parameters, ...options }) => ({
        options: { ...options, parameters: cloneJsonRecord(parameters, `studies.${options.id}.parameters`) },
      })),
      // A drawing on the pane of a study or series goes with it.
      drawings: drawings.api
        .list()
        .filter(({ paneId }) => paneIds.has(paneId)) as CanvasChartState['drawings'],
      timeScale: {
        barSpacing: timeScale.barSpacing,
        atRealtime: timeScale.isAtRightEdge(),
        ...this.#anchor(),
      },
      extensions: this.#extensions.export(),
    };
  }

  /** Everything is checked before anything changes. Series come back without their data. */
  restoreState(value: unknown): void {
    const { scene, drawings, setRestoringState, emitCrosshairChange } = this.#options;
    scene.assertMutable();
    drawings.assertRestoreAllowed();
    const state = normalizeCanvasChartState(value, (list) => drawings.validate(list));
    validateCanvasStateReferences(this.#referenceSource(), state);
    const restoreExtensions = this.#extensions.prepare(state.extensions);
    restoreExtensions();
    setRestoringState(true);
    try {
      this.#clear();
      this.#build(state);
    } finally {
      setRestoringState(false);
    }
    scene.invalidate(InvalidationMask.All);
    scene.emitVisibleRangeChange('restore-state');
    emitCrosshairChange('viewport');
  }

  destroy(): void {
    this.#extensions.clear();
  }

  /** All but those that studies and series have made for themselves. */
  #persistentPanes() {
    const { scene, studyHost } = this.#options;
    const own = new Set(studyHost.ownPaneIds());
    for (const { ownsPane, paneId } of scene.managedSeries.values()) if (ownsPane) own.add(paneId);
    return scene.model.panes.filter(({ id }) => !own.has(id));
  }

  #referenceSource(): ReferenceSource {
    const { scene, studyHost, studyColors } = this.#options;
    const baseScales = this.#basePaneIds.flatMap((paneId) =>
      scene.model
        .pane(paneId)
        .priceScales.filter(({ id }) => !scene.publicScaleIds.has(id))
        .map(({ id }) => [id, { paneId, mode: scene.scales.require(id).mode }] as const),
    );
    return { basePaneIds: this.#basePaneIds, baseScales: new Map(baseScales), studyHost, studyColors };
  }

  #anchor(): Pick<CanvasChartState['timeScale'], 'anchorTime' | 'anchorCoordinate'> {
    const { timeScale } = this.#options;
    const index = Math.ceil(timeScale.visibleRange.from);
    const anchorTime = timeScale.logicalToTime(index);
    const anchorCoordinate = timeScale.logicalToCoordinate(index);
    return anchorTime !== undefined && Number.isFinite(anchorCoordinate)
      ? { anchorTime, anchorCoordinate }
      : {};
  }

  #clear(): void {
    const { scene, panes, priceScales, series, studyHost, drawings } = this.#options;
    drawings.replaceAll([]);
    const all = [...scene.managedSeries.values()].sort((a, b) => Number(a.ownsPane) - Number(b.ownsPane));
    for (const { id } of all) series.remove(id);
    for (const id of studyHost.ids()) studyHost.api.remove(id);
    for (const id of [...scene.publicScaleIds]) priceScales.remove(id);
    for (const { id } of this.#persistentPanes()) if (!this.#basePaneIds.includes(id)) panes.remove(id);
  }

  #build(state: CanvasChartState): void {
    const { scene, panes, priceScales, series, studyHost, drawings, timeScale, plotWidth } = this.#options;
    for (const pane of state.panes) panes.add(pane);
    for (const scale of state.priceScales) priceScales.add(scale);
    for (const { type, options } of state.series) series[ADD_SERIES[type]](options);
    for (const { options } of state.studies) studyHost.api.add(options as StudyOptions);
    drawings.replaceAll(state.drawings);
    for (const { id, autoScale, range } of state.priceRanges) {
      if (autoScale) scene.scales.require(id).setAutoScale(true);
      else scene.scales.require(id).setVisibleRange(range);
    }
    const { barSpacing, atRealtime, anchorTime, anchorCoordinate } = state.timeScale;
    timeScale.zoomAt(plotWidth() / 2, barSpacing / timeScale.barSpacing);
    if (atRealtime) timeScale.scrollToRightEdge();
    else if (anchorTime !== undefined) timeScale.restoreTimeCoordinate(anchorTime, anchorCoordinate!);
  }
}

/** A series that shares a pane is bound to the very scale that it has. */
function seriesEntry(
  { id, type, ownsPane, paneId, scaleId, valueSource, options }: ManagedSeries,
  paneIds: ReadonlySet<string>,
): CanvasChartState['series'][number] {
  if (!ownsPane && !paneIds.has(paneId)) {
    const place = options.paneId === undefined ? `price scale: ${scaleId}` : `pane: ${paneId}`;
    throw new Error(`Canvas state cannot persist a Series binding to automatic ${place}`);
  }
  const { priceScalePosition, name, autoscale, color, lineWidth, lineDash, smooth, upColor, downColor } =
    options;
  const place = ownsPane ? { pane: 'new', priceScalePosition } : { scale: scaleId };
  const look = { name, autoscale, valueSource, color, lineWidth, lineDash, smooth, upColor, downColor };
  return { type, options: withoutFunctions({ id, ...place, ...look }) } as CanvasChartState['series'][number];
}
