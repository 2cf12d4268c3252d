import { useQuery } from '@tanstack/react-query';
import { ChartCandlestickIcon, ChartLineIcon } from 'lucide-react';
import { useState } from 'react';
import { PillTabs } from '@/components/navigation/PillTabs';
import { EmptyDataState } from '@/components/query-state/EmptyDataState';
import { QueryStateBoundary } from '@/components/query-state/QueryStateBoundary';
import { chartQueries } from '@/http/charts/charts-queries';
import { liveWhileTrading } from '@/http/client/poll-while-trading';
import type { TimeRange } from '@/shared-core/calendar/query-windows';
import { SECOND_MS } from '@/shared-core/clock';
import { findProductProfile } from '@/shared-core/products/product-profile';
import { Dialog, DialogContent, DialogTitle } from '@/ui/Dialog';
import { useProductProfiles } from '../../products/product-runtime';
import type { PriceShape } from '../series/series-description';
import type { OptionSeriesRef } from '../smile-card/open-interest-click';
import { TimeRangeButtons } from './TimeRangeButtons';
import { type RightPanel, TimeSeriesPanels } from './TimeSeriesPanels';

interface Props {
  option: OptionSeriesRef;
  onClose: () => void;
}

const SHAPES = [
  { key: 'line', label: '折线', title: '折线', icon: <ChartLineIcon /> },
  { key: 'kline', label: 'K线', title: 'K线', icon: <ChartCandlestickIcon /> },
] as const;

/** An option's day beside that of its underlying. It is there as long as an option is chosen. */
export function TimeSeriesDialog({ option, onClose }: Props) {
  const profile = findProductProfile(useProductProfiles(), option.product);
  const [selectedRange, setSelectedRange] = useState<TimeRange>('1D');
  const [priceShape, setPriceShape] = useState<PriceShape>('kline');
  const [rightPanel, setRightPanel] = useState<RightPanel>('underlying');
  const { productOpt, productUnd } = profile ?? {};
  const series = useQuery({
    ...chartQueries.optionSeriesWithUnderlying({ option, productOpt, productUnd, selectedRange }),
    enabled: Boolean(profile && option.exp),
    // The price beside the smile must not stand still while that follows the market.
    ...liveWhileTrading(30 * SECOND_MS),
  });
  return (
    <Dialog open onOpenChange={(open) => !open && onClose()}>
      <DialogContent
        aria-describedby={undefined}
        className="max-h-[90%] max-w-[min(94%,1400px)] gap-3 overflow-y-auto"
      >
        <div className="flex flex-wrap items-center gap-x-4 gap-y-2 pr-8">
          <DialogTitle>期权与标的分时图</DialogTitle>
          <div className="mx-auto flex items-center gap-2">
            <TimeRangeButtons selectedTimeRange={selectedRange} onTimeRangeChange={setSelectedRange} />
            <PillTabs
              items={SHAPES}
              activeKey={priceShape}
              onChange={setPriceShape}
              layoutId="time-series-chart-mode"
            />
          </div>
        </div>
        {profile ? (
          <QueryStateBoundary
            query={series}
            overlayOnRefetch={false}
            className="min-h-[calc(var(--window-height)*0.5)]"
          >
            {(data) => (
              <TimeSeriesPanels
                option={option}
                profile={profile}
                data={data}
                priceShape={priceShape}
                rightPanel={rightPanel}
                timeRange={selectedRange}
                onRightPanelChange={setRightPanel}
              />
            )}
          </QueryStateBoundary>
        ) : (
          <EmptyDataState variant="inline" />
        )}
      </DialogContent>
    </Dialog>
  );
}
