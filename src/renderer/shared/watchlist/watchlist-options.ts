import { extractProductUndFromSymbol } from '@/shared-core/instruments/product-codes';
import { compareChinese } from '@/shared-core/products/product-order';
import type { ProductProfile } from '@/shared-core/products/product-profile';
import type { WatchlistItemLike } from './watchlist-entry';

export interface WatchlistProductOption {
  /** Empty for all products. */
  value: string;
  label: string;
}

export const WATCHLIST_VISIBLE_OPTION_LIMIT = 12;
/** No product code looks like this. */
export const WATCHLIST_COLLAPSE_TOGGLE_OPTION_VALUE = ':toggle-collapse';

export function buildWatchlistProductFilterOptions(
  items: readonly WatchlistItemLike[],
  profiles: readonly Pick<ProductProfile, 'productUnd' | 'productAlias'>[],
): WatchlistProductOption[] {
  const names = new Map(
    profiles.map(({ productUnd, productAlias }) => [productUnd, productAlias || productUnd]),
  );
  const options = new Map<string, WatchlistProductOption>();
  for (const item of items) {
    const value = extractProductUndFromSymbol(item.symbol);
    if (value === '' || options.has(value)) continue;
    options.set(value, { value, label: names.get(value) || item.name.split(':', 1)[0]?.trim() || value });
  }
  const products = [...options.values()].sort((a, b) => compareChinese(a.label, b.label));
  return [{ value: '', label: '全部' }, ...products];
}

export interface CollapsibleOptions {
  options: readonly WatchlistProductOption[];
  selectedValue: string;
  expanded: boolean;
  visibleOptionLimit?: number;
}

export function buildCollapsibleWatchlistOptions({
  options,
  selectedValue,
  expanded,
  visibleOptionLimit = WATCHLIST_VISIBLE_OPTION_LIMIT,
}: CollapsibleOptions): WatchlistProductOption[] {
  const all = options.filter((option) => option.value === '').slice(0, 1);
  const products = options.filter((option) => option.value !== '');
  const limit = Math.max(1, Math.floor(visibleOptionLimit));
  if (products.length <= limit) return [...all, ...products];
  const toggle = (label: string) => ({ value: WATCHLIST_COLLAPSE_TOGGLE_OPTION_VALUE, label });
  if (expanded) return [...all, ...products, toggle('收起')];
  // The selected product stays in sight, wherever it stands.
  const shown = products.filter((option, index) => index < limit || option.value === selectedValue);
  const hidden = products.length - shown.length;
  return [...all, ...shown, ...(hidden > 0 ? [toggle(`更多(+${hidden})`)] : [])];
}
