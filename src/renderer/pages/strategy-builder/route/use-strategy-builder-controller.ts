import { useState, useSyncExternalStore } from 'react';
import { toast } from '@/components/toast/toast';
import { formatYYYYMM } from '@/shared-core/instruments/expiry';
import { isExpirationExpired } from '@/shared-core/products/product-expiry';
import { useLocationKey } from '../../../ground/navigation/navigation';
import { everySecond } from '../../../ground/window/second-hand';
import { useProductRuntime } from '../../../shared/products/product-runtime';
import type { Notice } from './take-up-route';
import { useStrategyBootstrap } from './use-strategy-bootstrap';

interface Inputs {
  /** What the path ends with: a saved trade's code, or a product's month. */
  code?: string | null;
  searchParams: URLSearchParams;
  /** Leaves the trade or product that the path names. */
  onReturn: () => void;
}

const CATALOGUE_FAILED: Notice = {
  title: '产品数据加载失败',
  description: '无法加载产品数据，请稍后重试',
};
const CATALOGUE_EMPTY: Notice = {
  title: '暂无可用品种',
  description: '当前没有可用于策略构建的产品数据',
};

const showWarning = (title: string, description: string) => toast.warning(title, { description });

/** Which strategy the page begins with, on which product and month. */
export function useStrategyBuilderController({ code, searchParams, onReturn }: Inputs) {
  const product = useProductRuntime();
  const { profile, expiration } = product;
  const locationKey = useLocationKey();
  const bootstrap = useStrategyBootstrap({
    code,
    searchParams,
    locationKey,
    product,
    onWarning: showWarning,
  });
  const { dataLoadKey, defaultDefinitionId } = bootstrap;

  const [choice, setChoice] = useState<{ dataLoadKey: string; definitionId: number }>();
  const model = {
    dataLoadKey,
    definitionId: choice?.dataLoadKey === dataLoadKey ? choice.definitionId : defaultDefinitionId,
    onDefinitionChange(definitionId: number): void {
      bootstrap.clearInitialStrategy();
      setChoice({ dataLoadKey, definitionId });
    },
    initialStrategyDto: bootstrap.initialStrategyDto,
    clearInitialStrategy: bootstrap.clearInitialStrategy,
    tradeData: bootstrap.tradeData,
  };

  const error =
    (product.isCatalogError && !profile ? CATALOGUE_FAILED : undefined) ??
    (product.isEmpty ? CATALOGUE_EMPTY : bootstrap.errorState);

  // A month ends while the page is open, and nothing is refreshed then.
  const isExpired = useSyncExternalStore(everySecond, () => isExpirationExpired(profile, expiration));

  function getState() {
    if (product.isLoading || (!error && !bootstrap.isDataLoaded)) return { status: 'loading' } as const;
    if (error) return { status: 'error', error } as const;
    return { status: isExpired ? 'expired' : 'ready', model } as const;
  }

  return {
    state: getState(),
    profile,
    productUnd: product.productUnd,
    expiration,
    setExpiration(next: string): void {
      bootstrap.clearBootstrapArtifacts();
      product.setExpiration(next);
    },
    updateActiveProductExp(key: string, next: string): void {
      const isSelected = key === profile?.productUnd || key === profile?.productOpt;
      if (isSelected && formatYYYYMM(next) === expiration) return;
      bootstrap.clearBootstrapArtifacts();
      if (code) onReturn();
      product.selectByKey(key, next);
    },
  };
}
