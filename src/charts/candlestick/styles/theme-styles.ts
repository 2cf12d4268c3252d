import type { DeepPartial, Styles } from './style-types';

type Palette = {
  rule: string;
  grid: string;
  text: string;
  label: string;
  panel: string;
  panelBorder: string;
};

/** Both set the same keys: each is laid over what the other left. */
const themeStyles = ({ rule, grid, text, label, panel, panelBorder }: Palette): DeepPartial<Styles> => {
  const axis = { axisLine: { color: rule }, tickLine: { color: rule }, tickText: { color: text } };
  const crosshair = { line: { color: text }, text: { backgroundColor: label, borderColor: label } };
  const words = { title: { color: text }, legend: { color: text } };
  return {
    grid: { horizontal: { color: grid }, vertical: { color: grid } },
    candle: {
      priceMark: { high: { color: text }, low: { color: text } },
      tooltip: { rect: { color: panel, borderColor: panelBorder }, ...words },
    },
    indicator: { tooltip: words },
    xAxis: axis,
    yAxis: axis,
    separator: { color: rule },
    crosshair: { horizontal: crosshair, vertical: crosshair },
  };
};

const styles = new Map<string, DeepPartial<Styles>>([
  [
    'light',
    themeStyles({
      rule: '#DDDDDD',
      grid: '#EDEDED',
      text: '#76808F',
      label: '#686D76',
      panel: '#FEFEFE',
      panelBorder: '#F2F3F5',
    }),
  ],
  [
    'dark',
    themeStyles({
      rule: '#333333',
      grid: '#292929',
      text: '#929AA5',
      label: '#373A40',
      panel: 'rgba(10, 10, 10, 0.6)',
      panelBorder: 'rgba(10, 10, 10, 0.6)',
    }),
  ],
]);

export const getStyles = (name: string): DeepPartial<Styles> | null => styles.get(name) ?? null;
