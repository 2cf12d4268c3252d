/*
 * Draws the line between two neighbouring panes and hosts the widget that takes the pointer for
 * resizing them. The line itself is the background of the container, styled on update from the
 * stored bounding, while the widget gets the same bounding as it is set. Which panes a drag
 * resizes is looked up through a callback, since panes may have been collapsed or opened after the
 * separator was made.
 */
import { type Bounding, emptyBounding } from '../bar';
import { PaneIdConstants, UpdateLevel } from '../constants';
import { SeparatorWidget } from '../widget/separator-widget';
import type { ChartFrame } from './chart-frame';
import type { DrawPane } from './pane';

/** The line between two panes, by which they are resized. */
export class SeparatorPane {
  readonly #chart: ChartFrame;
  readonly #container = document.createElement('div');
  readonly #bounding = emptyBounding();
  readonly #widget: SeparatorWidget;

  constructor(chart: ChartFrame, topPane: DrawPane, bottomPane: DrawPane, panes: () => readonly DrawPane[]) {
    this.#chart = chart;
    // The strip that takes the pointer reaches past the line.
    this.#container.style.cssText = 'position:relative;box-sizing:border-box';
    this.#widget = new SeparatorWidget(this.#container, topPane, () =>
      findDragPanes(panes(), topPane, bottomPane),
    );
  }

  getId(): string {
    return '';
  }

  getContainer(): HTMLElement {
    return this.#container;
  }

  getBounding(): Readonly<Bounding> {
    return this.#bounding;
  }

  getWidget(): SeparatorWidget {
    return this.#widget;
  }

  setBounding(bounding: Partial<Bounding>): this {
    Object.assign(this.#bounding, bounding);
    this.#widget.setBounding(bounding);
    return this;
  }

  update(level: UpdateLevel): void {
    // Other levels, such as a redraw of the overlay alone, leave the line untouched. A new
    // bounding or colour therefore shows after an update with one of these two levels.
    if (level !== UpdateLevel.All && level !== UpdateLevel.Separator) return;
    const { height, left, width } = this.#bounding;
    Object.assign(this.#container.style, {
      backgroundColor: this.#chart.getStyles().separator.color,
      height: `${height}px`,
      marginLeft: `${left}px`,
      width: `${width}px`,
    });
    this.#widget.update(level);
  }

  /**
   * The line is a styled element and not a canvas, so it is painted here as a rectangle in the
   * coordinates of the chart.
   */
  drawInto(picture: CanvasRenderingContext2D): void {
    const { left, top, width, height } = this.#bounding;
    picture.fillStyle = this.#chart.getStyles().separator.color;
    picture.fillRect(left, top, width, height);
  }

  destroy(): void {
    this.#widget.destroy();
    this.#container.remove();
  }
}

/**
 * The time axis is part of the list that is searched but has no height to give. Collapsed and
 * maximized panes are passed over as well.
 */
const isAdjustable = (pane: DrawPane) =>
  pane.getId() !== PaneIdConstants.X_AXIS && pane.getOptions().state === 'normal';

/** Next to a collapsed pane the nearest normal one beyond it is resized. */
function findDragPanes(
  panes: readonly DrawPane[],
  topPane: DrawPane,
  bottomPane: DrawPane,
): [DrawPane, DrawPane] | null {
  // Searches upwards from the pane above, that pane included. With panes A, B and C of which B is
  // collapsed, the separator between B and C yields A and C.
  const upper = panes.slice(0, panes.indexOf(topPane) + 1).findLast(isAdjustable);
  const lower = panes.slice(panes.indexOf(bottomPane)).find(isAdjustable);
  // Null means there is nothing to resize: one side has no open pane, or the lower pane found does
  // not allow dragging. That setting of the upper pane is not consulted.
  return upper && lower?.getOptions().dragEnabled ? [upper, lower] : null;
}
