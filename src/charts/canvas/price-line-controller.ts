import type { LineStyle } from './contract';
import { InvalidationMask } from './invalidation-mask';

type Binding = { paneId: string; priceScaleId: string };

type PriceLineLook = {
  price: number;
  color: string;
  /** Of title and axis label; the line's colour when absent. */
  labelColor: string;
  lineWidth: number;
  lineStyle: LineStyle;
  axisLabelVisible: boolean;
  title: string;
  /** Out of sight the title stands at the pane's edge. */
  outOfRangeHint: boolean;
  includeInAutoscale: boolean;
};
export type PriceLine = { id: string; ownerSeriesId?: string | undefined } & Binding & PriceLineLook;
export type PriceLineOptions = { id?: string; price: number } & Partial<Binding> & Partial<PriceLineLook>;

export type PriceLineApi = {
  readonly id: string;
  applyOptions(patch: Partial<PriceLineLook>): void;
  options(): PriceLine;
  remove(): void;
};
export type PriceLinesApi = {
  create(options: PriceLineOptions): PriceLineApi;
  get(id: string): PriceLineApi | undefined;
  list(): PriceLineApi[];
  remove(id: string): void;
  clear(): void;
};

type Needs = {
  assertMutable(): void;
  invalidate(mask: number): void;
  resolveBinding(paneId?: string, priceScaleId?: string): Binding;
  defaultColor(): string;
};

const LOOK: readonly (keyof PriceLineLook)[] = [
  'price',
  'color',
  'labelColor',
  'lineWidth',
  'lineStyle',
  'axisLabelVisible',
  'title',
  'outOfRangeHint',
  'includeInAutoscale',
];

/** The lines at single prices, of pages and of series. */
export class CanvasPriceLineController {
  readonly api: PriceLinesApi = Object.freeze<PriceLinesApi>({
    create: (options) => this.create(options),
    get: (id) => this.#lines.get(id)?.api,
    list: () => [...this.#lines.values()].map(({ api }) => api),
    remove: (id) => {
      this.#needs.assertMutable();
      this.#removeWhere((line) => line.id === id);
    },
    clear: () => {
      this.#needs.assertMutable();
      this.#removeWhere(() => true);
    },
  });
  readonly #needs: Needs;
  readonly #lines = new Map<string, { line: PriceLine; api: PriceLineApi }>();
  #nextId = 1;

  constructor(needs: Needs) {
    this.#needs = needs;
  }

  create(options: PriceLineOptions, ownerSeriesId?: string): PriceLineApi {
    this.#needs.assertMutable();
    const binding = this.#needs.resolveBinding(options.paneId, options.priceScaleId);
    const id = options.id ?? `price-line-${this.#nextId++}`;
    if (this.#lines.has(id)) throw new Error(`Canvas price line already exists: ${id}`);
    const color = options.color ?? this.#needs.defaultColor();
    const line: PriceLine = {
      id,
      price: options.price,
      color,
      labelColor: options.labelColor ?? color,
      lineWidth: options.lineWidth ?? 1,
      lineStyle: options.lineStyle ?? 'dashed',
      axisLabelVisible: options.axisLabelVisible ?? true,
      title: options.title ?? '',
      outOfRangeHint: options.outOfRangeHint ?? false,
      includeInAutoscale: options.includeInAutoscale ?? false,
      ownerSeriesId,
      ...binding,
    };
    const api = Object.freeze<PriceLineApi>({
      id,
      applyOptions: (patch) => this.#change(line, patch),
      options: () => ({ ...this.#require(line) }),
      remove: () => this.api.remove(id),
    });
    this.#lines.set(id, { line, api });
    this.#needs.invalidate(InvalidationMask.Series);
    return api;
  }

  snapshot(): readonly PriceLine[] {
    return [...this.#lines.values()].map(({ line }) => line);
  }
  removeOwnedBySeries(seriesId: string): void {
    this.#removeWhere(({ ownerSeriesId }) => ownerSeriesId === seriesId);
  }
  removeOwnedByPane(paneId: string): void {
    this.#removeWhere((line) => line.paneId === paneId);
  }
  /** A line has no place without its scale. */
  removeOwnedByScale(scaleId: string): void {
    this.#removeWhere(({ priceScaleId }) => priceScaleId === scaleId);
  }

  #change(line: PriceLine, patch: Partial<PriceLineLook>): void {
    this.#needs.assertMutable();
    this.#require(line);
    for (const name of LOOK) if (patch[name] !== undefined) Object.assign(line, { [name]: patch[name] });
    this.#needs.invalidate(InvalidationMask.Series);
  }
  #require(line: PriceLine): PriceLine {
    if (this.#lines.get(line.id)?.line !== line) throw new Error(`Unknown Canvas price line: ${line.id}`);
    return line;
  }
  #removeWhere(isMeant: (line: PriceLine) => boolean): void {
    const meant = this.snapshot().filter(isMeant);
    for (const { id } of meant) this.#lines.delete(id);
    if (meant.length > 0) this.#needs.invalidate(InvalidationMask.Series);
  }
}
