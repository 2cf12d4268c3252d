/*
 * A settings menu for chart type, grid, previous close line, price scale and date format. It holds
 * no state: the marks follow the props, and each choice goes out as a patch with the one field
 * that changed. The parent merges the patch and passes new settings back, and until then the marks
 * stay as they were. The submenus for scale and date share one generic component.
 */
import { SettingsIcon } from 'lucide-react';
import type { ReactNode } from 'react';
import { formatTime } from '@/shared-core/clock';
import { Button } from '@/ui/Button';
import {
  DropdownMenu,
  DropdownMenuCheckboxItem,
  DropdownMenuContent,
  DropdownMenuRadioGroup,
  DropdownMenuRadioItem,
  DropdownMenuSeparator,
  DropdownMenuSub,
  DropdownMenuSubContent,
  DropdownMenuSubTrigger,
  DropdownMenuTrigger,
} from '@/ui/DropdownMenu';
import type { ChartSettings } from '../chart/chart-settings';
import { DATE_FORMATS, PRICE_SCALES } from '../chart/scales';

/**
 * Also used by the chart type choice in the header, so an entry added here appears in both places.
 * The const assertion keeps the values as literals; as plain strings they would no longer fit the
 * type of the mode setting.
 */
export const CHART_MODES = [
  { value: 'candlestick', label: 'K线图' },
  { value: 'bar', label: '美国线' },
  { value: 'baseline', label: '涨跌面积' },
] as const;

/**
 * Value ties the items, the current value and the callback together, so a submenu can't report
 * something that isn't among the types of its items.
 */
interface OptionsProps<Value extends string> {
  label: string;
  /**
   * For dates the value is the format and the label is the present moment written in it, made anew
   * at each render, so the user picks from samples instead of patterns.
   */
  items: readonly { value: Value; label: string }[];
  value: Value;
  /**
   * Called by the chosen item with its own typed value, so there is no string to look up again as
   * there is in Choice.
   */
  onChange: (value: Value) => void;
  /**
   * Further items below the choices, outside the radio group. The price scale puts its switch for
   * inverting there, which can be combined with any of the scales.
   */
  children?: ReactNode;
}

/** One of a few, in a menu beside the first. */
const Options = <Value extends string>({ label, items, value, onChange, children }: OptionsProps<Value>) => (
  <DropdownMenuSub>
    <DropdownMenuSubTrigger>{label}</DropdownMenuSubTrigger>
    <DropdownMenuSubContent>
      <DropdownMenuRadioGroup value={value}>
        {items.map((item) => (
          <DropdownMenuRadioItem key={item.value} value={item.value} onSelect={() => onChange(item.value)}>
            {item.label}
          </DropdownMenuRadioItem>
        ))}
      </DropdownMenuRadioGroup>
      {children}
    </DropdownMenuSubContent>
  </DropdownMenuSub>
);

interface Props {
  /**
   * Read for the marks and never changed here.
   */
  settings: ChartSettings;
  /**
   * Given separately from settings: the check mark follows this, while a click patches showGrid.
   */
  hasGrid: boolean;
  /**
   * Expects a patch and not full settings: choosing the bar type sends mode alone, and the
   * receiver has to keep the other fields.
   */
  onChange: (patch: Partial<ChartSettings>) => void;
}

/** How the bars are drawn, and what is drawn behind them. */
export const LookMenu = ({ settings, hasGrid, onChange }: Props) => (
  <DropdownMenu>
    <DropdownMenuTrigger asChild>
      <Button variant="ghost" size="icon-mini" aria-label="图表设置" title="图表设置">
        <SettingsIcon />
      </Button>
    </DropdownMenuTrigger>
    <DropdownMenuContent align="end">
      <DropdownMenuRadioGroup value={settings.mode}>
        {CHART_MODES.map(({ value, label }) => (
          <DropdownMenuRadioItem key={value} value={value} onSelect={() => onChange({ mode: value })}>
            {label}
          </DropdownMenuRadioItem>
        ))}
      </DropdownMenuRadioGroup>
      <DropdownMenuSeparator />
      <DropdownMenuCheckboxItem checked={hasGrid} onCheckedChange={(on) => onChange({ showGrid: on })}>
        网格线
      </DropdownMenuCheckboxItem>
      <DropdownMenuCheckboxItem
        checked={settings.showPreClose}
        onCheckedChange={(on) => onChange({ showPreClose: on })}
      >
        昨收价线
      </DropdownMenuCheckboxItem>
      <DropdownMenuSeparator />
      <Options
        label="价格坐标"
        items={PRICE_SCALES}
        value={settings.priceScale}
        onChange={(priceScale) => onChange({ priceScale })}
      >
        <DropdownMenuSeparator />
        <DropdownMenuCheckboxItem
          checked={settings.isPriceScaleInverted}
          onCheckedChange={(on) => onChange({ isPriceScaleInverted: on })}
        >
          反转坐标
        </DropdownMenuCheckboxItem>
      </Options>
      <Options
        label="日期格式"
        items={DATE_FORMATS.map((value) => ({ value, label: formatTime(Date.now(), value) }))}
        value={settings.dateFormat}
        onChange={(dateFormat) => onChange({ dateFormat })}
      />
    </DropdownMenuContent>
  </DropdownMenu>
);
