import { expect, it } from 'vitest';
import { productLabel } from './product-label';

it('labels a product with its name where it has one', () => {
  const products = [
    { productId: 'au', productName: '黄金' },
    { productId: 'rb', productName: '' },
  ];
  expect(['au', 'rb', 'x'].map((id) => productLabel(id, products))).toEqual(['au 黄金', 'rb', 'x']);
});
