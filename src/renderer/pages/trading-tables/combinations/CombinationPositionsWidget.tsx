import { useMemo } from 'react';
import { DataTable } from '@/components/data-table/DataTable';
import { EmptyDataState } from '@/components/query-state/EmptyDataState';
import { indexInstruments } from '@/shared-core/instruments/catalogue-index';
import type { WidgetBodyProps } from '../../../ground/desk/catalogue/widget-view';
import { listedCombinationLegs } from '../../../shared/trading/instruments/combination-legs';
import {
  type CombinationDisplayRow,
  combinationRowKey,
  mergeCombinationDisplayRows,
  partitionCatalogCombinationPositions,
} from '../../../shared/trading/positions/combination-positions';
import { sortedPositions } from '../../../shared/trading/positions/sorted-positions';
import { useCtpTradingState } from '../../../shared/trading/provider/hooks';
import { useCtpMarketDataDemand } from '../../../shared/trading/quotes/quote-hooks';
import { TableNotice } from '../shared/TableNotice';
import { useRowPick } from '../shared/use-row-pick';
import { TRADING_TABLE_VIRTUALIZATION } from '../shared/virtualization';
import { combinationColumns } from './combination-columns';

const rowIdOf = ({ instrumentId, posDirection, hedgeFlag, exchangeId }: CombinationDisplayRow) =>
  combinationRowKey(instrumentId, posDirection, hedgeFlag, exchangeId);

/** What the account holds in combinations of contracts. */
export function CombinationPositionsWidget(props: WidgetBodyProps) {
  const positions = useCtpTradingState((state) => state.positions);
  const combines = useCtpTradingState((state) => state.positionCombines);
  const instruments = useCtpTradingState((state) => state.instruments);
  const rows = useMemo(() => {
    const byId = indexInstruments(instruments);
    const { combination } = partitionCatalogCombinationPositions(sortedPositions(positions), byId);
    return mergeCombinationDisplayRows(combination, combines, byId);
  }, [positions, combines, instruments]);

  const watched = useMemo(() => {
    const byId = indexInstruments(instruments);
    const ids = rows.flatMap(({ instrumentId }) => {
      const legs = listedCombinationLegs(instrumentId, byId);
      return [instrumentId.trim(), ...(legs ? [legs.leg1InstrumentId, legs.leg2InstrumentId] : [])];
    });
    return [...new Set(ids)].filter(Boolean);
  }, [rows, instruments]);
  useCtpMarketDataDemand(`combination-positions:${props.widgetId}`, watched, watched.length > 0);

  const pick = useRowPick(props);
  return (
    <div className="flex size-full flex-col bg-card">
      <TableNotice records="positions" />
      <DataTable
        ariaLabel="组合持仓"
        className="min-h-0 flex-1"
        data={rows}
        columns={combinationColumns}
        getRowId={rowIdOf}
        stickyHeader="container"
        virtualization={TRADING_TABLE_VIRTUALIZATION}
        onRowClick={({ original }) => pick(original.instrumentId)}
        emptyState={<EmptyDataState variant="inline" title="暂无组合持仓" />}
      />
    </div>
  );
}
