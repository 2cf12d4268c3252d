/*
 * Lays the market summary out as one line that scrolls sideways where the header is too narrow.
 * The counts are shown as the summary holds them, while the three amounts go through
 * formatOiSummaryYi first. As long as there is no summary, nothing is rendered.
 */
import { formatOiSummaryYi } from '../data/market-summary';
import { useOiMarketSummary } from './use-market-summary';

const Rule = () => <span aria-hidden="true" className="h-3 w-px shrink-0 bg-border" />;

/** The market at the shown time in one line. */
export function HeaderStats() {
  const summary = useOiMarketSummary();
  if (!summary) return null;
  const { increase, decrease, stock } = formatOiSummaryYi(summary);
  return (
    <p className="flex min-w-0 items-center gap-2.5 overflow-x-auto whitespace-nowrap [scrollbar-width:none]">
      <span>
        涨 <b className="text-up">{summary.upCount}</b> · 跌 <b className="text-down">{summary.downCount}</b>
      </span>
      <Rule />
      <span>
        增仓名义额 <b className="text-up">{increase} 亿</b>
      </span>
      <Rule />
      <span>
        减仓名义额 <b className="text-down">{decrease} 亿</b>
      </span>
      <Rule />
      <span>
        持仓名义额 {stock} 亿<span className="text-muted-foreground"> · 品种 {summary.presentCount}</span>
      </span>
    </p>
  );
}
