import { expect, it } from 'vitest';
import { createMarketData, JUNE } from '../test-market';
import {
  findMonthUnderlying,
  getContractsSymbol,
  hasMultipleInstruments,
  inspectDtoExpiration,
  inspectMonth,
  updateDtoUnderlyingKey,
  withUnderlyingKey,
} from './market-checks';
import { MarketDataBuilder } from './market-data-builder';

/** Two months of futures, the chain still under the bare product. */
function unnamed() {
  const data = createMarketData();
  data.context.i.c = { CU: data.context.i.c!.CU2506! };
  return data;
}

it('finds the options of a month under its key', () => {
  const data = createMarketData();
  expect(inspectDtoExpiration('cu', '202507', data)).toEqual({ status: 'available', symbol: 'CU2507' });
  expect(inspectDtoExpiration('CU', '202508', data)).toEqual({
    status: 'unavailable',
    reason: 'missing_option',
  });
  expect(findMonthUnderlying('CU', '202507', data)?.s).toBe('CU2507');
  data.context.i.i = data.context.i.i.slice(0, 1);
  expect(inspectDtoExpiration('CU', '202507', data)).toEqual({
    status: 'unavailable',
    reason: 'missing_underlying',
  });
});

it('takes a product with one underlying for every month', () => {
  const data = createMarketData([{ ...JUNE, symbol: '510050' }]);
  expect(hasMultipleInstruments(data)).toBe(false);
  expect(inspectDtoExpiration('510050', '202506', data)).toEqual({ status: 'available', symbol: '510050' });
});

it('takes a chain under the bare product for the month with which its options expire, and for no other', () => {
  const months = [
    { exp: '202506', expDate: '20250625' },
    { exp: '202507', expDate: '20250725' },
  ];
  const inspect = (exp: string) => inspectMonth('CU', exp, months, unnamed());
  expect(inspect('202506')).toEqual({ status: 'available', symbol: 'CU2506' });
  expect(inspect('202507')).toEqual({ status: 'unavailable', reason: 'missing_option' });
});

it('moves a chain to its month without touching a map that others hold', () => {
  const data = unnamed();
  const chains = data.context.i.c!;
  expect(getContractsSymbol('CU', '202506', data)).toBe('CU2506');
  expect(
    new MarketDataBuilder(withUnderlyingKey('CU', '202506', data)).context.instruments.hasChain('CU2506'),
  ).toBe(true);
  expect(data.context.i.c).toBe(chains);

  expect(updateDtoUnderlyingKey('CU', '202506', data)).toBe(data);
  expect([Object.keys(data.context.i.c!), Object.keys(chains)]).toEqual([['CU2506'], ['CU']]);
  expect(getContractsSymbol('CU', '202506', updateDtoUnderlyingKey('CU', '202506', data))).toBe('CU2506');
});
