/*
 * Keeps the chart's view onto its bars: bar width, scroll place, visible range and crosshair.
 * Changed bars arrive through the overridden hooks, a changed view through the setters, scroll and
 * zoom. Both ways recalculate the range first and the crosshair second, and then the subclass or
 * the chart's layout follows. The scroll place is rightSpace, the room right of the last bar
 * counted in bars; it is negative when newer bars lie beyond the right edge.
 */
import { clamp } from '@/shared-core/format/numbers';
import type { Bar, BarSpace, Crosshair, VisibleEntry, VisibleRange } from '../bar';
import { SCALE_MULTIPLIER, UpdateLevel } from '../constants';
import type { LoadType } from './data-loader';
import { SeriesStore } from './series-store';
import { DEFAULT_OFFSET_RIGHT_DISTANCE, Viewport } from './viewport';
import { highLowOf, visibleEntries } from './visible-bars';

const getDefaultVisibleRange = (): VisibleRange => ({ from: 0, to: 0, realFrom: 0, realTo: 0 });

type CrosshairOptions = { notInvalidate?: boolean; notExecuteAction?: boolean; forceInvalidate?: boolean };

/** Which of the bars are on screen, and where the pointer stands among them. */
export abstract class BarStore extends SeriesStore {
  readonly #view = new Viewport();
  #offsetRightDistance = DEFAULT_OFFSET_RIGHT_DISTANCE;
  /**
   * The rightSpace at the start of a drag, in bars. It has to shift together with rightSpace when
   * bars are added at the end, since scroll calculates from it.
   */
  #scrollStart = 0;
  #zoomEnabled = true;
  #scrollEnabled = true;
  #visibleRange = getDefaultVisibleRange();
  #visibleEntries: VisibleEntry[] | null = null;
  #highLow: ReturnType<typeof highLowOf> | null = null;
  #crosshair: Crosshair = {};

  /** The bars have changed: what hangs on them is calculated and drawn anew. */
  protected abstract dataChanged(): void;

  protected override barsLoaded(type: LoadType, count: number): void {
    // The distance is kept in pixels and rightSpace in bars: 50 pixels at a bar space of 10 give 5
    // bars.
    if (type === 'init') this.#view.rightSpace = this.#offsetRightDistance / this.#view.barSpace;
    if (type !== 'backward') return;
    // The place is counted from the last bar, so newer bars at the end would shift the picture.
    // With 50 loaded bars a rightSpace of 2 becomes -48, and the same bars stay in view. Older
    // bars at the front need no such correction.
    this.#view.rightSpace -= count;
    this.#scrollStart -= count;
  }

  protected override appendBar(bar: Bar): void {
    super.appendBar(bar);
    // Who looks at the past keeps it, also in the middle of a drag.
    if (this.#view.rightSpace >= 0) return;
    this.#view.rightSpace--;
    this.#scrollStart--;
  }

  protected override barsChanged(): void {
    // The crosshair is looked up among the new bars before dataChanged runs, so what the subclass
    // does there finds range and crosshair up to date.
    this.#adjustVisibleRange();
    this.#refreshCrosshair();
    this.dataChanged();
  }

  protected override clearData(): void {
    super.clearData();
    this.#visibleRange = getDefaultVisibleRange();
    this.#visibleEntries = null;
    this.#highLow = null;
    this.#crosshair = {};
  }

  // ---- What is on screen

  /** True when it is another, and so other bars may be on screen. */
  setTotalBarSpace(width: number): boolean {
    // A hidden chart has no width; its place among the bars must outlast that.
    if (width === this.#view.width || width <= 0) return false;
    this.#view.width = width;
    this.#adjustVisibleRange();
    this.#refreshCrosshair();
    return true;
  }

  getBarSpace(): BarSpace {
    return this.#view.getBarSpace();
  }

  setBarSpace(barSpace: number, adjustBefore?: () => void): void {
    const { min, max } = this.getLayoutOptions().barSpaceLimit;
    // A width outside the limits is ignored, not clamped. The negated comparison also turns away
    // NaN, which fails both tests.
    if (!(barSpace >= min && barSpace <= max) || barSpace === this.#view.barSpace) return;
    this.#view.barSpace = barSpace;
    // Runs with the new width in place but before the range is recalculated, so a correction of
    // rightSpace goes into the same layout.
    adjustBefore?.();
    this.#viewChanged();
  }

  setOffsetRightDistance(distance: number, update = false): this {
    const { limitedBy, maxOffsetDistance } = this.#view;
    // The cap applies just while the view is limited by distance: with a maximum of 50, a wish for
    // 80 is stored as 50. The stored value is used again at the next initial load.
    this.#offsetRightDistance =
      limitedBy === 'distance' ? Math.min(maxOffsetDistance.right, distance) : distance;
    this.#view.rightSpace = this.#offsetRightDistance / this.#view.barSpace;
    if (update) this.#viewChanged();
    return this;
  }

  getInitialOffsetRightDistance(): number {
    return this.#offsetRightDistance;
  }

  /** The empty space right of the last bar as it is now. */
  getOffsetRightDistance(): number {
    // At a bar space of 10, a rightSpace of 5 gives 50 pixels, and one of -3 gives 0.
    return Math.max(0, this.#view.rightSpace * this.#view.barSpace);
  }

  setLeftMinVisibleBarCount(count: number): void {
    this.#limit('bar_count', () => {
      this.#view.minVisibleBarCount.left = count;
    });
  }

  setRightMinVisibleBarCount(count: number): void {
    this.#limit('bar_count', () => {
      this.#view.minVisibleBarCount.right = count;
    });
  }

