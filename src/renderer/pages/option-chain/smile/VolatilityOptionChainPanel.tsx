/*
 * Chooses what one expiration month shows: a skeleton, an empty note, a load failure, a table or a
 * curve. The static rows are asked first, so a month that has rows stays on screen even while the
 * runtime reports loading or an error. The sorting props serve the table alone.
 */
import { useMemo } from 'react';
import type { TableChartView } from '@/components/navigation/TableChartViewTabs';
import { LoadFailed } from '@/components/query-state/LoadFailed';
import type { ProductProfile } from '@/shared-core/products/product-profile';
import { WidgetSkeleton } from '../../../ground/desk/catalogue/WidgetSkeleton';
import type { WidgetConfig } from '../../../ground/desk/tabs/workspace-tab';
import { resolveOptionChainVisibleColumns } from '../../../shared/option-chain-parts/columns/option-chain-columns';
import type { usePickedLegs } from '../../../shared/option-chain-parts/legs/use-picked-legs';
import type { OptionChainRuntime } from '../../../shared/option-chain-parts/model/use-option-chain-runtime';
import { MonthTable } from '../../../shared/option-chain-parts/month/MonthTable';
import { OptionChainCurveView } from '../../../shared/option-chain-parts/month/OptionChainCurveView';
import { OptionChainEmpty } from '../../../shared/option-chain-parts/month/OptionChainEmpty';
import type { SortDirection } from '../../../shared/option-chain-parts/table/OptionChainHeader';

interface Props {
  profile: ProductProfile;
  expiration: string;
  runtime: OptionChainRuntime;
  config: WidgetConfig;
  viewMode: TableChartView;
  sortDirection: SortDirection;
  /**
   * Picked legs are held by the widget above, so switching between table and curve does not drop
   * them.
   */
  legs: ReturnType<typeof usePickedLegs>;
  onToggleSort: () => void;
  onSelectInstrument: (instrumentId: string) => void;
}

const NO_LIVE_CHAIN = '当前到期月暂无实时期权链数据';

/** One month of a product, as a smile or as a table. */
export function VolatilityOptionChainPanel({ config, viewMode, ...month }: Props) {
  const { runtime } = month;
  // Stands before the early returns because hooks must run in the same order on each render,
  // though the curve makes no use of the result.
  const callColumns = useMemo(
    () => resolveOptionChainVisibleColumns(config, { includePosition: true }),
    [config],
  );
  // With no rows, loading is asked before the error, so a retry that reports loading shows the
  // skeleton and not the old failure. The empty note is left for a load that ended without an
  // error.
  if (runtime.staticRows.length === 0) {
    if (runtime.isLoading) return <WidgetSkeleton type="volatilityOptionChain" config={config} />;
    if (!runtime.isError) return <OptionChainEmpty title={NO_LIVE_CHAIN} />;
    return <LoadFailed title="实时期权链加载失败，请稍后重试" onRetry={runtime.retry} className="h-full" />;
  }
  return viewMode === 'table' ? (
    <MonthTable {...month} callColumns={callColumns} />
  ) : (
    <OptionChainCurveView
      profile={month.profile}
      expiration={month.expiration}
      runtime={runtime}
      legs={month.legs}
      emptyTitle={NO_LIVE_CHAIN}
      onSelectInstrument={month.onSelectInstrument}
    />
  );
}
