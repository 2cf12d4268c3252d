import { requirePositiveFiniteOption } from '../checks';
import type { ColorSource, ShapeName, StudyDefinition, StudyPlot, StudyPlotStyle } from '../contract';

export type ResolvedPlotStyle = {
  /** The theme's, where nobody has chosen one, is read anew each time. */
  color: ColorSource;
  lineWidth: number;
  visible: boolean;
  smooth?: boolean | number;
  /** Histograms have two colours. */
  upColor?: ColorSource;
  downColor?: ColorSource;
  shape?: ShapeName;
  fillOpacity?: number;
};

export interface StudyColors {
  palette: readonly string[];
  trend: { up: string; down: string; oscillator: string; signal: string };
}

export type PlotStyles = Record<string, StudyPlotStyle>;

function colorOf({ id }: StudyDefinition, plot: StudyPlot, at: number, { palette, trend }: StudyColors) {
  if (id === 'macd' && plot.id === 'dif') return trend.oscillator;
  if (id === 'macd' && plot.id === 'dea') return trend.signal;
  return palette[at % palette.length] ?? trend.oscillator;
}

/** What the caller wants goes before the study's own style, and that before the theme's colours. */
export function resolvePlotStyles(
  definition: StudyDefinition,
  given: PlotStyles,
  colors: () => StudyColors,
): Map<string, ResolvedPlotStyle> {
  for (const id of Object.keys(given)) {
    if (!definition.plots.some((plot) => plot.id === id)) {
      throw new RangeError(`Unknown Canvas study plot: ${id}`);
    }
  }
  const styles = new Map<string, ResolvedPlotStyle>();
  definition.plots.forEach((plot, at) => {
    const { smooth } = given[plot.id] ?? {};
    const style = { ...plot.style, ...definedOf(given[plot.id]) };
    const { lineWidth = 1.5, visible = true } = style;
    requirePositiveFiniteOption(`study plot ${plot.id} lineWidth`, lineWidth);
    const common = { lineWidth, visible, ...(smooth !== undefined && { smooth }) };
    if (plot.kind === 'histogram') {
      const { upColor = () => colors().trend.up, downColor = () => colors().trend.down } = style;
      styles.set(plot.id, { ...common, color: upColor, upColor, downColor });
      return;
    }
    styles.set(plot.id, {
      ...common,
      color: style.color ?? (() => colorOf(definition, plot, at, colors())),
      ...(plot.kind === 'shape' && { shape: style.shape ?? 'circle' }),
      ...(plot.kind === 'fill' && { fillOpacity: style.fillOpacity ?? 0.2 }),
    });
  });
  if (![...styles.values()].some(({ visible }) => visible)) {
    throw new RangeError('Canvas study must have at least one visible plot');
  }
  return styles;
}

/** An entry without a value doesn't hide the one below it. */
const definedOf = (style: StudyPlotStyle = {}): StudyPlotStyle =>
  Object.fromEntries(Object.entries(style).filter(([, value]) => value !== undefined));
