import { ErrorBanner } from '@/components/query-state/ErrorBanner';
import { LoadFailed } from '@/components/query-state/LoadFailed';
import { Loading } from '@/components/query-state/Loading';
import { RetryNotice } from '@/components/query-state/RetryNotice';
import { StrategyMetricsCarousel } from '../../shared/payoff/analysis/StrategyMetricsCarousel';
import { BuilderLegs } from './BuilderLegs';
import { useStrategyBuilderContext } from './session/builder-context';
import { BuilderView } from './view/BuilderView';
import { StrategyBuilderToolbar } from './view/StrategyBuilderToolbar';

/** The strategy from its legs to what it is worth. After a failed refresh it stays, under a notice. */
export function StrategyBuilderComponent() {
  const {
    currentStrategy,
    isInitialized,
    error,
    missingLegs,
    marketDataDto,
    dtoStatus,
    profitStats = {},
    refresh,
  } = useStrategyBuilderContext();
  const retry = () => void refresh().catch(() => {});
  if (!currentStrategy || !isInitialized) {
    if (!error) return <Loading text="正在加载策略数据..." />;
    // Without an answer nobody knows whether the month has data.
    const reason = marketDataDto || dtoStatus.isEmpty ? '请选择其他标的或月份' : dtoStatus.error;
    return <LoadFailed title={error} error={reason} onRetry={retry} />;
  }
  return (
    <div className="flex min-h-0 flex-1 flex-col gap-2 overflow-x-hidden overflow-y-auto overscroll-contain px-3 pt-3 [container-type:size]">
      {error && <RetryNotice onRetry={retry}>{error}</RetryNotice>}
      {missingLegs && <ErrorBanner variant="warning" message={missingLegs} />}
      <BuilderLegs />
      <StrategyMetricsCarousel metrics={profitStats} layout="auto" showTooltip />
      <BuilderView />
      <StrategyBuilderToolbar />
    </div>
  );
}
