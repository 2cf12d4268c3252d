// @vitest-environment happy-dom
import { act, renderHook } from '@testing-library/react';
import { expect, test, vi } from 'vitest';
import { useLinkedInstrumentSelection } from './use-linked-instrument-selection';

const catalogue = vi.hoisted(() => ({ futures: {}, products: {} }));
vi.mock('./product-runtime', () => ({
  useFutureProductProfiles: () => catalogue.futures,
  useProductProfilesQuery: () => catalogue.products,
}));

const COPPER = {
  productUnd: 'cu',
  productOpt: 'cu',
  symbolId: 'FUT_SHFE_CU',
  availableExpirations: [{ exp: '202611' }],
};

const PRODUCT = { productUnd: 'cu', expiration: '202611' };
const load = (isLoading: boolean) => {
  catalogue.futures = isLoading ? { isLoading } : { isLoading, data: [] };
  catalogue.products = { isLoading: false, data: [COPPER] };
};
/** A trading table on a tab that stands at this choice. */
const openTable = (submit: () => void) =>
  renderHook((effectiveInstrumentId: string) =>
    useLinkedInstrumentSelection({ submit, effectiveInstrumentId, productSelection: null }),
  );

test('a picked row takes its product along', () => {
  load(false);
  const submit = vi.fn();
  const pick = openTable(submit).result.current;
  for (const instrumentId of [' cu2611 ', ' ', 'zz2611']) act(() => pick(instrumentId));
  expect(submit.mock.calls).toEqual([
    [{ kind: 'instrument', instrumentId: 'cu2611', selection: PRODUCT }],
    [{ kind: 'instrument', instrumentId: 'zz2611' }],
  ]);
});

test.each([
  ['cu2611', [[{ kind: 'instrument', instrumentId: 'cu2611', selection: PRODUCT }]]],
  ['m2609', []],
])(
  'a row that is picked while the products load takes its own along later, if the tab is on %s then',
  (chosen, later) => {
    load(true);
    const submit = vi.fn();
    const { result, rerender } = openTable(submit);
    act(() => result.current('cu2611'));
    expect(submit.mock.calls).toEqual([[{ kind: 'instrument', instrumentId: 'cu2611' }]]);
    submit.mockClear();
    load(false);
    rerender(chosen);
    expect(submit.mock.calls).toEqual(later);
  },
);
