import { ChartAreaIcon, ChartCandlestickIcon } from 'lucide-react';
import type { ChartImp } from '@/charts/candlestick/chart';
import type { ChartMode } from '@/shared-core/calendar/chart-timeframes';
import { Button } from '@/ui/Button';
import { cn } from '@/ui/cn';
import {
  IndicatorChooser,
  type IndicatorChooserProps,
} from '../../../shared/candles/toolbar/IndicatorChooser';
import { DrawingToolbar } from './DrawingToolbar';

interface Props extends IndicatorChooserProps {
  chart: ChartImp | null;
  mode: ChartMode;
  onModeChange: (mode: ChartMode) => void;
}

const CHART_TYPES = [
  { value: 'baseline', label: '涨跌面积', Icon: ChartAreaIcon },
  { value: 'candlestick', label: 'K线图', Icon: ChartCandlestickIcon },
] as const;

/** What the chart draws, and how. */
export function ChartHeaderActions({ chart, mode, onModeChange, ...chooser }: Props) {
  return (
    <div role="toolbar" aria-label="图表工具" className="flex items-center gap-1">
      {chart && <DrawingToolbar chart={chart} />}
      <IndicatorChooser {...chooser} />
      <fieldset aria-label="图表类型" className="flex rounded-sm border">
        {CHART_TYPES.map(({ value, label, Icon }) => (
          <Button
            key={value}
            variant="ghost"
            size="icon-mini"
            aria-label={label}
            title={label}
            aria-pressed={mode === value}
            className={cn('text-muted-foreground', mode === value && 'bg-secondary text-foreground')}
            onClick={() => onModeChange(value)}
          >
            <Icon />
          </Button>
        ))}
      </fieldset>
    </div>
  );
}
