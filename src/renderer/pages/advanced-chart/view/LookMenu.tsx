import { SettingsIcon } from 'lucide-react';
import { Button } from '@/ui/Button';
import {
  DropdownMenu,
  DropdownMenuCheckboxItem,
  DropdownMenuContent,
  DropdownMenuRadioGroup,
  DropdownMenuRadioItem,
  DropdownMenuSeparator,
  DropdownMenuTrigger,
} from '@/ui/DropdownMenu';
import type { ChartSettings } from '../chart/chart-settings';

export const CHART_MODES = [
  { value: 'candlestick', label: 'K线图' },
  { value: 'bar', label: '美国线' },
  { value: 'baseline', label: '涨跌面积' },
] as const;

interface Props {
  settings: ChartSettings;
  hasGrid: boolean;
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
    </DropdownMenuContent>
  </DropdownMenu>
);
