import { type Currency, YUAN } from '@/shared-core/format/currency';
import { withDecimalPoint } from '@/shared-core/format/numbers';
import { getTickPrecision } from '@/shared-core/format/prices';

export const FORMAT_FLAGS = { SHOW_PLUS: 1, NO_CURRENCY: 2 } as const;

/** The price format record of the market data object. */
export interface PriceFormatDto {
  type: number;
  increment: number;
  decimals?: number;
}

const CURRENCY = 0;
const FRACTION = 2;

const formatters = new Map<number, Intl.NumberFormat>();

/** How an instrument's prices are written: as money, as plain decimals, or as a count of ticks after an apostrophe. */
export class PriceFormat {
  static readonly Default = new PriceFormat();

  readonly type: number;
  readonly increment: number;
  readonly decimals: number;
  readonly #currency: Currency;

  constructor(type = CURRENCY, increment = 0.01, decimals?: number, currency = YUAN) {
    this.type = type;
    this.increment = increment;
    this.decimals = decimals ?? PriceFormat.getDecimalPlaces(increment);
    this.#currency = currency;
  }

  static fromDto(dto: PriceFormatDto): PriceFormat {
    return new PriceFormat(dto.type, dto.increment, dto.decimals);
  }

  /** Digits after the decimal point of the increment's shortest plain text. */
  static getDecimalPlaces(increment: number): number {
    return getTickPrecision(increment) ?? 0;
  }

  /** Formatters are costly to make: there is one for each number of decimals. */
  static getOrCreateFormat(decimals: number): Intl.NumberFormat {
    let formatter = formatters.get(decimals);
    if (!formatter) {
      formatter = new Intl.NumberFormat('zh-CN', {
        useGrouping: false,
        minimumFractionDigits: Math.min(decimals, 2),
        maximumFractionDigits: decimals,
      });
      formatters.set(decimals, formatter);
    }
    return formatter;
  }

  /** Reads a price as people type it: full-width digits, Chinese full stops, currency signs, either separator. 0 when unreadable. */
  static parseFloat(value: unknown): number {
    if (typeof value !== 'string') return typeof value === 'number' && Number.isFinite(value) ? value : 0;
    const text = withDecimalPoint(value)
      .replace(/[０-９]/g, (digit) => String.fromCharCode(digit.charCodeAt(0) - 0xfee0))
      .replace(/[￥¥$]/g, '');
    const number = Number.parseFloat(normalizeSeparators(text).replace(/\s/g, ''));
    return Number.isFinite(number) ? number : 0;
  }

  /** The same for amounts of another currency. */
  in(currency: Currency): PriceFormat {
    return new PriceFormat(this.type, this.increment, this.decimals, currency);
  }

  get prefix(): string {
    return this.type === CURRENCY ? this.#currency.sign : '';
  }

  format(value: number | null | undefined, flags = 0): string {
    if (value === null || value === undefined || Number.isNaN(value)) return '—';
    if (!Number.isFinite(value)) return '无穷大';
    const prefix = flags & FORMAT_FLAGS.NO_CURRENCY ? '' : this.prefix;
    const amount =
      this.type === FRACTION ? this.#toFraction(Math.abs(value)) : this.#toDecimal(Math.abs(value));
    // What rounds to nothing has no sign.
    if (!/[1-9]/.test(amount)) return prefix + amount;
    const plus = flags & FORMAT_FLAGS.SHOW_PLUS && value > 0 && !prefix ? '+' : '';
    return (value < 0 ? '-' : plus) + prefix + amount;
  }

  parse(text: string): number {
    const [whole = '', ticks] = this.type === FRACTION ? text.split("'", 2) : [text];
    const units = PriceFormat.parseFloat(whole);
    if (ticks === undefined) return units;
    const part = (ticks.trim() === '' ? 0 : Number.parseFloat(ticks)) * this.increment;
    return whole.trim().startsWith('-') ? units - part : units + part;
  }

  /** Whole amounts go without decimals. */
  #toDecimal(amount: number): string {
    return PriceFormat.getOrCreateFormat(this.decimals).format(amount).replace(/\.0+$/, '');
  }

  #toFraction(amount: number): string {
    let whole = Math.trunc(amount);
    let ticks = Math.round((amount - whole) / this.increment);
    if (ticks * this.increment >= 1) {
      whole += 1;
      ticks = 0;
    }
    return `${whole}'${String(ticks).padStart(2, '0')}`;
  }
}

/** Leaves one "." as the decimal separator; a lone comma before one or two last digits counts as one. */
function normalizeSeparators(text: string): string {
  const dot = text.indexOf('.');
  const comma = text.indexOf(',');
  if (dot >= 0 && comma > dot) return text.replace('.', '').replace(',', '.');
  if (dot < 0 && /,\s*\d{1,2}\s*$/.test(text)) {
    const last = text.lastIndexOf(',');
    return `${text.slice(0, last).replaceAll(',', '')}.${text.slice(last + 1)}`;
  }
  return text.replaceAll(',', '');
}
