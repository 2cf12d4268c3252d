/*
 * Shows the live chain of the linked product and month together with an order ticket. The product
 * selection gives profile and expiration, useTradedMonth turns them into the runtime, the legs and
 * the contract picker, and the panel and the ticket both draw on that runtime. Sort direction
 * lives in the widget config, so toggling it goes through onConfigChange.
 */
import { WidgetSkeleton } from '../../../ground/desk/catalogue/WidgetSkeleton';
import type { WidgetBodyProps } from '../../../ground/desk/catalogue/widget-view';
import { LiveOptionStrategyOrderTicket } from '../../../shared/option-chain-parts/legs/LiveOptionStrategyOrderTicket';
import { OptionChainEmpty } from '../../../shared/option-chain-parts/month/OptionChainEmpty';
import { EndedMonth } from '../../../shared/products/link/EndedMonth';
import { useWorkspaceProductSelection } from '../../../shared/products/link/use-workspace-product-selection';
import { useTradedMonth } from '../use-traded-month';
import { readVolatilityOptionChainConfig } from './chain-view-config';
import { VolatilityOptionChainPanel } from './VolatilityOptionChainPanel';

/** A month's live volatilities, from which orders of several legs are put together. */
export function VolatilityOptionChainWidget({
  widgetId,
  config,
  onConfigChange,
  instrumentLink,
}: WidgetBodyProps) {
  const product = useWorkspaceProductSelection(instrumentLink, widgetId);
  const { activeProfile: profile, endedExpiration } = product;
  // An ended month counts as no month. The empty string goes to useTradedMonth as well, whose
  // hooks must still run before the early returns below.
  const expiration = endedExpiration ? '' : product.activeExpiration;
  const { viewMode, sortDirection } = readVolatilityOptionChainConfig(config);

  const { runtime, legs, selectInstrument } = useTradedMonth(
    { widgetId, instrumentLink },
    { ...product, activeExpiration: expiration },
  );

  // Once a profile is there, a later load no longer brings the skeleton back.
  if (product.isLoading && !profile) return <WidgetSkeleton type="volatilityOptionChain" config={config} />;
  // Must come before the next check: an ended month has an empty expiration and would otherwise
  // get the general empty note.
  if (endedExpiration) return <EndedMonth product={product} what="期权" />;
  if (!profile || !expiration) {
    return <OptionChainEmpty title={product.productUnd ? '暂无可展示的实时期权链' : '请选择品种'} />;
  }
  // The key remounts the panel when product or month changes, so no local state of the old month
  // is carried over. The ticket has no key and stays mounted.
  return (
    <div className="size-full bg-card">
      <VolatilityOptionChainPanel
        key={`${product.productUnd}|${expiration}`}
        profile={profile}
        expiration={expiration}
        runtime={runtime}
        config={config}
        viewMode={viewMode}
        sortDirection={sortDirection}
        legs={legs}
        onToggleSort={() =>
          onConfigChange({ ...config, sortDirection: sortDirection === 'asc' ? 'desc' : 'asc' })
        }
        onSelectInstrument={selectInstrument}
      />
      <LiveOptionStrategyOrderTicket
        widgetId={widgetId}
        profile={profile}
        expiration={expiration}
        source={runtime.source}
      />
    </div>
  );
}
