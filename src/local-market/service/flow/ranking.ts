/*
 * Makes a row for every listed option of the chosen products, filters the rows by conditions and
 * keywords, and sorts them. Conditions on sector and exchange are applied twice: to the products,
 * which saves pricing whole groups, and again to the rows with all the others. The rest need
 * figures that exist only once a row is built. Paging is left to the caller, which gets the full
 * list.
 */
import type { OptionRankingRow, RankingBody, RankingCondition } from '@/http/flow/flow-contract';
import { DAY_MS } from '@/shared-core/clock';
// Not from the folder's index, which loads the pinyin tables.
import { buildOptionSeriesTitle } from '@/shared-core/products/product-profile';
import type { OptionPrice } from '../../market/options/option-quote';
import type { OptionSeries } from '../../market/options/series';
import { figure } from '../figures';
import type { MarketView } from '../market-view';
import { optionInstrumentName } from '../names';

/**
 * A percentage, or 0 where the whole is zero or negative, as for an option without volume.
 */
const share = (part: number, whole: number) => (whole > 0 ? figure((100 * part) / whole) : 0);

function rankingRow(series: OptionSeries, quote: OptionPrice, price: number, days: number): OptionRankingRow {
  const { product, terms, exp } = series;
  const { right, strike, last, volume, openInterest, previousOpenInterest } = quote;
  const lotValue = last * terms.multiplier;
  const added = openInterest - previousOpenInterest;
  // What traded neither at the bid nor at the ask.
  const between = volume - quote.volumeAtBid - quote.volumeAtAsk;
  // Positive means out of the money: with the price at 100, a strike of 110 gives 0.1 for a call
  // and -0.1 for a put.
  const outOfTheMoney = (strike / price - 1) * (right === 'C' ? 1 : -1);
  return {
    contract_code: quote.code,
    instrument: optionInstrumentName({ series, right, strike }),
    product_und: product.code,
    product_alias: product.name,
    sector: product.sector.code,
    exchange: product.exchange,
    exp,
    full_name: buildOptionSeriesTitle({ exp, productAlias: product.name, right, strike }),
    strikePrice: strike,
    optType: right,
    last_trade_price: last,
    ctnPct: share(last - quote.previousClose, quote.previousClose),
    dte: figure(days),
    underlying_price: price,
    otmPct: figure(100 * outOfTheMoney),
    volume,
    volume_value: Math.round(volume * lotValue),
    oi: openInterest,
    prevOi: previousOpenInterest,
    oiChange: added,
    oiChangePct: share(added, previousOpenInterest),
    oiChangeVal: Math.round(added * lotValue),
    bid_percentage: share(quote.volumeAtBid, volume),
    ask_percentage: share(quote.volumeAtAsk, volume),
    mid_percentage: share(between, volume),
    trade_at_bid: quote.volumeAtBid,
    trade_at_ask: quote.volumeAtAsk,
    trade_at_mid: between,
  };
}

type Field = keyof OptionRankingRow;

/** Whole groups of contracts are left out by these before their prices are worked out. */
const GROUP_FIELDS = { sector: 'sector', exchange: 'exchange' } as const;

/** A bound that is empty, or still being typed, is open. */
function boundOf(value: string | number | undefined, open: number): number {
  // `Number('')` would be 0 and so a real bound; an empty text is made NaN instead, like "-" or
  // another text that is no number.
  const bound = value === '' || value === undefined ? Number.NaN : Number(value);
  return Number.isNaN(bound) ? open : bound;
}

function isMet(row: OptionRankingRow, { field, value }: RankingCondition): boolean {
  // A condition on a field that rows do not have leaves out nothing.
  if (!(field in row)) return true;
  const own = row[field as Field];
  if (typeof value !== 'string') {
    const [low, high] = value;
    // A text that is no number becomes NaN, which fails both comparisons even when the bounds are
    // open. Both ends belong to the range.
    const number = Number(own);
    return (
      number >= boundOf(low, Number.NEGATIVE_INFINITY) && number <= boundOf(high, Number.POSITIVE_INFINITY)
    );
  }
  if (field === 'full_name' || field === 'contract_code') {
    return String(own).toLowerCase().includes(value.trim().toLowerCase());
  }
  // Compared as text, so the number 5 meets "5" but not "5.0".
  return String(own) === value;
}

type RankingQuery = Required<Pick<RankingBody, 'conditions' | 'sortConfig'>> & { keywords: string };

/** The options of the Chinese exchanges that meet the conditions, in the wanted order. */
export function rankOptions(view: MarketView, { conditions, keywords, sortConfig }: RankingQuery) {
  const { market, at } = view;
  // Undefined when there is no such condition, which the lists below accept for every product.
  // Only the first condition on a field is read here.
  const wanted = (field: keyof typeof GROUP_FIELDS) =>
    conditions.find((condition) => condition.field === GROUP_FIELDS[field])?.value;
  const products = market.products.filter(
    ({ isOverseas, sector, exchange }) =>
      !isOverseas &&
      [sector.code, undefined].includes(wanted('sector') as string | undefined) &&
      [exchange, undefined].includes(wanted('exchange') as string | undefined),
  );
  const text = keywords.trim().toLowerCase();
  const rows = products.flatMap((product) =>
    market.series(product, at).flatMap((series) => {
      const price = market.lastPrice(series.underlying, at);
      // A series past its expiry counts as 0 days, not as a negative number.
      const days = Math.max(0, (series.expiry - at) / DAY_MS);
      return market.optionPrices(series, at).map((quote) => rankingRow(series, quote, price, days));
    }),
  );
  // Each filter returns a new array, and an empty keyword is part of every text.
  return rows
    .filter((row) => conditions.every((condition) => isMet(row, condition)))
    .filter((row) => `${row.full_name} ${row.contract_code}`.toLowerCase().includes(text))
    .sort((a, b) => compareRows(a, b, sortConfig));
}

function compareRows(a: OptionRankingRow, b: OptionRankingRow, order: RankingQuery['sortConfig']): number {
  // The first field that differs decides, and later ones only break ties. An id that no row has is
  // undefined on both sides and is passed over.
  for (const { id, desc } of order) {
    const [left, right] = [a[id as Field], b[id as Field]];
    if (left === right) continue;
    return (left < right ? -1 : 1) * (desc ? -1 : 1);
  }
  // Equal rows keep the order in which they were built, as the sort is stable.
  return 0;
}
