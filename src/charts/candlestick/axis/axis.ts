import type { AxisRange, AxisTick } from './axis-contract';

/** On an axis that is linear and writes the values themselves. */
export const linearRange = (from: number, to: number, range = to - from): AxisRange => ({
  from,
  to,
  range,
  realFrom: from,
  realTo: to,
  realRange: range,
  displayFrom: from,
  displayTo: to,
  displayRange: range,
});

/** A range and the ticks built for it. */
export abstract class AxisImp {
  scrollZoomEnabled = true;
  #range = linearRange(0, 0);
  #builtFor = linearRange(0, 0);
  #ticks: AxisTick[] = [];
  #automatic = true;

  /** True when the ticks are new. */
  buildTicks(force: boolean): boolean {
    this.#range = this.#automatic ? this.createRangeImp() : this.keepRange(this.#range);
    const { from, to, displayFrom } = this.#range;
    const built = this.#builtFor;
    // On a percentage axis the same prices read otherwise against another first bar.
    if (!force && from === built.from && to === built.to && displayFrom === built.displayFrom) return false;
    this.#builtFor = this.#range;
    this.#ticks = this.createTicksImp();
    return true;
  }

  getTicks(): AxisTick[] {
    return this.#ticks;
  }

  getRange(): AxisRange {
    return this.#range;
  }

  setRange(range: AxisRange): void {
    this.#automatic = false;
    this.#range = range;
  }

  getAutoCalcTickFlag(): boolean {
    return this.#automatic;
  }

  setAutoCalcTickFlag(automatic: boolean): void {
    this.#automatic = automatic;
  }

  /** One that was fixed, with what its ends now read. */
  protected keepRange(range: AxisRange): AxisRange {
    return range;
  }

  protected abstract createRangeImp(): AxisRange;
  protected abstract createTicksImp(): AxisTick[];
}
