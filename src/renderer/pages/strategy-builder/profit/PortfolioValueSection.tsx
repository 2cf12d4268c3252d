import { type ReactNode, useMemo } from 'react';
import { tipRows, tipTitle } from '@/components/charts/tip-markup';
import { usePrefersReducedMotion } from '@/components/decorative/use-prefers-reduced-motion';
import { ActionTip } from '@/components/values/ActionTip';
import type { TimeRange } from '@/shared-core/calendar/query-windows';
import { formatTime, instantOf } from '@/shared-core/clock';
import type { Currency } from '@/shared-core/format/currency';
import { formatNumber, isFiniteNumber } from '@/shared-core/format/numbers';
import { getColorByNumberSign } from '@/shared-core/format/sign-colors';
import type { PortfolioValuePoint, PortfolioValueSummary } from '@/strategy-core/simulation/portfolio-value';
import { SyncedChart } from '../../../shared/market-parts/series/SyncedChart';
import { curveOf, describeTimeChart, endMarkOf } from './describe-time-chart';
import { formatSignedAmount } from './profit-metrics';
import { SectionCard, SectionEmptyState } from './SectionCard';
import { colorOfSide, signedAreaStyles } from './signed-area';

const EXPLANATION = [
  '组合价值 = 入场价值 + 入场以来的盈亏。',
  '入场价值是各合约期初价 × 数量 × 合约乘数之和，卖出的合约为负。',
].join('\n');

const writeMoney = (value: number, { narrowSign }: Currency) => `${narrowSign}${formatNumber(value, 2)}`;
const shortTime = (time: string) => formatTime(instantOf(time), 'MM-DD HH:mm');

interface Props {
  chartData: readonly PortfolioValuePoint[];
  summary: PortfolioValueSummary | null;
  currency: Currency;
  selectedTimeRange: TimeRange;
  syncId: string;
  headerControls: ReactNode;
}

/** What the portfolio was worth over time, against what was paid for it. */
export function PortfolioValueSection({ chartData, summary, currency, selectedTimeRange, ...props }: Props) {
  const isStill = usePrefersReducedMotion();
  const options = useMemo(
    () => summary && describeValueChart(chartData, summary, currency, selectedTimeRange, isStill),
    [chartData, summary, currency, selectedTimeRange, isStill],
  );
  return (
    <SectionCard className="flex-1">
      <div className="flex flex-wrap items-center gap-x-3 gap-y-1 text-2xs">
        {props.headerControls}
        <ActionTip trigger={<span className="sr-only">组合价值口径说明</span>} content={EXPLANATION} />
        {summary &&
          readMetrics(summary, currency).map((metric) => <ValueMetric key={metric.label} {...metric} />)}
      </div>
      {options ? (
        <SyncedChart options={options} syncGroupId={props.syncId} />
      ) : (
        <SectionEmptyState title="暂无组合价值数据" />
      )}
    </SectionCard>
  );
}

interface Metric {
  label: string;
  value: string;
  sub?: string;
  title?: string;
  isLoss?: boolean;
}

const ValueMetric = ({ label, value, sub, title, isLoss }: Metric) => (
  <span title={title} className="whitespace-nowrap">
    <span className="text-muted-foreground">{label} </span>
    <b className="tabular-nums" style={{ color: isLoss ? colorOfSide(false) : undefined }}>
      {value}
    </b>
    {sub && <span className="text-muted-foreground"> ({sub})</span>}
  </span>
);

function readMetrics(summary: PortfolioValueSummary, currency: Currency): Metric[] {
  const money = (value: number) => writeMoney(value, currency);
  const loss = (label: string, amount: number): Metric =>
    amount > 0 ? { label, value: `-${money(amount)}`, isLoss: true } : { label, value: money(0) };
  const { maxDrawdown, maxDrawdownPeakTime, maxDrawdownTroughTime } = summary;
  const stretch = `回撤区间 ${shortTime(maxDrawdownPeakTime)} → ${shortTime(maxDrawdownTroughTime)}`;
  return [
    { label: '入场价值', value: money(summary.initialValue) },
    { label: '期末价值', value: money(summary.currentValue) },
    { label: '最低价值', value: money(summary.minValue), sub: shortTime(summary.minValueTime) },
    loss('最大浮亏', summary.maxFloatingLoss),
    { ...loss('最大回撤', maxDrawdown), ...(maxDrawdown > 0 && { title: stretch }) },
  ];
}

function describeValueChart(
  points: readonly PortfolioValuePoint[],
  { initialValue, minValue, minValueTime }: PortfolioValueSummary,
  currency: Currency,
  timeRange: TimeRange,
  isStill: boolean,
) {
  const values = points.map(({ portfolioValue }) => portfolioValue);
  const end = values.findLastIndex(isFiniteNumber);
  const lowest = points.findIndex(({ time }) => time === minValueTime);
  return {
    animation: !isStill,
    ...describeTimeChart({
      times: points.map(({ time }) => time),
      currency,
      timeRange,
      base: { value: initialValue, label: '入场价值' },
      series: [
        curveOf(values, signedAreaStyles(values, initialValue, false), 800),
        {
          type: 'scatter',
          silent: true,
          symbolSize: 8,
          itemStyle: { color: colorOfSide(false), borderColor: 'var(--background)', borderWidth: 1.2 },
          data: [[lowest, minValue]],
        },
        endMarkOf(end, values[end] ?? 0, colorOfSide((points[end]?.totalProfit ?? -1) >= 0), isStill),
      ],
      describe(index) {
        const { time = '', portfolioValue = null, totalProfit = null } = points[index] ?? {};
        if (portfolioValue === null) return '';
        return (
          tipTitle(shortTime(time)) +
          tipRows([
            ['组合价值', writeMoney(portfolioValue, currency)],
            [
              '相对入场',
              totalProfit === null
                ? '--'
                : {
                    text: formatSignedAmount(totalProfit, currency),
                    color: getColorByNumberSign(totalProfit),
                  },
            ],
          ])
        );
      },
    }),
  };
}
