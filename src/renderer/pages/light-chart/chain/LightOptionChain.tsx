import { useMemo, useState } from 'react';
import { LoadFailed } from '@/components/query-state/LoadFailed';
import { Loading } from '@/components/query-state/Loading';
import { useTimeSeriesDialog } from '../../../shared/market-parts/option-day/use-time-series-dialog';
import type { OptionChainRuntime } from '../../../shared/option-chain-parts/model/use-option-chain-runtime';
import { MonthSmile } from '../../../shared/option-chain-parts/month/MonthSmile';
import { MonthTable } from '../../../shared/option-chain-parts/month/MonthTable';
import { OptionChainEmpty } from '../../../shared/option-chain-parts/month/OptionChainEmpty';
import type { SortDirection } from '../../../shared/option-chain-parts/table/OptionChainHeader';
import { type LightChartSymbol, useChartSettings } from '../page-contract';
import { useViewModeStore } from './chain-view-mode';
import type { usePageLegs } from './use-page-legs';

interface Props {
  symbol: LightChartSymbol;
  runtime: OptionChainRuntime;
  legs: ReturnType<typeof usePageLegs>;
}

/** The month's calls and puts, as a table or as a smile; every bid and ask in it is a button. */
export function LightOptionChain({ symbol: { profile, expiry }, runtime, legs }: Props) {
  const viewMode = useViewModeStore((state) => state.viewMode);
  const columnConfig = useChartSettings((state) => state.optionChainColumnConfig);
  const callColumns = useMemo(() => columnConfig.filter(({ visible }) => visible), [columnConfig]);
  const [sortDirection, setSortDirection] = useState<SortDirection>('asc');
  const series = useTimeSeriesDialog();

  if (runtime.staticRows.length === 0) {
    if (runtime.isLoading) return <Loading />;
    if (runtime.isError) return <LoadFailed onRetry={runtime.retry} className="h-full" />;
    return <OptionChainEmpty title="暂无 T型报价" />;
  }
  const month = { profile, expiration: expiry, runtime, legs };
  if (viewMode === 'table') {
    return (
      <MonthTable
        {...month}
        callColumns={callColumns}
        sortDirection={sortDirection}
        onToggleSort={() => setSortDirection(sortDirection === 'asc' ? 'desc' : 'asc')}
      />
    );
  }
  return (
    <>
      <MonthSmile
        {...month}
        emptyTitle="暂无曲线数据"
        onOpenTimeSeries={(strike, right) =>
          series.open({ product: profile.productOpt, exp: expiry, right, strike: String(strike) })
        }
      />
      {series.dialog}
    </>
  );
}
