import type { Instrument } from '@/ctp-trading/records/catalog';
import { isForeignExchange } from '@/shared-core/calendar/trade-time';
import { calculateChangePercentage, toFiniteNumber } from '@/shared-core/format/numbers';
import { getTickPrecision } from '@/shared-core/format/prices';
import { indexInstruments } from '@/shared-core/instruments/catalogue-index';
import { formatYYMM } from '@/shared-core/instruments/expiry';
import type { ProductProfile } from '@/shared-core/products/product-profile';
import type { DailyOhlcRecord } from '@/shared-core/series/history-bars';
import { resolveCtpUnderlyingContractCode } from '../../trading/positions/linked-products';
import { resolveWatchlistEntries, type WatchlistEntry, type WatchlistItemLike } from '../watchlist-entry';
import type { VisibleWatchlistEntry, WatchlistRow } from './watchlist-row';

/** The trading front's catalogue; not ready while it has never been whole. */
export interface UsableCatalogue {
  readonly isReady: boolean;
  readonly instruments: readonly Instrument[];
}

export type MatchedInstrument = Pick<Instrument, 'instrumentId' | 'exchangeId'>;

/** The futures contract that an entry stands for, the same as the one to which it turns the widgets of a tab. */
export function resolveWatchlistInstrument(
  { productUnd, expiration, item }: WatchlistEntry<WatchlistItemLike & { readonly exchange?: string }>,
  profile: ProductProfile | undefined,
  instruments: readonly Instrument[],
): MatchedInstrument | null {
  const isOverseas = isForeignExchange(item.exchange);
  const product = profile ?? {
    ...{ productUnd, symbolUnd: '', productOpt: '', symbolId: '', isETF: false, isOverseas },
  };
  const code = resolveCtpUnderlyingContractCode(product, expiration, instruments);
  return indexInstruments(instruments).get(code) ?? null;
}

/** Everything watched but funds: these have no future to trade. */
export function getVisibleWatchlistEntries<Item extends WatchlistItemLike>(
  items: readonly Item[],
  profiles: readonly ProductProfile[],
): VisibleWatchlistEntry<Item>[] {
  const byProduct = new Map(profiles.map((profile) => [profile.productUnd, profile]));
  return resolveWatchlistEntries(items, profiles)
    .map((entry) => ({ entry, profile: byProduct.get(entry.productUnd) }))
    .filter(({ profile }) => !profile?.isETF);
}

export const getWatchlistMarketSymbols = (
  entries: readonly Pick<WatchlistEntry, 'resolvedSymbol'>[],
): string[] => [...new Set(entries.map(({ resolvedSymbol }) => resolvedSymbol).filter(Boolean))];

export const isListedMonth = (
  profile: Pick<ProductProfile, 'availableExpirations'> | undefined,
  expiration: string,
): boolean => profile?.availableExpirations.some(({ exp }) => exp === expiration) ?? false;

/** Rows without positions. `matches` has one place for each entry; without it no contract is known yet. */
export function buildWatchlistRows(
  visibleEntries: readonly VisibleWatchlistEntry[],
  lastBarsBySymbol: ReadonlyMap<string, DailyOhlcRecord>,
  matches: readonly (MatchedInstrument | null)[] | null,
): WatchlistRow[] {
  return visibleEntries.map(({ entry, profile }, index) => {
    const { item, productUnd, expiration, resolvedSymbol, watchMode } = entry;
    const bar = lastBarsBySymbol.get(resolvedSymbol);
    const match = matches?.[index];
    return {
      id: item.id,
      symbol: item.symbol,
      watchMode,
      productUnd,
      instrumentId: match?.instrumentId ?? '',
      exchangeId: match?.exchangeId ?? '',
      instrumentResolveStatus: matches ? (match ? 'resolved' : 'missing') : 'pending',
      sector: profile?.sector || item.sector,
      productAlias: profile?.productAlias || item.name || productUnd,
      expiration: formatYYMM(expiration),
      linkExpiration: expiration,
      isExpired: profile !== undefined && !isListedMonth(profile, expiration),
      price: toFiniteNumber(bar?.close),
      preClose: toFiniteNumber(bar?.pre_close),
      changePercent: calculateChangePercentage(bar?.pre_close, bar?.close),
      priceDecimals: getTickPrecision(profile?.underlyingMinimumPriceMove),
      positionSummary: null,
    };
  });
}
