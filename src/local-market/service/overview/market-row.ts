import type { CtamapRow } from '@/http/market/ctamap';
import type { Product } from '../../market/catalogue/products';
import { figure } from '../figures';
import type { MarketView } from '../market-view';
import { underlyingChange, volatilityFigures, volatilitySpeed } from '../options/option-figures';
import { hasNight } from '../reference/catalogue-item';
import { dateText } from '../times';

/** What the market overview tells of a product's main month, as far as it changes with the market. */
export function liveMarketRow(view: MarketView, product: Product): CtamapRow | undefined {
  const { market, at } = view;
  const series = market.mainSeries(product, at);
  if (!series) return undefined;
  const { atmv, atmv_1d_pre, atmv_percentile, skew, skew_percentile, rv22 } = volatilityFigures(view, series);
  const above = (value: number | null) => (atmv === null || value === null ? null : figure(atmv - value));
  return {
    product: product.optionCode,
    prodUnd: product.code,
    exp: series.exp,
    expiry_date: dateText(series.expDate),
    price: market.lastPrice(series.underlying, at),
    ctn: underlyingChange(view, series),
    atmv_current: atmv,
    atmv_1dchg: above(atmv_1d_pre),
    atmv_percentile,
    valphaT: volatilitySpeed(view, series),
    rv22,
    carry: above(rv22),
    skew_current: skew,
    skew_percentile,
  };
}

/** A whole row; nothing for a product without options. */
export function marketRow(view: MarketView, product: Product): CtamapRow | undefined {
  const live = liveMarketRow(view, product);
  return (
    live && {
      ...live,
      product_alias: product.name,
      sector: product.sector.code,
      exchange: product.exchange,
      has_night_trading: Number(hasNight(view, product)),
      is_overseas: Number(product.isOverseas),
    }
  );
}
