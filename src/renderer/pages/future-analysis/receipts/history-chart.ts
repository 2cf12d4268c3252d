import {
  formatWarehouseReceiptCompactNumber,
  formatWarehouseReceiptNumber,
  parseWarehouseReceiptNumericSeries,
  type WarehouseReceiptRecord,
} from '../../../shared/market-parts/warehouse-receipt/receipt-record';

const DEFAULT_WAREHOUSE_RECEIPT_HISTORY_VISIBLE_DAYS = 90;

/** Where the slider begins, in percent: the last days are what counts. */
export const historyZoomStart = (count: number): number =>
  count > DEFAULT_WAREHOUSE_RECEIPT_HISTORY_VISIBLE_DAYS
    ? Math.round(((count - DEFAULT_WAREHOUSE_RECEIPT_HISTORY_VISIBLE_DAYS) / count) * 100)
    : 0;

const AXIS_COLOR = 'var(--zent-chart-axis)';

const countAxis = (name: string, position: 'left' | 'right') => ({
  type: 'value',
  name,
  position,
  splitLine: { show: false },
  nameTextStyle: { color: AXIS_COLOR, fontSize: 11 },
  axisLabel: { color: AXIS_COLOR, fontSize: 11, formatter: formatWarehouseReceiptCompactNumber },
});

/** A product's receipts day after day, with what came in and went out. */
export function describeReceiptHistory(data: WarehouseReceiptRecord) {
  const dates = data.category ?? [];
  const counts = parseWarehouseReceiptNumericSeries(data.value);
  const changes = parseWarehouseReceiptNumericSeries(data.value2);
  if ([dates, counts, changes].some(({ length }) => length === 0)) return null;
  return {
    animation: false,
    legend: {
      data: ['仓单数量', '增减变化'],
      top: 0,
      inactiveColor: 'var(--zent-text-disabled)',
      textStyle: { color: 'var(--foreground)' },
    },
    grid: { left: 52, right: 52, top: 48, bottom: 64 },
    tooltip: {
      trigger: 'axis',
      axisPointer: { type: 'cross' },
      valueFormatter: formatWarehouseReceiptNumber,
    },
    dataZoom: [{ type: 'slider', start: historyZoomStart(dates.length), end: 100, bottom: 12, height: 20 }],
    xAxis: { type: 'category', data: dates, axisTick: { show: false }, axisLabel: { color: AXIS_COLOR } },
    yAxis: [countAxis('增减', 'left'), countAxis('数量', 'right')],
    // One colour for what came in and one for what went out, without a record for each of thousands of days.
    visualMap: {
      type: 'piecewise',
      show: false,
      seriesIndex: 1,
      dimension: 1,
      pieces: [
        { gte: 0, color: 'var(--zent-red)' },
        { lt: 0, color: 'var(--zent-green)' },
      ],
    },
    series: [
      {
        name: '仓单数量',
        type: 'line',
        yAxisIndex: 1,
        data: counts,
        symbol: 'circle',
        symbolSize: 4,
        emphasis: { disabled: true },
        itemStyle: { color: 'var(--zent-brand)' },
        markPoint: {
          // Wide enough for six digits.
          symbolSize: [64, 52],
          label: {
            fontSize: 9,
            formatter: ({ value }: { value: unknown }) => formatWarehouseReceiptNumber(value),
          },
          data: [
            { type: 'max', name: '最大值' },
            { type: 'min', name: '最小值' },
          ],
        },
      },
      {
        name: '增减变化',
        type: 'bar',
        yAxisIndex: 0,
        data: changes,
        barMaxWidth: 12,
        z: 3,
        itemStyle: { color: 'var(--muted-foreground)' },
      },
    ],
  };
}
