/*
 * Turns layout flags into positions and ticks for the stack of panes. A run goes in a fixed order:
 * sort the panes, share out the height, build the price ticks and from them the widths of the axis
 * columns, then rebuild the time ticks and draw. Heights come first because the bounding of a pane
 * is in place before its ticks are built, and widths follow the ticks because the axes are sized
 * after them. The size is written from outside before a run and is read here by both measuring
 * steps.
 */
import { PaneIdConstants, UpdateLevel } from '../constants';
import type { LayoutFlags } from '../contract';
import type { StoreImp } from '../store/store';
import { paneHeights } from './pane-heights';
import type { PaneStack } from './pane-stack';
import { yAxisColumns } from './y-axis-columns';

type ChartLayoutNeeds = { stack: PaneStack; store: Pick<StoreImp, 'getStyles' | 'setTotalBarSpace'> };

/** How the panes of a chart share its room. */
export class ChartLayout {
  readonly #stack: PaneStack;
  readonly #store: ChartLayoutNeeds['store'];
  readonly size = { width: 0, height: 0 };

  constructor({ stack, store }: ChartLayoutNeeds) {
    this.#stack = stack;
    this.#store = store;
  }

  run(flags: LayoutFlags): void {
    if (flags.sort) this.#stack.sort();
    if (flags.measureHeight) this.#measureHeights();
    // Another width of the candles brings other bars into view, and so other prices to fit in.
    if (this.#buildTicksAndMeasureWidth(flags) || flags.secondMeasureWidth) {
      // The first pass reports true when the store took another bar space from the new main width.
      // The second pass then builds the ticks even if the flags did not ask for it. Its own result
      // is dropped, so widths that keep influencing each other cannot loop.
      this.#buildTicksAndMeasureWidth({ ...flags, buildYAxisTick: true });
    }
    if (!flags.update) return;
    const { contentPanes, xAxisPane } = this.#stack;
    const xAxis = xAxisPane.getXAxisComponent();
    // Taken as text before the rebuild, so that the comparison below goes by content and not by
    // whether the array is the same object.
    const times = JSON.stringify(xAxis.getTicks());
    xAxis.buildTicks(true);
    for (const pane of contentPanes) this.#stack.updatePane(pane, UpdateLevel.All);
    // A live price leaves the times as they are.
    const isSame = !flags.forceBuildYAxisTick && times === JSON.stringify(xAxis.getTicks());
    this.#stack.updatePane(xAxisPane, isSame ? UpdateLevel.Overlay : UpdateLevel.All);
  }

  #measureHeights(): void {
    const { contentPanes, separators, xAxisPane } = this.#stack;
    const xAxisHeight = xAxisPane.getXAxisComponent().getAutoSize();
    const { heights, separatorHeight } = paneHeights(
      Math.max(this.size.height - xAxisHeight, 0),
      this.#store.getStyles().separator.size,
      contentPanes.map((pane) => ({
        ...pane.getOptions(),
        isCandle: pane.getId() === PaneIdConstants.CANDLE,
      })),
    );
    // With a height of 606, a time axis of 30 and separators of 1, three panes may get 374, 100
    // and 100. Their tops are then 0, 375 and 476, the separators lie at 374 and 475, and the time
    // axis starts at 576. The first pane has no separator, so nothing is added for it.
    let top = 0;
    contentPanes.forEach((pane, at) => {
      const separator = separators.get(pane);
      separator?.setBounding({ height: separatorHeight, top });
      if (separator) top += separatorHeight;
      pane.setBounding({ height: heights[at], top });
      top += heights[at] ?? 0;
    });
    xAxisPane.setBounding({ height: xAxisHeight, top });
  }

  #buildTicksAndMeasureWidth({ measureWidth, buildYAxisTick, forceBuildYAxisTick }: LayoutFlags): boolean {
    let measures = measureWidth ?? false;
    if (buildYAxisTick || forceBuildYAxisTick) {
      for (const pane of this.#stack.contentPanes) {
        for (const yAxis of pane.getYAxisComponents()) {
          // Ticks that report a change make the widths be measured even without the flag. The loop
          // does not stop at the first such axis, since every axis needs its ticks.
          if (yAxis.buildTicks(forceBuildYAxisTick ?? false)) measures = true;
        }
      }
    }
    return measures && this.#measureWidths();
  }

  #measureWidths(): boolean {
    const { contentPanes, separators, xAxisPane } = this.#stack;
    const { width } = this.size;
    const { main, places } = yAxisColumns(
      width,
      contentPanes.map((pane) =>
        pane.getYAxisWidgets().map((widget) => {
          const yAxis = widget.getAxisComponent();
          const { id, position, inside } = yAxis;
          return { id, position, inside, size: yAxis.getAutoSize() };
        }),
      ),
    );
    const isOther = this.#store.setTotalBarSpace(main.width);
    const separatorPlace = this.#store.getStyles().separator.fill ? { left: 0, width, right: 0 } : main;
    for (const separator of separators.values()) separator.setBounding(separatorPlace);
    contentPanes.forEach((pane, at) => {
      // A pane hands just height and top on to its widgets, so the main widget and the axes get
      // their horizontal places one by one here.
      pane.setBounding({ width });
      pane.getMainWidget().setBounding(main);
      for (const widget of pane.getYAxisWidgets()) {
        widget.setBounding(places[at]?.get(widget.getAxisComponent().id) ?? {});
      }
    });
    xAxisPane.setBounding({ width });
    xAxisPane.getMainWidget().setBounding(main);
    return isOther;
  }
}
