import type { MultiSelectOption } from '../../../shared/market-parts/multi-select/options';
import type { MarketRow } from '../data/live-market';

/** One choice for each product's name, under its sector. */
export function buildMarketNameFilterOptions(
  rows: readonly MarketRow[],
  sectorLabelByValue: ReadonlyMap<string, string>,
): MultiSelectOption[] {
  const options = new Map<string, MultiSelectOption>();
  for (const { product_alias: alias, prodUnd, sector } of rows) {
    if (!alias || options.has(alias)) continue;
    const label = sectorLabelByValue.get(sector ?? '');
    options.set(alias, {
      value: alias,
      label: alias,
      underlying: prodUnd ?? '',
      ...(sector && label && { group: { key: sector, label } }),
    });
  }
  return [...options.values()];
}
