import { ErrorBanner } from '@/components/query-state/ErrorBanner';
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
    profitStats = {},
    refresh,
  } = useStrategyBuilderContext();
  if (!currentStrategy || !isInitialized) {
    if (!error) return <Loading text="正在加载策略数据..." />;
    return (
      <section role="alert" className="m-auto flex flex-col items-center gap-1 p-6 text-center">
        <p className="font-semibold">{error}</p>
        <p className="text-muted-foreground">请选择其他标的或月份</p>
      </section>
    );
  }
  return (
    <div className="flex min-h-0 flex-1 flex-col gap-2 overflow-x-hidden overflow-y-auto overscroll-contain p-3">
      {error && <RetryNotice onRetry={() => void refresh().catch(() => {})}>{error}</RetryNotice>}
      {missingLegs && <ErrorBanner variant="warning" message={missingLegs} />}
      <BuilderLegs />
      <StrategyMetricsCarousel metrics={profitStats} layout="auto" showTooltip />
      <BuilderView />
      <StrategyBuilderToolbar />
    </div>
  );
}
