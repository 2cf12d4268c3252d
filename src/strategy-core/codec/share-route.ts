/*
 * Builds the address of a shared strategy and reads such addresses back. Reading combines two
 * sources: the symbol parameter gives product and month, and the builder reader fills in what the
 * symbol lacks. The legs themselves come from StrategyDataParser for both forms of link, and its
 * errors are turned into a reason instead of being thrown. Months are brought to six digits on the
 * way in and out, so "2506" and "202506" mean the same.
 */
import { parseCompositeCode } from '@/shared-core/instruments/composite-code';
import { type CatalogueExpiry, formatYYMM, formatYYYYMM } from '@/shared-core/instruments/expiry';
import { findStrategyDefinition } from '../definitions/catalog';
import type { StrategyDto } from '../strategy/strategy-dto';
import { parseBuilderColonStrategy } from './builder-text';
import { enabledSharePositions, encodeShareStrategy, type StrategyShareSource } from './share-source';
import { StrategyDataParser } from './strategy-data-parser';

const BUILDER_PATH = '/strategy/builder';

export interface ShareSymbol {
  productCode: string;
  /** YYYYMM */
  expiration: string;
}

export interface StrategyRouteParams {
  symbol?: string | null;
  strategy?: string | null;
  definitionId?: string | number | null;
}

export interface DecodedStrategyRoute {
  productCode: string;
  /** YYYYMM */
  expiration?: string;
  /** YYMMDD, when the strategy names the date itself. */
  expiryDate?: string;
  strategyDto: StrategyDto;
}

/**
 * Check `ok` first; it decides whether `route` or `reason` is there.
 */
export type StrategyRouteReading = { ok: true; route: DecodedStrategyRoute } | { ok: false; reason: string };

const encodeQueryValue = encodeURIComponent;

/** The link to a strategy; none without a month or without legs. */
export function buildStrategySharePath({
  productUnd,
  expiration,
  definitionId,
  strategy,
}: {
  productUnd?: string | null;
  expiration?: string | null;
  definitionId?: string | number | null;
  strategy: StrategyShareSource | null | undefined;
}): string | undefined {
  if (!productUnd || !expiration || !strategy || enabledSharePositions(strategy).length === 0)
    return undefined;
  const definition = findDefinition(definitionId);
  // CU with the month 2506 gives the symbol CU202506, and a month that cannot be formatted is kept
  // as it is. An id that matches no definition is left out without stopping the link.
  const parameters = [
    ['symbol', productUnd + (formatYYYYMM(expiration) || expiration)],
    ...(definition ? [['definitionId', String(definition.id)]] : []),
    ['strategy', encodeShareStrategy(strategy)],
  ];
  // Escapes the strategy text as a whole, so its commas and colons, and any escapes already in it,
  // come back unchanged after one decoding.
  return `${BUILDER_PATH}?${parameters.map(([key, value = '']) => `${key}=${encodeQueryValue(value)}`).join('&')}`;
}

/** CU202506, CU2506 or CU,2506. */
export function parseShareSymbol(text: string | null | undefined): ShareSymbol | undefined {
  const symbol = text?.trim() ?? '';
  if (symbol.includes(',')) {
    const [product = '', month = ''] = symbol.split(',').map((part) => part.trim());
    const expiration = formatYYYYMM(month);
    // The product must start with a letter or be exactly six digits, so "1CU,2506" is refused.
    const isProduct = /^([A-Z][A-Z\d]*|\d{6})$/i.test(product);
    return isProduct && expiration ? { productCode: product.toUpperCase(), expiration } : undefined;
  }
  const { productCode, expiration } = parseCompositeCode(symbol);
  if (!productCode || !expiration) return undefined;
  return { productCode, expiration: formatYYYYMM(expiration) || expiration };
}

/** Reads a builder link of either form, or says why it cannot be read. */
export function readStrategyShareRoute({
  symbol,
  strategy,
  definitionId,
}: StrategyRouteParams): StrategyRouteReading {
  if (!strategy) return { ok: false, reason: 'Strategy missing' };
  // Undefined here is no failure: a link in the other form, such as one with escaped colons, is
  // still decoded below.
  const builder = parseBuilderColonStrategy(strategy);
  const month = parseShareSymbol(symbol);
  // The symbol wins over the strategy text when both name a product.
  const productCode = month?.productCode ?? builder?.productCode;
  if (productCode === undefined) return { ok: false, reason: `Symbol unreadable: ${symbol ?? ''}` };

  // CU with 202506 becomes CU2506; without a readable symbol the product stands alone.
  const underlyingSymbol = productCode + (month ? formatYYMM(month.expiration) : '');
  // StrategyDataParser throws on a bad quantity or a broken escape. Catching it here lets callers
  // treat every unreadable link alike.
  try {
    const definition = findDefinition(definitionId);
    const strategyDto = StrategyDataParser.decode(underlyingSymbol, strategy, definition);
    // Without a month in the symbol, that of the first underlying leg is used; a strategy of
    // options alone then has only its expiry date.
    const expiration = month?.expiration ?? builder?.expiration;
    return { ok: true, route: { productCode, expiration, expiryDate: builder?.expiryDate, strategyDto } };
  } catch (error) {
    return { ok: false, reason: error instanceof Error ? error.message : String(error) };
  }
}

export function decodeStrategyShareRoute(params: StrategyRouteParams): DecodedStrategyRoute | undefined {
  const reading = readStrategyShareRoute(params);
  return reading.ok ? reading.route : undefined;
}

/** The month that ends on that date. */
export function resolveExpirationByExpiryDate(
  expirations: readonly CatalogueExpiry[] | null | undefined,
  expiryDate: string | null | undefined,
): string | undefined {
  const wanted = toBuilderExpiryDate(expiryDate);
  // Both sides are cut to six digits, so "250725" finds the entry dated "20250725". The check on
  // `wanted` keeps an unreadable date from matching an entry whose own date is unreadable, as both
  // would be undefined.
  const match = wanted && expirations?.find(({ expDate }) => toBuilderExpiryDate(expDate) === wanted);
  return match ? String(match.exp) : undefined;
}

/** YYMMDD of a date of six or eight digits, however they are separated. */
function toBuilderExpiryDate(date: string | null | undefined): string | undefined {
  // "2025-07-25" becomes 20250725 and then 250725; digits of any other count give undefined.
  const digits = (date ?? '').replace(/\D/g, '');
  return digits.length === 6 || digits.length === 8 ? digits.slice(-6) : undefined;
}

/** Route parameters arrive as texts. */
function findDefinition(id: string | number | null | undefined) {
  // Missing ids are sorted out before the conversion because Number(null) is 0, which would look
  // up a definition nobody asked for.
  return id === null || id === undefined || id === '' ? undefined : findStrategyDefinition(Number(id));
}
