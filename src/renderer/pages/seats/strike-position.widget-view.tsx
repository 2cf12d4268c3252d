import { useMemo } from 'react';
import { WidgetNotice } from '../../ground/desk/catalogue/WidgetNotice';
import { WidgetSkeleton } from '../../ground/desk/catalogue/WidgetSkeleton';
import type { WidgetBodyProps, WidgetView } from '../../ground/desk/catalogue/widget-view';
import { AnalysisProductSelector } from '../../shared/market-parts/AnalysisProductSelector';
import { useProductWidgetOrderInstrument } from '../../shared/order-tickets/order-keys/use-widget-order-instrument';
import { NoProduct } from '../../shared/products/link/NoProduct';
import { useWorkspaceProductSelection } from '../../shared/products/link/use-workspace-product-selection';
import { OutdatedNotice } from '../../shared/trading/health/HealthNotice';
import { useCtpTradingState } from '../../shared/trading/provider/hooks';
import { SideMark } from './strikes/StrikeExpiryLegend';
import { StrikePositionChart } from './strikes/StrikePositionChart';
import { buildStrikePositionItems } from './strikes/strike-items';
import { buildStrikePositionModel } from './strikes/strike-model';

/** Where on the board of strikes the account's positions of a product lie. */
function StrikePositionWidget({ widgetId, instrumentLink, config }: WidgetBodyProps) {
  const product = useWorkspaceProductSelection(instrumentLink, widgetId);
  const { activeProfile, tabExpiration, profiles, isLoading } = product;
  useProductWidgetOrderInstrument(widgetId, activeProfile, tabExpiration);
  const positions = useCtpTradingState((state) => state.positions);
  const model = useMemo(() => {
    const held = buildStrikePositionItems(
      activeProfile?.productUnd ?? '',
      Object.values(positions),
      profiles,
    );
    return buildStrikePositionModel(held.options, held.futures);
  }, [activeProfile, positions, profiles]);

  if (isLoading) return <WidgetSkeleton type="strikePosition" config={config} />;
  if (!activeProfile) return <NoProduct />;
  const name = activeProfile.productAlias || activeProfile.productUnd;
  return (
    <div className="flex size-full flex-col">
      <OutdatedNotice records="positions" className="border-b px-2 py-1" />
      {model.expiries.length === 0 ? (
        <WidgetNotice>{name}暂无期权或期货持仓</WidgetNotice>
      ) : model.rows.length === 0 ? (
        <WidgetNotice>{name}期货多空持仓相等，净持仓为 0</WidgetNotice>
      ) : (
        <>
          <p className="flex justify-end gap-2 px-2 pt-1 text-2xs text-muted-foreground">
            {(['P', 'C', 'future'] as const).map((side) => (
              <span key={side} className="flex items-center gap-1">
                <SideMark side={side} />
                {side === 'future' ? 'F' : side}
              </span>
            ))}
          </p>
          <StrikePositionChart model={model} />
        </>
      )}
    </div>
  );
}

export default { Body: StrikePositionWidget, HeaderActions: AnalysisProductSelector } satisfies WidgetView;
