import { frameClock } from '@/charts/surface/frame-clock';
import type { PixelGrid } from '@/charts/surface/pixel-ratio';
import type { XAxisImp } from './axis/x-axis';
import type { Bounding, ChartSymbol } from './bar';
import { PaneIdConstants, UpdateLevel, Y_AXIS_ID_PREFIX } from './constants';
import type { Indicator, IndicatorFilter, LayoutFlags } from './contract';
import { ChartBox } from './layout/chart-box';
import { ChartLayout } from './layout/chart-layout';
import { RELAYOUT_ALL } from './layout/relayout';
import type { ChartOptions, PaneOptions } from './options';
import type { ChartFrame } from './pane/chart-frame';
import { ContentPane } from './pane/content-pane';
import type { DrawPane } from './pane/pane';
import type { SeparatorPane } from './pane/separator-pane';
import { XAxisPane } from './pane/x-axis-pane';
import { createStore, type StoreImp } from './store/store';
import type { Styles } from './styles/style-types';
import { createId } from './utils/create-id';

/** A chart's element with its panes and axes, and when they are laid out. */
export abstract class ChartPanes implements ChartFrame {
  abstract readonly id: string;
  protected readonly root: HTMLElement;
  protected readonly store: StoreImp;
  protected readonly panes: ChartLayout;
  readonly #container: HTMLElement;
  readonly #box: ChartBox;
  readonly #xAxisPane: XAxisPane;
  #flags: LayoutFlags = {};
  #layoutPending = false;
  #afterLayout: number | null = null;
  #destroyed = false;
  readonly #endWatch: () => void;

  constructor(container: HTMLElement, options: ChartOptions) {
    this.#container = container;
    this.#box = new ChartBox(container);
    this.root = this.#box.element;
    this.store = createStore(this, options);
    const { pane, yAxis } = this.store.getLayoutOptions();
    this.#xAxisPane = new XAxisPane(
      this,
      { ...pane, id: PaneIdConstants.X_AXIS, order: Number.MAX_SAFE_INTEGER },
      this.store,
    );
    this.panes = new ChartLayout(this, this.store, this.root, this.#xAxisPane);
    this.addPane(PaneIdConstants.CANDLE).createOrOverrideYAxis({ ...yAxis, id: createId(Y_AXIS_ID_PREFIX) });
    Object.assign(this.panes.size, this.#box.getSize());
    this.panes.run({ ...RELAYOUT_ALL, sort: true });
    this.#endWatch = this.#box.watch(this.#checkBox);
  }

  // ---- Size and pixels

  readonly #checkBox = (): void => {
    const { width, height } = this.#box.getSize();
    if (width !== this.panes.size.width || height !== this.panes.size.height) this.resize();
    else if (this.#box.measure()) this.updatePane(UpdateLevel.All);
  };

  resize(): void {
    this.#box.measure();
    Object.assign(this.panes.size, this.#box.getSize());
    this.layout({ ...RELAYOUT_ALL, secondMeasureWidth: true });
  }

  getPixelGrid(): PixelGrid {
    return this.#box.pixels;
  }

  // ---- Layout

  layout(flags: LayoutFlags): void {
    if (this.#destroyed) return;
    for (const [flag, wanted] of Object.entries(flags)) {
      if (wanted) this.#flags[flag as keyof LayoutFlags] = true;
    }
    if (this.#layoutPending) return;
    this.#layoutPending = true;
    queueMicrotask(this.#runLayout);
  }

  readonly #runLayout = (): void => {
    this.#layoutPending = false;
    if (this.#destroyed) return;
    // What the pass itself brings about, such as another visible range, is a request of its own.
    const flags = this.#flags;
    this.#flags = {};
    try {
      this.panes.run(flags);
    } catch (error) {
      reportError(error);
    }
    this.#afterLayout ??= frameClock.request(() => {
      this.#afterLayout = null;
      this.store.executeAction('onLayout', undefined);
    });
  };

  updatePane(level: UpdateLevel, paneId?: string): void {
    if (this.#destroyed) return;
    if (paneId === undefined) this.panes?.update(level);
    else this.getDrawPaneById(paneId)?.update(level);
  }

  // ---- Panes

  protected addPane(id: string): ContentPane {
    const pane = new ContentPane(this, { ...this.store.getLayoutOptions().pane, id });
    this.panes.add(pane);
    return pane;
  }

  getContainer(): HTMLElement {
    return this.#container;
  }

  getChartStore(): StoreImp {
    return this.store;
  }

  getStyles(): Styles {
    return this.store.getStyles();
  }

  getSymbol(): ChartSymbol | null {
    return this.store.getSymbol();
  }

  getIndicators(filter: IndicatorFilter = {}): Indicator[] {
    return this.store.getIndicatorsByFilter(filter);
  }

  getXAxis(): XAxisImp {
    return this.#xAxisPane.getXAxisComponent();
  }

  getXAxisPane(): XAxisPane {
    return this.#xAxisPane;
  }

  getDrawPanes(): DrawPane[] {
    return this.panes.panes;
  }

  getSeparatorPanes(): ReadonlyMap<DrawPane, SeparatorPane> {
    return this.panes.separators;
  }

  getDrawPaneById(paneId: string): DrawPane | null {
    return this.panes.panes.find((pane) => pane.getId() === paneId) ?? null;
  }

  protected contentPane(paneId: string): ContentPane | null {
    return this.panes.contentPanes.find((pane) => pane.getId() === paneId) ?? null;
  }

  getDom(paneId?: string, position: 'root' | 'main' | 'yAxis' = 'root'): HTMLElement | null {
    if (paneId === undefined) return this.root;
    const pane = this.getDrawPaneById(paneId);
    if (position === 'root') return pane?.getContainer() ?? null;
    return (position === 'main' ? pane?.getMainWidget() : pane?.getYAxisWidget())?.getContainer() ?? null;
  }

  getSize(paneId?: string, position: 'root' | 'main' | 'yAxis' = 'root'): Readonly<Bounding> | null {
    if (paneId === undefined) return { ...this.panes.size, left: 0, right: 0, top: 0 };
    const pane = this.getDrawPaneById(paneId);
    if (position === 'root') return pane?.getBounding() ?? null;
    return (position === 'main' ? pane?.getMainWidget() : pane?.getYAxisWidget())?.getBounding() ?? null;
  }

  getPaneOptions(): PaneOptions[];
  getPaneOptions(paneId: string): PaneOptions | null;
  getPaneOptions(paneId?: string): PaneOptions[] | PaneOptions | null {
    if (paneId === undefined) return this.panes.panes.map((pane) => pane.getOptions());
    return this.getDrawPaneById(paneId)?.getOptions() ?? null;
  }

  /** Of all panes without an id. */
  setPaneOptions({ id, ...options }: Partial<PaneOptions>): void {
    const height = options.height !== undefined && options.height > 0;
    const panes = id === undefined ? this.panes.panes : [this.getDrawPaneById(id)];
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
    if (sort || measureHeight) this.layout({ ...RELAYOUT_ALL, sort, measureHeight });
  }

  destroy(): void {
    this.#destroyed = true;
    if (this.#afterLayout !== null) frameClock.cancel(this.#afterLayout);
    this.#endWatch();
    this.panes.destroy();
    this.store.destroy();
    this.root.remove();
  }
}
