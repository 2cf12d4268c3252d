import { Loading } from '@/components/query-state/Loading';
import { currencyOf } from '@/shared-core/format/currency';
import { Button } from '@/ui/Button';
import { DocumentTitle } from '../../ground/navigation/DocumentTitle';
import { ExpiredMonth } from '../../shared/products/ExpiredMonth';
import { ErrorState } from '../../shared/route-code/ErrorState';
import { StrategyBuilderActivitySidebar } from '../../shared/strategy-sidebar/StrategyBuilderActivitySidebar';
import { createLayoutStorage } from '../../shared/strategy-sidebar/sidebar-layout';
import { StrategyBuilderDesktopExpiredHeader } from './header/StrategyBuilderDesktopExpiredHeader';
import { StrategyBuilderDesktopHeader } from './header/StrategyBuilderDesktopHeader';
import { useStrategyBuilderController } from './route/use-strategy-builder-controller';
import { StrategyBuilderComponent } from './StrategyBuilderComponent';
import { StrategyBuilderErrorState } from './StrategyBuilderErrorState';
import { StrategyBuilderProvider } from './session/builder-context';
import { viewModeStorage } from './session/view-mode';
import { StrategyTradeInfo } from './trade/StrategyTradeInfo';

const layoutStorage = createLayoutStorage(localStorage);

interface Props {
  /** What the path ends with: a saved trade's code, or a product's month. */
  code: string | null;
  searchParams: URLSearchParams;
  /** To the page without a trade or product in its path. */
  onReturn: () => void;
}

export function StrategyBuilderClient(props: Props) {
  const { state, profile, productUnd, expiration, openFrontMonth, ...selected } =
    useStrategyBuilderController(props);
  if (state.status === 'error') {
    const { error, retry } = state;
    return (
      <StrategyBuilderErrorState
        error={error}
        onReturn={props.onReturn}
        secondaryAction={
          retry && (
            <Button size="sm" variant="outline" onClick={retry}>
              重试
            </Button>
          )
        }
      />
    );
  }
  if (state.status === 'unlisted') {
    return (
      <ErrorState
        validationResult={state.validationResult}
        onReturnToDefault={props.onReturn}
        onUseCurrentMonth={() => openFrontMonth(state.product)}
        onRefresh={() => window.location.reload()}
      />
    );
  }
  if (state.status === 'loading' || !profile || !expiration) return <Loading text="策略正在加载..." />;

  const { dataLoadKey, definitionId, initialStrategyDto, tradeData } = state.model;
  const selection = {
    updateActiveProductExp: selected.updateActiveProductExp,
    updateActiveExpiration: selected.setExpiration,
  };
  return (
    <div className="flex h-full min-h-0">
      <DocumentTitle code={productUnd} activeProfile={profile} />
      <main key={dataLoadKey} className="flex min-w-0 flex-1 flex-col">
        {state.status === 'expired' ? (
          <>
            <StrategyBuilderDesktopExpiredHeader
              activeProfile={profile}
              activeExpiration={expiration}
              {...selection}
            />
            <ExpiredMonth advice="请选择其他月份继续构建策略" />
          </>
        ) : (
          <StrategyBuilderProvider
            key={productUnd}
            definitionId={definitionId}
            productProfile={profile}
            activeExpiration={expiration}
            initialStrategyDto={initialStrategyDto}
            isSavedTrade={tradeData !== undefined}
            viewModeStorage={viewModeStorage}
          >
            {tradeData && (
              <StrategyTradeInfo
                tradeData={tradeData}
                currency={currencyOf(profile)}
                onClose={props.onReturn}
              />
            )}
            <StrategyBuilderDesktopHeader {...selection} />
            <StrategyBuilderComponent />
          </StrategyBuilderProvider>
        )}
      </main>
      <StrategyBuilderActivitySidebar
        strategyMenu={state.model}
        layoutStorage={layoutStorage}
        showWatchlist={false}
        sidebarPosition="right"
      />
    </div>
  );
}
