import { cn } from '@/ui/cn';
import { VolatilityChartCanvas } from '../smile-card/VolatilityChartCanvas';
import { clickedMonth } from './clicked-month';
import { TermStructureTable } from './TermStructureTable';
import type { TermStructureBundle } from './term-bundle';
import type { TermKind } from './term-series';

interface Props extends TermStructureBundle {
  kind: TermKind;
  /** As many as their tick has. */
  priceDecimals?: number;
  /** Takes the month whose futures open interest was clicked. */
  onMonthSelect?: (expiry: string) => void;
  /** For pages full of charts: see `NEAR_VIEW`. */
  drawWithin?: number;
  /** Where it has little room in any case. */
  compact?: boolean;
}

/** So many months have room in a column beside other things; "label" and "key" stand among them. */
const WIDE_COLUMNS = 4 + 2;

/** One term structure of a product in figures, and drawn below them. */
export function TermStructureContent({ termTables, termCharts, kind, onMonthSelect, ...place }: Props) {
  const table = termTables[kind];
  const decimals = kind === 'future' ? place.priceDecimals : undefined;
  const { drawWithin, compact = Object.keys(table.titles).length > WIDE_COLUMNS } = place;
  return (
    <div className="flex min-w-0 flex-1 flex-col gap-1.5">
      <TermStructureTable tableData={table} variant={compact ? 'compact' : 'standard'} decimals={decimals} />
      <div className={cn('relative flex-1', place.compact ? 'min-h-10' : 'min-h-37.5')}>
        <VolatilityChartCanvas
          options={termCharts[kind]}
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
