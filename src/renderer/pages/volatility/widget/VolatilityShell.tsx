import type { ReactNode } from 'react';
import { FailedRefreshNotice } from '@/components/query-state/FailedRefreshNotice';
import { LoadFailed } from '@/components/query-state/LoadFailed';
import type { WidgetBodyProps } from '../../../ground/desk/catalogue/widget-view';
import { useProductWidgetOrderInstrument } from '../../../shared/order-tickets/order-keys/use-widget-order-instrument';
import { NoProduct } from '../../../shared/products/link/NoProduct';
import {
  useWorkspaceProductSelection,
  type WorkspaceProductSelection,
} from '../../../shared/products/link/use-workspace-product-selection';
import { useShellData } from './use-shell-data';

export interface VolatilityShellContext
  extends Pick<
      WorkspaceProductSelection,
      'productUnd' | 'activeProfile' | 'activeExpiration' | 'setProductSelection'
    >,
    Omit<ReturnType<typeof useShellData>, 'surface' | 'outdated'> {
  readonly productOpt: string;
  readonly strikeDecimals: number;
}

interface Props extends WidgetBodyProps {
  children: (context: VolatilityShellContext) => ReactNode;
  loadingFallback: ReactNode;
  /** Marks the month that the order keys trade. */
  marksMonth?: boolean;
  /** Also loads the futures by month. */
  includeTermStructure?: boolean;
}

/** What the widgets with a product's smiles have in common: which product it is, and its data. */
export function VolatilityShell({
  widgetId,
  instrumentLink,
  children,
  loadingFallback,
  marksMonth = false,
  includeTermStructure = false,
}: Props) {
  const product = useWorkspaceProductSelection(instrumentLink, widgetId);
  const { productUnd, activeProfile, activeExpiration, setProductSelection } = product;
  useProductWidgetOrderInstrument(
    widgetId,
    activeProfile,
    marksMonth ? activeExpiration : product.tabExpiration,
  );
  const { surface, outdated, ...data } = useShellData(productUnd, includeTermStructure);

  if (product.isLoading && !activeProfile) return loadingFallback;
  if (!productUnd) return <NoProduct />;
  if (!surface.data) {
    if (!surface.isError) return loadingFallback;
    return <LoadFailed title="波动率数据加载失败" onRetry={surface.refetch} className="h-full" />;
  }
  return (
    <div className="flex size-full min-h-0 flex-col overflow-hidden">
      {outdated && <FailedRefreshNotice since={outdated.dataUpdatedAt} onRetry={outdated.refetch} />}
      <div className="min-h-0 flex-1">
        {children({
          ...data,
          productUnd,
          activeProfile,
          activeExpiration,
          setProductSelection,
          productOpt: activeProfile?.productOpt || productUnd,
          strikeDecimals: activeProfile?.underlyingPricePrecision ?? 2,
        })}
      </div>
    </div>
  );
}
