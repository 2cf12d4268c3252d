/*
 * Holds the changeable records behind a chart's series, price scales and panes, each with a frozen
 * view for the outside. The view's getters read the record when asked, so a view once handed out
 * stays current. Destroying a record here only changes its state and, for a series, runs its
 * clean-up; taking it out of lists and maps is left to the model.
 */
import type { PaneView, PriceScalePosition, PriceScaleView, SeriesRenderer, SeriesView } from '../contract';

/** What the model keeps of a series. The view tells where it is now, also after it has moved. */
export class OwnedSeries {
  readonly id: string;
  readonly implementation: SeriesRenderer;
  readonly view: SeriesView;
  readonly #destroy: ((implementation: SeriesRenderer) => void) | undefined;
  paneId: string;
  priceScaleId: string;
  #state: 'live' | 'destroying' | 'destroyed' = 'live';

  constructor(options: {
    id: string;
    paneId: string;
    priceScaleId: string;
    implementation: SeriesRenderer;
    destroy?: (implementation: SeriesRenderer) => void;
  }) {
    this.id = options.id;
    this.implementation = options.implementation;
    this.#destroy = options.destroy;
    this.paneId = options.paneId;
    this.priceScaleId = options.priceScaleId;
    // Inside the getters below, this is the view, so the series needs a name of its own.
    const owned = this;
    this.view = Object.freeze({
      id: this.id,
      implementation: this.implementation,
      get paneId() {
        return owned.paneId;
      },
      get priceScaleId() {
        return owned.priceScaleId;
      },
      get isDestroyed() {
        return owned.#state === 'destroyed';
      },
    });
  }

  /** When the series' own clean-up fails, it stays as it was and may be tried again. */
  destroy(): void {
    if (this.#state === 'destroyed') return;
    if (this.#state === 'destroying')
      throw new Error(`Series destruction is already in progress: ${this.id}`);
    // Set before the clean-up runs, so that a clean-up which calls destroy again gets an error
    // instead of running twice.
    this.#state = 'destroying';
    try {
      this.#destroy?.(this.implementation);
      this.#state = 'destroyed';
    } finally {
      // Still 'destroying' here means that the clean-up threw. The error goes on to the caller.
      if (this.#state === 'destroying') this.#state = 'live';
    }
  }

  /**
   * Gives up on a series whose clean-up failed while its pane goes. It runs no clean-up, and a
   * later destroy returns at once.
   */
  abandon(): void {
    this.#state = 'destroyed';
  }
}

export class OwnedPriceScale {
  readonly id: string;
  readonly paneId: string;
  readonly view: PriceScaleView;
  #isDestroyed = false;

  constructor(id: string, paneId: string, position: PriceScalePosition) {
    this.id = id;
    this.paneId = paneId;
    // An arrow function keeps this as the scale; in the getter it would be the view.
    const isDestroyed = () => this.#isDestroyed;
    this.view = Object.freeze({
      id,
      paneId,
      position,
      get isDestroyed() {
        return isDestroyed();
      },
    });
  }

  destroy(): void {
    this.#isDestroyed = true;
  }
}

export class OwnedPane {
  readonly id: string;
  readonly view: PaneView;
  readonly priceScales: OwnedPriceScale[] = [];
  /**
   * Bottom to top. The model changes this array in place, so only the reference is fixed.
   */
  readonly series: OwnedSeries[] = [];
  #isDestroyed = false;

  constructor(id: string) {
    this.id = id;
    const owned = this;
    this.view = Object.freeze({
      id,
      get priceScales() {
        return owned.priceScales.map(({ view }) => view);
      },
      get series() {
        // A new array at each read, so outside code can't reorder the pane's own list.
        return owned.series.map(({ view }) => view);
      },
      get isDestroyed() {
        return owned.#isDestroyed;
      },
    });
  }

  destroy(): void {
    this.#isDestroyed = true;
  }
}
