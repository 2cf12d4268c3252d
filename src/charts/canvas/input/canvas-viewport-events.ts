import { Listeners } from '@/shared-core/listeners';
import { isUnixTimestampMs } from '../checks';
import type {
  BarReader,
  CrosshairChange,
  CrosshairOptions,
  Point,
  TimeAxis,
  TimeSource,
  VisibleRangeChange,
} from '../contract';
import { hasPrices } from '../store/bars';

export interface ViewportEventSource {
  isDestroyed(): boolean;
  /** While a stored state comes back nobody hears of the steps. */
  isRestoringState(): boolean;
  readonly timeScale: TimeAxis;
  readonly times: TimeSource;
  /** None when the primary series has no bar at that time. */
  primaryIndexAtTime(time: number): number | undefined;
  readonly store: BarReader;
  readonly movingAverage: { readonly length: number; valueAt(index: number): number | undefined } | undefined;
  dataVersion(): number;
  crosshairOptions(): CrosshairOptions;
  plotSize(): { width: number; height: number };
  /** x from the plot's left edge, y from the chart's top. */
  pointer(): Point | undefined;
  setPointer(point: Point | undefined, options?: { verticalVisible?: boolean }): void;
  invalidateInteraction(): void;
  /** Where a close stands on the main pane. */
  resolveMagnetY(close: number): number | undefined;
}

/** The crosshair stands on the middle of a bar; where none is, under the pointer. */
function resolveCrosshairSnapX(pointerX: number, length: number, timeScale: TimeAxis) {
  const logical = timeScale.coordinateToLogical(pointerX);
  const logicalIndex = Number.isFinite(logical) ? Math.round(logical) : -1;
  const hasBar = logicalIndex >= 0 && logicalIndex < length;
  return { logicalIndex, hasBar, x: hasBar ? timeScale.logicalToCoordinate(logicalIndex) : pointerX };
}

const signatureOf = (...values: unknown[]) => values.map((value) => value ?? '').join('\u001f');

function rangeSignature({ logicalRange, timeRange, atRealtime, dataVersion }: VisibleRangeChange): string {
  return signatureOf(
    logicalRange.from,
    logicalRange.to,
    timeRange?.from,
    timeRange?.to,
    atRealtime,
    dataVersion,
  );
}

function crosshairSignature(change: CrosshairChange): string {
  if (!change.visible) return '0';
  const { point, logicalIndex, time, candlestick: bar, movingAverage } = change;
  return signatureOf(
    1,
    point.x,
    point.y,
    logicalIndex,
    time,
    bar?.open,
    bar?.high,
    bar?.low,
    bar?.close,
    bar?.volume,
    movingAverage,
  );
}

/** One kind of change; what nobody would notice isn't sent. */
class ChangeFeed<Change> {
  readonly #listeners = new Listeners<Change>();
  readonly #create: (reason: string) => Change;
  readonly #signature: (change: Change) => string;
  #last: string | undefined;

  constructor(create: (reason: string) => Change, signature: (change: Change) => string) {
    this.#create = create;
    this.#signature = signature;
  }

  subscribe(listener: (change: Change) => void): () => void {
    const change = this.#create('subscribe');
    this.#last = this.#signature(change);
    return this.#listeners.add(listener, change);
  }

