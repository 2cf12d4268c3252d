import { isFiniteNumber, toFiniteNumberOrNull } from '../format/numbers';
import type { ProductProfile } from './product-profile';

const chinese = new Intl.Collator('zh-CN');
const plain = new Intl.Collator();

export const compareChinese = (a: string, b: string): number => chinese.compare(a, b);
export const compareText = (a: string, b: string): number => plain.compare(a, b);

/** Equities, metals, energy and chemicals, ferrous, agriculture, overseas; others follow. */
const SECTOR_ORDER = ['EQ', 'MT', 'EN', 'BK', 'AG', 'OS'];

export function getProductSectorRank(sector: string | null | undefined): number {
  const rank = SECTOR_ORDER.indexOf(sector ?? '');
  return rank < 0 ? SECTOR_ORDER.length : rank;
}

/** Products without an order come last. */
export function toSortableGuiOrder(value: unknown): number {
  const order = Number(value);
  return Number.isFinite(order) ? order : Number.MAX_SAFE_INTEGER;
}

export interface ProductMetadata {
  sector?: string | null;
  gui_order?: number | null;
  product_alias?: string | null;
}

export function compareProductsByProfile(
  profiles: ReadonlyMap<string, ProductProfile>,
  a: string,
  b: string,
  metadataA?: ProductMetadata,
  metadataB?: ProductMetadata,
): number {
  const describe = (code: string, metadata?: ProductMetadata) => {
    const profile = profiles.get(code);
    return {
      sector: getProductSectorRank(profile?.sector || metadata?.sector),
      order: toSortableGuiOrder(profile?.gui_order ?? metadata?.gui_order ?? undefined),
      name: metadata?.product_alias || code,
    };
  };
  const [left, right] = [describe(a, metadataA), describe(b, metadataB)];
  return left.sector - right.sector || left.order - right.order || compareText(left.name, right.name);
}

export function compareSymbolSelectorLabels(
  labelA: string,
  labelB: string,
  valueA = '',
  valueB = '',
): number {
  return compareChinese(labelA, labelB) || compareChinese(valueA, valueB);
}

export function compareExpiry(a: { value: string }, b: { value: string }): number {
  const difference = Number(a.value) - Number(b.value);
  return isFiniteNumber(difference) ? difference : compareChinese(a.value, b.value);
}

/** Missing values come last, whichever the order. */
export function compareNumericWithMissing(left: unknown, right: unknown, order?: string): number {
  const [a, b] = [toFiniteNumberOrNull(left), toFiniteNumberOrNull(right)];
  if (a === null || b === null) return Number(a === null) - Number(b === null);
  return order === 'descend' ? b - a : a - b;
}

export function compareNullableNumber(left: number | null, right: number | null): number {
  return compareNumericWithMissing(left, right);
}
