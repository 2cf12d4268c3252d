import type { CanvasChart } from '@/charts/canvas/canvas-chart';

/** In bars. */
const ROOM_AFTER = 3;

/** Keeps the times of a chart's axis. Whoever looks at a part of it goes on seeing that part. */
export class AxisOnChart {
  readonly #chart: CanvasChart;
  #times: readonly number[] = [];

  constructor(chart: CanvasChart) {
    this.#chart = chart;
  }

  show(times: readonly number[]): void {
    const before = this.#times;
    if (
      times === before ||
      (times.length === before.length && times.every((time, at) => time === before[at]))
    )
      return;
    const { visibleLogicalRange: range, visibleTimeRange: seen } = this.#chart.viewport;
    const isAtEnd = range.to >= before.length - 1;
    const isWhole = before.length === 0 || (range.from <= 1 && isAtEnd);
    this.#times = times;
    this.#chart.setData(times.map((time) => ({ time })));
    const from = seen && this.#chart.timeToLogical(seen.from);
    const to = times.length - 1 + ROOM_AFTER;
    // What was seen may have left the axis.
    const isLeft = !seen || from === undefined || seen.to <= (times[0] ?? 0) || from >= to;
    if (isWhole || isLeft) this.#chart.fitContent();
    // Who sees the end goes on seeing it, with what has been added there.
    else if (isAtEnd) this.#chart.setVisibleLogicalRange({ from, to });
    else this.#chart.setVisibleTimeRange(seen);
  }
}
