import { ChevronDownIcon, LayersIcon } from 'lucide-react';
import { toast } from '@/components/toast/toast';
import { Button } from '@/ui/Button';
import { Checkbox } from '@/ui/Checkbox';
import { Popover, PopoverContent, PopoverTrigger } from '@/ui/Popover';
import {
  MAX_ACTIVE_WAREHOUSE_RECEIPT_YEARS,
  resolveActiveWarehouseReceiptYears,
  toggleWarehouseReceiptYearSelection,
} from '../../shared/market-parts/warehouse-receipt/receipt-years';
import type { SeasonalChartConfig } from '../../shared/market-parts/warehouse-receipt/seasonal-chart';

interface Props {
  /** Newest first. */
  years: readonly number[];
  selectedYears: readonly number[];
  chartConfig: SeasonalChartConfig;
  onChange: (years: readonly number[]) => void;
}

/** Chooses the years that are laid over one another. */
export function YearPicker({ years, selectedYears, chartConfig, onChange }: Props) {
  const shown = resolveActiveWarehouseReceiptYears(years, selectedYears);
  function toggle(year: number): void {
    const { nextSelectedYears, limitExceeded } = toggleWarehouseReceiptYearSelection({
      orderedYears: years,
      selectedYears,
      year,
    });
    if (limitExceeded) {
      toast.error('叠加年份已达上限', {
        description: `最多只能同时叠加 ${MAX_ACTIVE_WAREHOUSE_RECEIPT_YEARS} 个年份，请先取消一个年份。`,
      });
    } else onChange(nextSelectedYears);
  }
  return (
    <Popover>
      <PopoverTrigger asChild>
        <Button variant="outline" size="xs">
          <LayersIcon />
          叠加历史年份
          <ChevronDownIcon />
        </Button>
      </PopoverTrigger>
      <PopoverContent align="end" sideOffset={10} aria-label="叠加历史年份" className="w-44 p-2">
        <p className="flex items-center justify-between px-1.5 pb-1 text-muted-foreground">
          已叠加
          <span className="rounded-full bg-primary-soft px-1.5 text-primary-ink tabular-nums">
            {shown.length} / {MAX_ACTIVE_WAREHOUSE_RECEIPT_YEARS}
          </span>
        </p>
        <div className="max-h-72 overflow-y-auto [scrollbar-width:thin]">
          {years.map((year) => (
            // biome-ignore lint/a11y/noLabelWithoutControl: the check box is a button of the label's own
            <label
              key={year}
              className="flex h-7 cursor-pointer items-center gap-2 rounded-sm px-1.5 tabular-nums hover:bg-accent"
            >
              <Checkbox checked={shown.includes(year)} onCheckedChange={() => toggle(year)} />
              <span
                aria-hidden="true"
                className="size-2 rounded-full"
                style={{ background: chartConfig[year]?.color }}
              />
              {year}
            </label>
          ))}
        </div>
      </PopoverContent>
    </Popover>
  );
}
