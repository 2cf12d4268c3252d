import { QueryClient } from '@tanstack/react-query';
import { afterEach, beforeEach, expect, it, vi } from 'vitest';
import { tradingViewApi } from './charts/chart-api';
import { initApiClient } from './client/api-client';
import { flowQueries } from './flow/flow-queries';
import { marketApi, marketQueries } from './market/market-queries';
import { referenceQueries } from './reference/reference-queries';
import { seatQueries } from './seats/seats-queries';
import { tradeQueries } from './trades/trade-queries';
import { volatilityApi, volatilityQueries } from './volatility/volatility-queries';
import { layoutsApi } from './workspace/layouts-api';
import { tarvikTemplateQueries } from './workspace/template-queries';

let result: unknown;
let client: QueryClient;

beforeEach(() => {
  client = new QueryClient({ defaultOptions: { queries: { retry: false } } });
  initApiClient({ baseURL: 'http://service/api', enableClientTicket: false });
  vi.stubGlobal('fetch', async () => new Response(JSON.stringify({ code: 0, result })));
});
afterEach(() => vi.unstubAllGlobals());

it('ranks the options that came, with the figures that are known', async () => {
  const option = { contract_code: 'm2609-C-3000', volume: '12', last_trade_price: null, oi: 'none' };
  const withoutCode = { contract_code: '', instrument: 'M:202609:P:3000', product_und: 'M' };
  result = { data: [null, option, withoutCode], totalCount: null };
  expect(await client.fetchQuery(flowQueries.rankingPage({}))).toMatchObject({
    data: [
      { contract_code: 'm2609-C-3000', volume: 12, last_trade_price: null, oi: null },
      { instrument: 'M:202609:P:3000', product_alias: 'M' },
    ],
    totalCount: 2,
  });
});

it('reads the last bar of a contract, which may have none yet', async () => {
  result = { trade_date: '20260318', close: '3305', vol: '' };
  const ask = () => client.fetchQuery({ ...marketQueries.lastBar('M2609'), staleTime: 0 });
  expect(await ask()).toMatchObject({ trade_date: '20260318', close: 3305, vol: null });
  result = null;
  expect(await ask()).toBeNull();
});

it('knows contracts by their ticker, else by their name', async () => {
  result = { data: [null, { ticker: 510050 }, { ticker: ' ', name: 'M2609' }] };
  const { data } = await tradingViewApi.searchSymbols({});
  expect(data.map(({ ticker }) => ticker)).toEqual(['510050', 'M2609']);
});

const smile = { ctamap_data: {}, exp_data: {} };
const TRADE = { code: 'a', strategy: { items: [{ instr: 'M:202609:C:3400', quantity: 1, basis: 90 }] } };

it.each([
  ['smiles of all products', volatilityQueries.skewmap(), { M: smile, Y: null, P: {} }, { M: smile }],
  [
    'volatilities',
    volatilityQueries.surfacemap(),
    { M: { exps: { 1: null } }, Y: null },
    { M: { exps: {} } },
  ],
  ['months', volatilityQueries.surface('M'), { 202605: { a: 1 }, 202609: null }, { 202605: { a: 1 } }],
  ['futures', marketQueries.futureTermStructure('M'), { 202605: {}, 202609: null }, { 202605: {} }],
  [
    'last bars',
    marketQueries.lastBars(['M:202609']),
    [null, {}, { ts_code: 'M:202609', close: '3305', pre_close: '' }],
    new Map([['M:202609', expect.objectContaining({ close: 3305, pre_close: null })]]),
  ],
  [
    'filters',
    referenceQueries.filters(),
    { sectors: [null, { sector: 'AG' }], exchanges: [null] },
    { sectorOptions: [{ icon: 'AG', label: 'AG', value: 'AG' }], exchangeOptions: [] },
  ],
  ['seats', seatQueries.futurePositionProducts(), { products: [null, { product: 'M' }] }, { products: [] }],
  ['tabs', { queryKey: ['tabs'], queryFn: layoutsApi.list }, [null, { id: '1' }], [{ id: '1' }]],
  ['templates', tarvikTemplateQueries.templates('1'), [null, { id: 'AB12' }], [{ id: 'AB12' }]],
  ['profits of a trade', tradeQueries.profitSeries(TRADE), { results: null }, []],
])(
  'leaves out of the %s what cannot be read, and takes no answer for a failure',
  async (_, query, odd, read) => {
    result = odd;
    const ask = () =>
      client.fetchQuery({ ...(query as ReturnType<typeof volatilityQueries.surface>), staleTime: 0 });
    expect(await ask()).toEqual(read);
    result = null;
    await expect(ask()).rejects.toThrow(TypeError);
  },
);

it.each([
  ['smiles', () => volatilityApi.getSkewmapData()],
  ['prices by month', () => marketApi.getAllFutureTermStructures({ add_overseas: true })],
  ['volatilities by month', () => marketApi.getAllVolatilityTermStructures({ add_overseas: true })],
])('takes %s without any product for a failure, which leaves those before', async (_, ask) => {
  result = {};
  await expect(ask()).rejects.toThrow(TypeError);
});
