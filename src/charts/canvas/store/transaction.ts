import type { Bar, LinePoint } from '../contract';
import { lineDataToBar } from './bars';
import type { CandlestickStore } from './candlestick-store';

/** The changes that the data of a series can take; `Item` is a bar, or the point of a line. */
export type SeriesDataOperations<Item> = {
  setData(data: readonly Item[]): void;
  appendData(data: readonly Item[]): void;
  /** The latest one anew, or the next. */
  updateData(item: Item): void;
  prependData(data: readonly Item[]): void;
  /** Both ends belong to the range. Also puts a late point in its place: as a range of one time. */
  replaceRange(fromTime: number, toTime: number, data: readonly Item[]): void;
  removeRange(fromTime: number, toTime: number): void;
};

export type SeriesRecorder = SeriesDataOperations<Bar> & {
  series(id: string): SeriesRecorder;
  line(id: string): SeriesDataOperations<LinePoint>;
};

/** `seriesId` is absent for the primary series. */
export type DataOperation = {
  seriesId?: string | undefined;
  bars: readonly Bar[];
  /** Only the latest bar is another one, or there is a next one. */
  isUpdate: boolean;
  apply(target: SeriesDataOperations<Bar> | CandlestickStore): void;
};

export function ofLine(bars: SeriesDataOperations<Bar>): SeriesDataOperations<LinePoint> {
  return {
    setData: (points) => bars.setData(points.map(lineDataToBar)),
    appendData: (points) => bars.appendData(points.map(lineDataToBar)),
    updateData: (point) => bars.updateData(lineDataToBar(point)),
    prependData: (points) => bars.prependData(points.map(lineDataToBar)),
    replaceRange: (from, to, points) => bars.replaceRange(from, to, points.map(lineDataToBar)),
    removeRange: bars.removeRange,
  };
}

/** Notes changes without doing them. */
export function createRecorder(operations: DataOperation[], seriesId?: string): SeriesRecorder {
  const note = (bars: readonly Bar[], apply: DataOperation['apply'], isUpdate = false) => {
    operations.push({ seriesId, bars, isUpdate, apply });
  };
  return {
    setData: (bars) => note(bars, (target) => target.setData(bars)),
    appendData: (bars) => note(bars, (target) => target.appendData(bars)),
    updateData: (bar) => note([bar], (target) => target.updateData(bar), true),
    prependData: (bars) => note(bars, (target) => target.prependData(bars)),
    replaceRange: (from, to, bars) => note(bars, (target) => target.replaceRange(from, to, bars)),
    removeRange: (from, to) => note([], (target) => target.removeRange(from, to)),
    series: (id) => createRecorder(operations, id),
    line: (id) => ofLine(createRecorder(operations, id)),
  };
}
