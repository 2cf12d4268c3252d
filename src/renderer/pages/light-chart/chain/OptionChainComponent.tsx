import { useMemo, useState } from 'react';
import type { TableChartView } from '@/components/navigation/TableChartViewTabs';
import { LoadFailed } from '@/components/query-state/LoadFailed';
import { Loading } from '@/components/query-state/Loading';
import type { ProductProfile } from '@/shared-core/products/product-profile';
import { cn } from '@/ui/cn';
import { useTimeSeriesDialog } from '../../../shared/market-parts/option-day/use-time-series-dialog';
import type { OptionType } from '../../../shared/option-chain-parts/model/chain-model';
import type { OptionChainRuntime } from '../../../shared/option-chain-parts/model/use-option-chain-runtime';
import { MonthTable } from '../../../shared/option-chain-parts/month/MonthTable';
import { OptionChainCurveView } from '../../../shared/option-chain-parts/month/OptionChainCurveView';
import { OptionChainEmpty } from '../../../shared/option-chain-parts/month/OptionChainEmpty';
import type { SortDirection } from '../../../shared/option-chain-parts/table/OptionChainHeader';
import { useChartSettings } from '../page-contract';
import { useViewModeStore } from './chain-view-mode';
import { useFocusedStrike } from './use-focused-strike';
import { useOptionChainLiveRuntime } from './use-option-chain-live-runtime';
import type { useOptionChainSelection } from './use-option-chain-selection';

interface Props {
  activeProfile: ProductProfile | undefined;
  /** YYYYMM */
  activeExpiration: string | undefined;
  legs: Pick<
    ReturnType<typeof useOptionChainSelection>,
    'picked' | 'toggleOptionLeg' | 'toggleUnderlyingLeg'
  >;
  /** Without one the web service alone feeds the chain. */
  runtime?: OptionChainRuntime;
  /** Marked in the table, and brought to the middle. */
  focusedStrike?: number;
  /** Hears which strike the user turns to, and which of its options. Without it he can't. */
  onSelectStrike?: (strike: number, right?: OptionType) => void;
  enableTimeSeries?: boolean;
  /** Scrolls in its place; else what stands around it does. */
  fillContainer?: boolean;
  /** That of the page when absent. */
  viewMode?: TableChartView;
}

/** The month's calls and puts, as a table or as a smile; every bid and ask in it is a button. */
export function OptionChainComponent({ runtime: given, ...props }: Props) {
  const { activeProfile, activeExpiration } = props;
  const own = useOptionChainLiveRuntime({ activeProfile, activeExpiration, live: given === undefined });
  const [sortDirection, setSortDirection] = useState<SortDirection>('asc');
  if (!activeProfile) return <OptionChainEmpty title="请选择标的" />;
  if (!activeExpiration || activeProfile.availableExpirations.length === 0) {
    return <OptionChainEmpty title="暂无到期月" />;
  }
  return (
    <ListedMonth
      {...props}
      key={`${activeProfile.productUnd}${activeExpiration}`}
      profile={activeProfile}
      expiration={activeExpiration}
      runtime={given ?? own}
      sortDirection={sortDirection}
      onToggleSort={() => setSortDirection(sortDirection === 'asc' ? 'desc' : 'asc')}
    />
  );
}

interface MonthProps extends Omit<Props, 'activeProfile' | 'activeExpiration'> {
  profile: ProductProfile;
  expiration: string;
  runtime: OptionChainRuntime;
  /** Stays when another month is opened. */
  sortDirection: SortDirection;
  onToggleSort: () => void;
}

function ListedMonth(props: MonthProps) {
  const { profile, expiration, runtime, legs, enableTimeSeries = true, fillContainer = true } = props;
  const pageViewMode = useViewModeStore((state) => state.viewMode);
  const columnConfig = useChartSettings((state) => state.optionChainColumnConfig);
  const callColumns = useMemo(() => columnConfig.filter(({ visible }) => visible), [columnConfig]);
  const series = useTimeSeriesDialog();
  const { staticRows } = runtime;
  const focus = useFocusedStrike({
    chainKey: `${profile.productUnd}${expiration}`,
    runtime,
    focusedStrike: props.focusedStrike,
    onSelectStrike: props.onSelectStrike,
  });

  if (staticRows.length === 0) {
    if (runtime.isLoading) return <Loading />;
    if (runtime.isError) return <LoadFailed onRetry={runtime.retry} className="h-full" />;
    return <OptionChainEmpty title="暂无 T型报价" />;
  }
  const month = { profile, expiration, runtime, legs };
  if ((props.viewMode ?? pageViewMode) === 'chart') {
    return (
      <div className={cn(fillContainer ? 'h-full' : 'h-[42vh] max-h-105')}>
        <OptionChainCurveView
          {...month}
          emptyTitle="暂无曲线数据"
          onOpenTimeSeries={
            enableTimeSeries
              ? (strike, right) =>
                  series.open({ product: profile.productOpt, exp: expiration, right, strike: String(strike) })
              : undefined
          }
        />
        {series.dialog}
      </div>
    );
  }
  const isMissing =
    focus.focusedStrike !== undefined && !staticRows.some(({ strike }) => strike === focus.focusedStrike);
  return (
    <div className={cn('flex flex-col', fillContainer && 'h-full')}>
      {isMissing && (
        <p role="status" className="shrink-0 border-b px-3 py-1 text-center text-xs text-muted-foreground">
          {focus.focusedStrike?.toLocaleString('zh-CN', { maximumFractionDigits: 12 })} 本月无此档
        </p>
      )}
      <div className={cn(fillContainer && 'min-h-0 flex-1')}>
        <MonthTable
          {...month}
          {...focus}
          callColumns={callColumns}
          sortDirection={props.sortDirection}
          fillContainer={fillContainer}
          enableTimeSeries={enableTimeSeries}
          onToggleSort={props.onToggleSort}
        />
      </div>
    </div>
  );
}
