import { textWidth } from '@/charts/surface/text-width';
import type { Bounding } from '../bar';
import { TICK_COUNT } from '../constants';
import type { Pane } from '../contract';
import type { StoreImp } from '../store/store';
import { PeriodTypeXAxisFormat } from '../time/formats';
import { TickSource } from '../time/tick-source';
import { type SelectedTicks, selectTimeTicks, TimeWeight } from '../time/time-weight';
import { fontOf } from '../utils/fonts';
import { AxisImp, linearRange } from './axis';
import type { AxisRange, AxisTick, XAxis } from './axis-contract';

export type XAxisSettings = {
  name?: string;
  scrollZoomEnabled?: boolean;
  /** Replaces the ticks. */
  createTicks?: (params: {
    range: AxisRange;
    bounding: Readonly<Bounding>;
    defaultTicks: AxisTick[];
  }) => AxisTick[];
};

const LONGEST_LABEL = 'YYYY-MM-DD HH:mm:ss';

const LABEL_FORMATS: Record<TimeWeight, string | null> = {
  [TimeWeight.Year]: 'YYYY',
  [TimeWeight.Month]: 'YYYY-MM',
  [TimeWeight.Day]: 'MM-DD',
  [TimeWeight.Hour]: 'HH:mm',
  [TimeWeight.Minute]: 'HH:mm',
  [TimeWeight.Second]: 'HH:mm:ss',
  [TimeWeight.Unknown]: null,
};

/** Bars are placed by index: breaks between sessions take no room. */
export class XAxisImp extends AxisImp implements XAxis {
  readonly #pane: Pane;
  readonly #store: StoreImp;
  readonly #source = new TickSource();
  #selected: SelectedTicks = { indexes: [], weights: [] };
  #selectedFor = 0;
  #createTicks: XAxisSettings['createTicks'];
  readonly name = 'normal';

  constructor(pane: Pane, store: StoreImp) {
    super();
    this.#pane = pane;
    this.#store = store;
  }

  override({ scrollZoomEnabled, createTicks }: XAxisSettings): void {
    if (scrollZoomEnabled !== undefined) this.scrollZoomEnabled = scrollZoomEnabled;
    if (createTicks) this.#createTicks = createTicks;
  }

  getBounding(): Readonly<Bounding> {
    return this.#pane.getMainWidget().getBounding();
  }

  protected override createRangeImp(): AxisRange {
    const { realFrom, realTo } = this.#store.getVisibleRange();
    return linearRange(realFrom, realTo, realTo - realFrom + 1);
  }

  protected override createTicksImp(): AxisTick[] {
    const store = this.#store;
    const range = this.getRange();
    const { width } = this.getBounding();
    const { bar } = store.getBarSpace();
    const labelWidth = textWidth(LONGEST_LABEL, fontOf(store.getStyles().xAxis.tickText));
    const leastDistance = Math.ceil(Math.max(labelWidth, width / TICK_COUNT) / bar);
    const changed = this.#source.cover(
      store.getDataList(),
      store.getDateTimeFormat(),
      Math.ceil(range.realTo) + leastDistance,
      Math.ceil(width / bar),
      (index) => store.dataIndexToTimestamp(index),
    );
    if (changed || leastDistance !== this.#selectedFor) {
      this.#selected = selectTimeTicks(this.#source.byWeight, leastDistance);
      this.#selectedFor = leastDistance;
    }
    const defaultTicks = this.#visibleTicks(range);
    return this.#createTicks?.({ range, bounding: this.getBounding(), defaultTicks }) ?? defaultTicks;
  }

  #visibleTicks({ from, realTo }: AxisRange): AxisTick[] {
    const { indexes, weights } = this.#selected;
    const format = this.#store.getInnerFormatter();
    const firstFormat = PeriodTypeXAxisFormat[this.#store.getPeriod()?.type ?? 'day'];
    const ticks: AxisTick[] = [];
    for (let at = findFirstVisibleTick(indexes, from); at < indexes.length; at++) {
      const index = indexes[at]!;
      if (index >= realTo) break;
      const timestamp = this.#store.dataIndexToTimestamp(index);
      if (timestamp === null) continue;
      const text = format.formatDate(timestamp, LABEL_FORMATS[weights[at]!] ?? firstFormat, 'xAxis');
      ticks.push({ coord: this.convertToPixel(index), value: timestamp, text });
    }
    return ticks;
  }

  /** The height it wants. */
  getAutoSize(): number {
    const { xAxis, crosshair } = this.#store.getStyles();
    if (xAxis.size !== 'auto') return xAxis.size;
    const { axisLine, tickLine, tickText } = xAxis;
    const axisHeight = xAxis.show
      ? (axisLine.show ? axisLine.size : 0) +
        (tickLine.show ? tickLine.length : 0) +
        (tickText.show ? tickText.marginStart + tickText.marginEnd + tickText.size : 0)
      : 0;
    const { show, text } = crosshair.vertical;
    const labelHeight =
      crosshair.show && show && text.show
        ? text.paddingTop + text.paddingBottom + text.borderSize * 2 + text.size
        : 0;
    return Math.max(axisHeight, labelHeight);
  }

  convertToPixel(dataIndex: number): number {
    return this.#store.dataIndexToCoordinate(dataIndex);
  }

  convertFromPixel(pixel: number): number {
    return this.#store.coordinateToDataIndex(pixel);
  }

  convertTimestampToPixel(timestamp: number): number {
    return this.convertToPixel(this.#store.timestampToDataIndex(timestamp));
  }

  convertTimestampFromPixel(pixel: number): number | null {
    return this.#store.dataIndexToTimestamp(this.convertFromPixel(pixel));
  }
}

/** By halving: the selected ticks of all bars are many. */
function findFirstVisibleTick(indexes: readonly number[], from: number): number {
  let low = 0;
  let high = indexes.length;
  while (low < high) {
    const middle = (low + high) >> 1;
    if (indexes[middle]! < from) low = middle + 1;
    else high = middle;
  }
  return low;
}
