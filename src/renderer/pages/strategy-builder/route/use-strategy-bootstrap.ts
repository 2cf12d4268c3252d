import { useQuery } from '@tanstack/react-query';
import { useEffect, useEffectEvent, useLayoutEffect, useMemo, useState } from 'react';
import { ApiError } from '@/http/client/api-error';
import { SERVICE_STATUS } from '@/http/client/service-contract';
import { tradeQueries } from '@/http/trades/trade-queries';
import { findProductProfile } from '@/shared-core/products/product-profile';
import { productStore, type useProductRuntime } from '../../../shared/products/product-runtime';
import { endOrder } from '../order/open-order';
import {
  chooseTemplate,
  findKeptStrategy,
  keepStrategy,
  noteEntry,
  useKeptStrategies,
} from '../session/kept-strategies';
import { namesStrategy, readBuilderRoute } from './builder-route';
import { type BuilderStart, DEFAULT_DEFINITION_ID, type Notice, takeUpRoute } from './take-up-route';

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

const TRADE_FAILED: Notice = { title: '交易加载失败', description: '暂时无法加载该交易，请稍后重试' };

/** Turns the page's address, or what was built in this window, into the beginning of a strategy. */
export function useStrategyBootstrap({ code, searchParams, locationKey, product, onWarning }: Inputs) {
  const { isReady, profiles, profile, expiration } = product;
  const route = useMemo(() => readBuilderRoute(code, searchParams, profiles), [code, searchParams, profiles]);
  const bringsStrategy = namesStrategy(route);
  const key = JSON.stringify([route, locationKey]);
  const [loaded, setLoaded] = useState<LoadedRoute>();
  const trades = useQuery({ ...tradeQueries.byCode(route.code), enabled: route.code !== '', retry: false });
  const hasFailed = route.code !== '' && trades.isError && !isAnswerWithout(trades.error);
  const isWaiting = !isReady || (route.code !== '' && trades.isPending) || hasFailed;

  const load = useEffectEvent(() => {
    const start = takeUpRoute(route, profiles, trades.data?.[0]);
    // Back at an entry, the page goes on where the user has left it.
    const left = useKeptStrategies.getState().entries.get(key);
    select(product, left ? { product: left.productUnd, expiration: left.month } : start.selection);
    if (start.warning) onWarning?.(start.warning.title, start.warning.description);
    if (bringsStrategy && !left) {
      // The ticket is that of another strategy.
      endOrder((order) => order.locationKey === locationKey);
      takeOver(start, route.definitionId !== '');
    }
    const { definitionId } = start;
    setLoaded({ key, dataLoadKey: bringsStrategy ? key : '', start: left ? { definitionId } : start });
  });
  useLayoutEffect(() => {
    if (!isWaiting && loaded?.key !== key) load();
  }, [isWaiting, loaded?.key, key]);

  const isCurrent = loaded?.key === key;
  // An address that only picks a product leaves the page as it is.
  const isDataLoaded = isReady && (isCurrent || (loaded?.dataLoadKey === '' && !bringsStrategy));
  const start = isDataLoaded ? loaded?.start : undefined;
  const showsOwn = isCurrent && start && !start.trade && !start.error && !start.unlistedMonth;
  useEffect(() => {
    if (showsOwn && profile && expiration) noteEntry(key, profile, expiration);
  }, [showsOwn, profile, expiration, key]);
  /** To another strategy, product or month, and no longer to a saved trade. */
  const turn = (change: () => void) => {
    setLoaded((last) => last && { ...last, start: { ...last.start, trade: undefined } });
    change();
  };
  const lastDefinitionId = useKeptStrategies(({ definitionId }) => definitionId);
  const findKept = (state = useKeptStrategies.getState()) =>
    profile && expiration ? findKeptStrategy(state, profile, expiration) : undefined;
  // Another template begins anew. Each change of a leg is kept, too, and must not draw the whole page.
  useKeptStrategies((state) => findKept(state)?.definitionId);
  const kept = findKept();
  const begun = start?.trade ? start : start && kept;

  return {
    isDataLoaded,
    dataLoadKey: loaded?.dataLoadKey ?? '',
    definitionId: begun?.definitionId ?? lastDefinitionId ?? DEFAULT_DEFINITION_ID,
    initialStrategyDto: begun?.strategy,
    tradeData: start?.trade,
    errorState: hasFailed ? TRADE_FAILED : start?.error,
    unlistedMonth: start?.unlistedMonth,
    retry: hasFailed ? () => void trades.refetch() : undefined,
    turn,
    chooseTemplate: (definitionId: number) =>
      turn(() => profile && expiration && chooseTemplate(profile, expiration, definitionId)),
  };
}

/** The service knows of no such trade; any other failure says nothing of it. */
const isAnswerWithout = (error: unknown) =>
  error instanceof ApiError && error.status === SERVICE_STATUS.notFound;

/** A strategy or template that the address brings takes the place of what was built on its product and month. */
function takeOver({ strategy, definitionId, ...start }: BuilderStart, namesTemplate: boolean): void {
  const { profile, expiration } = productStore.getState();
  if (start.trade || start.warning || start.error || start.unlistedMonth || !profile || !expiration) return;
  if (namesTemplate) chooseTemplate(profile, expiration, definitionId);
  if (strategy) keepStrategy(profile, expiration, { definitionId, strategy });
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
