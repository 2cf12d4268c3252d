import type { CanvasChart } from '@/charts/canvas/canvas-chart';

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
    const isWhole = before.length === 0 || (range.from <= 1 && range.to >= before.length - 1);
    this.#times = times;
    this.#chart.setData(times.map((time) => ({ time })));
    // What was seen may have left the axis.
    const isLeft = !seen || seen.to <= (times[0] ?? 0);
    if (isWhole || isLeft) this.#chart.fitContent();
    else this.#chart.setVisibleTimeRange(seen);
  }
}
