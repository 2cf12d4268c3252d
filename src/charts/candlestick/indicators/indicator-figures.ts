import type { BarSpace, Neighbours } from '../bar';
import type { Indicator, IndicatorFigure, IndicatorFigureStyle, IndicatorRow } from '../contract';
import type { IndicatorStyle } from '../styles/style-types';

/** A figure with the styles it has unless a bar asks for others, and its number among those of its type. */
export type PreparedFigure = { figure: IndicatorFigure; styles: IndicatorFigureStyle; index: number };

const STYLE_LISTS = {
  line: 'lines',
  polygon: 'lines',
  arc: 'lines',
  path: 'lines',
  bar: 'bars',
  rect: 'bars',
  circle: 'circles',
  text: 'texts',
} as const;

/** Figures of one type take the styles of their list in turn. */
export function prepareIndicatorFigures(
  indicator: Indicator,
  defaultStyles: IndicatorStyle,
): PreparedFigure[] {
  const counts: { [Type in NonNullable<IndicatorFigure['type']>]?: number } = {};
  return indicator.figures.flatMap((figure) => {
    if (!figure.type) return [];
    const kind = STYLE_LISTS[figure.type];
    const own = indicator.styles?.[kind];
    const list = (own?.length ? own : defaultStyles[kind]) as Record<string, unknown>[];
    const index = counts[figure.type] ?? 0;
    counts[figure.type] = index + 1;
    const styles: IndicatorFigureStyle = { ...list[index % list.length] };
    if (kind === 'bars' || kind === 'circles') styles.color = styles.noChangeColor as string;
    return [{ figure, styles, index }];
  });
}

export const rowsAt = ({ result }: Indicator, index: number): Neighbours<IndicatorRow> => ({
  prev: result[index - 1],
  current: result[index],
  next: result[index + 1],
});

type StyledIndicator = { indicator: Indicator; barSpace: BarSpace; defaultStyles: IndicatorStyle };

/** A figure's styles at one bar. */
export function stylesAt(
  { indicator, barSpace, defaultStyles }: StyledIndicator,
  { figure, styles }: PreparedFigure,
  index: number,
): IndicatorFigureStyle {
  const own = figure.styles?.({ data: rowsAt(indicator, index), indicator, barSpace, defaultStyles });
  return own ? { ...styles, ...own } : styles;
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
  const styled = { indicator, barSpace, defaultStyles };
  for (const prepared of preparedFigures) {
    callback(prepared.figure, stylesAt(styled, prepared, dataIndex), prepared.index);
  }
}
