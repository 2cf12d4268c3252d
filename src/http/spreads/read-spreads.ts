import { isRecord, readFields, toFigureOrNull, toTextOrNull } from '@/shared-core/records';
import type {
  CalendarFamilyRecord,
  CalendarSpreadRow,
  CalendarSpreadSummary,
  IntercommodityPair,
  IntercommoditySpreadRow,
  IntercommoditySpreadSummary,
  LatestSpread,
  SpreadBandPoint,
  SpreadContract,
  SpreadMinutePoint,
  SpreadProduct,
  SpreadProductRow,
  SpreadReference,
  SpreadSeasonPoint,
  SpreadStanding,
  SpreadSummary,
} from './spreads-contract';

type Fields = Readonly<Record<string, unknown>>;

const toText = (value: unknown): string => toTextOrNull(value) ?? '';

function readProduct(product: Fields): SpreadProduct | null {
  const symbol = toTextOrNull(product.symbol);
  if (symbol === null) return null;
  return { symbol, name: toTextOrNull(product.name) ?? symbol, exchange: toText(product.exchange) };
}

export function readProductRow(row: Fields): SpreadProductRow | null {
  const id = toTextOrNull(row.id);
  const product = readProduct(row);
  return id && product
    ? { ...product, id, tier_counts: isRecord(row.tier_counts) ? row.tier_counts : {} }
    : null;
}

const STANDING = ['selected_year', 'percentile', 'recent_percentile', 'reference_years', 'spread'] as const;

const readStanding = (row: Fields): SpreadStanding => ({
  ...readFields(row, STANDING, toFigureOrNull),
  state: toTextOrNull(row.state) as SpreadStanding['state'],
  sample_ts: toTextOrNull(row.sample_ts),
});

/** Its months name it. */
function readFamily(family: unknown): CalendarFamilyRecord | null {
  if (!isRecord(family)) return null;
  const id = toTextOrNull(family.id);
  const { near_month, far_month } = readFields(family, ['near_month', 'far_month'], toFigureOrNull);
  if (id === null || near_month === null || far_month === null) return null;
  return {
    ...{ id, near_month, far_month },
    label: toTextOrNull(family.label) ?? `${near_month}-${far_month}`,
    year_offset: toFigureOrNull(family.year_offset) ? 1 : 0,
    tier: toTextOrNull(family.tier) as CalendarFamilyRecord['tier'],
    selection_reason: toTextOrNull(family.selection_reason),
  };
}

export function readCalendarRow(row: Fields): CalendarSpreadRow | null {
  const family = readFamily(row.family);
  const product = readProduct(row);
  const { family_id, product_id } = readFields(row, ['family_id', 'product_id'], toTextOrNull);
  if (!family || !product || !family_id || !product_id) return null;
  return {
    ...readStanding(row),
    ...product,
    ...readFields(row, ['near_contract', 'far_contract'], toTextOrNull),
    ...{ family, family_id, product_id },
    label: toTextOrNull(row.label) ?? family.label,
    sector: toTextOrNull(row.sector) ?? '其他品种',
  };
}

export function readPair(pair: unknown): IntercommodityPair | null {
  if (!isRecord(pair) || !isRecord(pair.product_a) || !isRecord(pair.product_b)) return null;
  const id = toTextOrNull(pair.id);
  const [product_a, product_b] = [readProduct(pair.product_a), readProduct(pair.product_b)];
  if (!id || !product_a || !product_b) return null;
  const texts = readFields(pair, ['unit', 'sector', 'description', 'interpretation'], toText);
  return { ...texts, id, product_a, product_b };
}

export function readPairRow(row: Fields): IntercommoditySpreadRow | null {
  const { pair_id, family_id } = readFields(row, ['pair_id', 'family_id'], toTextOrNull);
  const month = toFigureOrNull(row.actual_delivery_month);
  if (!pair_id || !family_id || month === null) return null;
  return {
    ...readStanding(row),
    ...readFields(row, ['a_contract', 'b_contract'], toTextOrNull),
    ...{ pair_id, family_id },
    id: toTextOrNull(row.id) ?? family_id,
    label: toTextOrNull(row.label) ?? family_id,
    actual_delivery_month: month,
    delivery_month: toFigureOrNull(row.delivery_month) ?? month % 100,
  };
}

