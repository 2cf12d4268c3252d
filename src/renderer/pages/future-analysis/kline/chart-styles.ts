import type { DeepPartial, Styles } from '@/charts/candlestick/styles/style-types';
import { getCssVarColor } from '@/ui/colors';
import { candleStyles } from '../../../shared/candles/chart/chart-styles';

/** What a page's chart draws otherwise than the engine, in the colours of the present theme. */
export function dailyChartStyles(): DeepPartial<Styles> {
  const border = getCssVarColor('--border') || 'rgba(148, 163, 184, 0.24)';
  const muted = getCssVarColor('--muted-foreground') || 'rgba(148, 163, 184, 0.88)';
  const foreground = getCssVarColor('--foreground') || '#e5e7eb';
  const background = getCssVarColor('--background') || 'transparent';
  const axis = { axisLine: { color: border }, tickLine: { color: border }, tickText: { color: muted } };
  const crosshair = {
    line: { color: border },
    text: { color: foreground, backgroundColor: background, borderColor: border },
  };
  const shared = candleStyles();
  return {
    ...shared,
    xAxis: axis,
    yAxis: axis,
    separator: { color: border },
    crosshair: { horizontal: crosshair, vertical: crosshair },
    indicator: { ...shared.indicator, tooltip: { showRule: 'none' } },
  };
}

export const atmvLineStyles = () => ({
  lines: [{ color: getCssVarColor('--series-volatility'), style: 'solid' as const }],
});
