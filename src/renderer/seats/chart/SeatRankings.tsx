import type { PositionDetailsReply } from '@/http/seats/seats-contract';
import { PositionRankChart } from './PositionRankChart';

const CHART_ORDER = [
  'net_long_rank_chart',
  'net_short_rank_chart',
  'long_rank_chart',
  'short_rank_chart',
] as const;

interface Props {
  details: PositionDetailsReply['data'];
  compact?: boolean;
  /** How each chart's box is set off from the others. */
  chartContainerClassName?: string | undefined;
}

/** All rankings of a contract: who holds it net and who holds how much of either side. */
export const SeatRankings = ({ details, compact, chartContainerClassName }: Props) =>
  // A ranking that was not published leaves the others.
  CHART_ORDER.filter((key) => details[key]?.brokers && details[key].style).map((key) => (
    <div key={key} className={chartContainerClassName}>
      <PositionRankChart
        title={details.futureName + details[key].style.title}
        subtitle={details.tradingDay}
        chart={details[key]}
        compact={compact}
      />
    </div>
  ));
