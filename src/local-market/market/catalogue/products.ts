import { getTickPrecision } from '@/shared-core/format/prices';
import { toOptionProductCode } from '@/shared-core/instruments/product-codes';
import type { SessionTable } from '../calendar/sessions';
import { EXCHANGES, GROUP_SECTORS, type Sector, sectorOf } from './exchanges';
import { FUNDS_TABLE, FUTURES_TABLE } from './futures-table';
import { OPTIONS_TABLE } from './options-table';
import { readTable } from './read-table';

interface DeliveryMonths {
  listed: readonly number[];
  /** Those that carry the trade. */
  main: readonly number[];
  /** The present month, the next and the next two quarters. */
  isQuarterly: boolean;
}

export interface OptionTerms {
  tick: number;
  decimals: number;
  /** Units of the underlying for one option. */
  multiplier: number;
  /** Spacing of the strikes, each with the price up to which it holds. */
  strikeSteps: readonly { below: number; step: number }[];
  /** How much dearer a quarter-delta put is than a call, as a share of the volatility. */
  skew: number;
  /** How much dearer far strikes are, as a share of the volatility. */
  wings: number;
  seriesCount: number;
  /** Usual open interest, lots. */
  openInterest: number;
}

/** A product that trades: futures on it, or a fund, and the options on them. */
export interface Product {
  /** Upper-case product code of the underlying: M, IF, 510050. */
  code: string;
  /** Product code of its options: IO for IF. */
  optionCode: string;
  name: string;
  exchange: string;
  sector: Sector;
  /** Products whose prices move together. */
  group: string;
  /** Place in lists, from 1. */
  order: number;
  isOverseas: boolean;
  isFund: boolean;
  sessions: SessionTable;
  tick: number;
  decimals: number;
  multiplier: number;
  unit: string;
  /** The product whose path its prices follow: itself, or the index that a fund holds. */
  source: string;
  level: number;
  /** Percent a year. */
  volatility: number;
  /** Share of the moves' variance that is not its group's. */
  ownShare: number;
  /** Slope of the curve, a year. */
  carry: number;
  /** Usual open interest of all months, lots. */
  openInterest: number;
  /** Usual lots traded in a day. */
  dailyVolume: number;
  months: DeliveryMonths;
  option?: OptionTerms;
}

/** Index options are on a smaller amount than the futures. */
const INDEX_OPTION_MULTIPLIER = 100;
const FUND_OPTION_UNITS = 10_000;
const FUND_LOT = 100;
const FUND_TICK = 0.001;

const ALL_MONTHS = [1, 2, 3, 4, 5, 6, 7, 8, 9, 10, 11, 12];

function readMonths(text: string): DeliveryMonths {
  if (text === '*' || text === 'Q')
    return { listed: ALL_MONTHS, main: ALL_MONTHS, isQuarterly: text === 'Q' };
  const months = text
    .split(',')
    .map((month) => ({ month: Number.parseInt(month, 10), isMain: month.endsWith('*') }));
  return {
    listed: months.map(({ month }) => month),
    main: months.filter(({ isMain }) => isMain).map(({ month }) => month),
    isQuarterly: false,
  };
}

function readOptionTerms(row: Readonly<Record<string, string>>): Omit<OptionTerms, 'multiplier'> {
  const strikeSteps = (row.strikes ?? '').split(',').map((text) => {
    const [step, below] = text.split('<').map(Number);
    return { step: step ?? Number.NaN, below: below ?? Number.POSITIVE_INFINITY };
  });
  return {
    tick: Number(row.tick),
    decimals: getTickPrecision(Number(row.tick)) ?? 0,
    strikeSteps,
    skew: Number(row.skew) / 100,
    wings: Number(row.wings) / 100,
    seriesCount: Number(row.series),
    openInterest: Number(row.oi) * 1000,
  };
}

const optionTerms = new Map(
  readTable(OPTIONS_TABLE).flatMap(({ rows }) =>
    rows.map((row) => [row.code ?? '', readOptionTerms(row)] as const),
  ),
);

function optionTermsOf(code: string, multiplier: number): OptionTerms | undefined {
  const terms = optionTerms.get(code);
  return terms && { ...terms, multiplier };
}

const isOverseas = (exchange: string) => EXCHANGES.find(({ code }) => code === exchange)?.isOverseas ?? false;

function readFuture(exchange: string, row: Readonly<Record<string, string>>): Omit<Product, 'order'> {
  const { code = '', group = '' } = row;
  const overseas = isOverseas(exchange);
  const openInterest = Number(row.oi) * 1000;
  return {
    code,
    optionCode: toOptionProductCode(code),
    name: row.name ?? '',
    exchange,
    sector: sectorOf(overseas ? 'OS' : (GROUP_SECTORS[group] ?? 'EN')),
    group,
    isOverseas: overseas,
    isFund: false,
    sessions: row.session as SessionTable,
    tick: Number(row.tick),
    decimals: getTickPrecision(Number(row.tick)) ?? 0,
    multiplier: Number(row.lot),
    unit: row.unit ?? '',
    source: code,
    level: Number(row.level),
    volatility: Number(row.vol),
    ownShare: Number(row.own),
    carry: Number(row.carry) / 100,
    openInterest,
    dailyVolume: openInterest * Number(row.turn),
    months: readMonths(row.months ?? ''),
    option: optionTermsOf(code, exchange === 'CFFEX' ? INDEX_OPTION_MULTIPLIER : Number(row.lot)),
  };
}

function readFund(
  exchange: string,
  row: Readonly<Record<string, string>>,
  futures: readonly Omit<Product, 'order'>[],
): Omit<Product, 'order'> {
  const { code = '', index: indexCode = '' } = row;
  const index = futures.find((future) => future.code === indexCode.replace('~', ''));
  if (!index) throw new Error(`${code} follows no known index`);
  return {
    ...index,
    code,
    optionCode: code,
    source: indexCode.endsWith('~') ? code : index.code,
    name: row.name ?? '',
    exchange,
    isFund: true,
    tick: FUND_TICK,
    decimals: 3,
    multiplier: FUND_LOT,
    unit: '元',
    level: index.level / Number(row.ratio),
    carry: 0,
    openInterest: 0,
    dailyVolume: Number(row.volume) * 1000,
    option: optionTermsOf(code, FUND_OPTION_UNITS),
  };
}

function readProducts(): Product[] {
  const futures = readTable(FUTURES_TABLE).flatMap(({ title, rows }) =>
    rows.map((row) => readFuture(title, row)),
  );
  const funds = readTable(FUNDS_TABLE).flatMap(({ title, rows }) =>
    rows.map((row) => readFund(title, row, futures)),
  );
  return [...futures, ...funds].map((product, index) => ({ ...product, order: index + 1 }));
}

export const PRODUCTS: readonly Product[] = readProducts();

const byCode = new Map(
  PRODUCTS.flatMap((product) => [[product.optionCode, product] as const, [product.code, product] as const]),
);

/** By the code of the underlying or of the options, in any case of letters. */
export function findProduct(code: string): Product | undefined {
  return byCode.get(code.toUpperCase());
}
