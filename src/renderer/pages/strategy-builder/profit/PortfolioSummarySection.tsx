import { useMemo } from 'react';
import { PositionRowsTable } from './PositionRowsTable';
import { ProfitAttributionBarChart } from './ProfitAttributionBarChart';
import { ProfitSummaryCards } from './ProfitSummaryCards';
import { buildGreekSummaryData } from './profit-components';
import type { PortfolioProfitSectionsData } from './profit-sections';
import { SectionCard, SectionEmptyState } from './SectionCard';

interface Props {
  data: PortfolioProfitSectionsData;
  activeRowKey: string | undefined;
  showSummaryCards: boolean;
  className?: string;
}

/** What the profit comes from, by its causes and by contract. */
export function PortfolioSummarySection({ data, activeRowKey, showSummaryCards, className }: Props) {
  const { positionRows, currency, portfolioProfitChartData } = data;
  const bars = useMemo(() => buildGreekSummaryData(portfolioProfitChartData), [portfolioProfitChartData]);
  return (
    <SectionCard title="组合模拟盈亏" className={className}>
      {showSummaryCards && <ProfitSummaryCards rows={positionRows} currency={currency} />}
      {positionRows.length === 0 ? (
        <SectionEmptyState title="暂无组合持仓数据" />
      ) : (
        <>
          <div className="flex h-44 flex-col gap-1 @4xl:h-auto @4xl:min-h-32 @4xl:basis-2/5">
            <h4 className="text-2xs text-muted-foreground">盈亏分解</h4>
            {bars.length > 0 ? (
              <ProfitAttributionBarChart summaryData={bars} currency={currency} />
            ) : (
              <SectionEmptyState title="暂无盈亏分解数据" />
            )}
          </div>
          <div className="mt-auto border-t pt-2 @4xl:min-h-24 @4xl:overflow-y-auto">
            <h4 className="text-2xs text-muted-foreground">按合约分解</h4>
            <PositionRowsTable rows={positionRows} activeRowKey={activeRowKey} />
          </div>
        </>
      )}
    </SectionCard>
  );
}
