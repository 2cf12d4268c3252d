import { clamp } from '@/shared-core/format/numbers';
import type { AxisColumn, PaneLayout, PaneView, PriceScalePosition } from '../contract';

export const MAIN_PANE_ID = 'main';

const countScalesAt = (pane: PaneView, position: PriceScalePosition) =>
  pane.priceScales.reduce((count, scale) => count + Number(scale.position === position), 0);

/** Divides the plot's height among the panes by their weights; the last one takes what remains. */
export function computePaneLayouts(
  panes: readonly PaneView[],
  weightOf: (paneId: string) => number,
  plotHeight: number,
): PaneLayout[] {
  const total = panes.reduce((sum, { id }) => sum + weightOf(id), 0) || 1;
  let top = 0;
  return panes.map((pane, at) => {
    const rest = plotHeight - top;
    const share = Math.floor((plotHeight * weightOf(pane.id)) / total);
    const height = at === panes.length - 1 ? rest : Math.max(1, share);
    const layout = {
      pane,
      top,
      height,
      leftColumns: countScalesAt(pane, 'left'),
      rightColumns: countScalesAt(pane, 'right'),
    };
    top += height;
    return layout;
  });
}

/** What stands where on the chart, in its own pixels. */
export type ChartPlan = {
  width: number;
  height: number;
  plotLeft: number;
  plotWidth: number;
  plotHeight: number;
  timeAxisHeight: number;
  leftAxisWidth: number;
  rightAxisWidth: number;
};

type GeometrySource = {
  panes(): readonly PaneView[];
  weightOf(paneId: string): number;
  plan(): ChartPlan;
};

type AxisScaleHit = { layout: PaneLayout; scaleId: string };

/** Turns panes and their weights into places. */
export class ChartGeometry {
  readonly #source: GeometrySource;
  #layouts: PaneLayout[] | undefined;

  constructor(source: GeometrySource) {
    this.#source = source;
  }

  /** Panes, scales, weights or the plot have changed. */
  reset(): void {
    this.#layouts = undefined;
  }

  paneLayouts(): readonly PaneLayout[] {
    const { panes, weightOf, plan } = this.#source;
    this.#layouts ??= computePaneLayouts(panes(), weightOf, plan().plotHeight);
    return this.#layouts;
  }
  paneLayout(paneId: string): PaneLayout | undefined {
    return this.paneLayouts().find(({ pane }) => pane.id === paneId);
  }
  mainPaneLayout(): PaneLayout | undefined {
    return this.paneLayout(MAIN_PANE_ID);
  }

  /** Of one side: the most scales that any pane has there. */
  maxColumns(position: 'left' | 'right'): number {
    const columns = this.paneLayouts().map(
      (layout) => layout[position === 'left' ? 'leftColumns' : 'rightColumns'],
    );
    return Math.max(0, ...columns);
  }
  columnWidth(position: 'left' | 'right'): number {
    const { leftAxisWidth, rightAxisWidth } = this.#source.plan();
    const columns = this.maxColumns(position);
    return columns === 0 ? 0 : (position === 'left' ? leftAxisWidth : rightAxisWidth) / columns;
  }

  /** Columns grow away from the plot. An overlay scale has none. */
  axisColumnForScale(pane: PaneView, scaleId: string): AxisColumn | undefined {
    const scales = pane.priceScales;
    const position = scales.find(({ id }) => id === scaleId)?.position;
    if (position === undefined || position === 'overlay') return undefined;
    const column = scales
      .filter((scale) => scale.position === position)
      .findIndex(({ id }) => id === scaleId);
    const { plotLeft, plotWidth } = this.#source.plan();
    const width = this.columnWidth(position);
    const left =
      position === 'left' ? plotLeft - (column + 1) * width : plotLeft + plotWidth + column * width;
    return { position, column, left };
  }

  /** Beyond the outermost scale of a pane it is still meant. */
  axisScaleAt(x: number, y: number): AxisScaleHit | undefined {
    const { plotLeft, plotWidth, plotHeight, rightAxisWidth } = this.#source.plan();
    const plotRight = plotLeft + plotWidth;
    if (x < 0 || x > plotRight + rightAxisWidth || y < 0 || y > plotHeight) return undefined;
    const position = x < plotLeft ? 'left' : x > plotRight ? 'right' : undefined;
    const layout = this.paneLayouts().find(({ top, height }) => y >= top && y <= top + height);
    if (!position || !layout) return undefined;
    const scales = layout.pane.priceScales.filter((scale) => scale.position === position);
    const distance = position === 'left' ? plotLeft - x : x - plotRight;
    const column = clamp(Math.floor(distance / this.columnWidth(position)), 0, scales.length - 1);
    const scale = scales[column];
    return scale && { layout, scaleId: scale.id };
  }

  /** The panes above and below a boundary that is no further away than `tolerance`; the nearest one. */
  paneBoundaryAt(y: number, tolerance = 5): { upper: PaneLayout; lower: PaneLayout } | undefined {
    const layouts = this.paneLayouts();
    let nearest: { upper: PaneLayout; lower: PaneLayout } | undefined;
    let least = tolerance;
    for (let at = 1; at < layouts.length; at++) {
      const distance = Math.abs(layouts[at]!.top - y);
      if (distance > least || (nearest && distance === least)) continue;
      least = distance;
      nearest = { upper: layouts[at - 1]!, lower: layouts[at]! };
    }
    return nearest;
  }
}
