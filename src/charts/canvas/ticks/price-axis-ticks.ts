import type { AxisColumn, PaneLayout, PaneView, PriceAxis } from '../contract';
import { buildPriceAxisMarks } from './price-axis-marks';

/** `y` counts from the chart's top. */
export type PriceAxisTick = { text: string; y: number; paneId: string } & Pick<
  AxisColumn,
  'column' | 'position'
>;

interface PriceTickSource {
  axisColumnForScale(pane: PaneView, scaleId: string): AxisColumn | undefined;
  requireScale(scaleId: string): PriceAxis;
  tickMarkBase(scaleId: string): number;
  formatScaleValue(scaleId: string, value: number): string;
}

/** Least distance of two labels one above the other. */
export const priceMarkHeight = (fontSize: number) => Math.ceil(fontSize * 2.5);

/** A scale that rests on zero needs no label there. */
const isRestingZero = (scale: PriceAxis, value: number) => value === 0 && scale.visibleRange.min === 0;

/** The first scale of a pane decides on the rows; its other scales write their own values beside them. */
function ticksOfPane({ pane, top, height }: PaneLayout, source: PriceTickSource, markHeight: number) {
  const ticks: PriceAxisTick[] = [];
  const [primary, ...others] = pane.priceScales;
  const primaryColumn = primary && source.axisColumnForScale(pane, primary.id);
  if (!primary || !primaryColumn) return ticks;

  const add = (scaleId: string, { position, column }: AxisColumn, value: number, coordinate: number) => {
    const text = source.formatScaleValue(scaleId, value);
    const last = ticks.at(-1);
    // Rows that are closer than the scale's decimals tell nothing new.
    if (last?.text === text && last.position === position && last.column === column) return;
    ticks.push({ text, y: top + coordinate, paneId: pane.id, position, column });
  };

  const scale = source.requireScale(primary.id);
  const ends = [scale.coordinateToDisplayValue(0), scale.coordinateToDisplayValue(height)];
  const marks = buildPriceAxisMarks({
    high: Math.max(...ends),
    low: Math.min(...ends),
    height,
    markHeight,
    base: source.tickMarkBase(primary.id),
    valueToCoordinate: (value) => scale.priceToCoordinate(scale.displayValueToPrice(value)),
  }).filter(({ value }) => !isRestingZero(scale, value));
  for (const { value, coordinate } of marks) add(primary.id, primaryColumn, value, coordinate);

  for (const { id } of others) {
    const column = source.axisColumnForScale(pane, id);
    if (!column) continue;
    const beside = source.requireScale(id);
    for (const { coordinate } of marks) {
      const value = beside.coordinateToDisplayValue(coordinate);
      if (!isRestingZero(beside, value)) add(id, column, value, coordinate);
    }
  }
  return ticks;
}

export function enumeratePriceAxisTickCandidates(
  source: PriceTickSource,
  layouts: readonly PaneLayout[],
  markHeight: number,
): PriceAxisTick[] {
  return layouts.flatMap((layout) => ticksOfPane(layout, source, markHeight));
}
