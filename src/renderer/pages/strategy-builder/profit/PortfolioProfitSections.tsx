import { useState } from 'react';
import { PillTabs } from '@/components/navigation/PillTabs';
import type { TimeRange } from '@/shared-core/calendar/query-windows';
import { InstrumentSeriesSection } from './InstrumentSeriesSection';
import { PortfolioSummarySection } from './PortfolioSummarySection';
import { PortfolioValueSection } from './PortfolioValueSection';
import { ProfitAttributionAreaChart } from './ProfitAttributionAreaChart';
import type { PortfolioProfitSectionsData } from './profit-sections';
import { SectionCard, SectionEmptyState } from './SectionCard';

interface Props {
  data: PortfolioProfitSectionsData;
  /** How the time axes are written. */
  selectedTimeRange: TimeRange;
  /** The charts of one place follow each other's pointer. */
  syncId: string;
  showSummaryCards?: boolean;
}

const MODES = [
  { key: 'profit', label: '盈亏金额' },
  { key: 'value', label: '组合价值' },
] as const;

/** What trades have made: in all, over time, and by contract. */
export function PortfolioProfitSections({
  data,
  selectedTimeRange,
  syncId,
  showSummaryCards = false,
}: Props) {
  const [mode, setMode] = useState<(typeof MODES)[number]['key']>('profit');
  const [activeKey, setActiveKey] = useState<string>();
  const { portfolioChartData, instrumentCards } = data.chartDisplayData;
  const activeCard = instrumentCards.find(({ id }) => id === activeKey) ?? instrumentCards[0];
  const view = { selectedTimeRange, syncId };
  const modeTabs = <PillTabs items={MODES} activeKey={mode} onChange={setMode} />;
  return (
    <div className="@container size-full min-h-0">
      <div className="flex flex-col gap-2 @4xl:grid @4xl:h-full @4xl:grid-cols-[minmax(22rem,2fr)_5fr] @4xl:grid-rows-[minmax(0,1fr)]">
        <PortfolioSummarySection
          data={data}
          activeRowKey={activeCard?.id}
          showSummaryCards={showSummaryCards}
          className="order-last @4xl:order-first"
        />
        <div className="flex h-64 min-w-0 flex-col gap-2 @4xl:h-auto">
          {mode === 'value' ? (
            <PortfolioValueSection
              {...view}
              currency={data.currency}
              chartData={data.portfolioValueChartData}
              summary={data.portfolioValueSummary}
              headerControls={modeTabs}
            />
          ) : (
            <SectionCard className="flex-1">
              {portfolioChartData.length > 0 ? (
                <ProfitAttributionAreaChart
                  {...view}
                  currency={data.currency}
                  chartData={portfolioChartData}
                  headerLeft={modeTabs}
                />
              ) : (
                <>
                  {modeTabs}
                  <SectionEmptyState title="暂无组合盈亏数据" />
                </>
              )}
            </SectionCard>
          )}
          <div className="hidden min-h-0 flex-1 flex-col @4xl:flex">
            <InstrumentSeriesSection
              {...view}
              card={activeCard}
              headerControls={
                activeCard && (
                  <PillTabs
                    items={instrumentCards.map(({ id, title }) => ({ key: id, label: title, title }))}
                    activeKey={activeCard.id}
                    onChange={setActiveKey}
                    className="max-w-full flex-wrap"
                  />
                )
              }
            />
          </div>
        </div>
      </div>
    </div>
  );
}
