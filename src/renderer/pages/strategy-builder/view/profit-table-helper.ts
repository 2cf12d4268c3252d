import { formatNumber, isFiniteNumber } from '@/shared-core/format/numbers';
import { formatPercentValue } from '@/strategy-core/display/formatters';
import { FORMAT_FLAGS, PriceFormat, type PriceFormatDto } from '@/strategy-core/format/price-format';
import { OutputType } from '@/strategy-core/strategy/output-type';
import type { ProfitCell, TableRow } from '@/strategy-core/table/profit-table';
import type { Rgb } from '@/ui/rgb';

const GAIN: Rgb = [220, 45, 45];
const LOSS: Rgb = [40, 180, 90];

const PERCENTAGES: readonly OutputType[] = [
  OutputType.PercentCollateral,
  OutputType.PercentMaxRisk,
  OutputType.PercentProfitLoss,
];

export interface CellColor {
  channels: Rgb;
  /** From 0 to 1. */
  opacity: number;
}

const isCell = (value: TableRow[string]): value is ProfitCell => typeof value === 'object' && value !== null;

/** How the cells of a profit table are written and coloured. */
export class ProfitLossTableHelper {
  readonly #priceFormat: PriceFormat;
  readonly #optionDecimals: number;
  /** Whole amounts come again and again. */
  readonly #profits = new Map<number, string>();

  /** Options on funds are traded in more decimals than the two that other values have. */
  constructor(priceFormat: PriceFormatDto, optionDecimals = 2) {
    this.#priceFormat = this.createFormatter(priceFormat);
    this.#optionDecimals = Math.max(2, optionDecimals);
  }

  createFormatter(priceFormat: PriceFormatDto): PriceFormat {
    return PriceFormat.fromDto(priceFormat);
  }

  formatCellValue(row: TableRow, key: string, outputType: OutputType): string {
    if (key === 'price') return this.#priceFormat.format(row.price);
    if (key === 'percent') return this.formatPercentage(row.percent);
    const cell = row[key];
    if (!isCell(cell)) return '—';
    if (outputType === OutputType.ProfitLoss) return this.formatProfitLoss(cell.value);
    if (outputType === OutputType.ContractValue) return this.formatPrice(cell.value, this.#optionDecimals);
    return PERCENTAGES.includes(outputType)
      ? this.formatPercentage(cell.value)
      : this.formatPrice(cell.value);
  }

  formatPercentage(value: number, addSign = false, threshold = 10): string {
    return formatPercentValue(value, addSign, threshold);
  }

  formatPrice(value: number, decimals = 2): string {
    return isFiniteNumber(value) ? formatNumber(value, decimals, decimals) : '—';
  }

  formatProfitLoss(value: number): string {
    const amount = Math.round(value);
    let text = this.#profits.get(amount);
    if (text === undefined) {
      text = this.#priceFormat.format(amount, FORMAT_FLAGS.NO_CURRENCY);
      this.#profits.set(amount, text);
    }
    return text;
  }

  shouldShowBackground(key: string): boolean {
    return key !== 'price' && key !== 'percent';
  }

  getBackgroundColor(cell: ProfitCell, maxRange: number, minRange: number): string {
    return this.calculateBackgroundColor(cell.value, maxRange, minRange);
  }

  calculateBackgroundColor(value: number, maxRange: number, minRange: number): string {
    const { channels, opacity } = this.getCellColor(value, maxRange, minRange);
    return `rgb(${channels.join(' ')} / ${opacity})`;
  }

  /** Red for gains, green for losses, the stronger the nearer to the table's largest value, which stands out. */
  getCellColor(value: number, maxRange: number, minRange: number): CellColor {
    const percent = (value / Math.max(Math.abs(maxRange), Math.abs(minRange))) * 100 || 0;
    const size = Math.abs(percent);
    const shade = size >= 99.5 ? 0.6 + 0.3 * (1 - Math.min(1, (size - 100) / 500)) : 1;
    const [red, green, blue] = percent >= 0 ? GAIN : LOSS;
    return { channels: [red * shade, green * shade, blue * shade], opacity: Math.min(1, size / 100) };
  }
}
