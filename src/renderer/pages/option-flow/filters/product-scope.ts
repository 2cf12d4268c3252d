import type { ProductProfile } from '@/shared-core/products/product-profile';
import type { MarketFilterState } from '../../../shared/market-parts/filters/market-filter';
import type { MultiSelectOption } from '../../../shared/market-parts/multi-select/options';
import { filterOptionFlowItems, type OptionFlowFilterSettings } from '../alerts/filter-alerts';
import type { OptionFlowItem } from '../alerts/option-flow-item';

/** Whose options are wanted: those of some products or of an exchange; with neither, all. */
interface ProductScope {
  readonly productUnds: readonly string[];
  readonly exchange: string;
}

export interface ProductChoices extends MarketFilterState {
  /** The products that the watchlist tab stands for. */
  readonly selectedWatchlistUnds: readonly string[];
  /** Picked by hand; they go before sectors and exchanges. */
  readonly pickedUnds: readonly string[];
}

export type SectorMap = ReadonlyMap<string, readonly string[]>;

export function resolveProductScope(choices: ProductChoices, sectors: SectorMap): ProductScope {
  const { activeTab, selectedWatchlistUnds, pickedUnds, selectedSector, selectedExchange } = choices;
  if (activeTab === 'watchlist') return { productUnds: selectedWatchlistUnds, exchange: '' };
  if (pickedUnds.length > 0) return { productUnds: pickedUnds, exchange: '' };
  const ofSector = sectors.get(selectedSector) ?? [];
  return { productUnds: ofSector, exchange: ofSector.length > 0 ? '' : selectedExchange };
}

export function mapSectors(profiles: readonly ProductProfile[]): SectorMap {
  const sectors = new Map<string, string[]>();
  for (const { sector, productUnd } of profiles) {
    if (!sector || !productUnd) continue;
    const products = sectors.get(sector) ?? [];
    if (!products.includes(productUnd)) products.push(productUnd);
    sectors.set(sector, products);
  }
  return sectors;
}

export function buildProductOptions(profiles: readonly ProductProfile[]): MultiSelectOption[] {
  const options = new Map<string, MultiSelectOption>();
  for (const profile of profiles) {
    const value = profile.productUnd.trim();
    if (!value || options.has(value)) continue;
    options.set(value, { value, underlying: value, label: profile.productAlias.trim() || value });
  }
  return [...options.values()];
}

/** The alerts that the page shows; products that have no options have no alerts either. */
export function createAlertFilter(
  settings: OptionFlowFilterSettings,
  { productUnds, exchange }: ProductScope,
  profiles: readonly ProductProfile[],
): (items: readonly OptionFlowItem[]) => OptionFlowItem[] {
  if (productUnds.length === 0) {
    const ofExchange: OptionFlowFilterSettings = {
      ...settings,
      filterMode: 'exchange',
      selectedExchanges: exchange ? [exchange] : [],
    };
    return (items) => filterOptionFlowItems(items, ofExchange);
  }
  const wanted = productUnds.flatMap(
    (code) => profiles.find(({ productUnd, symbolUnd }) => productUnd === code || symbolUnd === code) ?? [],
  );
  if (wanted.length === 0) return () => [];
  const ofProducts: OptionFlowFilterSettings = { ...settings, filterMode: 'symbol' };
  return (items) => filterOptionFlowItems(items, ofProducts, wanted);
}
