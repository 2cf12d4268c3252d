import { useQuery } from '@tanstack/react-query';
import { useEffectEvent, useLayoutEffect, useMemo, useState } from 'react';
import { tradeQueries } from '@/http/trades/trade-queries';
import { findProductProfile } from '@/shared-core/products/product-profile';
import { productStore, type useProductRuntime } from '../../../shared/products/product-runtime';
import { endOrder } from '../order/open-order';
import { getLastStrategy } from '../session/last-strategy';
import { namesStrategy, readBuilderRoute } from './builder-route';
import { type BuilderStart, DEFAULT_DEFINITION_ID, takeUpRoute } from './take-up-route';

interface Inputs {
  /** What the path ends with: a saved trade's code, or a product's month. */
  code?: string | null;
  searchParams: URLSearchParams;
  /** The entry in the window's history. */
  locationKey: string;
  product: ReturnType<typeof useProductRuntime>;
  onWarning?: (title: string, description: string) => void;
}

interface LoadedRoute {
  key: string;
  /** Whoever shows the strategy begins anew with another one. */
  dataLoadKey: string;
  start: BuilderStart;
}

/** Turns the page's address, or what was last built in this window, into the beginning of a strategy. */
export function useStrategyBootstrap({ code, searchParams, locationKey, product, onWarning }: Inputs) {
  const { isReady, profiles } = product;
  const route = useMemo(() => readBuilderRoute(code, searchParams, profiles), [code, searchParams, profiles]);
  const bringsStrategy = namesStrategy(route);
  const key = JSON.stringify([route, bringsStrategy && locationKey]);
  const [loaded, setLoaded] = useState<LoadedRoute>();
  const trades = useQuery({ ...tradeQueries.byCode(route.code), enabled: route.code !== '', retry: false });
  const isWaiting = !isReady || (route.code !== '' && trades.isPending);

  const load = useEffectEvent(() => {
    const start = takeUpRoute(route, profiles, trades.isError ? undefined : trades.data?.[0]);
    const kept = bringsStrategy ? findLastStrategy(locationKey) : undefined;
    if (!kept) select(product, start.selection);
    // The ticket is that of another strategy.
    if (bringsStrategy && !kept) endOrder((order) => order.locationKey === locationKey);
    if (start.warning) onWarning?.(start.warning.title, start.warning.description);
    const dataLoadKey = bringsStrategy ? key : '';
    const last = kept ?? findLastStrategy(bringsStrategy ? locationKey : undefined);
    setLoaded({ key, dataLoadKey, start: { ...start, ...last } });
  });
  useLayoutEffect(() => {
    if (!isWaiting && loaded?.key !== key) load();
  }, [isWaiting, loaded?.key, key]);

  const isCurrent = loaded?.key === key;
  // An address that only picks a product leaves the page as it is.
  const isDataLoaded = isReady && (isCurrent || (loaded?.dataLoadKey === '' && !bringsStrategy));
  const start = isDataLoaded ? loaded?.start : undefined;
  const change = (parts: Partial<BuilderStart>) =>
    setLoaded((last) => last && { ...last, start: { ...last.start, ...parts } });

  return {
    isDataLoaded,
    dataLoadKey: loaded?.dataLoadKey ?? '',
    defaultDefinitionId: start?.definitionId ?? DEFAULT_DEFINITION_ID,
    initialStrategyDto: start?.strategy,
    tradeData: start?.trade,
    errorState: start?.error,
    /** Before the user turns to another product or month. */
    clearBootstrapArtifacts: () => change({ trade: undefined, strategy: undefined }),
    /** Before the user turns to another template. */
    clearInitialStrategy: () => change({ strategy: undefined }),
  };
}

/** Leaves a selection alone that is the wanted one. */
function select({ profiles, ...selected }: Inputs['product'], wanted: BuilderStart['selection']): void {
  if (!wanted) return;
  const { product, expiration } = wanted;
  const isSelected = findProductProfile(profiles, product)?.productUnd === selected.productUnd;
  if (!isSelected || (expiration && expiration !== selected.expiration)) {
    selected.selectByKey(product, expiration);
  }
}

/**
 * What was built here, while its product and month are still the window's; on another product its template. An address
 * that brings a strategy goes first, unless it is the entry at which the last one was built.
 */
function findLastStrategy(ownEntry?: string): Pick<BuilderStart, 'definitionId' | 'strategy'> | undefined {
  const last = getLastStrategy();
  if (!last || (ownEntry !== undefined && last.locationKey !== ownEntry)) return undefined;
  const { profile, expiration } = productStore.getState();
  const isSamePlace = last.productUnd === profile?.productUnd && last.activeExpiration === expiration;
  if (isSamePlace) return { definitionId: last.definitionId, strategy: last.strategy };
  return ownEntry === undefined ? { definitionId: last.definitionId } : undefined;
}
