import { formatNumber, toFiniteNumberOrNull } from '@/shared-core/format/numbers';
import { formatTickPrice } from '@/shared-core/format/prices';
import { getColorByParsedNumberSign } from '@/shared-core/format/sign-colors';
import { cn } from '@/ui/cn';
import { expiriesOf } from '../smile/expiry-data';
import type { TermTable } from './term-tables';

interface Props {
  tableData: TermTable;
  variant?: 'standard' | 'compact';
  /** For prices: as many as their tick has. */
  decimals?: number;
}

function formatCell(text: string | undefined, format: (value: number) => string): string {
  const value = text?.trim() ? toFiniteNumberOrNull(text) : null;
  return value === null ? '--' : format(value);
}

const twoDecimals = (value: number) => value.toFixed(2);
/** What rounds to 0 has no sign. */
const percentage = (value: number) => {
  const percent = formatNumber(value * 100, 2, 2);
  return `${Number(percent) > 0 ? '+' : ''}${percent}%`;
};

/** Today's values and their change since yesterday, a column for every month. */
export function TermStructureTable({ tableData, variant = 'standard', decimals }: Props) {
  const { titles, values, diffs } = tableData;
  const months = expiriesOf<string>(titles).filter(([key]) => key !== 'label' && key !== 'key');
  if (months.length === 0) return null;
  const isCompact = variant === 'compact';
  // Only prices change by a percentage.
  const isPrice = diffs.is_percentage === '1';
  const price = (value: number) => formatTickPrice(value, decimals);
  const labelCell = 'sticky left-0 bg-card text-left font-normal text-muted-foreground';
  const valueCell = 'snap-start px-0.5 text-center';
  const [label, month] = isCompact ? ['2.5rem', '2.75rem'] : ['3.125rem', '3.75rem'];
  return (
    // Room for the bar below the months, whether or not they need one: so the charts below stand at one height.
    <div
      className={cn(
        'shrink-0 snap-x snap-mandatory overflow-x-auto [scrollbar-width:thin]',
        isCompact ? 'h-16.5' : 'h-21',
      )}
      style={{
        // Where not all months fit, it ends with a whole one.
        width: `max(${label} + round(down, 100% - ${label}, ${month}), min(100%, (100% - ${label} - ${months.length} * ${month}) * 1000))`,
        scrollPaddingLeft: label,
      }}
    >
      <table
        className={cn(
          'w-full table-fixed tabular-nums',
          isCompact ? 'text-2xs leading-4.5' : 'text-xs leading-6',
        )}
        style={{ minWidth: `calc(${label} + ${months.length} * ${month})` }}
      >
        <colgroup>
          <col style={{ width: label }} />
        </colgroup>
        <thead>
          <tr className="border-b">
            <th scope="col" className={labelCell}>
              {titles.label}
            </th>
            {months.map(([expiry, title]) => (
              <th key={expiry} scope="col" className={cn(valueCell, 'font-normal text-muted-foreground')}>
                {title}
              </th>
            ))}
          </tr>
        </thead>
        <tbody>
          <tr>
            <th scope="row" className={labelCell}>
              {values.label}
            </th>
            {months.map(([expiry]) => (
              <td key={expiry} className={valueCell}>
                {formatCell(values[expiry], isPrice ? price : twoDecimals)}
              </td>
            ))}
          </tr>
          <tr>
            <th scope="row" className={labelCell}>
              {diffs.label}
            </th>
            {months.map(([expiry]) => (
              <td
                key={expiry}
                className={valueCell}
                style={{ color: getColorByParsedNumberSign(diffs[expiry]) }}
              >
                {formatCell(diffs[expiry], isPrice ? percentage : twoDecimals)}
              </td>
            ))}
          </tr>
        </tbody>
      </table>
    </div>
  );
}
