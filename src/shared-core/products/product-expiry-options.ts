import { isFiniteNumber, toFiniteNumber } from '../format/numbers';
import { compareExpiry, compareSymbolSelectorLabels } from './product-order';
import { type CatalogueItem, isFundSymbol, readExpirations, trimmedText } from './product-profile';
import { buildSearchText } from './product-search';

interface ExpiryOption {
  /** The chart code of that month: M202509. */
  chartCode: string;
  exp: string;
  expDate: string;
  isFrontMonth: boolean;
  label: string;
  value: string;
}

export interface ProductExpiryOption {
  badge: string;
  iconToken: string;
  exchange: string;
  expiries: ExpiryOption[];
  isETF: boolean;
  label: string;
  optionMinimumPriceMove: number;
  underlyingMinimumPriceMove: number;
  optionPricePrecision: number;
  underlyingPricePrecision: number;
  product: string;
  productUnd: string;
  searchText: string;
  sector: string;
  sortOrder: number;
  symbolId: string;
  symbolUnd: string;
  value: string;
}

function mergeExpiries(...lists: (readonly ExpiryOption[])[]): ExpiryOption[] {
  return [...new Map(lists.flat().map((option) => [option.value, option])).values()].sort(compareExpiry);
}

export function normalizeRawExpiryOptions(item: CatalogueItem, productCode: string): ExpiryOption[] {
  const front = trimmedText(item.front_exp);
  const toOption = (exp: string, expDate: string): ExpiryOption => ({
    chartCode: productCode + exp,
    exp,
    expDate,
    isFrontMonth: exp === front,
    label: exp,
    value: exp,
  });
  const listed = readExpirations(item.exps)
    .map(({ exp, expDate }) => toOption(exp.trim(), expDate.trim()))
    .filter((option) => option.exp !== '');
  const isFrontListed = front === '' || listed.some((option) => option.isFrontMonth);
  return mergeExpiries(listed, isFrontListed ? [] : [toOption(front, '')]);
}

/** One option for each underlying product, with the months of all its catalogue items. */
export function normalizeProductExpiryOptions(items: readonly CatalogueItem[]): ProductExpiryOption[] {
  const options = new Map<string, ProductExpiryOption>();
  for (const item of items) {
    const product = trimmedText(item.product);
    const productUnd = trimmedText(item.product_und) || product;
    if (productUnd === '') continue;
    const expiries = normalizeRawExpiryOptions(item, productUnd);
    if (expiries.length === 0) continue;
    const known = options.get(productUnd);
    if (known) known.expiries = mergeExpiries(known.expiries, expiries);
    else options.set(productUnd, toProductOption(item, product, productUnd, expiries));
  }
  return [...options.values()].sort(
    (a, b) => a.sortOrder - b.sortOrder || compareSymbolSelectorLabels(a.label, b.label, a.value, b.value),
  );
}

function toProductOption(
  item: CatalogueItem,
  product: string,
  productUnd: string,
  expiries: ExpiryOption[],
): ProductExpiryOption {
  const label = trimmedText(item.product_alias) || productUnd;
  const symbolId = trimmedText(item.symbol);
  return {
    badge: productUnd,
    iconToken: productUnd,
    exchange: trimmedText(item.exchange),
    expiries,
    isETF: isFundSymbol(symbolId),
    label,
    optionMinimumPriceMove: toFiniteNumber(item.minMove),
    underlyingMinimumPriceMove: toFiniteNumber(item.minMove_und),
    optionPricePrecision: toFiniteNumber(item.precision),
    underlyingPricePrecision: toFiniteNumber(item.precision_und),
    product,
    productUnd,
    searchText: buildSearchText(label, productUnd, product),
    sector: trimmedText(item.sector),
    sortOrder: isFiniteNumber(item.gui_order) ? item.gui_order : Number.MAX_SAFE_INTEGER,
    symbolId,
    symbolUnd: trimmedText(item.symbol_und),
    value: productUnd,
  };
}
