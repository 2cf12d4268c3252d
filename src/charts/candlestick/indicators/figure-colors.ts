import type { Indicator, IndicatorFigure } from '../contract';
import type { ChangeColors, IndicatorStyle } from '../styles/style-types';

type FigureStyles = NonNullable<IndicatorFigure['styles']>;

/** The colour of a rise or fall: the indicator's own before the chart's. */
export function changeColor(
  kind: 'bars' | 'circles',
  color: keyof ChangeColors,
  { indicator, defaultStyles }: { indicator: Indicator; defaultStyles: IndicatorStyle },
): string | undefined {
  return indicator.styles?.[kind]?.[0]?.[color] ?? defaultStyles[kind][0]?.[color];
}

/** Bars coloured by the sign of a number of their row. */
export function barColorBySign(signOf: (data: Parameters<FigureStyles>[0]['data']) => number): FigureStyles {
  return (params) => {
    const sign = signOf(params.data);
    const color = sign > 0 ? 'upColor' : sign < 0 ? 'downColor' : 'noChangeColor';
    return { color: changeColor('bars', color, params) };
  };
}

export function getVolumeFigure(): IndicatorFigure {
  return {
    key: 'volume',
    title: 'VOLUME: ',
    type: 'bar',
    baseValue: 0,
    styles: barColorBySign(({ current }) => (current?.close ?? 0) - (current?.open ?? 0)),
  };
}
