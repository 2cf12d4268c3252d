import type { PriceFormatDto } from '@/strategy-core/format/price-format';
import type { OutputType } from '@/strategy-core/strategy/output-type';
import type { FormattedTable, TableRow } from '@/strategy-core/table/profit-table';
import { cn } from '@/ui/cn';
import { mix, type Rgb, withInk } from '@/ui/rgb';
import { PRICE_COLUMNS } from '../view/profit-surface';
import { ProfitLossTableHelper } from '../view/profit-table-helper';
import { pickShareDateColumns, pickShareRows, relabelShareDateColumns } from './share-table';

interface Props {
  table: FormattedTable;
  outputType: OutputType;
  priceFormat: PriceFormatDto;
  optionDecimals: number;
}

// A card is light in every theme.
const PAPER: Rgb = [255, 255, 255];
const INK: Rgb = [27, 34, 48];

/** As much of the profit table as a card has room for. */
export function ShareProfitTable({ table, outputType, priceFormat, optionDecimals }: Props) {
  const columns = relabelShareDateColumns(pickShareDateColumns(table.columns));
  const rows = pickShareRows(table.rows);
  if (columns.length <= PRICE_COLUMNS || rows.length === 0) return null;
  const helper = new ProfitLossTableHelper(priceFormat, optionDecimals);
  const lookOf = (cell: TableRow[string]) => {
    if (typeof cell !== 'object') return undefined;
    const { channels, opacity } = helper.getCellColor(cell.value, table.maxValue, table.minValue);
    return withInk(mix(PAPER, channels, opacity), INK);
  };
  return (
    <section aria-label="盈亏表" className="-mx-4">
      <table className="w-full border-collapse text-center font-mono text-2xs text-muted-foreground tabular-nums">
        <thead>
          <tr>
            {columns.map(({ key, label }) => (
              <th key={key} className="px-1.5 py-1 font-normal">
                {label}
              </th>
            ))}
          </tr>
        </thead>
        <tbody>
          {rows.map((row) => (
            <tr key={row.price} className={cn(row.showLine && 'border-t border-dashed border-foreground')}>
              {columns.map(({ key }) => (
                <td
                  key={key}
                  className="px-1.5 py-1"
                  style={helper.shouldShowBackground(key) ? lookOf(row[key]) : undefined}
                >
                  {helper.formatCellValue(row, key, outputType)}
                </td>
              ))}
            </tr>
          ))}
        </tbody>
      </table>
    </section>
  );
}
