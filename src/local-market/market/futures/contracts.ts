import { addDays, DAY_MS, HOUR_MS, shanghaiTime, weekdayOf } from '@/shared-core/clock';
import { toNativeExpiryCode } from '@/shared-core/instruments/composite-code';
import { FIRST_YEAR, LAST_YEAR } from '../calendar/holidays';
import {
  DAY_COUNT,
  type DayNumber,
  dateOfDay,
  dayOnOrAfter,
  tradingDayOfMonth,
  weekdayOfMonth,
} from '../calendar/trading-days';
import type { Product } from '../catalogue/products';

/** What options are written on: the future of one month, or a fund. */
export interface Underlying {
  /** M2509, or 510050 */
  id: string;
  product: Product;
  /** YYYYMM; empty for a fund */
  exp: string;
  /** The contract code at its exchange. */
  code: string;
  firstDay: DayNumber;
  lastDay: DayNumber;
}

/** Days before the first one for which prices exist: previous closes and past volatility need them. */
export const LEAD_DAYS = 30;

const FRIDAY = 5;

/** The last day of trading by the rules of each exchange. */
function lastDayOf(product: Product, year: number, month: number): DayNumber {
  if (product.sector.code === 'BD') return weekdayOfMonth(year, month, FRIDAY, 2);
  if (product.sector.code === 'SP') return lastMondayOf(year, month);
  switch (product.exchange) {
    case 'CFFEX':
      return weekdayOfMonth(year, month, FRIDAY, 3);
    case 'DCE':
    case 'CZCE':
    case 'GFEX':
      return tradingDayOfMonth(year, month, 10);
    default:
      return dayOnOrAfter(shanghaiTime(year, month, 15));
  }
}

function lastMondayOf(year: number, month: number): DayNumber {
  const last = addDays(shanghaiTime(year, month + 1, 1), -1);
  return dayOnOrAfter(addDays(last, -((weekdayOf(last) + 6) % 7)));
}

const isQuarter = (month: number) => month % 3 === 0;

/** How many months before its delivery a month is listed. */
function listedAhead({ months, sector }: Product, month: number): number {
  if (sector.code === 'BD') return 9;
  if (months.isQuarterly) return isQuarter(month) ? 8 : 2;
  return 12;
}

export function contractCode(product: Product, exp: string): string {
  const month = toNativeExpiryCode(exp, product.exchange);
  const isUpperCase = product.exchange === 'CZCE' || product.exchange === 'CFFEX' || product.isOverseas;
  return (isUpperCase ? product.code : product.code.toLowerCase()) + month;
}

function createFund(product: Product): Underlying {
  const { code } = product;
  return { id: code, product, exp: '', code, firstDay: 0, lastDay: DAY_COUNT - 1 };
}

function createFuture(product: Product, year: number, month: number): Underlying {
  const exp = `${year}${String(month).padStart(2, '0')}`;
  const ahead = new Date(Date.UTC(year, month - 1 - listedAhead(product, month)));
  const [listingYear, listingMonth] = [ahead.getUTCFullYear(), ahead.getUTCMonth() + 1];
  return {
    id: product.code + exp.slice(2),
    product,
    exp,
    code: contractCode(product, exp),
    firstDay: listingYear < FIRST_YEAR ? 0 : lastDayOf(product, listingYear, listingMonth) + 1,
    lastDay: lastDayOf(product, year, month),
  };
}

const contracts = new Map<string, readonly Underlying[]>();

/** Every month of a product that the market's calendar holds, in order; a fund alone. */
export function underlyingsOf(product: Product): readonly Underlying[] {
  let known = contracts.get(product.code);
  if (!known) {
    known = product.isFund ? [createFund(product)] : createFutures(product);
    contracts.set(product.code, known);
  }
  return known;
}

function createFutures(product: Product): Underlying[] {
  const list: Underlying[] = [];
  for (let year = FIRST_YEAR; year <= LAST_YEAR; year++) {
    for (const month of product.months.listed) list.push(createFuture(product, year, month));
  }
  return list.filter(({ lastDay }) => lastDay < DAY_COUNT);
}

export function isListed({ firstDay, lastDay }: Underlying, day: DayNumber): boolean {
  return firstDay <= day && day <= lastDay;
}

/** The end of trading on its last day. */
export function endOfContract({ lastDay }: Underlying): number {
  return dateOfDay(lastDay) + 15 * HOUR_MS;
}

/** Years from the close of a day to the end of the contract; 0 for a fund. */
export function yearsLeft(underlying: Underlying, day: DayNumber): number {
  if (underlying.product.isFund) return 0;
  return Math.max(0, (dateOfDay(underlying.lastDay) - dateOfDay(day)) / DAY_MS / 365);
}
