import { expect, it } from 'vitest';
import { optionProductFromBase, STATIC_PRODUCT_PROPS } from '@/ctp-trading/orders/product-props';
import { SimulatedMarket } from './simulated-market';

const market = new SimulatedMarket();
const traded = market.products.filter(({ isOverseas, isFund }) => !isOverseas && !isFund);

/** What a trader can see here, the terminal must know how to order. */
it.each(traded.map((product) => [product.name, product] as const))('%s can be ordered', (_name, product) => {
  const rows = [
    { type: 'future', code: product.code, tick: product.tick },
    ...(product.option
      ? [{ type: 'option', code: optionProductFromBase(product.optionCode), tick: product.option.tick }]
      : []),
  ];
  for (const { type, code, tick } of rows) {
    const listing = STATIC_PRODUCT_PROPS.find(
      (row) => row.exchange === product.exchange && row.type === type && row.product === code,
    );
    expect(listing?.limitOrderMaxVolume, `${product.exchange} ${code}`).toBeGreaterThan(0);
    if (listing?.priceTick) expect(listing.priceTick, `tick of ${code}`).toBe(tick);
  }
});
