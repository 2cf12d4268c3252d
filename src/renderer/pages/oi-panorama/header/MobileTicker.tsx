/*
 * Lays out the six figures of HeaderStats as a three-column definition list, which gives two rows
 * of cells.
 */
import { formatOiSummaryYi } from '../data/market-summary';
import { useOiMarketSummary } from './use-market-summary';

interface CellProps {
  label: string;
  value: string | number;
  /**
   * Left out for neutral figures, which then keep the inherited text colour.
   */
  valueClassName?: string;
}

/**
 * HTML allows a div around a dt and dd within a dl, so the grid places each label and its value as
 * one cell.
 */
const StatCell = ({ label, value, valueClassName }: CellProps) => (
  <div>
    <dt className="text-2xs text-muted-foreground">{label}</dt>
    <dd className={valueClassName}>{value}</dd>
  </div>
);

/** The market at the shown time where one line has no room. */
export function MobileTicker() {
  const summary = useOiMarketSummary();
  // Without a summary the whole block goes, border and padding included.
  if (!summary) return null;
  const { increase, decrease, stock } = formatOiSummaryYi(summary);
  return (
    <dl className="grid shrink-0 grid-cols-3 gap-x-3 gap-y-1.5 border-b bg-card px-3 py-2">
      <StatCell label="品种" value={summary.presentCount} />
      <StatCell label="涨家数" value={summary.upCount} valueClassName="text-up" />
      <StatCell label="跌家数" value={summary.downCount} valueClassName="text-down" />
      <StatCell label="增仓名义额" value={`${increase}亿`} valueClassName="text-up" />
      <StatCell label="减仓名义额" value={`${decrease}亿`} valueClassName="text-down" />
      <StatCell label="持仓名义额" value={`${stock}亿`} />
    </dl>
  );
}
