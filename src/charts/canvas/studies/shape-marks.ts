import type { BarReader, Columns } from '../contract';
import type { Mark } from '../marks/mark';
import { resolveSeriesColor } from '../paint/colors';
import type { StudyInstance } from './study-instance';

/** A mark at every bar for which a shape's column says so; nothing when the study has no shapes. */
export function shapeMarksOf(study: StudyInstance, output: Columns, store: BarReader): Mark[] | undefined {
  const { id, definition, plotStyles } = study;
  const shapes = definition.plots.filter((plot) => plot.kind === 'shape' && plotStyles.get(plot.id)!.visible);
  if (shapes.length === 0) return undefined;
  const marks: Mark[] = [];
  for (const plot of shapes) {
    const { color, shape = 'circle' } = plotStyles.get(plot.id)!;
    output[plot.columns[0]!]?.forEach((value, index) => {
      if (!Number.isFinite(value) || value === 0) return;
      marks.push({
        id: `${id}:${plot.id}:${index}`,
        time: store.timeAt(index),
        price: store.closeAt(index),
        channel: 'plot',
        placement: 'price',
        icon: { type: 'builtin', name: shape },
        color: resolveSeriesColor(color),
      });
    });
  }
  return marks;
}
