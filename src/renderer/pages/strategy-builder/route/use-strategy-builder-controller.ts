import { toast } from '@/components/toast/toast';
import { formatYYYYMM } from '@/shared-core/instruments/expiry';
import { useLocationKey } from '../../../ground/navigation/navigation';
import { useProductRuntime } from '../../../shared/products/product-runtime';
import { useMonthExpired } from '../../../shared/products/use-month-expired';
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
  const model = {
    dataLoadKey: bootstrap.dataLoadKey,
    definitionId: bootstrap.definitionId,
    onDefinitionChange: bootstrap.chooseTemplate,
    initialStrategyDto: bootstrap.initialStrategyDto,
    tradeData: bootstrap.tradeData,
  };

  const error =
    (product.isCatalogError && !profile ? CATALOGUE_FAILED : undefined) ??
    (product.isEmpty ? CATALOGUE_EMPTY : bootstrap.errorState);

  const isExpired = useMonthExpired(profile, expiration);

  function getState() {
    if (product.isLoading || (!error && !bootstrap.isDataLoaded)) return { status: 'loading' } as const;
    if (error) return { status: 'error', error, retry: bootstrap.retry } as const;
    if (bootstrap.unlistedMonth) return { status: 'unlisted', ...bootstrap.unlistedMonth } as const;
    return { status: isExpired ? 'expired' : 'ready', model } as const;
  }

  return {
    state: getState(),
    profile,
    productUnd: product.productUnd,
    expiration,
    setExpiration: (next: string) => bootstrap.turn(() => product.setExpiration(next)),
    /** From a month that is not listed to the nearest one that is. */
    openFrontMonth(key: string): void {
      product.selectByKey(key);
      onReturn();
    },
    updateActiveProductExp(key: string, next: string): void {
      const isSelected = key === profile?.productUnd || key === profile?.productOpt;
      if (isSelected && formatYYYYMM(next) === expiration) return;
      bootstrap.turn(() => {
        if (code) onReturn();
        product.selectByKey(key, next);
      });
    },
  };
}
