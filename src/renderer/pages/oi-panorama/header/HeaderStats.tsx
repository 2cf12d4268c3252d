/*
 * Shows the counts of risers and fallers and the notional totals in one line, from the same
 * summary hook and formatter as MobileTicker, so both layouts give the same figures.
 */
import { StatLine } from '../../../shared/market-parts/quadrant/StatLine';
import { formatOiSummaryYi } from '../data/market-summary';
import { useOiMarketSummary } from './use-market-summary';

/** The market at the shown time in one line. */
export function HeaderStats() {
  const summary = useOiMarketSummary();
  // The summary is null while there are no rows; the line is then left out rather than filled with
  // zeros.
  if (!summary) return null;
  const { increase, decrease, stock } = formatOiSummaryYi(summary);
  return (
    <StatLine>
      <span>
        涨 <b className="text-up">{summary.upCount}</b> · 跌 <b className="text-down">{summary.downCount}</b>
      </span>
      <span>
        增仓名义额 <b className="text-up">{increase} 亿</b>
      </span>
      <span>
        减仓名义额 <b className="text-down">{decrease} 亿</b>
      </span>
      <span>
        持仓名义额 {stock} 亿<span className="text-muted-foreground"> · 品种 {summary.presentCount}</span>
      </span>
    </StatLine>
  );
}
