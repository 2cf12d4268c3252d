/*
 * Base of the stacked areas: it keeps the container, options and bounding of a pane and passes
 * sizing, updates, drawing and destruction on to the widgets. Subclasses supply the main widget
 * and may extend the list of widgets, which all those operations loop over. Bounding is recorded
 * first and reaches the container's style with the next update, so a layout can set it several
 * times before the DOM is touched. The y-axis methods at the end answer for a pane that has none.
 */
import type { PixelGrid } from '@/charts/surface/pixel-ratio';
import type { YAxis } from '../axis/axis-contract';
import { type Bounding, emptyBounding } from '../bar';
import { UpdateLevel } from '../constants';
import type { Pane, Widget } from '../contract';
import type { PaneOptions } from '../options';
import { merge } from '../utils/merge';
import type { DrawWidget } from '../widget/draw-widget';
import type { ChartFrame } from './chart-frame';

/** One of the areas stacked in a chart. */
export abstract class DrawPane implements Pane {
  readonly #chart: ChartFrame;
  readonly #container = document.createElement('div');
  readonly #bounding = emptyBounding();
  /**
   * The object passed in, not a copy; setOptions() merges into it.
   */
  readonly #options: PaneOptions;
  /**
   * The height last written to the container. NaN is unequal to every number, so the first update
   * writes the style in any case.
   */
  #height = Number.NaN;

  constructor(chart: ChartFrame, options: PaneOptions) {
    this.#chart = chart;
    this.#options = options;
    this.#container.style.cssText = 'position:relative;width:100%;overflow:hidden;box-sizing:border-box';
  }

  abstract getMainWidget(): DrawWidget;

  getId(): string {
    return this.#options.id;
  }

  getChart(): ChartFrame {
    return this.#chart;
  }

  getPixelGrid(): PixelGrid {
    return this.#chart.getPixelGrid();
  }

  getContainer(): HTMLElement {
    return this.#container;
  }

  getBounding(): Readonly<Bounding> {
    return this.#bounding;
  }

  getOptions(): PaneOptions {
    return this.#options;
  }

  setOptions(options: Partial<PaneOptions>): this {
    merge(this.#options, options);
    return this;
  }

  isFolded(): boolean {
    return this.#options.state === 'minimize';
  }

  /**
   * A subclass with more widgets has to override this, or they are neither sized, drawn nor
   * destroyed along with the pane.
   */
  getWidgets(): DrawWidget[] {
    return [this.getMainWidget()];
  }

  /** Height and place in the chart, for the pane and all in it. */
  setBounding(bounding: Partial<Bounding>): this {
    // Fields left out keep their values, so height and top can be set in one step of the layout
    // and width in another.
    Object.assign(this.#bounding, bounding);
    const { height, top } = this.#bounding;
    // Width and left are held back, because widgets side by side in a pane differ in them; the
    // layout sets those on each widget.
    for (const widget of this.getWidgets()) widget.setBounding({ height, top });
    return this;
  }

  update(level: UpdateLevel = UpdateLevel.Drawer): void {
    const { height } = this.#bounding;
    // The style is written just when the height has changed, which spares the browser needless
    // layout work on frequent redraws.
    if (height !== this.#height) {
      this.#height = height;
      this.#container.style.height = `${height}px`;
    }
    for (const widget of this.getWidgets()) widget.update(level);
  }

  /** Draws the pane into a picture of the whole chart. */
  drawInto(picture: CanvasRenderingContext2D, includeOverlay: boolean): void {
    for (const widget of this.getWidgets()) widget.drawInto(picture, includeOverlay);
  }

  destroy(): void {
    for (const widget of this.getWidgets()) widget.destroy();
    this.#container.remove();
  }

  // A pane without y-axes.

  getYAxisWidget(): Widget | null {
    return null;
  }

  getYAxisComponents(): YAxis[] {
    return [];
  }

  getYAxisComponentById(_id?: string): YAxis | null {
    return null;
  }

  getDefaultYAxisId(): string | null {
    return null;
  }

  isDefaultYAxis(_id: string): boolean {
    return false;
  }

  isManualYAxis(_id: string): boolean {
    return false;
  }
}
