import { UpdateLevel, WidgetNameConstants } from '../constants';
import type { ChartPointerEvent } from '../eventful';
import type { DrawPane } from '../pane/pane';
import { throttle } from '../utils/throttle';
import { draggedHeights } from './separator-drag';
import { WidgetImp } from './widget';

/** Height of the strip that takes the pointer, however thin the line is. */
export const REAL_SEPARATOR_HEIGHT = 7;
const DRAG_STEP_MS = 20;

type Drag = { startY: number; panes: [DrawPane, DrawPane]; heights: [number, number] };

export class SeparatorWidget extends WidgetImp<DrawPane> {
  readonly #findPanes: () => [DrawPane, DrawPane] | null;
  #drag: Drag | null = null;

  constructor(container: HTMLElement, topPane: DrawPane, findPanes: () => [DrawPane, DrawPane] | null) {
    super(container, topPane);
    this.#findPanes = findPanes;
    this.getContainer().style.cssText = `position:absolute;width:100%;top:-3px;height:${REAL_SEPARATOR_HEIGHT}px;z-index:20;cursor:ns-resize`;
    const dragTo = throttle((event: ChartPointerEvent) => this.#dragTo(event), DRAG_STEP_MS);
    this.registerEvent('mouseDownEvent', (event) => this.#press(event))
      .registerEvent('pressedMouseMoveEvent', (event) => dragTo(event) ?? true)
      .registerEvent('mouseUpEvent', () => this.#release())
      .registerEvent('mouseEnterEvent', () => this.#highlight(this.#findPanes() !== null))
      .registerEvent('mouseLeaveEvent', () => this.#drag === null && this.#highlight(false));
  }

  override getName() {
    return WidgetNameConstants.SEPARATOR;
  }

  protected override updateImp(level: UpdateLevel): void {
    if (level !== UpdateLevel.All && level !== UpdateLevel.Separator) return;
    const { size } = this.getPane().getChart().getStyles().separator;
    this.getContainer().style.top = `${-Math.floor((REAL_SEPARATOR_HEIGHT - size) / 2)}px`;
  }

  #press({ fromPageTop }: ChartPointerEvent): boolean {
    const panes = this.#findPanes();
    this.#drag = panes && {
      startY: fromPageTop,
      panes,
      heights: [panes[0].getBounding().height, panes[1].getBounding().height],
    };
    return panes !== null;
  }

  #dragTo({ fromPageTop }: ChartPointerEvent): boolean {
    const drag = this.#drag;
    if (!drag || !this.#findPanes()) return true;
    const [upper, lower] = drag.panes;
    const heights = draggedHeights(
      { height: drag.heights[0], minHeight: upper.getOptions().minHeight },
      { height: drag.heights[1], minHeight: lower.getOptions().minHeight },
      fromPageTop - drag.startY,
    );
    if (!heights) return true;
    upper.setOptions({ height: heights[0] });
    lower.setOptions({ height: heights[1] });
    const chart = this.getPane().getChart();
    chart.getChartStore().executeAction('onPaneDrag', { paneId: lower.getId() });
    chart.layout({
      measureHeight: true,
      measureWidth: true,
      update: true,
      buildYAxisTick: true,
      forceBuildYAxisTick: true,
    });
    return true;
  }

  #release(): boolean {
    this.#drag = null;
    this.#highlight(false);
    return true;
  }

  #highlight(on: boolean): boolean {
    const { activeBackgroundColor } = this.getPane().getChart().getStyles().separator;
    this.getContainer().style.backgroundColor = on ? activeBackgroundColor : 'transparent';
    return true;
  }
}
