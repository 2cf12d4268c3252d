import { DateTime } from 'luxon';
import { EngineClock } from './clock-context';

const pad = (value: number) => String(value).padStart(2, '0');

/** An expiry date, one shared instance for each text it was read from. */
export class Expiration {
  static readonly #cache = new Map<string, Expiration>();

  readonly year: number;
  readonly month: number;
  readonly day: number;
  /** YYMMDD as a number */
  readonly value: number;
  /** YYMMDD */
  readonly string: string;

  private constructor(year: number, month: number, day: number) {
    this.year = year;
    this.month = month;
    this.day = day;
    this.value = 10000 * (year - 2000) + 100 * month + day;
    this.string = `${pad(year - 2000)}${pad(month)}${pad(day)}`;
  }

  /** From YYMMDD or YYYYMMDD; a number may have lost its leading zero. */
  static of(value: string | number): Expiration {
    const given = String(value);
    const text = given.length === 5 ? `0${given}` : given;
    const known = Expiration.#cache.get(text);
    if (known) return known;

    if (!/^(\d{6}|\d{8})$/.test(text)) throw new Error(`Invalid expiration: ${text}`);
    const year = text.length === 6 ? 2000 + Number(text.slice(0, 2)) : Number(text.slice(0, 4));
    const month = Number(text.slice(-4, -2));
    const day = Number(text.slice(-2));
    if (year > 2100) throw new Error('Invalid year');
    if (month < 1 || month > 12) throw new Error('Invalid month');
    if (day > 31) throw new Error('Invalid day');

    const expiration = new Expiration(year, month, day);
    Expiration.#cache.set(text, expiration);
    return expiration;
  }

  static fromDte(days: number): Expiration {
    const date = EngineClock.now.plus({ milliseconds: days * 86_400_000 });
    return Expiration.of(`${pad(date.year - 2000)}${pad(date.month)}${pad(date.day)}`);
  }

  /** The start of that day. A day that the month doesn't have carries over, so that the date always exists. */
  toDate(timeZone: string): DateTime {
    const { year, month } = this;
    return DateTime.fromObject({ year, month, day: 1 }, { zone: timeZone }).plus({ days: this.day - 1 });
  }

  toNumber(): number {
    return this.value;
  }

  valueOf(): number {
    return this.value;
  }

  toString(): string {
    return this.string;
  }

  /** Month, day and year as 6/20/25. */
  toDisplayString(): string {
    return `${this.month}/${this.day}/${this.year - 2000}`;
  }
}
