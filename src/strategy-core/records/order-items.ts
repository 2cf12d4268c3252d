import { parseCompositeCode } from '@/shared-core/instruments/composite-code';
import { type CatalogueExpiry, formatYYYYMM } from '@/shared-core/instruments/expiry';
import { parseInstrument } from '@/shared-core/instruments/instruments';
import type { ProductProfile } from '@/shared-core/products/product-profile';
import { EngineClock } from '../calendar/clock-context';
import { findStrategyDefinition } from '../definitions/catalog';
import { StrategyDefinition } from '../definitions/strategy-definition';
import { STRATEGY_LABEL_ZH } from '../definitions/strategy-labels';
import type { OptionSeries } from '../instruments/option-series';
import { isEquityItem, isOptionItem } from '../strategy/item-kinds';
import type { OptionItem } from '../strategy/option-item';
import type { Strategy } from '../strategy/strategy';
import type { StrategyItemRecord, StrategyRecord } from '../strategy/strategy-dto';
import type { StrategyItem } from '../strategy/strategy-item';

/** A leg as saved trades keep it. */
export interface OrderItem extends StrategyItemRecord {
  revision: number;
  enabled: boolean;
  basis: number;
  multiplier: number;
  /** M:202509:C:3000 for an option, M:202509 for the underlying. */
  instr: string;
}

export interface SavedStrategy extends StrategyRecord {
  isCashSecured: boolean;
  items: OrderItem[];
}

export interface SaveTradeSpec {
  strategy: SavedStrategy;
  /** "YYYY-MM-DD" */
  expiration: string;
  /** 0 when the strategy is of no kind that the builder offers. */
  definitionId: number;
}

type ProductCodes = Pick<ProductProfile, 'productOpt' | 'productUnd'>;

/** The month of the option's series (YYYYMM), also when the profile no longer lists it. */
export function getOptionMatchedExpiration(
  item: OptionItem,
  expirations: readonly CatalogueExpiry[],
): string {
  return getSeriesMonth(item.instrument.series, expirations);
}

export function getSeriesMonth(series: OptionSeries, expirations: readonly CatalogueExpiry[]): string {
  const { string } = series.expiration;
  const date = string.length === 6 ? `20${string}` : string;
  const match = expirations.find(({ expDate }) => String(expDate) === date);
  if (match) return String(match.exp);
  // Options on a future end in an earlier month than it does; those on a fund in their own.
  return formatYYYYMM(parseCompositeCode(series.chain?.symbol).expiration) || date.slice(0, 6);
}

export function convertToOrderItem(
  item: StrategyItem,
  profile: ProductCodes,
  activeExpiration: string,
  expirations: readonly CatalogueExpiry[],
): OrderItem {
  const { revision, enabled, symbol, basis, quantity, close } = item;
  return {
    revision,
    enabled,
    symbol,
    basis,
    quantity,
    multiplier: isOptionItem(item) || isEquityItem(item) ? item.multiplier || 1 : 1,
    instr: getInstrumentCode(item, profile, activeExpiration, expirations),
    close,
  };
}

/** The month of the contract that the leg holds; a fund has none of its own. */
export const getUnderlyingMonth = ({ symbol }: StrategyItem, activeExpiration: string): string =>
  formatYYYYMM(parseCompositeCode(symbol).expiration) || activeExpiration;

function getInstrumentCode(
  item: StrategyItem,
  profile: ProductCodes,
  activeExpiration: string,
  expirations: readonly CatalogueExpiry[],
): string {
  if (isEquityItem(item)) return `${profile.productUnd}:${getUnderlyingMonth(item, activeExpiration)}`;
  if (!isOptionItem(item)) return '';
  const expiration = getOptionMatchedExpiration(item, expirations);
  // The strike held, not the one asked for: prices are looked up by this code.
  return [profile.productOpt, expiration, item.isCall ? 'C' : 'P', item.strike].join(':');
}

export function convertToStrategyDto(
  strategy: Strategy,
  profile: ProductCodes,
  activeExpiration: string,
  expirations: readonly CatalogueExpiry[],
): SavedStrategy {
  return {
    isCashSecured: strategy.isCashSecured,
    symbol: strategy.symbol ?? '',
    items: strategy.items.map((item) => convertToOrderItem(item, profile, activeExpiration, expirations)),
  };
}

export function getSaveTradeSpec(
  strategy: Strategy,
  profile: ProductCodes & Partial<Pick<ProductProfile, 'availableExpirations'>>,
  activeExpiration: string,
): SaveTradeSpec {
  const expirations = profile.availableExpirations ?? [];
  return {
    strategy: convertToStrategyDto(strategy, profile, activeExpiration, expirations),
    expiration: parseExpirationDate(strategy),
    definitionId: getDisplayStrategyDefinition(strategy)?.id ?? 0,
  };
}

function parseExpirationDate({ earliestSeries: series }: Strategy): string {
  return series?.expiration.toDate(series.schedule.timeZone).toISODate() ?? '';
}

/** The kind of strategy, if the builder offers it. */
function getDisplayStrategyDefinition(strategy: Strategy): StrategyDefinition | undefined {
  return findStrategyDefinition(strategy.definition.id);
}

function getStrategyDefinitionLabel({ definition }: Strategy): string {
  return definition === StrategyDefinition.custom ? STRATEGY_LABEL_ZH.optionCombo : definition.name;
}

function getStrategyOpenOptionStrikes(strategy: Strategy): number[] {
  return strategy.strikes;
}

export const saveStrategyUtils = {
  getSaveTradeSpec,
  parseExpirationDate,
  getDisplayStrategyDefinition,
  getStrategyDefinitionLabel,
  getStrategyOpenOptionStrikes,
} as const;

/** YYMM or YYYYMM as YYYYMM. */
export function normalizeExpirationFormat(text: string): string | undefined {
  if (/^\d{6}$/.test(text)) return text;
  return /^\d{4}$/.test(text) ? `${String(EngineClock.now.year).slice(0, 2)}${text}` : undefined;
}

export function extractExpiration(item: { instr?: string | null }): string | undefined {
  const month = item.instr?.split(':')[1];
  return month ? normalizeExpirationFormat(month) : undefined;
}

export interface StrategyMetadata {
  productUnderlying?: string;
  /** YYYYMM */
  expiration?: string;
}

/** Product and month of a saved strategy, from its first leg. */
export function extractStrategyMetadata(saved: unknown): StrategyMetadata {
  const [item] = readStrategyItems(saved);
  if (!item) return {};
  return { productUnderlying: parseInstrument(item)?.productUnd, expiration: extractExpiration(item) };
}

/** The legs of a strategy's record or of its JSON text. */
export function readStrategyItems(saved: unknown): { instr?: string | null; symbol?: string | null }[] {
  let strategy = saved;
  if (typeof saved === 'string') {
    try {
      strategy = JSON.parse(saved);
    } catch (error) {
      console.error('无法解析策略 JSON 字符串:', error);
      return [];
    }
  }
  const items = (strategy as { items?: unknown } | null | undefined)?.items;
  return Array.isArray(items) ? items : [];
}
