import { expect, it } from 'vitest';
import { resolveExpandedExpiration, toggleOptionChainExpiration } from './expiration-sections';
import {
  applyOptionChainMenuConfigChange,
  getOptionChainColumnOrder,
  getOptionChainMenuColumnState,
  resolveCallAndPutColumns,
  resolveOptionChainVisibleColumns,
  TARVIK_OPTION_CHAIN_CALL_COLUMNS,
} from './option-chain-columns';

const withPosition = { includePosition: true };
const keys = TARVIK_OPTION_CHAIN_CALL_COLUMNS.map(({ key }) => key);

it('lists in its menu first what stands next to the strike', () => {
  const { columnOrder, hiddenColumnIds } = getOptionChainMenuColumnState({}, withPosition);
  expect([columnOrder, hiddenColumnIds]).toEqual([keys.toReversed(), []]);
  expect(columnOrder[0]).toBe('position');
  const { callColumns, putColumns } = resolveCallAndPutColumns([]);
  expect(putColumns).toEqual(callColumns.toReversed());
});

it('stores what the menu changes in the order of the call side', () => {
  const menu = getOptionChainMenuColumnState({}, withPosition);
  const dragged = ['iv', ...menu.columnOrder.filter((id) => id !== 'iv')];
  const change = { columnOrder: dragged, hiddenColumnIds: ['bid', 'gone'] };
  const stored = applyOptionChainMenuConfigChange({ expiration: '202605' }, change, withPosition);
  expect(stored.columnOrder.at(-1)).toBe('iv');
  expect(stored).toMatchObject({ expiration: '202605', hiddenColumnIds: ['bid'] });
  expect(getOptionChainMenuColumnState(stored, withPosition).columnOrder).toEqual(dragged);
});

it('repairs what is stored', () => {
  expect(getOptionChainColumnOrder({ columnOrder: ['ask', 3, 'gone', 'position'] }).slice(0, 2)).toEqual([
    'ask',
    'volume',
  ]);
  expect(resolveOptionChainVisibleColumns({ hiddenColumnIds: keys }, withPosition)).toHaveLength(keys.length);
});

it('opens one month at a time, and only of the product on the screen', () => {
  expect([toggleOptionChainExpiration('2605', '2605'), toggleOptionChainExpiration('2605', '2607')]).toEqual([
    null,
    '2607',
  ]);
  const profile = {
    productUnd: 'M',
    frontMonthExp: '',
    availableExpirations: [{ exp: '202605', expDate: '' }],
  };
  const opened = (productUnd: string, expiration: string) =>
    resolveExpandedExpiration(profile, { productUnd, expiration });
  expect([opened('M', '202605'), opened('Y', '202605'), opened('M', '202607')]).toEqual([
    '202605',
    null,
    null,
  ]);
});
