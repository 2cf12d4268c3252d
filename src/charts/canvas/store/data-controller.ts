/*
 * Carries changes of the primary bars from a check through to the chart's listeners. A change is
 * validated, the view is captured, the store is written, the axis and the moving average catch up,
 * the view is put back, and a notice goes out. A transaction first tries out its noted operations,
 * then replays the primary ones through the same methods while `#commit` holds their notices back,
 * and ends with a single notice. Managed series keep their own stores beside the primary one. A
 * time scale must be attached before primary bars change, because capturing the view throws
 * without it.
 */
import type { Bar } from '../contract';
import { InvalidationMask } from '../invalidation-mask';
import { SimpleMovingAverage } from '../studies/simple-moving-average';
import { CanvasTimeDomain } from '../time/time-domain';
import type { TimeScale } from '../time/time-scale';
import { captureTimeViewportAnchor, type ViewportAnchor } from '../time/viewport-anchor';
import { firstFiniteClose, hasPrices } from './bars';
import { CandlestickStore } from './candlestick-store';
import { type PriceDataRules, validateCanvasPriceData } from './price-data-checks';
import {
  createRecorder,
  type DataOperation,
  type SeriesDataOperations,
  type SeriesRecorder,
} from './transaction';

export type DataControllerOptions = PriceDataRules & {
  /** Of the chart's built-in moving average, if it has one. */
  movingAveragePeriod?: number | undefined;
  /** The view goes on with the latest bar, when it shows it. */
  shiftVisibleRangeOnNewBar: boolean;
  /** It also does when all data are replaced. */
  shiftVisibleRangeOnWhitespaceChange: boolean;
  isDestroyed(): boolean;
  /**
   * Gets undefined when newly set bars hold no finite close.
   */
  updateBaseValue(value: number | undefined): void;
  /** Studies read the primary series alone. */
  studiesChanged(mode: 'full' | 'replace-last'): void;
  updateTotalBars(count: number): void;
  invalidate(mask: number): void;
  /** Whether the crosshair or a selection must follow a live bar. */
  shouldInvalidateInteraction(): boolean;
  /**
   * Asked when the store already holds the new bar.
   */
  liveReplaceNeedsAutoscale(bar: Bar): boolean;
  emitVisibleRangeChange(reason: string): void;
  emitCrosshairDataChange(): void;
};

/**
 * `replace-last` promises that nothing but the live bar differs, so a study may redo its last
 * value alone; `full` makes no such promise.
 */
type StudyChange = 'full' | 'replace-last';
/**
 * Has to be taken before the store and the axis change: `length` is the old length of the axis,
 * and `anchor` ties a time to its old coordinate.
 */
type ViewBefore = { length: number; isFollowing: boolean; anchor: ViewportAnchor | undefined };

/**
 * The one way of bars into a chart. A change is checked before anything moves; then the axis, the view, studies and
 * listeners follow.
 */
export class CanvasDataController implements SeriesDataOperations<Bar> {
  readonly store = new CandlestickStore();
  readonly timeDomain = new CanvasTimeDomain();
  readonly movingAverage: SimpleMovingAverage | undefined;
  readonly #options: DataControllerOptions;
  readonly #managed = new Map<string, CandlestickStore>();
  #timeScale: TimeScale | undefined;
  #validateSeriesData: ((id: string, bars: readonly Bar[]) => void) | undefined;
  #revision = 0;
  /** While a transaction is done: what it means for studies, once it has changed anything. */
  #commit: { studies?: StudyChange } | undefined;

  constructor(options: DataControllerOptions) {
    this.#options = options;
    this.timeDomain.attachPrimary(this.store);
    const { movingAveragePeriod: period } = options;
    if (period !== undefined) this.movingAverage = new SimpleMovingAverage(period);
  }

  /** Another number after every change of any of the chart's data. */
  get dataVersion(): number {
    return this.#revision;
  }

  attachTimeScale(timeScale: TimeScale): void {
    this.#timeScale = timeScale;
  }
  setValidateSeriesData(validate: (id: string, bars: readonly Bar[]) => void): void {
    this.#validateSeriesData = validate;
  }

