import { useEffect, useMemo, useRef, useState } from 'react';
import { createNearViewTask } from '@/components/charts/near-view-task';
import { drawHeatmap } from './draw-heatmap';
import { HeatmapDeltaLabels } from './HeatmapDeltaLabels';
import { describeColumns, type HeatmapView, heatmapColumns } from './heatmap-columns';
import type { SurfacemapProduct } from './surfacemap-data';

interface Props extends HeatmapView {
  row: SurfacemapProduct;
  /** Device pixels in one of the page's. */
  pixelRatio: number;
}

/** So far outside the view a tile is drawn already. */
const MARGIN = 300;

/**
 * A product's volatilities: a column for every month, a row for every delta. Thousands of figures that all change at
 * once are too much for elements: each tile is a picture, drawn in turn with the others.
 */
export function VolatilityHeatmap({ row, pixelRatio, ...view }: Props) {
  const { dataType, sortDirection, showBorders, colors } = view;
  const columns = useMemo(
    () => heatmapColumns(row, { dataType, sortDirection, showBorders, colors }),
    [row, dataType, sortDirection, showBorders, colors],
  );
  const canvas = useRef<HTMLCanvasElement>(null);
  const draw = useRef(() => {});
  const [task] = useState(() =>
    createNearViewTask(
      () => canvas.current?.closest<HTMLElement>('article') ?? null,
      MARGIN,
      () => draw.current(),
    ),
  );
  // biome-ignore lint/correctness/useExhaustiveDependencies: another ratio needs another picture
  useEffect(() => {
    draw.current = () => canvas.current && drawHeatmap(canvas.current, columns, colors.quietText);
    task.schedule();
  }, [task, columns, colors, pixelRatio]);
  useEffect(() => task.cancel, [task]);
  return (
    <div className="relative h-43.5 text-2xs tabular-nums">
      <HeatmapDeltaLabels direction={sortDirection} />
      <canvas ref={canvas} aria-label={describeColumns(columns)} className="absolute top-0 left-9.5" />
    </div>
  );
}
