import type {
  CalendarFamilyRecord,
  CalendarSpreadRow,
  IntercommodityPair,
  IntercommoditySpreadRow,
  SpreadProduct,
  SpreadState,
  SpreadTier,
} from '@/http/spreads/spreads-contract';
import type { Product } from '../../../market/catalogue/products';
import type { MarketView } from '../../market-view';
import { zonedTime } from '../../times';
import { sectorNameOf } from '../sector-names';
import type { CalendarFamily, PairFamily, ProductPair, SpreadFamily } from './spread-families';
import { currentYear, positionOf, RECENT_YEARS, shownYear } from './spread-history';
import { currentSpread } from './spread-quote';

const stateOf = (hasPrice: boolean, percentile: number | null): SpreadState =>
  !hasPrice ? 'no_price' : percentile === null ? 'insufficient_history' : 'ok';

/** What a spread's row tells of its present and of its place in history. */
export function standingOf(view: MarketView, family: SpreadFamily, year: number) {
  const now = currentSpread(view, family, year);
  const all = now && positionOf(view, family, year, now);
  const recent = now && positionOf(view, family, year, now, RECENT_YEARS);
  return {
    selected_year: year,
    state: stateOf(now !== undefined, all?.percentile ?? null),
    percentile: all?.percentile ?? null,
    recent_percentile: recent?.percentile ?? null,
    reference_years: all?.n_years ?? 0,
    spread: now?.spread ?? null,
    sample_ts: now ? zonedTime(now.time) : null,
    contracts: now ? [now.near.contract.code, now.far.contract.code] : [null, null],
  };
}

const REASONS: Readonly<Record<SpreadTier, string | null>> = {
  default_candidate: '相邻的活跃合约月份',
  extended: '相隔一个活跃月份',
  observe: '近月合约成交较少',
  insufficient_overlap: '两个月份同时活跃的时间较短',
  historical_only: null,
};

export const familyRecord = ({ id, label, first, second, tier }: CalendarFamily): CalendarFamilyRecord => ({
  id,
  label,
  near_month: first.month,
  far_month: second.month,
  year_offset: second.yearOffset,
  tier,
  selection_reason: REASONS[tier],
});

export function calendarRow(view: MarketView, family: CalendarFamily): CalendarSpreadRow {
  const { product } = family.first;
  const { contracts, ...standing } = standingOf(view, family, shownYear(view, family));
  return {
    ...standing,
    family_id: family.id,
    family: familyRecord(family),
    label: family.label,
    product_id: product.code,
    name: product.name,
    symbol: product.code,
    exchange: product.exchange,
    sector: sectorNameOf(product),
    near_contract: contracts[0] ?? null,
    far_contract: contracts[1] ?? null,
  };
}

export const productRecord = ({ name, code, exchange }: Product): SpreadProduct => ({
  name,
  symbol: code,
  exchange,
});

export const pairRecord = ({ id, a, b, description }: ProductPair): IntercommodityPair => ({
  id,
  product_a: productRecord(a),
  product_b: productRecord(b),
  unit: a.unit,
  sector: sectorNameOf(a),
  description,
  interpretation: `价差升高表示${a.name}相对${b.name}走强。`,
});

export const deliveryMonth = ({ first }: SpreadFamily, year: number) => 100 * year + first.month;

export function pairRow(view: MarketView, family: PairFamily): IntercommoditySpreadRow {
  const { pair } = family;
  const year = currentYear(view, family);
  const { contracts, ...standing } = standingOf(view, family, year);
  return {
    ...standing,
    id: `${family.id}@${year}`,
    pair_id: pair.id,
    family_id: family.id,
    label: family.label,
    actual_delivery_month: deliveryMonth(family, year),
    delivery_month: family.first.month,
    a_contract: contracts[0] ?? null,
    b_contract: contracts[1] ?? null,
  };
}
