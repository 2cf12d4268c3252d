import type { BarSpace } from '../bar';
import type { Indicator, IndicatorFigure, IndicatorFigureStyle } from '../contract';
import type { IndicatorStyle } from '../styles/style-types';

/** A figure with the styles it has unless a bar asks for others, and its number among those of its type. */
export type PreparedFigure = { figure: IndicatorFigure; styles: IndicatorFigureStyle; index: number };

const STYLE_LISTS = { line: 'lines', bar: 'bars', rect: 'bars', circle: 'circles', text: 'texts' } as const;

/** Figures of one type take the styles of their list in turn. */
export function prepareIndicatorFigures(
  indicator: Indicator,
  defaultStyles: IndicatorStyle,
): PreparedFigure[] {
  const counts = { lines: 0, bars: 0, circles: 0, texts: 0 };
  return indicator.figures.flatMap((figure) => {
    if (!figure.type) return [];
    const kind = STYLE_LISTS[figure.type];
    const own = indicator.styles?.[kind];
    const list = (own?.length ? own : defaultStyles[kind]) as Record<string, unknown>[];
    const index = counts[kind]++;
    const styles: IndicatorFigureStyle = { ...list[index % list.length] };
    if (kind === 'bars' || kind === 'circles') styles.color = styles.noChangeColor as string;
    return [{ figure, styles, index }];
  });
}

/** Calls back for every drawn figure with its styles at one bar. */
export function eachFigures(
  indicator: Indicator,
  dataIndex: number,
  barSpace: BarSpace,
  defaultStyles: IndicatorStyle,
  callback: (figure: IndicatorFigure, styles: IndicatorFigureStyle, index: number) => void,
  preparedFigures: PreparedFigure[] = prepareIndicatorFigures(indicator, defaultStyles),
): void {
  const { result } = indicator;
  for (const { figure, styles, index } of preparedFigures) {
    const own = figure.styles?.({
      data: { prev: result[dataIndex - 1], current: result[dataIndex], next: result[dataIndex + 1] },
      indicator,
      barSpace,
      defaultStyles,
    });
    callback(figure, own ? { ...styles, ...own } : styles, index);
  }
}
