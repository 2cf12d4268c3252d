import 'gridstack/dist/gridstack.css';
import { type DDElementHost, type GridItemHTMLElement, GridStack, type GridStackOptions } from 'gridstack';
import { type Box, elementScale } from '@/ui/page-scale';
import { WORKSPACE_GRID } from '../../../../ground/desk/tabs/workspace-tab';
import { WIDGET_CONTROLS_CLASS, WIDGET_FRAME_CLASS, WIDGET_TITLEBAR_CLASS } from '../../frame/frame-classes';
import type { Cell, CellRect, PlacedRect } from '../placement/cells';
import type { PlanningWidget } from '../placement/placement-types';
import { isRect, placeOf } from './kit-node';
import { WorkspaceGridEngine } from './workspace-grid-engine';

/** A frame is moved by its title bar, a group by the free parts of the bar with its tabs. */
const NO_HANDLES = [
  `.${WIDGET_FRAME_CLASS} > :not(.${WIDGET_TITLEBAR_CLASS})`,
  `.${WIDGET_CONTROLS_CLASS}`,
  '.group-nested-item',
  '.widget-group-tab',
];

/** Made anew for each grid, which writes into them. */
const gridOptions = (): GridStackOptions => ({
  column: WORKSPACE_GRID.column,
  row: WORKSPACE_GRID.row,
  margin: WORKSPACE_GRID.margin,
  mode: 'float',
  animate: false,
  auto: false,
  staticGrid: true,
  alwaysShowResizeHandle: false,
  draggable: { cancel: NO_HANDLES.join(), scroll: false },
  resizable: { handles: 'all' },
  cellHeight: 1,
  engineClass: WorkspaceGridEngine,
});

const LIMITS = ['maxWidth', 'maxHeight', 'maxWidthMoveLeft', 'maxHeightMoveUp'] as const;

/** Lets go of an item that is being dragged or resized, as if the button had been released. */
function endGestures(element: GridItemHTMLElement): void {
  GridStack.getDD().draggable(element, 'destroy').resizable(element, 'destroy');
}

/** For the element of an item, as its `ref`: the kit lets go of it before it leaves the page. */
export const holdItem = (element: HTMLElement | null) => () => {
  const item = element as GridItemHTMLElement;
  endGestures(item);
  item.gridstackNode?.grid?.removeWidget(item, false, false);
};

/** The layout kit on one tab: it tracks the pointer, the engine decides what becomes of it. */
export class DeskGrid extends GridStack {
  declare engine: WorkspaceGridEngine;

  constructor(element: HTMLElement) {
    super(element, gridOptions());
  }

  /** The items on the screen stand where the tab has them. */
  setItems(widgets: readonly PlanningWidget[]): void {
    const elements = new Map(this.getGridItems().map((element) => [element.getAttribute('gs-id'), element]));
    for (const { id, layout } of widgets) {
      const element = elements.get(id);
      if (!element) continue;
      const limits = { minW: layout.minW, minH: layout.minH };
      if (element.gridstackNode) Object.assign(element.gridstackNode, limits);
      else this.makeWidget(element, { id, ...layout });
    }
    this.engine.place(widgets.map(({ id, layout }) => ({ id, ...layout })));
  }

  override destroy(removeElements?: boolean): this {
    this.offAll();
    // The kit has lost sight of the element that is being moved.
    for (const element of this.getGridItems()) endGestures(element);
    super.destroy(removeElements);
    return this;
  }

  /** Where the frame of an item at this place lies on the grid, in the page's pixels. */
  toPixels({ x, y, w, h }: CellRect): Box {
    const [width, height, { margin }] = [this.cellWidth(), this.getCellHeight(true), WORKSPACE_GRID];
    return {
      left: x * width + margin,
      top: y * height + margin,
      width: w * width - 2 * margin,
      height: h * height - 2 * margin,
    };
  }

  /** The cell at a point of the grid. */
  cellAt({ left, top }: Pick<Box, 'left' | 'top'>): Cell {
    return { x: Math.floor(left / this.cellWidth()), y: Math.floor(top / this.getCellHeight(true)) };
  }

  readPlaces(): readonly PlacedRect[] {
    return this.engine.nodes.map(placeOf).filter(isRect);
  }

  override prepareDragDrop(element: GridItemHTMLElement, force?: boolean): this {
    super.prepareDragDrop(element, force);
    const kit = GridStack.getDD();
    // The kit compares these limits, which are in the page's pixels, with the pointer's way on the window.
    if (kit.isResizable(element)) {
      kit.on(element, 'resizestart', () => {
        const scale = elementScale(element);
        const options = (element as DDElementHost).ddElement?.ddResizable?.option;
        for (const name of LIMITS) kit.resizable(element, 'option', name, (options?.[name] ?? 0) * scale);
      });
    }
    return this;
  }

  /** The kit would put the elements into another order after each gesture; they belong to the page. */
  _sortDom(): this {
    return this;
  }
}
