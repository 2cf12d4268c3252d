import { toFiniteNumber } from '../format/numbers';
import { getTickPrecision } from '../format/prices';

export interface AvailableExpiration {
  /** YYYYMM */
  exp: string;
  /** YYYYMMDD */
  expDate: string;
}

/** What every view knows about a tradable option product. */
export interface ProductProfile {
  availableExpirations: AvailableExpiration[];
  exchange: string;
  frontMonthExp: string;
  gui_order: number | null;
  hasNightTrading: boolean;
  isETF: boolean;
  isOverseas: boolean;
  optionMinimumPriceMove: number;
  underlyingMinimumPriceMove: number;
  optionPricePrecision: number;
  underlyingPricePrecision: number;
  productAlias: string;
  productOpt: string;
  productUnd: string;
  sector: string;
  sectorAlias: string;
  symbolId: string;
  symbolUnd: string;
}

/** A product as the service's catalogue lists it. */
export interface CatalogueItem {
  symbol?: unknown;
  symbol_und?: unknown;
  product?: unknown;
  product_und?: unknown;
  product_alias?: unknown;
  exps?: unknown;
  front_exp?: unknown;
  exchange?: unknown;
  sector?: unknown;
  sector_alias?: unknown;
  gui_order?: unknown;
  has_night_trading?: unknown;
  is_overseas?: unknown;
  minMove?: unknown;
  minMove_und?: unknown;
  precision?: unknown;
  precision_und?: unknown;
}

const textOf = (value: unknown): string => (value === null || value === undefined ? '' : String(value));

/** As selectors read a text of the catalogue. */
export const trimmedText = (value: unknown): string => textOf(value).trim();

export function readExpirations(exps: unknown): AvailableExpiration[] {
  if (!Array.isArray(exps)) return [];
  return exps.map((entry: { exp?: unknown; expDate?: unknown } | null) => ({
    exp: textOf(entry?.exp),
    expDate: textOf(entry?.expDate),
  }));
}

export function isFundSymbol(symbol: string): boolean {
  return symbol.includes('SHSE') || symbol.includes('SZSE');
}

/** At least those of the price's step: the catalogue may leave them out, and a chart refuses fewer. */
const decimalsOf = (precision: unknown, step: unknown): number =>
  Math.max(toFiniteNumber(precision), getTickPrecision(toFiniteNumber(step)) ?? 0);

export function normalizeProductProfile(item: CatalogueItem | null | undefined): ProductProfile | null {
  const symbol = item?.symbol;
  if (!item || typeof symbol !== 'string') return null;
  return {
    availableExpirations: readExpirations(item.exps),
    exchange: textOf(item.exchange),
    frontMonthExp: textOf(item.front_exp),
    gui_order: Number(item.gui_order) || null,
    hasNightTrading: item.has_night_trading === 1,
    isETF: isFundSymbol(symbol),
    isOverseas: Boolean(Number(item.is_overseas)),
    optionMinimumPriceMove: toFiniteNumber(item.minMove),
    underlyingMinimumPriceMove: toFiniteNumber(item.minMove_und),
    optionPricePrecision: decimalsOf(item.precision, item.minMove),
    underlyingPricePrecision: decimalsOf(item.precision_und, item.minMove_und),
    productAlias: textOf(item.product_alias),
    productOpt: textOf(item.product),
    productUnd: textOf(item.product_und),
    sector: textOf(item.sector),
    sectorAlias: textOf(item.sector_alias),
    symbolId: symbol,
    symbolUnd: textOf(item.symbol_und),
  };
}

/** By option or underlying product code, whichever way it is written. */
export function findProductProfile(
  profiles: readonly ProductProfile[],
  productKey: string | null | undefined,
): ProductProfile | undefined {
  const key = productKey?.trim().toUpperCase();
  if (!key) return undefined;
  return (
    profiles.find((profile) => profile.productOpt.toUpperCase() === key) ??
    profiles.find((profile) => profile.productUnd.toUpperCase() === key)
  );
}

/** What brokers here trade: some foreign products bear the letters of one at home, as corn those of thermal coal. */
export const domesticProfiles = <Profile extends Pick<ProductProfile, 'isOverseas'>>(
  profiles: readonly Profile[],
): Profile[] => profiles.filter(({ isOverseas }) => !isOverseas);

export function getExchangeCode(profile: Pick<ProductProfile, 'exchange'>): string {
  return profile.exchange;
}

export function isEtfProduct(
  profileOrName: Pick<ProductProfile, 'isETF'> | string | null | undefined,
): boolean {
  if (typeof profileOrName === 'string') return profileOrName.includes('ETF');
  return profileOrName?.isETF ?? false;
}

export function buildUnderlyingSeriesTitle({
  exp,
  productAlias,
}: {
  exp: string;
  productAlias: string;
}): string {
  return isEtfProduct(productAlias) ? productAlias : `${productAlias} ${exp.slice(2)}`;
}

export interface OptionSeriesName {
  exp: string;
  productAlias: string;
  right: string;
  strike: number | string;
}

/** 豆粕 2509购3000 */
export function buildOptionSeriesTitle({ exp, productAlias, right, strike }: OptionSeriesName): string {
  return `${productAlias} ${exp.slice(2)}${right === 'C' ? '购' : '沽'}${strike}`;
}
