/*
 * Lays the legend, hint, slices and tooltip over the canvas with the surface. The charts become
 * one model, which the canvas, the legend and the slices share. The canvas reports the hovered
 * point, and this state brings up the slices and the tooltip. If the canvas reports that it cannot
 * make a scene, a message takes the place of the whole view.
 */
import { useCallback, useMemo, useState } from 'react';
import { EmptyDataState } from '@/components/query-state/EmptyDataState';
import { cn } from '@/ui/cn';
import { HoverTooltip } from './HoverTooltip';
import { InteractionHint } from './InteractionHint';
import type { SurfaceHoverInfo } from './model/hover-info';
import type { SurfaceChart } from './model/surface-charts';
import { buildSurfaceModel } from './model/surface-model';
import { SurfaceLegend } from './SurfaceLegend';
import { SurfaceSlices } from './SurfaceSlices';
import { VolatilitySurface3DCanvas } from './VolatilitySurface3DCanvas';

interface Props {
  /** The smiles of a product, one for each expiry. */
  simpleCharts: readonly SurfaceChart[];
  /** The underlying's code. */
  currentProductUnd: string;
  strikeDecimals: number;
}

/**
 * A product's volatilities by strike and expiry as a surface that can be turned. Fills its parent. Comes with a large
 * library, so it is loaded when it is first shown.
 */
export default function VolatilitySurfaceView({ simpleCharts, currentProductUnd, strikeDecimals }: Props) {
  // Is built again for each new array, so a parent that passes a fresh one at each render loses
  // the benefit of the memo.
  const model = useMemo(() => buildSurfaceModel(simpleCharts), [simpleCharts]);
  // Undefined while no point is hovered. The setter keeps its identity, as the canvas demands of
  // its hover handler.
  const [hovered, setHovered] = useState<SurfaceHoverInfo>();
  // Is not set back to true, so the message stays until the view is mounted anew.
  const [isAvailable, setAvailable] = useState(true);
  const giveUp = useCallback(() => setAvailable(false), []);

  if (!isAvailable) {
    return (
      <div className="grid size-full place-items-center p-2">
        <EmptyDataState
          variant="inline"
          title="此设备没有可用的 3D 图形，无法显示波动率曲面，请使用 2D 视图"
        />
      </div>
    );
  }
  // The outer box is the container that the size queries of its children measure, in place of the
  // window. It is also positioned, which makes it the element within which HoverTooltip finds its
  // place.
  return (
    <div className="relative size-full [container-type:size] overflow-hidden bg-card">
      <VolatilitySurface3DCanvas
        model={model}
        strikeDecimals={strikeDecimals}
        onHoverInfoChange={setHovered}
        onUnavailable={giveUp}
      />
      {model.legendRange && <SurfaceLegend {...model.legendRange} />}
      <p className="pointer-events-none absolute right-2 bottom-2 text-muted-foreground @max-md:hidden [@container(max-height:14rem)]:hidden">
        标的: {currentProductUnd}
      </p>
      <div className={cn('[@container(max-height:14rem)]:hidden', hovered && '@max-3xl:invisible')}>
        <InteractionHint />
      </div>
      {hovered && (
        <>
          <SurfaceSlices model={model} hovered={hovered} strikeDecimals={strikeDecimals} />
          <HoverTooltip hovered={hovered} strikeDecimals={strikeDecimals} />
        </>
      )}
    </div>
  );
}
