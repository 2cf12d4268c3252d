import type { IndexRange, PaneView, PriceRange, TimeAxis } from '../contract';
import type { ChartScales } from '../scales/chart-scales';
import { alignScaleExtentToTicks } from '../ticks/align-extent';
import { priceMarkHeight } from '../ticks/price-axis-ticks';
import type { CanvasTimeDomain } from '../time/time-domain';
import { joinRanges } from './series/visible-bars';

type Needs = {
  panes(): readonly PaneView[];
  scales: ChartScales;
  timeScale: TimeAxis;
  times: CanvasTimeDomain;
  fontSize(): number;
  /** What a scale must show beside its series. */
  extraRange(scaleId: string): PriceRange | undefined;
};

/**
 * Lets automatic price scales follow what is in view, from one whole tick to another. While the view stands still, live
 * prices move them as little as possible.
 */
export class PriceScaleFitting {
  readonly #needs: Needs;
  #view = '';

  constructor(needs: Needs) {
    this.#needs = needs;
  }

  /** The next time all scales are fitted as if they were new. */
  begin(): void {
    this.#view = '';
  }

  /** The slots to draw: those in view, and two more on each side. */
  visibleSlots(): IndexRange | undefined {
    const { from, to } = this.#needs.timeScale.visibleRange;
    return this.#needs.times.visibleIndexRange(from - 2, to + 2);
  }

  run(slots: IndexRange | undefined): void {
    const { panes, scales, timeScale, fontSize, extraRange } = this.#needs;
    const { from, to } = timeScale.visibleRange;
    const isNew = this.#view === '';
    const view = `${from}|${to}`;
    const hasMoved = view !== this.#view;
    this.#view = view;
    for (const { priceScales, series } of panes()) {
      for (const { id } of priceScales) {
        const scale = scales.require(id);
        let range: PriceRange | undefined;
        for (const { implementation, priceScaleId } of slots ? series : [])
          if (priceScaleId === id && implementation.autoscale)
            range = joinRanges(range, implementation.priceRange(slots!, timeScale));
        range = joinRanges(range, extraRange(id));
        const former = hasMoved ? undefined : scale.visibleRange;
        if (isNew && !range) scale.forgetAutoscaleRange();
        scale.setAutoscaleRange(range);
        // Else each step of a scroll would widen what the step before had widened.
        if (hasMoved && scale.autoScale) scale.setAutoScale(true);
        alignScaleExtentToTicks(scale, scales.tickMarkBase(id), priceMarkHeight(fontSize()), former);
      }
    }
  }
}
