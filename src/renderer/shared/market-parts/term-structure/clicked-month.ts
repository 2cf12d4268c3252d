import type { ClickedItem } from '../smile-card/open-interest-click';

const OPEN_INTEREST_BARS: readonly unknown[] = ['oi_diff', 'oi_yday'];

/** The month whose futures open interest was clicked; null for all else on a term structure. */
export function clickedMonth({ seriesName, value }: ClickedItem): string | null {
  const expiry: unknown = Array.isArray(value) ? value[2] : undefined;
  return OPEN_INTEREST_BARS.includes(seriesName) && typeof expiry === 'string' ? expiry : null;
}
