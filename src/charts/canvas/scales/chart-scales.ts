import type { PriceFormatOptions, PriceFormatter, PriceScaleMode, PriceScaleOptions } from '../contract';
import {
  createChartPriceFormatter,
  createIndependentScaleFormatter,
  type PlainFormatter,
  tickMarkBaseFromFormatOptions,
} from '../formats/price-formatters';
import { PriceScale } from './price-scale';

export function createChartPriceScale(
  height: number,
  mode: PriceScaleMode,
  options: PriceScaleOptions = {},
): PriceScale {
  const needsBase = mode === 'percentage' || mode === 'indexed-to-100';
  const { baseValue, visibleRange, ...settings } = options;
  const base = needsBase ? { baseValue: baseValue ?? 1 } : undefined;
  const scale = new PriceScale({ ...settings, ...base, height, mode });
  if (visibleRange) scale.setVisibleRange(visibleRange);
  return scale;
}

const hasOwnFormat = ({ formatter, minMove, precision }: PriceFormatOptions) =>
  formatter !== undefined || minMove !== undefined || precision !== undefined;

const MOST_TEXTS = 500;

/** An axis writes the same values in every frame, and to make a text of a number takes its time. */
function remembering(formatter: PlainFormatter, scale?: PriceScale): PriceFormatter {
  const texts = new Map<number, string>();
  let extent: number | undefined;
  return {
    format(value) {
      const shown = scale && extentOf(scale);
      if (shown !== extent || texts.size >= MOST_TEXTS) texts.clear();
      extent = shown;
      let text = texts.get(value);
      if (text === undefined) {
        text = formatter.format(value, extent);
        // Rounded to nothing, a small loss is no loss.
        if (/^-[0.,]*%?$/.test(text)) text = text.slice(1);
        texts.set(value, text);
      }
      return text;
    },
  };
}

/** From one end of its axis to the other, as the axis writes it. */
function extentOf(scale: PriceScale): number {
  const { min, max } = scale.visibleRange;
  return Math.abs(scale.priceToDisplayValue(max) - scale.priceToDisplayValue(min));
}

type Entry = { scale: PriceScale; formatter: PriceFormatter; tickMarkBase: number };

/** The price scales of a chart by their ids, and how each writes its values. */
export class ChartScales {
  readonly #entries = new Map<string, Entry>();
  readonly #mainFormatter: PriceFormatter;
  /** Of studies, volumes and whatever has no format of its own. */
  readonly #plainFormatter = createIndependentScaleFormatter();

  constructor(mainFormatter: PriceFormatter) {
    this.#mainFormatter = mainFormatter;
  }

  /** One that shows the primary series' prices. */
  addMain(id: string, scale: PriceScale, format: PriceFormatOptions): void {
    const tickMarkBase = tickMarkBaseFromFormatOptions(format);
    const formatter = format.formatter ?? remembering(this.#mainFormatter);
    this.#entries.set(id, { scale, formatter, tickMarkBase });
  }

  addIndependent(id: string, scale: PriceScale, format: PriceFormatOptions = {}): void {
    const isPlain = !hasOwnFormat(format);
    const own: PlainFormatter = isPlain ? this.#plainFormatter : createChartPriceFormatter('linear', format);
    const written: PlainFormatter =
      scale.mode === 'percentage' ? { format: (value, extent) => `${own.format(value, extent)}%` } : own;
    const formatter = format.formatter ? written : remembering(written, isPlain ? scale : undefined);
    this.#entries.set(id, { scale, formatter, tickMarkBase: tickMarkBaseFromFormatOptions(format) });
  }

  remove(id: string): void {
    this.#entries.delete(id);
  }

  require(id: string): PriceScale {
    return this.#require(id).scale;
  }
  /** A price as its axis shows it, which may be in per cent. */
  shown(id: string, price: number): number {
    return this.require(id).priceToDisplayValue(price);
  }
  tickMarkBase(id: string): number {
    return this.#require(id).tickMarkBase;
  }
  format(id: string, value: number): string {
    return this.#require(id).formatter.format(value);
  }

  #require(id: string): Entry {
    const entry = this.#entries.get(id);
    if (!entry) throw new RangeError(`Unknown Canvas price scale: ${id}`);
    return entry;
  }
}
