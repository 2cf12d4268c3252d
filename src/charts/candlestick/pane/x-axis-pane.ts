/*
 * Joins the time axis and the one widget that shows it into a pane, and keeps the widget's cursor
 * in line with the axis settings.
 */
import { XAxisImp, type XAxisSettings } from '../axis/x-axis';
import type { PaneOptions } from '../options';
import type { StoreImp } from '../store/store';
import { XAxisWidget } from '../widget/x-axis-widget';
import type { ChartFrame } from './chart-frame';
import { DrawPane } from './pane';

/** The time axis, beneath all other panes. */
export class XAxisPane extends DrawPane {
  /**
   * Made after the base constructor, which provides the container, but before the axis is assigned
   * below.
   */
  readonly #main = new XAxisWidget(this.getContainer(), this);
  readonly #xAxis: XAxisImp;

  constructor(chart: ChartFrame, options: PaneOptions, store: StoreImp) {
    super(chart, options);
    this.#xAxis = new XAxisImp(this, store);
  }

  override getMainWidget(): XAxisWidget {
    return this.#main;
  }

  getXAxisComponent(): XAxisImp {
    return this.#xAxis;
  }

  overrideXAxis(settings: XAxisSettings): void {
    this.#xAxis.override(settings);
    // Read after the override, so the cursor follows the new setting.
    this.#main.setCursor(this.#xAxis.scrollZoomEnabled ? 'ew-resize' : 'default');
  }
}
