import type { Currency } from '@/shared-core/format/currency';
import type { SimulatedPositionRow } from '@/strategy-core/simulation/position-rows';
import { buildProfitSummaryMetrics } from './profit-metrics';

interface Props {
  rows: readonly SimulatedPositionRow[];
  currency: Currency;
}

/** Profit, return and cost of all contracts together. */
export const ProfitSummaryCards = ({ rows, currency }: Props) => (
  <section aria-label="盈亏摘要" className="grid grid-cols-3 gap-2">
    {buildProfitSummaryMetrics(rows, currency).map(({ label, value, color }) => (
      <div key={label} className="rounded-md bg-muted px-2 py-1.5">
        <p className="text-2xs text-muted-foreground">{label}</p>
        <p className="text-sm font-semibold tabular-nums" style={{ color }}>
          {value}
        </p>
      </div>
    ))}
  </section>
);
