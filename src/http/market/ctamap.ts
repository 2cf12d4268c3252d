import { isFiniteNumber, roundNumber, toFiniteNumberOrNull } from '@/shared-core/format/numbers';
import { compareNumericWithMissing } from '@/shared-core/products/product-order';
import { toFigureOrNull, toTextOrNull } from '@/shared-core/records';

/** One product of the market overview, at its main month. */
export interface CtamapRow {
  product?: string | null;
  product_alias?: string | null;
  prodUnd?: string | null;
  exp?: string | null;
  exchange?: string | null;
  sector?: string | null;
  expiry_date?: string | null;
  /** The expiry date as YYYYMMDD. */
  expiry_date_num?: number | null;
  has_night_trading?: number | boolean | null;
  is_overseas?: number | null;
  price?: number | null;
  /** The underlying's change, as a fraction. */
  ctn?: number | null;
  atmv_current?: number | null;
  atmv_1dchg?: number | null;
  atmv_percentile?: number | null;
  valphaT?: number | null;
  rv22?: number | null;
  carry?: number | null;
  skew_current?: number | null;
  skew_percentile?: number | null;
}

const CTAMAP_STRING_FIELDS = [
  'product',
  'product_alias',
  'prodUnd',
  'exp',
  'exchange',
  'sector',
  'expiry_date',
] as const satisfies (keyof CtamapRow)[];

const CTAMAP_NUMBER_FIELDS = [
  'is_overseas',
  'price',
  'ctn',
  'atmv_current',
  'atmv_1dchg',
  'atmv_percentile',
  'valphaT',
  'rv22',
  'carry',
  'skew_current',
  'skew_percentile',
] as const satisfies (keyof CtamapRow)[];

const toDateNumber = (date: unknown) => toFigureOrNull(toTextOrNull(date)?.replaceAll('-', ''));

/** As many decimals as volatilities are shown with. */
const toShown = (volatility: number) => roundNumber(volatility, 2);

/** The day's change of the volatility, as today's and yesterday's read where both are on the screen. */
const toShownChange = (today: number, change: number) =>
  roundNumber(toShown(today) - toShown(today - change), 2);

/** Keeps the known fields that a row carries, each in its own type; live rows carry only what changed. */
export function normalizeCtamapFields(source: Readonly<Record<string, unknown>>): CtamapRow {
  const row: CtamapRow = {};
  for (const field of CTAMAP_NUMBER_FIELDS) {
    if (field in source) row[field] = toFigureOrNull(source[field]);
  }
  for (const field of CTAMAP_STRING_FIELDS) {
    if (field in source) row[field] = toTextOrNull(source[field]);
  }
  const { atmv_current, atmv_1dchg } = row;
  if (isFiniteNumber(atmv_current) && isFiniteNumber(atmv_1dchg)) {
    row.atmv_1dchg = toShownChange(atmv_current, atmv_1dchg);
  }
  if ('has_night_trading' in source) row.has_night_trading = toFigureOrNull(source.has_night_trading) ? 1 : 0;
  if ('expiry_date' in source) row.expiry_date_num = toDateNumber(source.expiry_date);
  return row;
}

export const DEFAULT_RANKING_LIST_SIZE = 5;

type RankingOrder = 'ascend' | 'descend';
export type RankingCompare = (left: unknown, right: unknown, order: RankingOrder) => number;

export interface MarketRankingData<T> {
  topAtmvs: T[];
  bottomAtmvs: T[];
  topCarries: T[];
  bottomCarries: T[];
}

/** The rows with the largest and smallest change of implied volatility and volatility premium. */
export function buildMarketRankingData<T extends Pick<CtamapRow, 'atmv_1dchg' | 'carry'>>(
  rows: readonly T[],
  { listSize = DEFAULT_RANKING_LIST_SIZE, compare = compareNumericWithMissing as RankingCompare } = {},
): MarketRankingData<T> {
  const rank = (field: 'atmv_1dchg' | 'carry', order: RankingOrder, belongs = (_value: number) => true) =>
    rows
      .filter((row) => {
        const value = toFiniteNumberOrNull(row[field]);
        return value !== null && belongs(value);
      })
      .sort((a, b) => compare(a[field], b[field], order))
      .slice(0, listSize);
  return {
    // On a quiet day few products may have risen at all.
    topAtmvs: rank('atmv_1dchg', 'descend', (change) => change > 0),
    bottomAtmvs: rank('atmv_1dchg', 'ascend', (change) => change < 0),
    topCarries: rank('carry', 'descend'),
    bottomCarries: rank('carry', 'ascend'),
  };
}