  setMaxOffsetLeftDistance(distance: number): void {
    this.#limit('distance', () => {
      this.#view.maxOffsetDistance.left = distance;
    });
  }

  setMaxOffsetRightDistance(distance: number): void {
    this.#limit('distance', () => {
      this.#view.maxOffsetDistance.right = distance;
    });
  }

  #limit(role: 'bar_count' | 'distance', set: () => void): void {
    // The kind of limit set last is the one in force; setting a distance ends the limit by bar
    // count, and the other way round.
    this.#view.limitedBy = role;
    set();
    this.#viewChanged();
  }

  getLastBarRightSideDiffBarCount(): number {
    return this.#view.rightSpace;
  }

  setLastBarRightSideDiffBarCount(count: number): void {
    // Neither range nor layout is touched here; the new place shows after the next recalculation.
    this.#view.rightSpace = count;
  }

  isZoomEnabled(): boolean {
    return this.#zoomEnabled;
  }

  setZoomEnabled(enabled: boolean): void {
    this.#zoomEnabled = enabled;
  }

  isScrollEnabled(): boolean {
    return this.#scrollEnabled;
  }

  setScrollEnabled(enabled: boolean): void {
    this.#scrollEnabled = enabled;
  }

  startScroll(): void {
    this.#scrollStart = this.#view.rightSpace;
  }

  /** By so many pixels since `startScroll`; a positive distance brings older bars into view. */
  scroll(distance: number): void {
    if (!this.#scrollEnabled) return;
    const { barSpace, rightSpace } = this.#view;
    const before = rightSpace * barSpace;
    // Calculated from the start of the drag, not from the last move, so rounding does not add up.
    // From a start of 2 with bars of 10 pixels, a distance of 50 gives 2 - 5 = -3.
    this.#view.rightSpace = this.#scrollStart - distance / barSpace;
    this.#viewChanged();
    // Measured after the view was adjusted, so listeners hear the movement that took place, not
    // the one asked for. From 20 to -30 pixels it is 50; less than half a pixel is not reported.
    const moved = Math.round(before - this.#view.rightSpace * barSpace);
    if (moved !== 0) this.executeAction('onScroll', { distance: moved });
  }

  /** A scale of 1 makes bars a tenth wider. What stands under the anchor stays there. */
  zoom(scale: number, coordinate?: { x?: number } | null, position: 'main' | 'xAxis' = 'main'): void {
    if (!this.#zoomEnabled) return;
    const count = this.getDataList().length;
    const x =
      this.getZoomAnchor()[position] === 'last_bar'
        ? this.#view.centreOf(count - 1, count)
        : (coordinate?.x ?? this.#crosshair.x ?? this.#view.width / 2);
    // Remembers which fraction of a bar lies under x before the width changes. If that was 90 and
    // is 91 afterwards, rightSpace goes down by 1, which brings 90 back under x.
    const anchored = this.#view.floatIndexAt(x, count);
    const before = this.#view.barSpace;
    this.setBarSpace(before + (scale * before) / SCALE_MULTIPLIER, () => {
      this.#view.rightSpace += anchored - this.#view.floatIndexAt(x, count);
    });
    // Listeners get the ratio of the widths, 1.1 for 10 to 11, not the scale passed in. When
    // setBarSpace refused the width the ratio is 1 and nothing is reported.
    const ratio = this.#view.barSpace / before;
    if (ratio !== 1) this.executeAction('onZoom', { scale: ratio });
  }

  #viewChanged(): void {
    this.#adjustVisibleRange();
    this.#refreshCrosshair();
    this.chart.layout({ measureWidth: true, update: true, buildYAxisTick: true });
  }

  #adjustVisibleRange(): void {
    this.#visibleRange = this.#view.adjust(this.getDataList().length);
    // Worked out when somebody asks: with all bars on screen they are many.
    this.#visibleEntries = null;
    // Both caches depend on the bars and the range, so they are dropped together here and filled
    // again by their getters.
    this.#highLow = null;
    const { from, to } = this.#visibleRange;
    // Fired at every recalculation, also when the range came out the same.
    this.executeAction('onVisibleRangeChange', this.#visibleRange);
    this.loadMoreAround(from, to);
  }

  getVisibleRange(): VisibleRange {
    return this.#visibleRange;
  }

  getVisibleRangeDataList(): VisibleEntry[] {
    this.#visibleEntries ??= visibleEntries(this.getDataList(), this.#visibleRange, this.#xOf);
    return this.#visibleEntries;
  }

  getVisibleRangeHighLowPrice(): ReturnType<typeof highLowOf> {
    this.#highLow ??= highLowOf(this.getDataList(), this.#visibleRange, this.#xOf);
    return this.#highLow;
  }

  // ---- Indexes and pixels

  readonly #xOf = (index: number): number => this.dataIndexToCoordinate(index);

  /** Bars stand on whole pixels, so that their wicks are sharp; what lies between them does not. */
  dataIndexToCoordinate(dataIndex: number): number {
    const x = this.#view.centreOf(dataIndex, this.getDataList().length);
    return Number.isInteger(dataIndex) ? Math.floor(x) : x;
  }

  coordinateToDataIndex(x: number): number {
    return this.#view.indexAt(x, this.getDataList().length);
  }

  coordinateToFloatIndex(x: number): number {
    return this.#view.floatIndexAt(x, this.getDataList().length);
  }

  // ---- Crosshair

  getCrosshair(): Crosshair {
    return this.#crosshair;
  }

  /** Without a place it stands for the newest bar. */
  setCrosshair(crosshair?: Crosshair | null, options: CrosshairOptions = {}): void {
    const { x, y, paneId } = crosshair ?? {};
    const lastIndex = this.getDataList().length - 1;
    // May lie beyond the bars: over empty space at index 103 of 100 bars, realDataIndex is 103
    // while dataIndex is held at 99. Position and time follow the first, the bar the second.
    const realDataIndex = x === undefined ? lastIndex : this.coordinateToDataIndex(x);
    const dataIndex = clamp(realDataIndex, 0, lastIndex);
    const previous = this.#crosshair;
    // Built anew even when the pointer stood still, because another bar may have come under it.
    this.#crosshair = {
      x,
      y,
      paneId,
      realX: this.dataIndexToCoordinate(realDataIndex),
      kLineData: this.getDataList()[dataIndex],
      realDataIndex,
      dataIndex,
      timestamp: this.dataIndexToTimestamp(realDataIndex) ?? undefined,
    };
    const moved = previous.x !== x || previous.y !== y || previous.paneId !== paneId;
    if (!moved && !options.forceInvalidate) return;
    // Listeners get the place as the caller passed it, without the derived fields, and nothing
    // when there is no pane or no bar.
    if (crosshair && paneId !== undefined && this.#crosshair.kLineData && !options.notExecuteAction) {
      this.executeAction('onCrosshairChange', crosshair);
    }
    if (!options.notInvalidate) this.chart.updatePane(UpdateLevel.Overlay);
  }

  #refreshCrosshair(): void {
    // Passing the stored place back counts as not moved, so the derived fields are renewed without
    // event or redraw.
    this.setCrosshair(this.#crosshair, { notInvalidate: true });
  }
}
