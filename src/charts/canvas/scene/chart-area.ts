import { LEAST_AXIS_WIDTH, LEAST_PLOT_WIDTH } from '../paint/axis-width';
import type { ChartPlan } from './chart-geometry';

const LEAST_WIDTH = LEAST_AXIS_WIDTH + LEAST_PLOT_WIDTH;
const LEAST_HEIGHT = 80;

/** Divides the chart's size between the plot and its axes. */
export class ChartArea {
  readonly #timeAxisHeight: number;
  #size = { width: LEAST_WIDTH, height: LEAST_HEIGHT };
  #axes = { left: 0, right: LEAST_AXIS_WIDTH };
  #plan: ChartPlan;

  constructor(timeAxisHeight: number) {
    this.#timeAxisHeight = timeAxisHeight;
    this.#plan = this.#divide();
  }

  get plan(): ChartPlan {
    return this.#plan;
  }

  resize(width: number, height: number): void {
    this.#size = { width: Math.max(LEAST_WIDTH, width), height: Math.max(LEAST_HEIGHT, height) };
    this.#plan = this.#divide();
  }

  /** False when they have these widths already. */
  setAxisWidths(left: number, right: number): boolean {
    if (left === this.#axes.left && right === this.#axes.right) return false;
    this.#axes = { left, right };
    this.#plan = this.#divide();
    return true;
  }

  #divide(): ChartPlan {
    const { width, height } = this.#size;
    const { left, right } = this.#axes;
    return {
      width,
      height,
      plotLeft: left,
      plotWidth: Math.max(1, width - left - right),
      plotHeight: Math.max(1, height - this.#timeAxisHeight),
      timeAxisHeight: this.#timeAxisHeight,
      leftAxisWidth: left,
      rightAxisWidth: right,
    };
  }
}
