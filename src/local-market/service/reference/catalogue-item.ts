/*
 * Builds the catalogue records that describe a product to the client, once seen through its
 * options and once through its futures. Both builders start from the same common fields and add a
 * symbol, the months on offer, the front month and the price step. Months are read at the view's
 * own moment, so one view gives one consistent record.
 */
import { dayCode } from '@/shared-core/clock';
import type { CatalogueItem } from '@/shared-core/products/product-profile';
import type { Product } from '../../market/catalogue/products';
import { endOfContract } from '../../market/futures/contracts';
import type { MarketView } from '../market-view';
import { optionSymbolId, underlyingSymbolId } from '../names';

export const hasNight = ({ market }: MarketView, product: Product): boolean =>
  market.sessionString(product).startsWith('2100');

/**
 * Flags go out as 0 or 1, not as booleans. The `_und` fields describe the underlying and stay the
 * same whichever builder adds to them.
 */
function commonFields(view: MarketView, product: Product) {
  return {
    symbol_und: underlyingSymbolId(product),
    product: product.optionCode,
    product_und: product.code,
    product_alias: product.name,
    exchange: product.exchange,
    sector: product.sector.code,
    sector_alias: product.sector.alias,
    gui_order: product.order,
    has_night_trading: Number(hasNight(view, product)),
    is_overseas: Number(product.isOverseas),
    minMove_und: product.tick,
    precision_und: product.decimals,
  };
}

/** A product by its options: their months, and the steps of their prices. */
export function optionItem(view: MarketView, product: Product): CatalogueItem {
  // Without an `option` part the step and precision stay undefined, as does `front_exp` when there
  // is no main series.
  const { market, at } = view;
  return {
    ...commonFields(view, product),
    symbol: optionSymbolId(product),
    exps: market.series(product, at).map(({ exp, expDate }) => ({ exp, expDate })),
    front_exp: market.mainSeries(product, at)?.exp,
    minMove: product.option?.tick,
    precision: product.option?.decimals,
  };
}

/** A product by its futures. */
export function futureItem(view: MarketView, product: Product): CatalogueItem {
  // The step is the option's where the product has options, otherwise the product's own.
  const { market, at } = view;
  return {
    ...commonFields(view, product),
    symbol: underlyingSymbolId(product),
    exps: market.underlyings(product, at).map((underlying) => ({
      exp: underlying.exp,
      expDate: dayCode(endOfContract(underlying)),
    })),
    front_exp: market.mainUnderlying(product, at).exp,
    minMove: product.option?.tick ?? product.tick,
    precision: product.option?.decimals ?? product.decimals,
  };
}
