import type { ReactNode } from 'react';
import type { TimeRange } from '@/shared-core/calendar/query-windows';
import type { InstrumentCard } from '@/strategy-core/simulation/instrument-cards';
import { OptionSeriesContent } from '../../../shared/market-parts/series/OptionSeriesContent';
import { UnderlyingSeriesContent } from '../../../shared/market-parts/series/UnderlyingSeriesContent';
import { PLOT_MARGINS } from './describe-time-chart';
import { SectionCard, SectionEmptyState } from './SectionCard';

interface Props {
  card: InstrumentCard | undefined;
  selectedTimeRange: TimeRange;
  syncId: string;
  headerControls: ReactNode;
}

/** What one contract was worth meanwhile. */
export function InstrumentSeriesSection({ card, selectedTimeRange, syncId, headerControls }: Props) {
  const view = {
    className: 'h-full',
    syncGroupId: syncId,
    timeRange: selectedTimeRange,
    priceDecimals: card?.priceDecimals,
    plotMargins: PLOT_MARGINS,
    headerLeft: headerControls,
  };
  return (
    <SectionCard className="min-h-0 flex-1">
      {!card && <SectionEmptyState title="暂无分时数据" />}
      {card?.type === 'option' && (
        <OptionSeriesContent {...view} data={card.series} ivData={card.ivData} hideOpenInterest />
      )}
      {card && card.type !== 'option' && (
        <UnderlyingSeriesContent
          {...view}
          data={card.series}
          atmvData={card.ivData}
          hideOpenInterest={card.type === 'etf'}
        />
      )}
    </SectionCard>
  );
}
