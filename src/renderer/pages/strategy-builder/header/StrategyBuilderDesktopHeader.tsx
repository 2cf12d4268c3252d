import { MoreMenuContainer } from '@/components/decorative/MoreMenuContainer';
import { findMonthUnderlying } from '@/strategy-core/instruments/market-checks';
import { readPrice } from '@/strategy-core/instruments/market-data';
import { teachingDocs } from '../../../ground/help/documents/teaching-docs';
import { TeachingMarkdownHelpDrawer } from '../../../ground/help/drawer/TeachingMarkdownHelpDrawer';
import { MarketRefreshControl } from '../../../shared/market-parts/refresh/MarketRefreshControl';
import { SymbolHeader } from '../../../shared/market-parts/symbol-header/SymbolHeader';
import { useDataviewHeaderQuote } from '../../../shared/market-parts/symbol-header/use-dataview-header-quote';
import { useRefreshProductProfiles } from '../../../shared/products/product-runtime';
import { useStrategyBuilderContext } from '../session/builder-context';
import { StrategyBuilderActions } from './StrategyBuilderActions';

export interface SelectionHandlers {
  updateActiveProductExp: (product: string, expiration: string) => void;
  updateActiveExpiration: (expiration: string) => void;
}

const StrategyBuilderHelpDrawer = () => (
  <TeachingMarkdownHelpDrawer
    title="策略构建功能说明"
    markdown={teachingDocs.strategy}
    sectionIdPrefix="strategy-builder-help-"
  />
);

/** Product and month, how current the market is, and what can be done with the strategy. */
export function StrategyBuilderDesktopHeader(selection: SelectionHandlers) {
  const { activeProfile, activeExpiration, expirationOptions, marketDataDto, refresh } =
    useStrategyBuilderContext();
  const refreshProfiles = useRefreshProductProfiles();
  // Not the strategy's underlying, which may be of an earlier month.
  const underlying = findMonthUnderlying(activeProfile.productUnd, activeExpiration, marketDataDto);
  const { price, percentageChange } = useDataviewHeaderQuote(activeProfile, activeExpiration, {
    price: underlying ? readPrice(underlying.l) : null,
    preClose: readPrice(underlying?.p),
  });
  return (
    <div className="flex flex-wrap items-end justify-between gap-x-4 gap-y-2 border-b bg-background px-3 py-2">
      <div className="min-w-0 flex-1 basis-88">
        <SymbolHeader
          {...selection}
          price={price}
          percentageChange={percentageChange}
          activeProfile={activeProfile}
          currentExpiration={activeExpiration}
          expirationOptions={expirationOptions}
          onRefresh={refreshProfiles}
        />
      </div>
      <div className="flex flex-col items-end gap-2">
        <div className="flex items-center gap-1.5">
          <MoreMenuContainer
            actions={[
              {
                type: 'custom',
                key: 'refresh',
                render: () => (
                  <MarketRefreshControl profile={activeProfile} cooldown={10} onRefresh={refresh} />
                ),
              },
            ]}
          />
          <StrategyBuilderHelpDrawer />
        </div>
        <StrategyBuilderActions hideSaveTrade />
      </div>
    </div>
  );
}
