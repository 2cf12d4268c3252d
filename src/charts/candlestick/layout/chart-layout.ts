import { PaneIdConstants, UpdateLevel } from '../constants';
import type { LayoutFlags } from '../contract';
import type { ChartFrame } from '../pane/chart-frame';
import type { ContentPane } from '../pane/content-pane';
import type { DrawPane } from '../pane/pane';
import { SeparatorPane } from '../pane/separator-pane';
import type { XAxisPane } from '../pane/x-axis-pane';
import type { StoreImp } from '../store/store';
import { paneHeights } from './pane-heights';
import { yAxisColumns } from './y-axis-columns';

/** The panes of a chart from the top down, and how they share its room. */
export class ChartLayout {
  readonly #chart: ChartFrame;
  readonly #store: StoreImp;
  readonly #root: HTMLElement;
  readonly #xAxisPane: XAxisPane;
  #contentPanes: ContentPane[] = [];
  #separators = new Map<DrawPane, SeparatorPane>();
  readonly size = { width: 0, height: 0 };

  constructor(chart: ChartFrame, store: StoreImp, root: HTMLElement, xAxisPane: XAxisPane) {
    this.#chart = chart;
    this.#store = store;
    this.#root = root;
    this.#xAxisPane = xAxisPane;
  }

  get contentPanes(): readonly ContentPane[] {
    return this.#contentPanes;
  }

  get separators(): ReadonlyMap<DrawPane, SeparatorPane> {
    return this.#separators;
  }

  /** The time axis is the last of them. */
  get panes(): DrawPane[] {
    return [...this.#contentPanes, this.#xAxisPane];
  }

  add(pane: ContentPane): void {
    this.#contentPanes.push(pane);
  }

  remove(pane: ContentPane): void {
    this.#contentPanes = this.#contentPanes.filter((one) => one !== pane);
    pane.destroy();
  }

  run(flags: LayoutFlags): void {
    if (flags.sort) this.#sort();
    if (flags.measureHeight) this.#measureHeights();
    // Another width of the candles brings other bars into view, and so other prices to fit in.
    if (this.#buildTicksAndMeasureWidth(flags) || flags.secondMeasureWidth) {
      this.#buildTicksAndMeasureWidth({ ...flags, buildYAxisTick: true });
    }
    if (!flags.update) return;
    const xAxis = this.#xAxisPane.getXAxisComponent();
    const times = JSON.stringify(xAxis.getTicks());
    xAxis.buildTicks(true);
    for (const pane of this.#contentPanes) this.#updatePane(pane, UpdateLevel.All);
    // A live price leaves the times as they are.
    const isSame = !flags.forceBuildYAxisTick && times === JSON.stringify(xAxis.getTicks());
    this.#updatePane(this.#xAxisPane, isSame ? UpdateLevel.Overlay : UpdateLevel.All);
  }

  update(level: UpdateLevel): void {
    for (const pane of this.panes) this.#updatePane(pane, level);
  }

  #updatePane(pane: DrawPane, level: UpdateLevel): void {
    pane.update(level);
    this.#separators.get(pane)?.update(level);
  }

  destroy(): void {
    for (const separator of this.#separators.values()) separator.destroy();
    for (const pane of this.panes) pane.destroy();
    this.#separators.clear();
    this.#contentPanes = [];
  }

  #sort(): void {
    this.#contentPanes = this.#contentPanes.toSorted(
      (one, other) => one.getOptions().order - other.getOptions().order,
    );
    for (const separator of this.#separators.values()) separator.destroy();
    this.#separators = new Map();
    this.#contentPanes.forEach((pane, at) => {
      const above = this.#contentPanes[at - 1];
      if (above) this.#separators.set(pane, new SeparatorPane(this.#chart, above, pane, () => this.panes));
    });
    this.#root.append(
      ...this.panes.flatMap((pane) => {
        const separator = this.#separators.get(pane);
        return separator ? [separator.getContainer(), pane.getContainer()] : [pane.getContainer()];
      }),
    );
  }

  #measureHeights(): void {
    const xAxisHeight = this.#xAxisPane.getXAxisComponent().getAutoSize();
    const { heights, separatorHeight } = paneHeights(
      Math.max(this.size.height - xAxisHeight, 0),
      this.#store.getStyles().separator.size,
      this.#contentPanes.map((pane) => ({
        ...pane.getOptions(),
        isCandle: pane.getId() === PaneIdConstants.CANDLE,
      })),
    );
    let top = 0;
    this.#contentPanes.forEach((pane, at) => {
      const separator = this.#separators.get(pane);
      separator?.setBounding({ height: separatorHeight, top });
      if (separator) top += separatorHeight;
      pane.setBounding({ height: heights[at], top });
      top += heights[at] ?? 0;
    });
    this.#xAxisPane.setBounding({ height: xAxisHeight, top });
  }

  #buildTicksAndMeasureWidth({ measureWidth, buildYAxisTick, forceBuildYAxisTick }: LayoutFlags): boolean {
    let measures = measureWidth ?? false;
    if (buildYAxisTick || forceBuildYAxisTick) {
      for (const pane of this.#contentPanes) {
        for (const yAxis of pane.getYAxisComponents()) {
          if (yAxis.buildTicks(forceBuildYAxisTick ?? false)) measures = true;
        }
      }
    }
    return measures && this.#measureWidths();
  }

  #measureWidths(): boolean {
    const { width } = this.size;
    const { main, places } = yAxisColumns(
      width,
      this.#contentPanes.map((pane) =>
        pane.getYAxisWidgets().map((widget) => {
          const yAxis = widget.getAxisComponent();
          const { id, position, inside } = yAxis;
          return { id, position, inside, size: yAxis.getAutoSize() };
        }),
      ),
    );
    const isOther = this.#store.setTotalBarSpace(main.width);
    const separatorPlace = this.#store.getStyles().separator.fill ? { left: 0, width, right: 0 } : main;
    for (const separator of this.#separators.values()) separator.setBounding(separatorPlace);
    this.#contentPanes.forEach((pane, at) => {
      pane.setBounding({ width });
      pane.getMainWidget().setBounding(main);
      for (const widget of pane.getYAxisWidgets()) {
        widget.setBounding(places[at]?.get(widget.getAxisComponent().id) ?? {});
      }
    });
    this.#xAxisPane.setBounding({ width });
    this.#xAxisPane.getMainWidget().setBounding(main);
    return isOther;
  }
}