  registerStore(id: string, store: CandlestickStore): void {
    if (this.#managed.has(id)) throw new RangeError(`Canvas data store already registered: ${id}`);
    // Attached first, so that an id is not kept here if the axis throws.
    this.timeDomain.attachManaged(id, store);
    this.#managed.set(id, store);
  }
  unregisterStore(id: string): void {
    // Deleting doubles as the check: an unknown id throws before the axis is touched.
    if (!this.#managed.delete(id)) throw new RangeError(`Unknown Canvas data store: ${id}`);
    this.timeDomain.detachManaged(id);
  }
  resolveStore(seriesId?: string): CandlestickStore {
    const store = seriesId === undefined ? this.store : this.#managed.get(seriesId);
    if (!store) throw new RangeError(`Unknown Canvas data store: ${seriesId}`);
    return store;
  }

  setData(bars: readonly Bar[]): void {
    this.validatePriceData(bars, this.store.length === 0);
    const { shiftVisibleRangeOnWhitespaceChange: mayFollow } = this.#options;
    // An empty chart has no latest bar to go on with; `#restoreView` brings such a chart to the
    // right edge by its old length instead.
    const view = this.#captureView(mayFollow && this.store.length > 0);
    this.store.setData(bars);
    this.#dataMoved();
    this.#options.updateBaseValue(firstFiniteClose(bars));
    this.#restoreView(view);
    this.#finish('set-data', InvalidationMask.All, 'full');
  }

  appendData(bars: readonly Bar[]): void {
    if (bars.length === 0) return;
    // Read before the store changes, since afterwards the first bars could not be told from later
    // ones. Only the first ones set the base value here.
    const wasEmpty = this.store.length === 0;
    this.validatePriceData(bars, wasEmpty);
    const view = this.#captureView(this.#options.shiftVisibleRangeOnNewBar);
    this.store.appendData(bars);
    this.#dataMoved();
    if (wasEmpty) this.#options.updateBaseValue(firstFiniteClose(bars));
    this.#followLatest(view);
    this.#finish('append-data', this.#liveMask(true), 'full');
  }

  updateData(bar: Bar): void {
    const wasEmpty = this.store.length === 0;
    this.validatePriceData([bar], wasEmpty);
    // Whether the bar replaces the latest one or follows it is known only once the store has taken
    // it, so the view is captured for both cases.
    const view = this.#captureView(this.#options.shiftVisibleRangeOnNewBar);
    if (this.store.updateData(bar) === 'replace-last') {
      // The axis and the number of bars stay as they were, so the average alone has to catch up
      // and the captured view goes unused.
      this.#updateAverage();
      this.#finish(
        'update-data',
        this.#liveMask(this.#options.liveReplaceNeedsAutoscale(bar)),
        'replace-last',
      );
      return;
    }
    this.#dataMoved();
    if (wasEmpty && hasPrices(bar)) this.#options.updateBaseValue(bar.close);
    this.#followLatest(view);
    this.#finish('update-data', this.#liveMask(true), 'full');
  }

  prependData(bars: readonly Bar[]): void {
    if (bars.length === 0) return;
    this.#changeHistory('prepend-data', bars, () => this.store.prependData(bars));
  }
  replaceRange(fromTime: number, toTime: number, bars: readonly Bar[]): void {
    this.#changeHistory('replace-range', bars, () => this.store.replaceRange(fromTime, toTime, bars));
  }
  removeRange(fromTime: number, toTime: number): void {
    const view = this.#captureView(true);
    // The count comes only from the removal itself, which is why the view is captured first. A
    // range without bars ends here without a notice.
    if (this.store.removeRange(fromTime, toTime).removedCount === 0) return;
    this.#dataMoved();
    this.#restoreView(view);
    this.#finish('remove-range', this.#historyMask, 'full');
  }

  /** Does all changes that `update` notes, or none: as one change with one notice. */
  transaction(update: (recorder: SeriesRecorder) => void): void {
    if (this.#options.isDestroyed()) return;
    const operations: DataOperation[] = [];
    update(createRecorder(operations));
    if (operations.length === 0) return;
    const hasOthers = operations.some(({ seriesId }) => seriesId !== undefined);
    // An error up to this point leaves the real stores as they were, because operations have so
    // far been only noted, checked or done on copies.
    const finish = this.#tryOut(operations);

    const commit: { studies?: StudyChange } = {};
    this.#commit = commit;
    try {
      // Primary operations are replayed on the controller rather than adopted from a copy, so that
      // each one also moves the axis, the average and the view. `finish` then brings in the
      // managed series.
      for (const { seriesId, apply } of operations) if (seriesId === undefined) apply(this);
      finish();
    } finally {
      // Must be cleared before the closing notice, which `#finish` would otherwise only note down.
      // After an error it lets later changes give notice again.
      this.#commit = undefined;
    }
    // If only primary operations were noted and none changed anything, such as removing a range
    // without bars, listeners hear nothing.
    if (hasOthers || commit.studies) this.#finish('transaction', this.#historyMask, commit.studies);
  }

  /** After a managed series has changed its data by itself. */
  noteSeriesGraphCommitted(): void {
    this.#revision++;
  }

  primaryIndexAtTime(time: number): number | undefined {
    const index = this.store.findIndexAtOrAfter(time);
    // Only an exact hit counts: the search also gives the next later bar, or the length when there
    // is none.
    return index < this.store.length && this.store.timeAt(index) === time ? index : undefined;
  }
  timesInRange(fromTime: number, toTime: number): number[] {
    const from = this.store.findIndexAtOrAfter(fromTime);
    // Both ends belong to the range. With bars at 10, 20 and 30, the range 10 to 20 runs from
    // index 0 up to index 2, so it gives two times. A reversed range would count below zero and
    // gives an empty list.
    const count = Math.max(0, this.store.findIndexAfter(toTime) - from);
    return Array.from({ length: count }, (_, at) => this.store.timeAt(from + at));
  }
  validatePriceData(bars: readonly Bar[], needsAutomaticBase = true): void {
    validateCanvasPriceData(bars, this.#options, needsAutomaticBase);
  }
  captureViewportAnchor(): ViewportAnchor | undefined {
    return captureTimeViewportAnchor(this.timeDomain, this.#requireTimeScale());
  }

  /** One bad bar leaves everything as it was. Returns how the managed series take their changes. */
  #tryOut(operations: readonly DataOperation[]): () => void {
    // Fewer ids than operations means that some series has several changes, and a later one may
    // depend on an earlier one. Such a transaction takes the way through copies, as does one with
    // anything but updates.
    const ids = new Set(operations.map(({ seriesId }) => seriesId));
    // A live price for each series needs no rehearsal: what it would refuse can be told beforehand.
    if (ids.size === operations.length && operations.every(({ isUpdate }) => isUpdate)) {
      for (const { seriesId, bars } of operations) {
        const store = this.resolveStore(seriesId);
        this.#checkOperation(seriesId, bars, store);
        store.checkUpdate(bars[0]!);
      }
      return () => {
        for (const { seriesId, apply } of operations)
          if (seriesId !== undefined) apply(this.resolveStore(seriesId));
      };
    }
    const copies = new Map<string | undefined, CandlestickStore>();
    for (const { seriesId, bars, apply } of operations) {
      // Operations on one series share a copy, so each is checked against what the ones before it
      // left. If a removal empties the copy, the next bars are checked as first data.
      const copy = copies.get(seriesId) ?? this.resolveStore(seriesId).clone();
      copies.set(seriesId, copy);
      this.#checkOperation(seriesId, bars, copy);
      apply(copy);
    }
    return () => {
      // The primary copy is dropped here, since `transaction` replays those operations itself.
      for (const [id, copy] of copies) if (id !== undefined) this.resolveStore(id).adopt(copy);
    };
  }
  #checkOperation(seriesId: string | undefined, bars: readonly Bar[], store: CandlestickStore): void {
    if (seriesId === undefined) this.validatePriceData(bars, store.length === 0);
    else if (bars.length > 0) this.#validateSeriesData?.(seriesId, bars);
  }

  #changeHistory(
    reason: string,
    bars: readonly Bar[],
    apply: () => { removedCount: number; insertedCount: number },
  ) {
    const wasEmpty = this.store.length === 0;
    this.validatePriceData(bars, wasEmpty);
    const view = this.#captureView(this.#options.shiftVisibleRangeOnNewBar);
    const { removedCount, insertedCount } = apply();
    // A replaced range may insert nothing and still count as a change, as long as it removed
    // something.
    if (removedCount === 0 && insertedCount === 0) return;
    this.#dataMoved();
    this.#restoreView(view);
    if (wasEmpty) this.#options.updateBaseValue(firstFiniteClose(bars));
    this.#finish(reason, this.#historyMask, 'full');
  }

  #requireTimeScale(): TimeScale {
    if (!this.#timeScale) throw new Error('Canvas data controller is not attached to a time scale');
    return this.#timeScale;
  }
  #captureView(mayFollow: boolean): ViewBefore {
    const timeScale = this.#requireTimeScale();
    return {
      length: this.timeDomain.length,
      isFollowing: mayFollow && timeScale.isAtRightEdge(),
      anchor: this.captureViewportAnchor(),
    };
  }
  /**
   * For bars added at the end: a view that was not following is left to `dataChanged`, without
   * going back to the anchor.
   */
  #followLatest({ length, isFollowing }: ViewBefore): void {
    const timeScale = this.#requireTimeScale();
    timeScale.dataChanged(length);
    if (isFollowing) timeScale.scrollToRightEdge();
  }
  #restoreView({ length, isFollowing, anchor }: ViewBefore): void {
    const timeScale = this.#requireTimeScale();
    timeScale.dataChanged(length, true);
    // An axis that was empty had no position worth keeping, so the view starts at the latest bar.
    // Otherwise the anchored time goes back to its old coordinate, even though its index may have
    // shifted.
    if (length === 0 || isFollowing) timeScale.scrollToRightEdge();
    else if (anchor) timeScale.restoreTimeCoordinate(anchor.time, anchor.coordinate);
  }

  /**
   * Runs after each structural change of the primary store and before the view is put back.
   * `#updateAverage` reads the store's last change, so waiting until several changes are done
   * would hide the earlier ones from it.
   */
  #dataMoved(): void {
    this.timeDomain.syncFromPrimary();
    this.#updateAverage();
    this.#options.updateTotalBars(this.store.length);
  }

  /** The average has a value for every bar up to the live one. A time without prices repeats the close before it. */
  #updateAverage(): void {
    const { movingAverage, store } = this;
    if (!movingAverage) return;
    const live = store.liveIndex;
    // The average already reaches the live bar and only that bar's price is new, so one value is
    // enough.
    if (live >= 0 && live === movingAverage.length - 1 && store.lastChange?.kind === 'replace-last') {
      movingAverage.replaceLatest(store.closeAt(live));
      return;
    }
    // Exactly one priced bar is new and nothing before it moved. With 5 values, a live index of 5
    // changed from index 5 fits; a change from index 3, or two new bars at once, leads to the
    // rebuild below.
    if (live >= 0 && live === movingAverage.length && store.lastChange?.fromIndex === live) {
      movingAverage.appendData([store.closeAt(live)]);
      return;
    }
    const closes: number[] = [];
    // Gaps before the first price take that first close: no price, 10, no price, 12 becomes 10,
    // 10, 10, 12. Without a live bar the loop does not run, and the average is set to an empty
    // list.
    let close = firstFiniteClose(store.toArray(0, live + 1)) ?? 0;
    for (let index = 0; index <= live; index++) {
      const next = store.closeAt(index);
      if (!Number.isNaN(next)) close = next;
      closes.push(close);
    }
    movingAverage.setData(closes);
  }

  #liveMask(isFitted: boolean): number {
    const { Series, AutoScale, SkipAutoScale, Interaction } = InvalidationMask;
    const fit = isFitted ? AutoScale : SkipAutoScale;
    return Series | fit | (this.#options.shouldInvalidateInteraction() ? Interaction : 0);
  }
  get #historyMask(): number {
    return InvalidationMask.Series | InvalidationMask.AutoScale | InvalidationMask.Interaction;
  }

  #finish(reason: string, mask: number, studies: StudyChange | undefined): void {
    if (this.#commit) {
      // `full` stays once noted: an append followed by a live price remains `full`, and a live
      // price followed by an append turns into it.
      if (this.#commit.studies !== 'full' && studies) this.#commit.studies = studies;
      return;
    }
    const options = this.#options;
    // Raised before listeners are called, so that they already read the new version. A whole
    // transaction raises it once.
    this.#revision++;
    options.invalidate(mask);
    if (studies) options.studiesChanged(studies);
    // With the live bar alone the view stands still.
    if (studies !== 'replace-last' || reason === 'transaction') options.emitVisibleRangeChange(reason);
    options.emitCrosshairDataChange();
  }
}
