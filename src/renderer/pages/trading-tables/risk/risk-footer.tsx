import type { DataTableFooterRow } from '@/components/data-table/DataTableFooter';
import type { RiskField } from './live-risk';
import { PositionRiskLiveValue } from './PositionRiskLiveValue';
import { PositionRiskStatus } from './PositionRiskStatus';
import type { PositionRiskRow } from './risk-rows';
import type { GreeksStore } from './use-position-risk-greeks';

export function createRiskFooter(
  rows: readonly PositionRiskRow[],
  greeks: GreeksStore,
  subscriptionCount: number,
): DataTableFooterRow {
  const live = (field: RiskField) => <PositionRiskLiveValue field={field} greeks={greeks} rows={rows} />;
  return {
    values: {
      instrument: (
        <span className="flex min-w-0 items-center gap-1">
          <span className="shrink-0">合计 {rows.length} 条</span>
          <PositionRiskStatus greeks={greeks} rows={rows} subscriptionCount={subscriptionCount} />
        </span>
      ),
      position: rows.reduce((sum, { position }) => sum + position, 0),
      positionProfit: live('positionProfit'),
      delta: live('delta'),
      gamma: live('gamma'),
      vega: live('vega'),
      theta: live('theta'),
    },
  };
}
