import { expect, it } from 'vitest';
import { sampleInstrument } from '@/ctp-trading/testing/sample-records';
import { createContracts } from '@/local-market/gateway/contracts/create-contracts';
import { PRODUCTS } from '@/local-market/market/catalogue/products';
import { SimulatedMarket } from '@/local-market/market/simulated-market';
import { parseTime } from '@/shared-core/clock';
import { findInstrumentOptions } from './instrument-options';

const instruments = [
  ['m2609-C-3000', 'DCE', 'm_o'],
  ['rb2610', 'SHFE', 'rb'],
  ['m2609', 'DCE', 'm'],
  [' ', 'DCE', ''],
].map(([instrumentId = '', exchangeId = '', productId = '']) =>
  sampleInstrument({ instrumentId, exchangeId, productId }),
);

it.each([
  ['', ['m2609', 'm2609-C-3000', 'rb2610']],
  [' M2609 ', ['m2609', 'm2609-C-3000']],
  ['shfe', ['rb2610']],
  ['zz', []],
])('%j finds %o', (search, found) => {
  expect(findInstrumentOptions(instruments, search).map(({ instrumentId }) => instrumentId)).toEqual(found);
});

it('puts first what a contract or a product is called, among all that trade', () => {
  const market = new SimulatedMarket();
  const at = parseTime('2026-03-18 10:35:00')!;
  const futures = PRODUCTS.flatMap((product) => createContracts(market, product, at))
    .filter(({ kind }) => kind === 'future')
    .map(({ id, name, exchange, productId }) =>
      sampleInstrument({ instrumentId: id, instrumentName: name, exchangeId: exchange, productId }),
    );
  const firstFor = (text: string) => findInstrumentOptions(futures, text.toLowerCase())[0]?.instrumentId;
  const wrong = futures.filter(
    ({ instrumentId, productId }) =>
      firstFor(instrumentId) !== instrumentId || firstFor(productId)?.replace(/\d+$/, '') !== productId,
  );
  expect(futures.length).toBeGreaterThan(500);
  expect(wrong).toEqual([]);
});
