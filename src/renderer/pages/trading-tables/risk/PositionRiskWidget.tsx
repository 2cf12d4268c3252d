import { lazy, Suspense, useMemo } from 'react';
import { Loading } from '@/components/query-state/Loading';
import { indexInstruments } from '@/shared-core/instruments/catalogue-index';
import { WidgetSkeleton } from '../../../ground/desk/catalogue/WidgetSkeleton';
import type { WidgetBodyProps } from '../../../ground/desk/catalogue/widget-view';
import { useProductProfilesQuery } from '../../../shared/products/product-runtime';
import { partitionCatalogCombinationPositions } from '../../../shared/trading/positions/combination-positions';
import { sortedPositions } from '../../../shared/trading/positions/sorted-positions';
import { useCtpTradingState } from '../../../shared/trading/provider/hooks';
import { useCtpMarketDataDemand } from '../../../shared/trading/quotes/quote-hooks';
import { TableNotice } from '../shared/TableNotice';
import { PositionRiskTable } from './PositionRiskTable';
import { readPositionRiskViewMode } from './risk-config';
import { filterPositionRiskPositions, resolvePositionRiskContexts } from './risk-context';
import { useRiskPick } from './use-risk-pick';

const AnalysisPanel = lazy(() => import('./PositionRiskAnalysisPanel'));

const NO_PROFILES: never[] = [];

/** How much the positions stand to gain or lose when the market moves. */
export function PositionRiskWidget(props: WidgetBodyProps) {
  const { widgetId, config, instrumentLink } = props;
  const positions = useCtpTradingState((state) => state.positions);
  const instruments = useCtpTradingState((state) => state.instruments);
  const products = useCtpTradingState((state) => state.products);
  const { data: profiles = NO_PROFILES, isLoading } = useProductProfilesQuery();
  const pick = useRiskPick(props, profiles);

  const all = useMemo(() => {
    // A combination is held in lots that stand in the list already, leg by leg.
    const { single } = partitionCatalogCombinationPositions(
      sortedPositions(positions),
      indexInstruments(instruments),
    );
    const held = single.filter(({ position }) => position > 0);
    return resolvePositionRiskContexts(held, { instruments, products, profiles });
  }, [positions, instruments, products, profiles]);
  const { enabled, productSelection } = instrumentLink;
  const productUnd = productSelection?.productUnd;
  const entries = useMemo(
    () => filterPositionRiskPositions(all, enabled, productUnd),
    [all, enabled, productUnd],
  );
  const ids = useMemo(() => entries.map(({ position }) => position.instrumentId), [entries]);
  useCtpMarketDataDemand(`position-risk:${widgetId}`, ids, ids.length > 0);

  if (isLoading) return <WidgetSkeleton type="positionRisk" config={config} />;
  return (
    <div className="flex size-full flex-col bg-card">
      <TableNotice records="positions" />
      {readPositionRiskViewMode(config) === 'chart' ? (
        <Suspense fallback={<Loading />}>
          <AnalysisPanel {...props} entries={entries} />
        </Suspense>
      ) : (
        <PositionRiskTable widgetId={widgetId} entries={entries} onPick={pick} />
      )}
    </div>
  );
}
