import { useEffect, useMemo, useRef } from 'react';
import { NEAR_VIEW } from '@/components/charts/near-view-task';
import { useEcharts } from '@/components/charts/use-echarts';
import type { WarehouseReceiptRecord } from '../../../shared/market-parts/warehouse-receipt/receipt-record';
import { describeReceiptHistory } from './history-chart';

export function WarehouseReceiptHistoryChart({ data }: { data: WarehouseReceiptRecord }) {
  const element = useRef<HTMLDivElement>(null);
  const chart = useEcharts(element, { drawWithin: NEAR_VIEW });
  const options = useMemo(() => describeReceiptHistory(data), [data]);
  useEffect(() => {
    if (options) chart.renderEcharts(options, false, true);
  }, [chart, options]);
  return <div ref={element} className="size-full" />;
}
