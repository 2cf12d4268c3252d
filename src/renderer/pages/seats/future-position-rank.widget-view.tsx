import { WidgetSkeleton } from '../../ground/desk/catalogue/WidgetSkeleton';
import type {
  WidgetBodyProps,
  WidgetControlProps,
  WidgetView,
} from '../../ground/desk/catalogue/widget-view';
import { AnalysisProductSelector } from '../../shared/market-parts/AnalysisProductSelector';
import { useProductWidgetOrderInstrument } from '../../shared/order-tickets/order-keys/use-widget-order-instrument';
import { EndedMonth } from '../../shared/products/link/EndedMonth';
import { NoProduct } from '../../shared/products/link/NoProduct';
import { useWorkspaceProductSelection } from '../../shared/products/link/use-workspace-product-selection';
import { PositionSidebar } from '../../shared/seat-rankings/PositionSidebar';

/** Which exchange members hold the future that the desk is about. */
function FuturePositionRankWidget({ widgetId, instrumentLink, config }: WidgetBodyProps) {
  const product = useWorkspaceProductSelection(instrumentLink, widgetId, 'future');
  const { activeProfile, activeExpiration, endedExpiration, isLoading } = product;
  useProductWidgetOrderInstrument(widgetId, activeProfile, endedExpiration ? '' : activeExpiration);
  const skeleton = <WidgetSkeleton type="futurePositionRank" config={config} />;
  if (isLoading) return skeleton;
  if (!activeProfile) return <NoProduct catalog="future" />;
  if (endedExpiration) return <EndedMonth product={product} />;
  return (
    <PositionSidebar
      activeProfile={activeProfile}
      activeExpiration={activeExpiration || undefined}
      mode="future-only"
      showTabBar={false}
      chartContainerClassName="border-b last:border-b-0"
      loadingFallback={skeleton}
      overlayOnRefetch={false}
    />
  );
}

const HeaderActions = (props: WidgetControlProps) => (
  <AnalysisProductSelector {...props} catalog="future" showExpiration />
);

export default { Body: FuturePositionRankWidget, HeaderActions } satisfies WidgetView;
