import { expect, it } from 'vitest';
import { PRODUCTS } from '@/local-market/market/catalogue/products';
import { findProducts } from './group-products';

const products = PRODUCTS.map(({ code, name, exchange }) => ({
  product: code,
  product_alias: name,
  exchange_name: exchange === 'SHFE' ? '上海期货交易所' : exchange,
  codes: [],
}));
const find = (text: string) => findProducts(products, text).map(({ product }) => product);

it('puts first the product whose code is typed, and last those of an exchange that is named', () => {
  expect(products.filter(({ product }) => find(product.toLowerCase())[0] !== product)).toEqual([]);
  expect(find(' 上海期货 ')).toContain('CU');
  expect(find('没有')).toEqual([]);
});
