import { useId } from 'react';
import type { TradeRecord } from '@/http/trades/trades-contract';
import { DAY_MS, formatTime, instantOf, startOfDay } from '@/shared-core/clock';
import { getColorByNumberSign } from '@/shared-core/format/sign-colors';
import {
  ShareCard,
  ShareCardFooter,
  ShareCardHeader,
  ShareCardInviteCopy,
  ShareCardTitle,
} from '../../../shared/market-parts/share/ShareCard';
import { PositionRowsTable } from '../profit/PositionRowsTable';
import { computeProfitMetrics, formatRoi, formatSignedAmount, MISSING } from '../profit/profit-metrics';
import type { PortfolioProfitSectionsData } from '../profit/profit-sections';
import { buildEquityChartGeometry, EQUITY_PLOT, type EquityChartGeometry } from './equity-geometry';

interface Props {
  trade: TradeRecord;
  data: PortfolioProfitSectionsData;
  shareUrl: string;
}

const BRAND = 'Quorvane';

/** What a trade has made, as a picture to send. */
export function TradeShareCard({ trade, data, shareUrl }: Props) {
  const { profit, cost, roi } = computeProfitMetrics(data.positionRows);
  const [start, end] = [data.effectiveSessionRange.startTime, data.effectiveSessionRange.endTime].map(
    instantOf,
  );
  const days = (startOfDay(end ?? 0) - startOfDay(start ?? 0)) / DAY_MS;
  const chart = buildEquityChartGeometry(data.portfolioProfitChartData);
  const title = trade.name || trade.code;
  const color = getColorByNumberSign(profit);
  return (
    <ShareCard aria-label={`${BRAND} 交易分享：${title}`}>
      <ShareCardHeader brandName={BRAND} />
      <ShareCardTitle variant="compact" title={title}>
        {title}
      </ShareCardTitle>
      <section className="flex items-end justify-between gap-2 tabular-nums">
        <div style={{ color }}>
          <p className="text-2xs text-muted-foreground">总盈亏</p>
          <p className="text-2xl font-medium">{formatSignedAmount(profit, data.currency)}</p>
          <p className="text-sm">{formatRoi(roi)}</p>
        </div>
        <div className="text-right text-2xs text-muted-foreground">
          <p>成本总额 {cost === null ? MISSING : data.currency.sign + cost.toFixed(2)}</p>
          <p>
            {formatTime(start ?? 0, 'YYYY.MM.DD')} – {formatTime(end ?? 0, 'YYYY.MM.DD')}
          </p>
          <p>{days} 天</p>
        </div>
      </section>
      {chart && <EquityCurve chart={chart} />}
      <PositionRowsTable rows={data.positionRows} />
      <ShareCardFooter qrValue={shareUrl}>
        <ShareCardInviteCopy />
      </ShareCardFooter>
    </ShareCard>
  );
}

function EquityCurve({ chart }: { chart: EquityChartGeometry }) {
  const id = `equity-${useId().replace(/[^\w-]/g, '')}`;
  const { left, top, width, height } = EQUITY_PLOT;
  const stops = [
    [0, 'var(--zent-chart-up-color)'],
    [chart.zeroOffset, 'var(--zent-chart-up-color)'],
    [chart.zeroOffset, 'var(--zent-chart-down-color)'],
    [1, 'var(--zent-chart-down-color)'],
  ] as const;
  return (
    <svg viewBox="0 0 368 136" className="w-full text-2xs" role="img" aria-label="盈亏曲线">
      <linearGradient id={id} gradientUnits="userSpaceOnUse" x1={0} x2={0} y1={top} y2={top + height}>
        {stops.map(([offset, color], index) => (
          // biome-ignore lint/suspicious/noArrayIndexKey: two of them lie at one place
          <stop key={index} offset={offset} stopColor={color} />
        ))}
      </linearGradient>
      <g fill="var(--muted-foreground)" fontSize={9}>
        {chart.yLabels.map(({ value, y, text }) => (
          <g key={value}>
            <path
              d={`M${left} ${y}h${width}`}
              stroke="var(--border)"
              strokeDasharray={value === 0 ? '' : '3 3'}
            />
            <text x={left - 5} y={y + 3} textAnchor="end">
              {text}
            </text>
          </g>
        ))}
        {chart.xLabels.map(({ x, text, anchor }) => (
          <text key={x} x={x} y={top + height + 14} textAnchor={anchor}>
            {text}
          </text>
        ))}
      </g>
      <path d={chart.areaPath} fill={`url(#${id})`} opacity={0.15} />
      <path d={chart.path} fill="none" stroke={`url(#${id})`} strokeWidth={1.6} strokeLinejoin="round" />
      <circle cx={chart.endX} cy={chart.endY} r={3} fill={`url(#${id})`} />
    </svg>
  );
}
