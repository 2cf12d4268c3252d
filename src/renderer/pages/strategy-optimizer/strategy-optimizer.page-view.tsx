import { OpenSelectedMonth } from '../../shared/route-code/OpenSelectedMonth';
import { ProductPage } from '../../shared/route-code/ProductPage';
import { OptimizerSection } from '../../shared/strategy-optimizer/OptimizerSection';
import { StrategyBuilderActivitySidebar } from '../../shared/strategy-sidebar/StrategyBuilderActivitySidebar';
import { createLayoutStorage } from '../../shared/strategy-sidebar/sidebar-layout';
import { OptimizerDesktopSymbolHeader } from './OptimizerDesktopSymbolHeader';
import page from './strategy-optimizer.page';

const layoutStorage = createLayoutStorage(localStorage);

export default function TarvikStrategyOptimizerPage() {
  return (
    <ProductPage page={page}>
      {({ activeProfile, expiration, updateProductExp, updateExpiration }) => {
        if (!activeProfile || !expiration) {
          return <OpenSelectedMonth path={page.path} text="正在加载策略优选..." />;
        }
        const openWatched = (symbol: string) => {
          const [product, month] = symbol.split(':');
          if (product && month) updateProductExp(product, month);
        };
        const header = (
          <OptimizerDesktopSymbolHeader
            currentProfile={activeProfile}
            currentExpiration={expiration}
            updateActiveProductExp={updateProductExp}
            updateActiveExpiration={updateExpiration}
          />
        );
        return (
          <div className="flex h-full min-h-0">
            <StrategyBuilderActivitySidebar onWatchlistSelect={openWatched} layoutStorage={layoutStorage} />
            <main className="min-w-0 flex-1">
              <OptimizerSection profile={activeProfile} expiration={expiration} header={header} />
            </main>
          </div>
        );
      }}
    </ProductPage>
  );
}
