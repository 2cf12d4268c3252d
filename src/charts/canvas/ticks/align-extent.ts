import type { PriceAxis, PriceRange } from '../contract';
import { type PriceExtent, snapPriceExtentToTickSpan } from './price-axis-marks';
import { selectPriceTickSpan } from './price-tick-span';

function shownExtent(scale: PriceAxis, range: PriceRange): PriceExtent {
  const ends = [scale.priceToDisplayValue(range.min), scale.priceToDisplayValue(range.max)];
  return { high: Math.max(...ends), low: Math.min(...ends) };
}

/** The former extent still does when it has room for the new one, and less than two spans to spare at each end. */
function stillFits(former: PriceExtent, { high, low }: PriceExtent, span: number): boolean {
  if (former.high <= former.low || former.low > low || former.high < high) return false;
  return low - former.low < 2 * span && former.high - high < 2 * span;
}

/** Lets an automatic scale begin and end at whole ticks; with its range of before, it stands still if it can. */
export function alignScaleExtentToTicks(
  scale: PriceAxis,
  base: number,
  markHeight: number,
  formerRange?: PriceRange,
): void {
  if (!scale.autoScale) return;
  const shown = shownExtent(scale, scale.visibleRange);
  const { high, low } = shown;
  if (!(high > low)) return;
  const span = selectPriceTickSpan(
    high,
    low,
    ((high - low) * markHeight) / Math.max(1, scale.usableBand().height),
    base,
  );
  const former = formerRange && shownExtent(scale, formerRange);
  const chosen =
    former && stillFits(former, shown, span)
      ? former
      : snapPriceExtentToTickSpan(high, low, span, { clampLowAtZero: low >= 0 });
  if (Math.abs(chosen.high - high) < 1e-12 && Math.abs(chosen.low - low) < 1e-12) return;
  // Rounded down to whole ticks a low price may reach 0, which a logarithmic scale doesn't have.
  const isLogarithmic = scale.mode === 'logarithmic';
  if (isLogarithmic && chosen.low <= 0) return;
  const ends = [scale.displayValueToPrice(chosen.low), scale.displayValueToPrice(chosen.high)];
  scale.alignAutoscaleExtent({ min: Math.min(...ends), max: Math.max(...ends) });
}