  emit(reason: string): void {
    if (this.#listeners.size === 0) return;
    const change = this.#create(reason);
    const signature = this.#signature(change);
    if (signature === this.#last) return;
    this.#last = signature;
    this.#listeners.notify(change);
  }

  clear(): void {
    this.#listeners.clear();
  }
}

/** Tells which bars are in view, and what lies under the crosshair. */
export class CanvasViewportEvents {
  readonly #chart: ViewportEventSource;
  readonly #ranges = new ChangeFeed((reason) => this.createVisibleRangeChange(reason), rangeSignature);
  readonly #crosshairs = new ChangeFeed((reason) => this.createCrosshairChange(reason), crosshairSignature);

  constructor(chart: ViewportEventSource) {
    this.#chart = chart;
  }

  subscribeVisibleRangeChange(listener: (change: VisibleRangeChange) => void): () => void {
    return this.#chart.isDestroyed() ? () => {} : this.#ranges.subscribe(listener);
  }

  subscribeCrosshairChange(listener: (change: CrosshairChange) => void): () => void {
    return this.#chart.isDestroyed() ? () => {} : this.#crosshairs.subscribe(listener);
  }

  emitVisibleRangeChange(reason: string): void {
    if (this.#isSilent()) return;
    this.#ranges.emit(reason);
  }

  emitCrosshairChange(reason: string): void {
    if (this.#isSilent()) return;
    this.#crosshairs.emit(reason);
  }

  clearCrosshair(reason: string): void {
    this.#chart.setPointer(undefined);
    this.#chart.invalidateInteraction();
    this.emitCrosshairChange(reason);
  }

  /** False when the time isn't in view. Without a position the crosshair goes. */
  setCrosshairPosition(position?: { time: number; y?: number; verticalVisible?: boolean }): boolean {
    const chart = this.#chart;
    if (chart.isDestroyed()) return false;
    if (!position) {
      this.clearCrosshair('set-crosshair-position');
      return true;
    }
    const { time, verticalVisible = true } = position;
    if (!isUnixTimestampMs(time)) {
      throw new RangeError('Canvas crosshair time must be a Unix millisecond timestamp');
    }
    const { width, height } = chart.plotSize();
    const x = chart.timeScale.timeToCoordinate(time);
    if (x === undefined || !(x >= 0 && x <= width)) return false;
    const y = Math.min(height, Math.max(0, position.y ?? height / 2));
    chart.setPointer({ x, y }, { verticalVisible });
    chart.invalidateInteraction();
    this.emitCrosshairChange('set-crosshair-position');
    return true;
  }

  createVisibleRangeChange(reason: string): VisibleRangeChange {
    const { timeScale } = this.#chart;
    const { visibleTimeRange } = timeScale;
    return {
      logicalRange: { ...timeScale.visibleRange },
      ...(visibleTimeRange && { timeRange: { ...visibleTimeRange } }),
      atRealtime: timeScale.isAtRightEdge(),
      reason,
      dataVersion: this.#chart.dataVersion(),
    };
  }

  createCrosshairChange(reason: string): CrosshairChange {
    const { timeScale, times, store, movingAverage } = this.#chart;
    const { visible, mode } = this.#chart.crosshairOptions();
    const pointer = this.#chart.pointer();
    const { width, height } = this.#chart.plotSize();
    const isOnPlot = pointer && pointer.x >= 0 && pointer.x <= width && pointer.y >= 0 && pointer.y <= height;
    if (!visible || !isOnPlot) return { visible: false, reason };

    const { logicalIndex, hasBar, x } = resolveCrosshairSnapX(pointer.x, times.length, timeScale);
    if (!hasBar) return { visible: true, reason, point: { x, y: pointer.y } };

    const time = times.timeAt(logicalIndex);
    const index = this.#chart.primaryIndexAtTime(time);
    const bar = index === undefined ? undefined : store.barAt(index);
    const candlestick = bar && hasPrices(bar) ? bar : undefined;
    const magnetY =
      mode === 'magnet' && candlestick ? this.#chart.resolveMagnetY(candlestick.close) : undefined;
    // It ends with the last priced bar.
    const hasAverage = movingAverage && index !== undefined && index < movingAverage.length;
    const average = hasAverage ? movingAverage.valueAt(index) : undefined;
    return {
      visible: true,
      reason,
      point: { x, y: magnetY ?? pointer.y },
      logicalIndex,
      time,
      ...(candlestick && { candlestick }),
      ...(average !== undefined && { movingAverage: average }),
    };
  }

  clearListeners(): void {
    this.#ranges.clear();
    this.#crosshairs.clear();
  }

  #isSilent(): boolean {
    return this.#chart.isDestroyed() || this.#chart.isRestoringState();
  }
}
