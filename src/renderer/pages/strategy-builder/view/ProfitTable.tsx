import { memo, type PointerEvent, useMemo } from 'react';
import { ActionTip } from '@/components/values/ActionTip';
import { wallClock } from '@/shared-core/clock';
import type { PriceFormatDto } from '@/strategy-core/format/price-format';
import type { OutputType } from '@/strategy-core/strategy/output-type';
import type { FormattedTable } from '@/strategy-core/table/profit-table';
import { cn } from '@/ui/cn';
import './profit-table.css';
import { clearCross, markCross } from './cross';
import { ProfitLossTableHelper } from './profit-table-helper';
import { useCellLooks } from './use-cell-looks';

interface Props extends FormattedTable {
  outputType: OutputType;
  priceFormat: PriceFormatDto;
  className?: string;
  isMobile?: boolean;
}

const HELP = [
  '此表格展示了标的资产在未来不同价格区间下的盈亏情况。',
  '横轴代表不同的到期日，纵轴代表标的资产可能的价格变动区间。',
  '通过此表格可评估组合在不同市场情景和时间点的表现。',
].join('\n');

const WEEKDAYS = ['周日', '周一', '周二', '周三', '周四', '周五', '周六'];

const getWeekday = (key: string): string => {
  const timestamp = Number(key);
  return Number.isFinite(timestamp) ? (WEEKDAYS[wallClock(timestamp).weekday] ?? '') : '';
};

/** What the strategy is worth by price and date. The pointer draws a cross, which no render has to know of. */
export const ProfitTable = memo(function ProfitTable({
  columns,
  rows,
  maxValue,
  minValue,
  outputType,
  priceFormat,
  className,
  isMobile = false,
}: Props) {
  const helper = useMemo(() => new ProfitLossTableHelper(priceFormat), [priceFormat]);
  const getLook = useCellLooks(helper, maxValue, minValue);
  const onPointerOver = ({ currentTarget, target }: PointerEvent<HTMLTableElement>) => {
    const cell = (target as Element).closest('td, th');
    if (cell) markCross(currentTarget, cell as HTMLTableCellElement);
  };
  return (
    <div className={cn('size-full overflow-y-auto', className)}>
      <table
        className="profit-table h-full w-full border-separate border-spacing-0 text-2xs tabular-nums"
        onPointerOver={onPointerOver}
        onPointerLeave={(event) => clearCross(event.currentTarget)}
      >
        <thead className="sticky top-0 z-10 bg-card text-muted-foreground">
          <tr>
            <th colSpan={2} className="h-5 px-1 font-normal whitespace-nowrap [&_svg]:size-3">
              <ActionTip trigger="标的范围" content={HELP} isMobile={isMobile} />
            </th>
            {columns.slice(2).map(({ key }) => (
              <th key={key} className="px-1 font-normal">
                {getWeekday(key)}
              </th>
            ))}
          </tr>
          <tr>
            {columns.map(({ key, label }) => (
              <th key={key} className="h-5 border-b px-1 font-normal">
                {label}
              </th>
            ))}
          </tr>
        </thead>
        <tbody>
          {rows.map((row, index) => (
            // biome-ignore lint/suspicious/noArrayIndexKey: another price takes the place of the last
            <tr key={index} className="h-4.5" data-line={row.showLine || undefined}>
              {columns.map(({ key }, column) => (
                // biome-ignore lint/suspicious/noArrayIndexKey: likewise
                <td key={column} style={getLook(row, key)}>
                  {helper.formatCellValue(row, key, outputType)}
                </td>
              ))}
            </tr>
          ))}
        </tbody>
      </table>
    </div>
  );
});
