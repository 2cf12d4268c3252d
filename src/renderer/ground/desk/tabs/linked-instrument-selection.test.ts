// @vitest-environment happy-dom
import { renderHook } from '@testing-library/react';
import { expect, test, vi } from 'vitest';
import { useLinkedInstrumentSelection } from '../../../shared/products/use-linked-instrument-selection';

const catalogue = vi.hoisted(() => ({ futures: {}, products: {} }));
vi.mock('../../../shared/products/product-runtime', () => ({
  useFutureProductProfiles: () => catalogue.futures,
  useProductProfilesQuery: () => catalogue.products,
}));

const COPPER = {
  productUnd: 'cu',
  productOpt: 'cu',
  symbolId: 'FUT_SHFE_CU',
  availableExpirations: [{ exp: '202611' }],
};

test('a picked row takes its product along, once the catalogue can tell it', () => {
  const submit = vi.fn();
  const pick = (instrumentId: string) =>
    renderHook(() => useLinkedInstrumentSelection({ submit })).result.current(instrumentId);

  catalogue.futures = { isLoading: true };
  catalogue.products = { isLoading: false, data: [COPPER] };
  pick('cu2611');
  expect(submit).not.toHaveBeenCalled();

  catalogue.futures = { isLoading: false, data: [] };
  pick(' cu2611 ');
  pick(' ');
  pick('zz2611');
  expect(submit.mock.calls).toEqual([
    [{ kind: 'instrument', instrumentId: 'cu2611', selection: { productUnd: 'cu', expiration: '202611' } }],
    [{ kind: 'instrument', instrumentId: 'zz2611' }],
  ]);
});
