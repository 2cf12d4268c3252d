import { usePathname } from '../../ground/navigation/navigation';
import { pathSegmentAfterPrefix } from '../../ground/navigation/watchlist-paths';
import { CodeValidationWrapper } from '../../shared/route-code/CodeValidationWrapper';
import { OpenSelectedMonth } from '../../shared/route-code/OpenSelectedMonth';
import { useCodeValidation } from '../../shared/route-code/use-code-validation';
import { OptimizerSection } from '../../shared/strategy-optimizer/OptimizerSection';
import { StrategyBuilderActivitySidebar } from '../../shared/strategy-sidebar/StrategyBuilderActivitySidebar';
import { createLayoutStorage } from '../../shared/strategy-sidebar/sidebar-layout';
import { OptimizerDesktopSymbolHeader } from './OptimizerDesktopSymbolHeader';
import page from './strategy-optimizer.page';

const layoutStorage = createLayoutStorage(localStorage);

export default function TarvikStrategyOptimizerPage() {
  const code = pathSegmentAfterPrefix(usePathname(), page.path) ?? undefined;
  const { activeProfile, expiration, ...route } = useCodeValidation(code, {
    format: page.code,
    basePath: page.path,
  });
  const openWatched = (symbol: string) => {
    const [product, month] = symbol.split(':');
    if (product && month) route.updateProductExp(product, month);
  };
  return (
    <CodeValidationWrapper
      {...route}
      code={code}
      isInitialized={route.isProductsReady}
      activeProfile={activeProfile}
      onRetryCatalog={route.retryCatalog}
      onReturnToDefault={route.redirectToDefault}
      onUseCurrentMonth={route.useCurrentMonth}
    >
      {activeProfile && expiration ? (
        <div className="flex h-full min-h-0">
          <StrategyBuilderActivitySidebar onWatchlistSelect={openWatched} layoutStorage={layoutStorage} />
          <main className="min-w-0 flex-1">
            <OptimizerSection
              profile={activeProfile}
              expiration={expiration}
              header={
                <OptimizerDesktopSymbolHeader
                  currentProfile={activeProfile}
                  currentExpiration={expiration}
                  updateActiveProductExp={route.updateProductExp}
                  updateActiveExpiration={route.updateExpiration}
                />
              }
            />
          </main>
        </div>
      ) : (
        <OpenSelectedMonth path={page.path} text="正在加载策略优选..." />
      )}
    </CodeValidationWrapper>
  );
}