function readSummary(summary: Fields): SpreadSummary {
  const { change_5: change } = summary;
  const value = isRecord(change) ? toFigureOrNull(change.value) : null;
  return {
    ...readFields(summary, ['selected_year', 'missing_sample_days'], toFigureOrNull),
    state: toTextOrNull(summary.state) as SpreadSummary['state'],
    change_5:
      isRecord(change) && value !== null ? { value, from_date: toTextOrNull(change.from_date) } : null,
    sample_is_snapshot_date: summary.sample_is_snapshot_date !== false,
  };
}

/** What the detail of a spread can't be named without. */
function required<Part>(part: Part | null, name: string): Part {
  if (part === null) throw new TypeError(`Invalid spread: its ${name} is required`);
  return part;
}

export const readCalendarSummary = (summary: Fields): CalendarSpreadSummary => ({
  ...readSummary(summary),
  family: required(readFamily(summary.family), 'family'),
});

export function readPairSummary(summary: Fields): IntercommoditySpreadSummary {
  const family = isRecord(summary.family) ? summary.family : {};
  const id = required(toTextOrNull(family.id), 'family');
  return {
    ...readSummary(summary),
    family: { id, label: toTextOrNull(family.label) ?? id },
    pair: required(readPair(summary.pair), 'pair'),
    actual_delivery_month: required(toFigureOrNull(summary.actual_delivery_month), 'month'),
  };
}

const QUOTE_FIGURES = ['spread', 'near_close', 'far_close', 'quote_gap_minutes', 'sync_minutes'] as const;

/** Without a price of one of its legs, a spread has a status at most. */
export const readQuote = (quote: unknown): LatestSpread =>
  isRecord(quote)
    ? { ...quote, ...readFields(quote, QUOTE_FIGURES, toFigureOrNull) }
    : { spread: null, quote_status: 'missing' };

export const readReference = (reference: unknown): SpreadReference =>
  readFields(reference, ['percentile', 'n_years', 'n_days'], toFigureOrNull);

const LEG_TIMES = [
  ...(['near_quote_basis', 'near_quote_ts', 'near_observed_ts'] as const),
  ...(['far_quote_basis', 'far_quote_ts', 'far_observed_ts'] as const),
] as const;

const readLegTimes = (point: Fields) =>
  readFields(point, LEG_TIMES, toTextOrNull) as Pick<SpreadMinutePoint, (typeof LEG_TIMES)[number]>;

export function readBandPoint(point: Fields): SpreadBandPoint | null {
  const figures = readFields(point, ['relative_day', 'historical_median'], toFigureOrNull);
  const { relative_day, historical_median } = figures;
  const [low = null, high = null] = Array.isArray(point.band) ? point.band.map(toFigureOrNull) : [];
  if (relative_day === null || historical_median === null || low === null || high === null) return null;
  return {
    ...readLegTimes(point),
    ...readFields(point, ['trading_day', 'sample_ts'], toTextOrNull),
    ...{ relative_day, historical_median, band: [low, high] },
    spread: toFigureOrNull(point.spread),
  };
}

export function readSeasonPoint(point: Fields): SpreadSeasonPoint | null {
  const { year, relative_day, spread } = readFields(
    point,
    ['year', 'relative_day', 'spread'],
    toFigureOrNull,
  );
  if (year === null || relative_day === null) return null;
  const trading_day = toTextOrNull(point.trading_day);
  return { year, relative_day, spread, trading_day, selected: point.selected === true };
}

export function readMinutePoint(point: Fields): SpreadMinutePoint | null {
  const sample_ts = toTextOrNull(point.sample_ts);
  if (sample_ts === null) return null;
  return { ...readLegTimes(point), sample_ts, spread: toFigureOrNull(point.spread) };
}

export function readContract(contract: Fields): SpreadContract | null {
  const { role } = contract;
  if (role !== 'near' && role !== 'far' && role !== 'a' && role !== 'b') return null;
  const texts = readFields(contract, ['contract_id', 'quote_ts', 'observed_ts'], toTextOrNull);
  const quote_basis = toTextOrNull(contract.quote_basis) as SpreadContract['quote_basis'];
  return { ...texts, role, quote_basis, price: toFigureOrNull(contract.price) };
}
