import type { AxisRange, AxisTick } from './axis-contract';

export const getDefaultAxisRange = (): AxisRange => ({
  from: 0,
  to: 0,
  range: 0,
  realFrom: 0,
  realTo: 0,
  realRange: 0,
  displayFrom: 0,
  displayTo: 0,
  displayRange: 0,
});

/** A range and the ticks built for it. */
export abstract class AxisImp {
  scrollZoomEnabled = true;
  #range = getDefaultAxisRange();
  #builtFor = getDefaultAxisRange();
  #ticks: AxisTick[] = [];
  #automatic = true;

  /** True when the ticks are new. */
  buildTicks(force: boolean): boolean {
    if (this.#automatic) this.#range = this.createRangeImp();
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

  protected abstract createRangeImp(): AxisRange;
  protected abstract createTicksImp(): AxisTick[];
}
