import { expect, it } from 'vitest';
import { publishMarketData, replaceMarketData } from '../data/live-market';
import { sortByRealtimeField, sortMarketRows } from './live-sort';

it('sorts by the present figures, those without one last either way', () => {
  const rows = [
    { product: 'A', ctn: 0.03 },
    { product: 'B', ctn: 0.01 },
    { product: 'C', ctn: null },
    { product: 'D', ctn: 0.01 },
    { product: 'E', ctn: 0.02 },
  ];
  replaceMarketData(rows);
  publishMarketData([{ product: 'A', ctn: -0.01 }]);
  const order = (direction: 'ascend' | 'descend') =>
    sortByRealtimeField(rows, 'ctn', direction)
      .map(({ product }) => product)
      .join('');
  expect(order('ascend')).toBe('ABDEC');
  expect(order('descend')).toBe('EBDAC');
});

it.each(['ascend', 'descend'] as const)('puts products without a name or a price last: %s', (order) => {
  const rows = [
    { product: 'A', price: 0 },
    { product: 'B', product_alias: '豆粕', price: 3000 },
  ];
  expect(sortMarketRows(rows, { field: 'product_alias', order })[0]?.product).toBe('B');
  expect(sortMarketRows(rows, { field: 'price', order })[0]?.product).toBe('B');
});
