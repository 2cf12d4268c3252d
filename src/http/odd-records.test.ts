import { QueryClient } from '@tanstack/react-query';
import { afterEach, expect, it, vi } from 'vitest';
import { initApiClient } from './client/api-client';
import { devlensQueries } from './deviations/deviation-queries';
import { flowQueries } from './flow/flow-queries';
import { marketQueries } from './market/market-queries';
import { openApiConsoleApi } from './public-api/console-api';
import { seatQueries } from './seats/seats-queries';
import { spreadsApi } from './spreads/spreads-api';
import { timeValueApi } from './time-value/time-value-api';
import { watchlistQueries } from './watchlist/watchlist-queries';

afterEach(() => vi.unstubAllGlobals());

const { signal } = new AbortController();
const meta = { snapshot_id: 's' };
const fetchQuery = (query: object) => new QueryClient().fetchQuery({ retry: false, ...query } as never);

/** The service gives these records wherever it is asked for some. */
function answerWith(records: unknown[], around: (records: unknown[]) => object) {
  const answer = around(records);
  vi.stubGlobal('fetch', async (url: string) =>
    Response.json(url.includes('/b2b/') ? { meta, ...answer } : { code: 0, result: answer }),
  );
  initApiClient({ baseURL: 'http://service/api', enableClientTicket: false });
}

const dataOf = (data: unknown[]) => ({ data });
const standing = { selected_year: 2026, state: 'ok', percentile: 5, recent_percentile: 4, spread: -12 };
const a = { name: '豆油', symbol: 'y', exchange: 'DCE' };
const leg = { opt: 'C', side: 'ask', strike: 3000, px: 12, qty: 1 };

/** A good record, what names it, and how the list is read that holds it. */
const cases: Record<
  string,
  {
    good: Record<string, unknown>;
    names: string[];
    around?: (records: unknown[]) => object;
    read: () => Promise<unknown>;
  }
> = {
  watchlist: {
    good: { id: 7, symbol: 'M:202609', name: '豆粕', exchange: 'DCE', sector: '农产品' },
    names: ['id', 'symbol'],
    around: (items) => ({ group: { id: 1 }, items }),
    read: async () => ((await fetchQuery(watchlistQueries.snapshot('1'))) as { items: unknown }).items,
  },
  'price deviations': {
    good: {
      ...{ id: 'e1', sym: 'M', series: 'M2609', detector: 'vertical_spread', tier: 'net', status: 'live' },
      ...{ net_cny: 120, visible_s: 5, max_quote_age_s: 1, last_seen_ms: 1e12, max_rel_spread: 0.1 },
      ...{ min_oi: 100, flags: { low_liq: true }, legs: [leg], economics: { mult: 10, fee_cny: 3 } },
    },
    names: ['id', 'sym', 'detector'],
    around: (data) => ({ as_of: { state: 'live', last_tick_ms: 1e12 }, data }),
    read: async () => ((await fetchQuery(devlensQueries.episodes())) as { data: unknown }).data,
  },
  'time values': {
    good: { series: 'M2609', symbol: 'M', name: '豆粕', exchange: 'DCE', x: 90, value: 3.5 },
    names: ['series', 'symbol'],
    read: async () =>
      (await timeValueApi.heatmap('decay_1h_pct', { cp: 'all', scope: 'all' }, signal)).points,
  },
  'options of a month': {
    good: {
      ...{ contract_id: 'm2609-C-3000', series: 'M2609', exchange: 'DCE', cp: 'C', strike: 3000, bid: 11 },
      ...{ ask: 12, last_price: 11.5, metrics: { iv: 0.2 }, issues: ['wide_spread'], eligible: true },
    },
    names: ['contract_id', 'series', 'cp', 'strike'],
    read: async () => (await timeValueApi.strategyContracts('M2609', 's', signal)).data,
  },
  'calendar spreads': {
    good: {
      ...{ ...standing, ...a, family_id: 'y-1-5', product_id: 'y', label: '01-05', sector: '油脂油料' },
      ...{ near_contract: 'y2601', far_contract: 'y2605' },
      family: { id: 'y-1-5', label: '01-05', near_month: 1, far_month: 5, year_offset: 0, tier: 'extended' },
    },
    names: ['family_id', 'product_id', 'symbol', 'family'],
    read: async () => (await spreadsApi.calendarCloud(true, signal)).items,
  },
  'pairs of products': {
    good: { id: 'y-p', product_a: a, product_b: { ...a, symbol: 'p' }, unit: '元/吨', sector: '油脂油料' },
    names: ['id', 'product_a', 'product_b'],
    read: async () => (await spreadsApi.intercommodityCloud(signal)).pairs,
  },
  'ranked products': {
    good: { product: 'M', product_alias: '豆粕', exchange_name: '大商所', codes: ['M2609'] },
    names: ['product', 'codes'],
    around: (products) => ({ products, last_trading_day: '2026-03-17' }),
    read: async () =>
      ((await fetchQuery(seatQueries.futurePositionProducts())) as { products: unknown }).products,
  },
  'products of the market': {
    good: { product: 'M_O', prodUnd: 'M', product_alias: '豆粕', price: 3100, ctn: 0.01, atmv_current: 18.4 },
    names: ['prodUnd'],
    around: (rows) => rows,
    read: async () => fetchQuery(marketQueries.ctamapAll({ add_overseas: false })),
  },
  'ranked options': {
    good: {
      contract_code: 'm2609-C-3000',
      product_alias: '豆粕',
      volume: 12,
      oi: 40,
      last_trade_price: 86.5,
    },
    names: ['contract_code'],
    read: async () => ((await fetchQuery(flowQueries.rankingPage({}))) as { data: unknown }).data,
  },
  'calls of the public API': {
    good: {
      time: '2026-03-18 10:35:00',
      request_path: '/a',
      status_code: 200,
      latency_ms: 12,
      request_id: 'r',
    },
    names: [],
    around: (items) => ({ items, total: 2 }),
    read: async () =>
      (await openApiConsoleApi.getUsageLogs({ from_date: '', to_date: '', page: 1, page_size: 20 })).items,
  },
};

it.each(Object.entries(cases))('reads %s whatever one of them lacks', async (_, { good, names, ...list }) => {
  const read = async (...records: unknown[]) => {
    answerWith(records, list.around ?? dataOf);
    return (await list.read()) as Record<string, unknown>[];
  };
  const [whole] = await read(good);
  expect(whole).toMatchObject(good);
  expect(await read(null, 'odd', {}, good)).toContainEqual(whole);
  for (const field of Object.keys(good)) {
    const odd = await read({ ...good, [field]: null }, good);
    expect(odd.at(-1), field).toEqual(whole);
    expect(odd.length, field).toBe(names.includes(field) ? 1 : 2);
    // An unknown figure is none, never 0.
    if (typeof good[field] === 'number' && odd.length > 1) expect(odd[0]![field], field).toBeNull();
  }
});
