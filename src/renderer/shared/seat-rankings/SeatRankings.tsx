import { EmptyDataState } from '@/components/query-state/EmptyDataState';
import type { PositionRankDetails } from '@/http/seats/seats-contract';
import { PositionRankChart } from './PositionRankChart';

const CHART_ORDER = [
  'net_long_rank_chart',
  'net_short_rank_chart',
  'long_rank_chart',
  'short_rank_chart',
] as const;

interface Props {
  details: PositionRankDetails;
  compact?: boolean;
  /** How each chart's box is set off from the others. */
  chartContainerClassName?: string | undefined;
}

/** All rankings of a contract: who holds it net and who holds how much of either side. */
export function SeatRankings({ details, compact, chartContainerClassName }: Props) {
  const charts = CHART_ORDER.flatMap((key) => {
    const chart = details[key];
    return chart ? [{ key, chart }] : [];
  });
  if (charts.length === 0) return <EmptyDataState />;
  return charts.map(({ key, chart }) => (
    <div key={key} className={chartContainerClassName}>
      <PositionRankChart
        title={[details.futureName, chart.style.title].join('')}
        subtitle={details.tradingDay}
        chart={chart}
        compact={compact}
      />
    </div>
  ));
}
