import type { BarSpace, Coordinate, VisibleRange } from './bar';
import { ChartContents } from './chart-contents';
import { PaneIdConstants, SCALE_MULTIPLIER } from './constants';
import type { ChartPoint } from './contract';
import type { ZoomAnchor, ZoomAnchorType } from './options';
import { Animation } from './utils/animation';
import { binarySearchNearest } from './utils/nearest';

type ConversionFilter = { paneId?: string; yAxisId?: string; absolute?: boolean };

/** Which bars a chart shows, how wide, and where on the screen a time or a value stands. */
export abstract class ChartView extends ChartContents {
  /** A swipe that still moves the bars gives way to whoever else does. */
  protected abstract stopFling(): void;

  // ---- Place among the bars

  setOffsetRightDistance(distance: number): void {
    this.store.setOffsetRightDistance(distance, true);
  }

  getOffsetRightDistance(): number {
    return this.store.getOffsetRightDistance();
  }

  setMaxOffsetLeftDistance(distance: number): void {
    if (distance >= 0) this.store.setMaxOffsetLeftDistance(distance);
  }

  setMaxOffsetRightDistance(distance: number): void {
    if (distance >= 0) this.store.setMaxOffsetRightDistance(distance);
  }

  setLeftMinVisibleBarCount(count: number): void {
    if (count >= 0) this.store.setLeftMinVisibleBarCount(Math.ceil(count));
  }

  setRightMinVisibleBarCount(count: number): void {
    if (count >= 0) this.store.setRightMinVisibleBarCount(Math.ceil(count));
  }

  setBarSpace(space: number): void {
    this.store.setBarSpace(space);
  }

  getBarSpace(): BarSpace {
    return this.store.getBarSpace();
  }

  getVisibleRange(): VisibleRange {
    return this.store.getVisibleRange();
  }

  setZoomEnabled(enabled: boolean): void {
    this.store.setZoomEnabled(enabled);
  }

  isZoomEnabled(): boolean {
    return this.store.isZoomEnabled();
  }

  setZoomAnchor(anchor: ZoomAnchorType | Partial<ZoomAnchor>): void {
    this.store.setZoomAnchor(anchor);
  }

  getZoomAnchor(): ZoomAnchor {
    return this.store.getZoomAnchor();
  }

  setScrollEnabled(enabled: boolean): void {
    this.store.setScrollEnabled(enabled);
  }

  isScrollEnabled(): boolean {
    return this.store.isScrollEnabled();
  }

  /** Towards older bars when positive. */
  scrollByDistance(distance: number, duration = 0): void {
    this.stopFling();
    this.store.startScroll();
    if (!(duration > 0)) {
      this.store.scroll(distance);
      return;
    }
    new Animation({ duration })
      .doFrame((elapsed) => this.store.scroll((distance * elapsed) / duration))
      .start();
  }

  scrollToRealTime(duration?: number): void {
    const { bar } = this.store.getBarSpace();
    const slots =
      this.store.getLastBarRightSideDiffBarCount() - this.store.getInitialOffsetRightDistance() / bar;
    this.scrollByDistance(slots * bar, duration);
  }

  /** Puts the bar at the right edge, as far as the limits allow. */
  scrollToDataIndex(index: number, duration?: number): void {
    const slots = this.store.getLastBarRightSideDiffBarCount() + this.store.getDataList().length - 1 - index;
    this.scrollByDistance(slots * this.store.getBarSpace().bar, duration);
  }

  scrollToTimestamp(timestamp: number, duration?: number): void {
    const bars = this.store.getDataList();
    if (bars.length > 0) this.scrollToDataIndex(binarySearchNearest(bars, 'timestamp', timestamp), duration);
  }

  /** 1.05 makes bars 5 % wider; what stands at the coordinate stays there. */
  zoomAtCoordinate(scale: number, coordinate?: Partial<Coordinate>, duration = 0): void {
    const { bar } = this.store.getBarSpace();
    const wanted = bar * scale - bar;
    if (!(duration > 0)) {
      this.store.zoom((wanted / bar) * SCALE_MULTIPLIER, coordinate);
      return;
    }
    let reached = 0;
    const step = (elapsed: number) => {
      const progress = (wanted * elapsed) / duration;
      const ratio = (progress - reached) / this.store.getBarSpace().bar;
      reached = progress;
      this.store.zoom(ratio * SCALE_MULTIPLIER, coordinate);
    };
    new Animation({ duration }).doFrame(step).start();
  }

  zoomAtDataIndex(scale: number, index: number, duration?: number): void {
    this.zoomAtCoordinate(scale, { x: this.store.dataIndexToCoordinate(index), y: 0 }, duration);
  }

  zoomAtTimestamp(scale: number, timestamp: number, duration?: number): void {
    const bars = this.store.getDataList();
    if (bars.length > 0)
      this.zoomAtDataIndex(scale, binarySearchNearest(bars, 'timestamp', timestamp), duration);
  }

  // ---- Values and pixels

  convertToPixel(points: ChartPoint[], filter?: ConversionFilter): Partial<Coordinate>[];
  convertToPixel(point: ChartPoint, filter?: ConversionFilter): Partial<Coordinate>;
  convertToPixel(points: ChartPoint | ChartPoint[], filter: ConversionFilter = {}) {
    const pane = this.contentPane(filter.paneId ?? PaneIdConstants.CANDLE);
    if (!pane) return Array.isArray(points) ? [] : {};
    const yAxis = pane.getYAxisComponentById(filter.yAxisId);
    const top = filter.absolute ? pane.getBounding().top : 0;
    const convert = ({ timestamp, dataIndex, value }: ChartPoint): Partial<Coordinate> => {
      const index = timestamp === undefined ? dataIndex : this.store.timestampToDataIndex(timestamp);
      return {
        ...(index !== undefined && { x: this.store.dataIndexToCoordinate(index) }),
        ...(value !== undefined && yAxis && { y: yAxis.convertToPixel(value) + top }),
      };
    };
    return Array.isArray(points) ? points.map(convert) : convert(points);
  }

  convertFromPixel(coordinates: Partial<Coordinate>[], filter?: ConversionFilter): ChartPoint[];
  convertFromPixel(coordinate: Partial<Coordinate>, filter?: ConversionFilter): ChartPoint;
  convertFromPixel(coordinates: Partial<Coordinate> | Partial<Coordinate>[], filter: ConversionFilter = {}) {
    const pane = this.contentPane(filter.paneId ?? PaneIdConstants.CANDLE);
    if (!pane) return Array.isArray(coordinates) ? [] : {};
    const yAxis = pane.getYAxisComponentById(filter.yAxisId);
    const top = filter.absolute ? pane.getBounding().top : 0;
    const convert = ({ x, y }: Partial<Coordinate>): ChartPoint => {
      const dataIndex = x === undefined ? undefined : this.store.coordinateToDataIndex(x);
      const timestamp = dataIndex === undefined ? null : this.store.dataIndexToTimestamp(dataIndex);
      return {
        ...(dataIndex !== undefined && { dataIndex }),
        ...(timestamp !== null && { timestamp }),
        ...(y !== undefined && yAxis && { value: yAxis.convertFromPixel(y - top) }),
      };
    };
    return Array.isArray(coordinates) ? coordinates.map(convert) : convert(coordinates);
  }
}
