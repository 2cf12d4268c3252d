import { memo, useLayoutEffect, useMemo, useRef, useState } from 'react';
import { ActionTip } from '@/components/values/ActionTip';
import { wallClock } from '@/shared-core/clock';
import type { PriceFormatDto } from '@/strategy-core/format/price-format';
import type { OutputType } from '@/strategy-core/strategy/output-type';
import type { FormattedTable } from '@/strategy-core/table/profit-table';
import { cn } from '@/ui/cn';
import { getCssVarColor } from '@/ui/colors';
import { pointIn } from '@/ui/page-scale';
import { useThemeName } from '@/ui/theme-name';
import {
  LEAST_ROW_HEIGHT,
  PRICE_COLUMN_WIDTH,
  PRICE_COLUMNS,
  ProfitSurface,
  type ProfitTableColors,
  type TablePlace,
} from './profit-surface';
import { ProfitLossTableHelper } from './profit-table-helper';

interface Props extends FormattedTable {
  outputType: OutputType;
  priceFormat: PriceFormatDto;
  optionDecimals: number;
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

const readColors = (): ProfitTableColors => ({
  ground: getCssVarColor('--background'),
  text: getCssVarColor('--foreground'),
  mutedText: getCssVarColor('--muted-foreground'),
  accent: getCssVarColor('--primary'),
  onAccent: getCssVarColor('--primary-foreground'),
});

/** What the strategy is worth by price and date. */
export const ProfitTable = memo(function ProfitTable(props: Props) {
  const { columns, rows, maxValue, minValue, outputType, className, isMobile = false } = props;
  const { priceFormat, optionDecimals } = props;
  const helper = useMemo(
    () => new ProfitLossTableHelper(priceFormat, optionDecimals),
    [priceFormat, optionDecimals],
  );
  const theme = useThemeName();
  // biome-ignore lint/correctness/useExhaustiveDependencies: another theme has other colours under the same names
  const colors = useMemo(readColors, [theme]);
  const [hovered, setHovered] = useState<TablePlace>();
  const body = useRef<HTMLDivElement>(null);
  const [surface, setSurface] = useState<ProfitSurface>();
  useLayoutEffect(() => {
    if (!body.current) return;
    const made = new ProfitSurface(body.current);
    setSurface(made);
    return () => made.dispose();
  }, []);
  useLayoutEffect(
    () => surface?.show({ columns, rows, maxValue, minValue, outputType, helper, colors, hovered }),
    [surface, columns, rows, maxValue, minValue, outputType, helper, colors, hovered],
  );

  const hover = (next?: TablePlace) =>
    setHovered((last) => (last?.column === next?.column && last?.row === next?.row ? last : next));
  const headCell = (column: number) => ({
    onPointerEnter: () => hover({ column }),
    className: cn(
      'h-5 truncate font-normal',
      hovered?.column === column && 'bg-primary font-semibold text-primary-foreground',
    ),
  });
  return (
    <div
      className={cn('flex size-full flex-col overflow-y-auto text-2xs tabular-nums', className)}
      onPointerLeave={() => hover()}
    >
      <table className="sticky top-0 z-10 w-full table-fixed border-separate border-spacing-0 bg-card text-muted-foreground">
        <colgroup>
          {columns.map(({ key }, column) => (
            <col key={key} style={column < PRICE_COLUMNS ? { width: PRICE_COLUMN_WIDTH } : undefined} />
          ))}
        </colgroup>
        <thead>
          <tr>
            <th colSpan={PRICE_COLUMNS} className="h-5 font-normal whitespace-nowrap [&_svg]:size-3">
              <ActionTip trigger="标的范围" content={HELP} isMobile={isMobile} />
            </th>
            {columns.slice(PRICE_COLUMNS).map(({ key }, index) => (
              <th key={key} {...headCell(index + PRICE_COLUMNS)}>
                {getWeekday(key)}
              </th>
            ))}
          </tr>
          <tr>
            {columns.map(({ key, label }, column) => (
              <th key={key} {...headCell(column)}>
                {label}
              </th>
            ))}
          </tr>
        </thead>
      </table>
      <div
        role="img"
        aria-label="不同价格和日期的盈亏"
        className="relative flex-1 overflow-hidden border-t"
        style={{ minHeight: rows.length * LEAST_ROW_HEIGHT }}
        onPointerMove={(event) => {
          const { x, y } = pointIn(event.currentTarget, event);
          hover(surface?.getPlace(x, y));
        }}
      >
        {/* On whole pixels of the screen it may reach beyond its place, which must not bring scroll bars. */}
        <div ref={body} className="absolute inset-0" />
      </div>
    </div>
  );
});
