import { toFiniteNumberOrNull } from '@/shared-core/format/numbers';
import { parseETF } from '@/shared-core/instruments/instruments';
// Not from the folder's index, which loads the pinyin tables.
import { buildOptionSeriesTitle, type ProductProfile } from '@/shared-core/products/product-profile';
import { GREEK_IV_INDEX } from '../attribution/greek-series';
import type { InstrumentSeriesResult } from '../attribution/strategy-positions';

type Cell = number | string | null;

/** Time, price, change, open interest, trades at the bid, at the ask and between. */
export type InstrumentPriceRow = [
  time: string,
  price: number | null,
  change: string,
  openInterest: number | null,
  atBid: Cell,
  atAsk: Cell,
  atMid: Cell,
];

export type InstrumentIvRow = [time: string, iv: number | null];

/** One instrument of a simulation. */
export interface InstrumentCard {
  id: string;
  title: string;
  type: string;
  productOpt?: string;
  productUnd?: string;
  exp?: string;
  right?: string;
  strike?: string;
  priceDecimals?: number;
  series: InstrumentPriceRow[];
  ivData: InstrumentIvRow[];
}

type Profile = Pick<ProductProfile, 'productOpt' | 'productUnd' | 'productAlias' | 'optionPricePrecision'>;

/** The underlying before its options. */
const DISPLAY_ORDER = ['future', 'etf', 'option'];

function findProfile(result: InstrumentSeriesResult, profiles: readonly Profile[]): Profile | undefined {
  return profiles.find(
    ({ productOpt, productUnd }) =>
      (result.type === 'option' && productOpt !== '' && productOpt === result.productOpt) ||
      (productUnd !== '' && productUnd === result.productUnd),
  );
}

/** 沪铜 2406沽75000 · 沪铜 2406 */
export function resolveInstrumentTitle(result: InstrumentSeriesResult, profiles: readonly Profile[]): string {
  const { type, productOpt, productUnd, right, strike } = result;
  const alias = findProfile(result, profiles)?.productAlias;
  const exp = result.exp ?? '';
  switch (type) {
    case 'option':
      return buildOptionSeriesTitle({
        productAlias: alias || productOpt || productUnd || '期权',
        exp,
        right: right === 'P' ? 'P' : 'C',
        strike: strike ?? '',
      });
    case 'future':
      return [alias || productUnd || '期货', exp.slice(2)].filter(Boolean).join(' ');
    case 'etf':
      return alias || productUnd || 'ETF';
    default:
      return productUnd || productOpt || '未知合约';
  }
}

export function resolveInstrumentKey(result: Omit<InstrumentSeriesResult, 'price_series'>): string | null {
  const join = (...parts: unknown[]) => parts.map((part) => part ?? '').join(':');
  if (result.type === 'option') return join(result.productOpt, result.exp, result.right, result.strike);
  if (result.type === 'future') return join(result.productUnd, result.exp);
  return result.type === 'etf' ? (result.productUnd ?? '') : null;
}

/** The key of the card that a leg belongs to: a fund has one card, whatever month its leg carries. */
export function getCardKey(instr: string | null | undefined): string | undefined {
  return parseETF({ instr })?.productUnd ?? instr ?? undefined;
}

export function normalizeInstrumentSeries(series: unknown): InstrumentPriceRow[] {
  if (!Array.isArray(series)) return [];
  return series.flatMap((row: unknown) => {
    if (!Array.isArray(row) || typeof row[0] !== 'string') return [];
    const [time, price, change, openInterest, atBid, atAsk, atMid] = row as [string, ...unknown[]];
    return [
      [
        time,
        toFiniteNumberOrNull(price),
        typeof change === 'string' ? change : '',
        toFiniteNumberOrNull(openInterest),
        toSeriesCell(atBid),
        toSeriesCell(atAsk),
        toSeriesCell(atMid),
      ] satisfies InstrumentPriceRow,
    ];
  });
}

const toSeriesCell = (value: unknown): Cell =>
  typeof value === 'string' || (typeof value === 'number' && Number.isFinite(value)) ? value : null;

export function mapResultToCard(
  result: InstrumentSeriesResult,
  index: number,
  profiles: readonly Profile[],
): InstrumentCard {
  const profile = findProfile(result, profiles);
  const ivData = (result.type === 'option' ? (result.greek_series ?? []) : []).map(
    (row): InstrumentIvRow => [String(row[0]), toFiniteNumberOrNull(row[GREEK_IV_INDEX])],
  );
  return {
    id: resolveInstrumentKey(result) ?? `unknown:${index}`,
    title: resolveInstrumentTitle(result, profiles),
    type: result.type,
    productOpt: result.productOpt ?? profile?.productOpt,
    productUnd: result.productUnd ?? profile?.productUnd,
    exp: result.exp ?? undefined,
    right: result.right ?? undefined,
    strike: result.strike === null || result.strike === undefined ? undefined : String(result.strike),
    priceDecimals: profile?.optionPricePrecision,
    series: normalizeInstrumentSeries(result.price_series),
    ivData,
  };
}

export function sortInstrumentCardsByDisplayOrder<T extends Pick<InstrumentCard, 'type'>>(
  cards: readonly T[],
): T[] {
  const getInstrumentDisplayRank = ({ type }: T) => (DISPLAY_ORDER.indexOf(type) + 4) % 4;
  return cards.toSorted((a, b) => getInstrumentDisplayRank(a) - getInstrumentDisplayRank(b));
}
