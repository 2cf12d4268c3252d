/*
 * Builds the curves over a product's months, one of prices and one of volatilities, as objects
 * keyed by month. Both take the months from the market at the view's time `at` and measure the
 * time left from there. The futures curve sets the current quote beside the previous day's
 * figures, and the volatility curve does the same with the option figures, adding the main month
 * and the change of its underlying.
 */
import type {
  AllVolatilityTermStructuresReply,
  FutureTermStructureReply,
  VolatilityMonthRecord,
} from '@/http/market/market-contract';
import { DAY_MS } from '@/shared-core/clock';
import type { Product } from '../../market/catalogue/products';
import { endOfContract } from '../../market/futures/contracts';
import { figure } from '../figures';
import type { MarketView } from '../market-view';
import {
  daysLeft,
  interestTotals,
  previousSkew,
  underlyingChange,
  volatilityFigures,
} from '../options/option-figures';

/**
 * Calendar days over 365: 73 days left give 0.2. A month past its expiry counts as 0, never
 * negative.
 */
const yearsLeft = (expiry: number, at: number) => figure(Math.max(0, expiry - at) / DAY_MS / 365);

/** The prices of a product's months; a fund stands at one price for all months of its options. */
export function futureTermStructure({ market, at }: MarketView, product: Product): FutureTermStructureReply {
  // For a fund the months and expiries are those of the option series. Otherwise they come from
  // the futures contracts, so `expiry` is then the end of the contract and not that of its
  // options.
  const months = product.isFund
    ? market.series(product, at).map(({ exp, expiry, underlying }) => ({ exp, expiry, underlying }))
    : market
        .underlyings(product, at)
        .map((underlying) => ({ exp: underlying.exp, expiry: endOfContract(underlying), underlying }));
  return Object.fromEntries(
    months.map(({ exp, expiry, underlying }) => {
      // An empty side of the book gives null for bid or ask.
      const quote = market.quote(underlying, at);
      return [
        exp,
        {
          maturity: yearsLeft(expiry, at),
          bid: quote.bids[0]?.price ?? null,
          ask: quote.asks[0]?.price ?? null,
          future_tday: quote.last,
          future_yday: quote.previousClose,
          oi_tday: quote.openInterest,
          oi_yday: quote.previousOpenInterest,
          days_to_expiry: daysLeft(expiry, at),
        },
      ];
    }),
  );
}

export function volatilityTermStructure(
  view: MarketView,
  product: Product,
): AllVolatilityTermStructuresReply[string] {
  const { market, at } = view;
  // Without a main series `exp` and `ctn` stay undefined, and JSON leaves them out.
  const main = market.mainSeries(product, at);
  const exps = market.series(product, at).map((series): [string, VolatilityMonthRecord] => {
    const { atmv, atmv_1d_pre, skew } = volatilityFigures(view, series);
    // Yesterday's maturity is measured from one calendar day earlier: with 10 days left it is
    // 11/365 against 10/365 today.
    const figures = {
      atmvol_tday: atmv,
      atmvol_yday: atmv_1d_pre,
      rho_tday: skew,
      rho_yday: previousSkew(view, series),
      maturity_tday: yearsLeft(series.expiry, at),
      maturity_yday: yearsLeft(series.expiry, at - DAY_MS),
      days_to_expiry: daysLeft(series.expiry, at),
      ...interestTotals(view, series),
    };
    return [series.exp, figures];
  });
  return {
    exps: Object.fromEntries(exps),
    is_overseas: Number(product.isOverseas),
    exp: main?.exp,
    ctn: main && underlyingChange(view, main),
  };
}
