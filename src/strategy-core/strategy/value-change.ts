import { percentDifference, percentOf } from '../math/strategy-math';

/** The way from one value to another; in percent of the reference where there is one. */
export class ValueChange {
  readonly value: number;
  readonly percent: number;

  constructor(from: number, to: number, reference?: number) {
    this.value = to - from;
    this.percent = reference === undefined ? percentDifference(from, to) : percentOf(this.value, reference);
  }
}
