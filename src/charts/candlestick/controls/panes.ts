import type { Bounding } from '../bar';
import type { LayoutFlags } from '../contract';
import type { PaneStack } from '../layout/pane-stack';
import { RELAYOUT_ALL } from '../layout/relayout';
import type { PaneOptions } from '../options';

type PaneControlsNeeds = {
  root: HTMLElement;
  size: Readonly<{ width: number; height: number }>;
  stack: PaneStack;
  layout: (flags: LayoutFlags) => void;
};
type Position = 'root' | 'main' | 'yAxis';

/** The elements, places and heights of a chart's panes. */
export function createPaneControls({ root, size, stack, layout }: PaneControlsNeeds) {
  function partOf(paneId: string, position: Position) {
    const pane = stack.find(paneId);
    if (position === 'root') return pane;
    return position === 'main' ? pane?.getMainWidget() : pane?.getYAxisWidget();
  }

  function getPaneOptions(): PaneOptions[];
  function getPaneOptions(paneId: string): PaneOptions | null;
  function getPaneOptions(paneId?: string): PaneOptions[] | PaneOptions | null {
    if (paneId === undefined) return stack.panes.map((pane) => pane.getOptions());
    return stack.find(paneId)?.getOptions() ?? null;
  }

  return {
    getDrawPanes: () => stack.panes,
    getSeparatorPanes: () => stack.separators,
    getXAxisPane: () => stack.xAxisPane,

    getDom: (paneId?: string, position: Position = 'root'): HTMLElement | null =>
      paneId === undefined ? root : (partOf(paneId, position)?.getContainer() ?? null),

    getSize: (paneId?: string, position: Position = 'root'): Readonly<Bounding> | null =>
      paneId === undefined
        ? { ...size, left: 0, right: 0, top: 0 }
        : (partOf(paneId, position)?.getBounding() ?? null),

    getPaneOptions,

    /** Of all panes without an id. */
    setPaneOptions({ id, ...options }: Partial<PaneOptions>): void {
      const height = options.height !== undefined && options.height > 0;
      const panes = id === undefined ? stack.panes : [stack.find(id)];
      for (const pane of panes) {
        if (!pane) continue;
        // A collapsed pane comes back as high as it was.
        const leavesNormal = pane.getOptions().state === 'normal' && (options.state ?? 'normal') !== 'normal';
        const shown = pane.getBounding().height;
        if (leavesNormal && !height && shown > 0) pane.setOptions({ height: shown });
        pane.setOptions(options);
      }
      if (!panes.some(Boolean)) return;
      const sort = options.order !== undefined;
      const measureHeight = height || options.state !== undefined;
      if (sort || measureHeight) layout({ ...RELAYOUT_ALL, sort, measureHeight });
    },
  };
}
