import { cn } from '@/ui/cn';
import type { ChartDescription } from '../smile/chart-description';
import { VolatilityChartCanvas } from '../smile-card/VolatilityChartCanvas';
import { clickedMonth } from './clicked-month';
import { TermStructureTable } from './TermStructureTable';
import type { TermTable } from './term-tables';

interface Props {
  table: TermTable;
  chart: ChartDescription;
  /** For prices: as many as their tick has. */
  decimals?: number;
  /** Takes the month whose futures open interest was clicked. */
  onMonthSelect?: (expiry: string) => void;
  /** For pages full of charts: see `useEcharts`. */
  drawWithin?: number;
  /** Where it has little room in any case. */
  compact?: boolean;
}

/** So many months have room in a column beside other things; "label" and "key" stand among them. */
const WIDE_COLUMNS = 4 + 2;

/** A term structure in figures, and drawn below them. */
export function TermStructureContent({ table, chart, decimals, onMonthSelect, ...place }: Props) {
  const { drawWithin, compact = Object.keys(table.titles).length > WIDE_COLUMNS } = place;
  return (
    <div className="flex min-w-0 flex-1 flex-col gap-1.5">
      <TermStructureTable tableData={table} variant={compact ? 'compact' : 'standard'} decimals={decimals} />
      <div className={cn('relative flex-1', place.compact ? 'min-h-20' : 'min-h-37.5')}>
        <VolatilityChartCanvas
          options={chart}
          className="absolute inset-0"
          minHeight={0}
          drawWithin={drawWithin}
          onItemClick={(item) => {
            const expiry = onMonthSelect && clickedMonth(item);
            if (expiry) onMonthSelect(expiry);
            return Boolean(expiry);
          }}
        />
      </div>
    </div>
  );
}
