/*
 * Holds the main widget of a pane together with its y-axes and the widgets that show them. Axes
 * and widgets sit in separate maps under the same ids, since an axis can exist without a widget.
 * Requests to create or change an axis come through one method, which keeps both maps, the default
 * id and the cursor in step. The layout reads the axes to build ticks and the widgets to form
 * columns, so an axis without a widget still gets ticks but takes no width.
 */
import { YAxisImp } from '../axis/y-axis';
import type { YAxisRequest } from '../axis/y-axis-template';
import { getYAxisType } from '../axis/y-axis-types';
import { PaneIdConstants } from '../constants';
import type { PaneOptions } from '../options';
import { createIndicatorPaneViews } from '../view/main-views';
import { CandleWidget } from '../widget/candle-widget';
import type { DrawWidget } from '../widget/draw-widget';
import { MainWidget } from '../widget/main-widget';
import { YAxisWidget } from '../widget/y-axis-widget';
import type { ChartFrame } from './chart-frame';
import { DrawPane } from './pane';

/** A pane with y-axes: that of the candles, or one below it. */
export class ContentPane extends DrawPane {
  readonly #main: MainWidget;
  /** In the order they were first made. */
  readonly #yAxes = new Map<string, YAxisImp>();
  /** In the order the widgets were made, which is that of their columns. */
  readonly #yAxisWidgets = new Map<string, YAxisWidget>();
  readonly #manual = new Set<string>();
  /**
   * The oldest axis still present, or null without axes; lookups that name no id fall back on it.
   */
  #defaultId: string | null = null;

  constructor(chart: ChartFrame, options: PaneOptions) {
    super(chart, options);
    this.#main =
      options.id === PaneIdConstants.CANDLE
        ? new CandleWidget(this.getContainer(), this)
        : new MainWidget(this.getContainer(), this, createIndicatorPaneViews);
  }

  override getMainWidget(): DrawWidget {
    return this.#main;
  }

  override getWidgets(): DrawWidget[] {
    return [this.#main, ...this.#yAxisWidgets.values()];
  }

  getYAxisWidgets(): YAxisWidget[] {
    return [...this.#yAxisWidgets.values()];
  }

  getYAxisWidgetById(id = this.#defaultId): YAxisWidget | null {
    // Leaving the id out means the default axis, whereas an explicit null finds nothing.
    return (id !== null && this.#yAxisWidgets.get(id)) || null;
  }

  override getYAxisWidget(): YAxisWidget | null {
    return this.getYAxisWidgetById();
  }

  override getYAxisComponents(): YAxisImp[] {
    return [...this.#yAxes.values()];
  }

  override getYAxisComponentById(id = this.#defaultId): YAxisImp | null {
    return (id !== null && this.#yAxes.get(id)) || null;
  }

  override getDefaultYAxisId(): string | null {
    return this.#defaultId;
  }

  override isDefaultYAxis(id: string): boolean {
    return id === this.#defaultId;
  }

  override isManualYAxis(id: string): boolean {
    return this.#manual.has(id);
  }

  setManualYAxis(id: string, manual: boolean): void {
    if (manual) this.#manual.add(id);
    else this.#manual.delete(id);
  }

  /** Another type of axis takes the place of the present one; any change makes its range automatic again. */
  createOrOverrideYAxis(request: YAxisRequest & { id: string }): YAxisImp {
    const { id, name } = request;
    let yAxis = this.#yAxes.get(id);
    let needWidget = request.needWidget;
    // A request without a name keeps an existing axis whatever its type, and makes a 'normal' one
    // if there is none.
    if (!yAxis || (name !== undefined && name !== yAxis.name)) {
      // The old widget was built around the axis being replaced, so it has to go first; otherwise
      // the check for an existing widget below would keep it. The new widget joins the end of its
      // map and may thus change columns, while the axis keeps its place in the other map.
      this.#dropWidget(id);
      yAxis = new YAxisImp(this, getYAxisType(name ?? 'normal'));
      this.#yAxes.set(id, yAxis);
      this.#defaultId ??= id;
      // An axis made just now gets a widget unless the request says false. For an axis that stays,
      // an undefined value leaves things as they are: a widget is neither added nor dropped.
      needWidget ??= true;
    }
    yAxis.setAutoCalcTickFlag(true);
    yAxis.override({ ...request, paneId: this.getId() });
    if (needWidget === false) this.#dropWidget(id);
    else if (needWidget && !this.#yAxisWidgets.has(id)) {
      this.#yAxisWidgets.set(id, new YAxisWidget(this.getContainer(), this, yAxis));
    }
    // A new widget takes over the present height and top of the pane at once; its left edge and
    // width come from the next measuring of widths.
    const { height, top } = this.getBounding();
    const widget = this.#yAxisWidgets.get(id);
    widget?.setBounding({ height, top });
    widget?.setCursor(yAxis.scrollZoomEnabled ? 'ns-resize' : 'default');
    return yAxis;
  }

  removeYAxis(id: string): boolean {
    if (!this.#yAxes.delete(id)) return false;
    this.#manual.delete(id);
    this.#dropWidget(id);
    // Map keys come in insertion order, so the oldest remaining axis becomes the default, or null
    // when the last one is gone.
    if (this.#defaultId === id) this.#defaultId = this.#yAxes.keys().next().value ?? null;
    return true;
  }

  #dropWidget(id: string): void {
    this.#yAxisWidgets.get(id)?.destroy();
    this.#yAxisWidgets.delete(id);
  }
}
