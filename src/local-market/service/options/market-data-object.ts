import { DAY_MS } from '@/shared-core/clock';
import type { MarketDataDto, SeriesDto, UnderlyingDto } from '@/strategy-core/instruments/market-data';
// Not from the folder's index, which loads the whole strategy engine.
import {
  ExerciseStyle,
  InstrumentType,
  ProfileSource,
  SettlementStyle,
} from '@/strategy-core/pricing/option-types';
import type { Product } from '../../market/catalogue/products';
import type { Underlying } from '../../market/futures/contracts';
import { RATES } from '../../market/options/rates';
import type { OptionSeries } from '../../market/options/series';
import type { MarketView } from '../market-view';
import { quoteRecord } from './quote-records';

const PLAIN_DECIMALS = 1;
const SCHEDULE = 'day';

const priceFormat = ({ tick, decimals }: { tick: number; decimals: number }) => ({
  type: PLAIN_DECIMALS,
  increment: tick,
  decimals,
});

function underlyingRecord({ market, at }: MarketView, underlying: Underlying): UnderlyingDto {
  const { product, id, exp, code } = underlying;
  const quote = market.quote(underlying, at);
  return {
    s: id,
    n: product.name + exp.slice(2),
    t: product.isFund ? InstrumentType.Fund : InstrumentType.Future,
    md: ProfileSource.Quoted,
    sh: SCHEDULE,
    pf: priceFormat(product),
    x: product.multiplier,
    l: quote.last,
    p: quote.previousClose,
    a: quote.asks[0]?.price ?? null,
    b: quote.bids[0]?.price ?? null,
    cc: code,
  };
}

function seriesRecord({ market, at }: MarketView, series: OptionSeries): SeriesDto {
  const { product, terms } = series;
  const { strikes, price, years } = market.chain(series, at);
  return {
    n: series.id,
    exp: series.expDate,
    x: terms.multiplier,
    ss: SettlementStyle.Close,
    es: 0,
    ae: product.isFund || product.exchange === 'CFFEX' ? ExerciseStyle.European : ExerciseStyle.American,
    // How many of the underlying's own contracts an option stands for.
    spc: Math.max(1, Math.round(terms.multiplier / product.multiplier)),
    pf: priceFormat(terms),
    sh: SCHEDULE,
    s: Object.fromEntries(
      strikes.map(({ strike, call, put }) => [
        String(strike),
        { c: quoteRecord(call, price), p: quoteRecord(put, price) },
      ]),
    ),
    // From this instant on the time left is counted that the volatilities are worked out with.
    ua: new Date(series.expiry - years * 365 * DAY_MS).toISOString(),
  };
}

/** Options end at 15:00, also where the day goes on. */
function regularSession({ market }: MarketView, product: Product): string {
  const [, hour, minute] = /(?:^|,)(\d\d)(\d\d)-/.exec(market.sessionString(product)) ?? [];
  return `${Number(hour)}:${minute}-15:00`;
}

/** `exps` are the months asked for, the first one's underlying standing first; none means all that have options. */
export function marketDataObject(
  view: MarketView,
  product: Product,
  exps: readonly string[],
): MarketDataDto | null {
  const { market, at } = view;
  const listed = market.series(product, at);
  const isWanted = ({ exp }: { exp: string }) => exps.length === 0 || exps.includes(exp);
  const series = listed.filter(isWanted);
  const underlyings = product.isFund
    ? market.underlyings(product, at)
    : market
        .underlyings(product, at)
        .filter(
          exps.length > 0 ? isWanted : ({ id }) => listed.some(({ underlying }) => underlying.id === id),
        )
        .sort((a, b) => exps.indexOf(a.exp) - exps.indexOf(b.exp));
  if (underlyings.length === 0) return null;
  const chains: Record<string, SeriesDto[]> = {};
  for (const month of series) {
    chains[month.underlying.id] ??= [];
    chains[month.underlying.id]?.push(seriesRecord(view, month));
  }
  return {
    context: {
      i: {
        i: underlyings.map((underlying) => underlyingRecord(view, underlying)),
        c: chains,
        s: { [SCHEDULE]: { tz: 'Asia/Shanghai', r: regularSession(view, product) } },
      },
      r: RATES,
    },
  };
}
