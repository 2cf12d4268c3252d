import { cn } from '@/ui/cn';
import { REPLACE_DIRECTION_LABELS } from '../../../shared/order-tickets/sending/submit-close-replace';
import {
  HEDGE_FLAG_OPTIONS,
  labelOf,
  OFFSET_OPTIONS,
} from '../../../shared/order-tickets/ticket/order-options';
import type { BatchRow } from './model/batch-draft';

interface Props {
  rows: readonly BatchRow[];
  /** Contracts without a price. */
  unresolved: readonly string[];
  marginOf: (row: BatchRow) => string;
}

const HEADERS = ['合约', '买卖', '开平', '数量', '时态', '投保', '类型', '预估保证金'];

/** The orders of a batch, six of them at once. */
export const BatchOrdersTable = ({ rows, unresolved, marginOf }: Props) => (
  <div className="max-h-49.5 overflow-y-auto rounded-md border border-line">
    <table className="w-full text-center tabular-nums">
      <thead className="sticky top-0 bg-muted text-muted-foreground">
        <tr className="h-7">
          {HEADERS.map((header) => (
            <th key={header} className="px-2 font-normal first:text-left last:text-right">
              {header}
            </th>
          ))}
        </tr>
      </thead>
      <tbody>
        {rows.map((row) => (
          <tr key={row.id} className="h-7 border-t border-line">
            <td
              className={cn(
                'px-2 text-left font-medium',
                unresolved.includes(row.instrumentId) && 'text-destructive',
              )}
            >
              {row.instrumentId}
            </td>
            <td className={row.direction === 'LONG' ? 'text-up' : 'text-down'}>
              {REPLACE_DIRECTION_LABELS[row.direction]}
            </td>
            <td>{labelOf(OFFSET_OPTIONS, row.offset)}</td>
            <td>{row.volume}</td>
            <td>GFD</td>
            <td>{labelOf(HEDGE_FLAG_OPTIONS, row.hedgeFlag)}</td>
            <td>限价</td>
            <td className="px-2 text-right">{marginOf(row)}</td>
          </tr>
        ))}
      </tbody>
    </table>
  </div>
);
