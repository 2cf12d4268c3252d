import { useEffect, useMemo, useRef } from 'react';
import { useEcharts } from '@/components/charts/use-echarts';
import { describeSeasonalChart, type SeasonalChartInput } from './seasonal-chart';

/** How a product's warehouse receipts come and go in a year, year over year. */
export function WarehouseReceiptSeasonalChart({
  drawWithin,
  ...props
}: SeasonalChartInput & {
  /** For pages full of charts: see `NEAR_VIEW`. */
  drawWithin?: number;
}) {
  const { data, years, latestYear, chartConfig, defaultSelectedYears, showYearKey } = props;
  const element = useRef<HTMLDivElement>(null);
  const chart = useEcharts(element, { drawWithin });
  const options = useMemo(
    () => describeSeasonalChart({ data, years, latestYear, chartConfig, defaultSelectedYears, showYearKey }),
    [data, years, latestYear, chartConfig, defaultSelectedYears, showYearKey],
  );
  useEffect(() => {
    if (options) chart.renderEcharts(options, false, true);
  }, [chart, options]);
  return <div ref={element} className="size-full min-h-50" />;
}
