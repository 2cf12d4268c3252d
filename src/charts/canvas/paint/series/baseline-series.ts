/*
 * Draws the closes as a line split in two colours at a price, the anchor, with a fill between the
 * line and that price. The anchor comes from the caller's function or, without one, from the first
 * usable open in view, so it can change as the chart scrolls. Both the price range and the drawing
 * ask for it anew. Drawing collects the points first, then lays one vertical gradient for the fill
 * and one for the line, both split at the anchor's height.
 */
import { clamp } from '@/shared-core/format/numbers';
import type {
  ColorSource,
  IndexRange,
  PriceRange,
  SeriesDrawContext,
  SeriesRenderer,
  TimeAxis,
} from '../../contract';
import type { CandlestickStore } from '../../store/candlestick-store';
import { resolveSeriesColor, withCssAlpha } from '../colors';
import { collectStorePointRuns, fillRuns, strokeRuns } from './store-line';
import { joinRanges, storeIndexRange, visibleValueRange } from './visible-bars';

/**
 * Opacity at the outer ends of the fill; it fades to the weaker value towards the baseline.
 */
const FAR_ALPHA = 0.28;
const NEAR_ALPHA = 0.05;
const GUIDE_ALPHA = 0.6;
const LINE_WIDTH = 1.5;

type Options = {
  store: CandlestickStore;
  topLineColor: ColorSource;
  bottomLineColor: ColorSource;
  guideLineVisible?: boolean;
  smoothFactor?: number;
  autoscale?: boolean;
  /** Without one the line changes its colour at the first open in view. */
  baselinePrice?: () => number | undefined;
};

/** A line that has one colour above a price and another one below it. */
export class BaselineSeriesRenderer implements SeriesRenderer {
  readonly autoscale: boolean;
  readonly #options: Options;

  constructor(options: Options) {
    this.autoscale = options.autoscale ?? true;
    this.#options = options;
  }

  priceRange(indexRange: IndexRange, timeScale: TimeAxis): PriceRange | undefined {
    const { store } = this.#options;
    const anchor = this.#anchor(indexRange, timeScale);
    // Joining the anchor in keeps the baseline inside the reported range even when all prices in
    // view lie on one side of it.
    return joinRanges(
      visibleValueRange(store, indexRange, timeScale, (from, to) => store.priceRange(from, to)),
      anchor === undefined ? undefined : { min: anchor, max: anchor },
    );
  }

  draw(scope: SeriesDrawContext): void {
    const { context, priceScale } = scope;
    const { store, smoothFactor = 0 } = this.#options;
    const runs = collectStorePointRuns(scope, store, (index) => store.closeAt(index));
    const anchor = this.#anchor(scope.indexRange, scope.timeScale);
    if (runs.length === 0 || anchor === undefined) return;
    // On a logarithmic scale a price of zero lies below everything.
    const hasPlace = priceScale.mode !== 'logarithmic' || anchor > 0;
    const band = priceScale.usableBand();
    const bottomOfBand = band.top + band.height;
    const baseline = hasPlace ? priceScale.priceToCoordinate(anchor) : bottomOfBand;
    // The anchor can lie outside the band, so the fill then ends at the band's edge.
    const level = clamp(baseline, band.top, bottomOfBand);

    let [top, bottom] = [level, level];
    for (const run of runs) {
      for (const { y } of run) {
        if (y < top) top = y;
        if (y > bottom) bottom = y;
      }
    }
    // A gradient of no length paints nothing, and the split below would divide by zero. A flat
    // line at 100 gets 99 to 101.
    if (bottom - top < 1) [top, bottom] = [top - 1, bottom + 1];
    const above = resolveSeriesColor(this.#options.topLineColor);
    const below = resolveSeriesColor(this.#options.bottomLineColor);
    // With top 100, bottom 300 and the baseline at 150 the split is 0.25. A baseline beyond either
    // end gives 0 or 1, which leaves one colour.
    const split = clamp((baseline - top) / (bottom - top), 0, 1);
    const gradient = (colors: readonly [string, string, string, string]) => {
      const made = context.createLinearGradient(0, top, 0, bottom);
      // Two stops at the same offset make a hard edge instead of a blend.
      for (const [at, stop] of [0, split, split, 1].entries()) made.addColorStop(stop, colors[at]!);
      return made;
    };
    const fill = gradient([
      withCssAlpha(above, FAR_ALPHA),
      withCssAlpha(above, NEAR_ALPHA),
      withCssAlpha(below, NEAR_ALPHA),
      withCssAlpha(below, FAR_ALPHA),
    ]);
    fillRuns(context, runs, fill, level, smoothFactor);
    strokeRuns(scope, runs, {
      color: gradient([above, above, below, below]),
      lineWidth: LINE_WIDTH,
      smoothFactor,
    });
    // No guide where clamping moved the level, as it would mark a wrong price.
    if (this.#options.guideLineVisible && baseline === level) {
      const ends = [0, scope.width].map((x) => ({ x, y: baseline }));
      const color = withCssAlpha(above, GUIDE_ALPHA);
      strokeRuns(scope, [ends], { color, lineWidth: 1, lineDash: [2, 4] });
    }
  }

  #anchor(indexRange: IndexRange, timeScale: TimeAxis): number | undefined {
    const { store, baselinePrice } = this.#options;
    const price = baselinePrice?.();
    // A price that is not finite does not fall back to the opens: there is no anchor, and nothing
    // is drawn.
    if (price !== undefined) return Number.isFinite(price) ? price : undefined;
    const range = storeIndexRange(store, indexRange, timeScale);
    for (let index = range?.from ?? 0; range && index <= range.to; index++) {
      if (!Number.isNaN(store.openAt(index))) return store.openAt(index);
    }
    return undefined;
  }
}
