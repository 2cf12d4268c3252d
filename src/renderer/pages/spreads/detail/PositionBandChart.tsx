import type { SpreadBandPoint } from '@/http/spreads/spreads-contract';
import { legSource, quoteSource } from '../../../shared/spread-matrix/rules/quote-source';
import { spreadNumber } from '../../../shared/spread-matrix/rules/spread-texts';
import { DetailLoading } from '../../../shared/spread-matrix/views/blocks';
import { gridSteps, linePath, rangeOf, valueRange } from '../../../shared/spread-matrix/views/chart/plot';
import { DetailChart } from './DetailChart';

interface Props {
  chart: readonly SpreadBandPoint[];
  /** What the days are counted from. */
  dayLabel: string;
  formatSampleTime: (time: string) => string;
  bandName: string;
  yearLineName: string;
  nearLeg: string;
  farLeg: string;
}

/** The range in which most of earlier years lay at each day, and the year that is looked at. */
export function PositionBandChart({
  chart,
  dayLabel,
  formatSampleTime,
  bandName,
  yearLineName,
  nearLeg,
  farLeg,
}: Props) {
  if (chart.length === 0) return <DetailLoading>暂无同期区间样本。</DetailLoading>;
  const days = rangeOf(chart.map((point) => point.relative_day));
  const values = chart.flatMap(({ band, historical_median: median, spread }) => [
    ...band,
    median,
    spread ?? median,
  ]);
  const dayOf = (point: SpreadBandPoint) => point.relative_day;
  const tipFor = (index: number) => {
    const point = chart[index];
    if (!point) return null;
    const [low, high] = point.band;
    return (
      <>
        <p className="font-semibold">
          {point.trading_day || '历史参考'} · {dayLabel} {point.relative_day} 天
        </p>
        {point.sample_ts && (
          <div className="text-muted-foreground">
            <p>观察于 {formatSampleTime(point.sample_ts)}</p>
            <p>
              {nearLeg} {quoteSource(legSource(point, 'near'))} / {farLeg}{' '}
              {quoteSource(legSource(point, 'far'))}
            </p>
          </div>
        )}
        <dl className="mt-1 grid grid-cols-[1fr_auto] gap-x-3">
          <dt>{yearLineName}</dt>
          <dd className="text-right font-mono font-semibold">{spreadNumber(point.spread)}</dd>
          <dt>历史中位数</dt>
          <dd className="text-right font-mono">{spreadNumber(point.historical_median)}</dd>
          <dt>{bandName}</dt>
          <dd className="text-right font-mono">
            {spreadNumber(low)} ~ {spreadNumber(high)}
          </dd>
        </dl>
      </>
    );
  };
  return (
    <DetailChart
      label={`${bandName}、历史中位数与${yearLineName}`}
      span={days}
      range={valueRange(values)}
      marksFor={() => gridSteps(days).map((day) => ({ at: day, text: `${Math.round(day)}天` }))}
      points={chart.map(dayOf)}
      tipFor={tipFor}
      legend={
        <>
          <span className="flex items-center gap-1.5">
            <i className="h-2.5 w-4 bg-chart-2/28" />
            {bandName}
          </span>
          <span className="flex items-center gap-1.5 text-muted-foreground">
            <i className="w-4 border-t border-dashed border-muted-foreground" />
            历史中位数
          </span>
          <span className="flex items-center gap-1.5 text-primary-ink">
            <i className="w-4 border-t-2 border-primary-ink" />
            {yearLineName}
          </span>
        </>
      }
    >
      {({ x, y }) => {
        const atDay = (point: SpreadBandPoint) => x(point.relative_day);
        const above = linePath(chart, atDay, ({ band }) => y(band[1]));
        const below = linePath([...chart].reverse(), atDay, ({ band }) => y(band[0]));
        return (
          <>
            <path d={`${above}${below.replace('M', 'L')}Z`} className="fill-chart-2/28" />
            <path
              d={linePath(chart, atDay, (point) => y(point.historical_median))}
              fill="none"
              strokeDasharray="4 4"
              className="stroke-muted-foreground"
            />
            <path
              d={linePath(chart, atDay, ({ spread }) => (spread === null ? null : y(spread)))}
              fill="none"
              strokeWidth={2.4}
              className="stroke-primary-ink"
            />
          </>
        );
      }}
    </DetailChart>
  );
}
