import { HOUR_MS, shanghaiTime } from '@/shared-core/clock';
import { toNativeExpiryCode } from '@/shared-core/instruments/composite-code';
import { DEFAULT_EXPIRATION_HOUR } from '@/shared-core/instruments/days-to-expiry';
import { FIRST_YEAR, LAST_YEAR } from '../calendar/holidays';
import {
  codeOfDay,
  DAY_COUNT,
  type DayNumber,
  dateOfDay,
  dayOnOrAfter,
  tradingDayOfMonth,
  weekdayOfMonth,
} from '../calendar/trading-days';
import type { OptionTerms, Product } from '../catalogue/products';
import { type Underlying, underlyingsOf } from '../futures/contracts';

export type Right = 'C' | 'P';

/** The options of one month. */
export interface OptionSeries {
  /** M:270409: product and expiry date */
  id: string;
  product: Product;
  terms: OptionTerms;
  underlying: Underlying;
  /** YYYYMM, the month by which the underlying is named */
  exp: string;
  /** YYYYMMDD; options on commodities end in the month before `exp` */
  expDate: string;
  /** The instant at which the options end. */
  expiry: number;
  firstDay: DayNumber;
  lastDay: DayNumber;
}

const WEDNESDAY = 3;
/** A main month gets its options this many trading days after the future is listed. */
const MAIN_MONTH_DELAY = 20;

/** The last day of options on a commodity: in the month before delivery, by the rules of each exchange. */
function commodityLastDay({ exchange }: Product, year: number, month: number): DayNumber {
  switch (exchange) {
    case 'DCE':
    case 'GFEX':
      return tradingDayOfMonth(year, month - 1, 12);
    case 'CZCE':
      // The third last one up to the 15th.
      return dayOnOrAfter(shanghaiTime(year, month - 1, 16)) - 3;
    case 'INE':
      return dayOnOrAfter(shanghaiTime(year, month, 1)) - 13;
    default:
      return dayOnOrAfter(shanghaiTime(year, month, 1)) - 5;
  }
}

function createSeries(
  product: Product,
  terms: OptionTerms,
  underlying: Underlying,
  exp: string,
  lastDay: DayNumber,
): OptionSeries {
  const expDate = codeOfDay(lastDay);
  return {
    id: `${product.code}:${expDate.slice(2)}`,
    product,
    terms,
    underlying,
    exp,
    expDate,
    expiry: dateOfDay(lastDay) + DEFAULT_EXPIRATION_HOUR * HOUR_MS,
    // Every day of a series has a day before.
    firstDay: Math.max(1, underlying.firstDay),
    lastDay,
  };
}

function seriesOfFund(product: Product, terms: OptionTerms): OptionSeries[] {
  const [fund] = underlyingsOf(product);
  if (!fund) return [];
  const months: OptionSeries[] = [];
  for (let index = 0; index < 12 * (LAST_YEAR - FIRST_YEAR + 1); index++) {
    const [year, month] = [FIRST_YEAR + Math.floor(index / 12), (index % 12) + 1];
    const lastDay = weekdayOfMonth(year, month, WEDNESDAY, 4);
    if (lastDay >= DAY_COUNT) break;
    const series = createSeries(product, terms, fund, `${year}${String(month).padStart(2, '0')}`, lastDay);
    // This month, the next and the next two quarters.
    const listedAfter = months[index - (month % 3 === 0 ? 8 : 2)];
    months.push({ ...series, firstDay: listedAfter ? listedAfter.lastDay + 1 : 1 });
  }
  return months;
}

function seriesOfFutures(product: Product, terms: OptionTerms): OptionSeries[] {
  const { months } = product;
  const areAllMain = months.main.length === months.listed.length;
  const nearCount = areAllMain ? terms.seriesCount : Math.max(2, terms.seriesCount - 2);
  const list: OptionSeries[] = [];
  for (const underlying of underlyingsOf(product)) {
    const [year, month] = [Number(underlying.exp.slice(0, 4)), Number(underlying.exp.slice(4))];
    // The calendar knows no month before its first one.
    if (!months.isQuarterly && year === FIRST_YEAR && month === 1) continue;
    const lastDay = months.isQuarterly ? underlying.lastDay : commodityLastDay(product, year, month);
    const series = createSeries(product, terms, underlying, underlying.exp, lastDay);
    const near = (list[list.length - nearCount]?.lastDay ?? -1) + 1;
    const isEarly = !areAllMain && months.main.includes(month);
    const firstDay = isEarly ? Math.min(near, underlying.firstDay + MAIN_MONTH_DELAY) : near;
    list.push(months.isQuarterly ? series : { ...series, firstDay: Math.max(firstDay, series.firstDay) });
  }
  return list;
}

const known = new Map<string, readonly OptionSeries[]>();

/** Every month of a product's options that the market's calendar holds, in order. */
export function optionSeriesOf(product: Product): readonly OptionSeries[] {
  let list = known.get(product.code);
  if (!list) {
    const terms = product.option;
    const create = product.isFund ? seriesOfFund : seriesOfFutures;
    list = terms ? create(product, terms) : [];
    known.set(product.code, list);
  }
  return list;
}

/** The exchange's code of an option: m2509-C-3000, SR509C6000, cu2509C70000, IO2509-C-4000. */
export function optionCode({ product, exp, underlying }: OptionSeries, right: Right, strike: number): string {
  if (product.isFund)
    return `${product.code}${right}${exp.slice(2)}M${strike.toFixed(3).replace('.', '').padStart(5, '0')}`;
  if (product.exchange === 'CFFEX') {
    return `${product.optionCode}${toNativeExpiryCode(exp, product.exchange)}-${right}-${strike}`;
  }
  const isDashed = product.exchange === 'DCE' || product.exchange === 'GFEX';
  return isDashed ? `${underlying.code}-${right}-${strike}` : `${underlying.code}${right}${strike}`;
}
