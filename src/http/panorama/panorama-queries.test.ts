import { QueryClient } from '@tanstack/react-query';
import { afterEach, beforeEach, expect, it, vi } from 'vitest';
import type { OiBundle } from './panorama-contract';
import { oiQueries } from './panorama-queries';

/** A frame of one product, whose price tells which reply it came from. */
const bundle = (day: string, frames: [ts: number, last: number][], symbols = ['M']): OiBundle => ({
  trading_day: day,
  symbols,
  names_cn: symbols,
  sector_names: [],
  frames: frames.map(([ts, last]) => ({ ts, last: [last] })),
});

type Reply = { body?: OiBundle; etag?: string; status?: number };

let replies: Reply[];
let asked: string[];
let client: QueryClient;

beforeEach(() => {
  replies = [];
  asked = [];
  client = new QueryClient();
  vi.stubGlobal('fetch', async (url: string, { headers }: { headers: Record<string, string> }) => {
    const version = headers['If-None-Match'];
    asked.push(new URL(url, 'http://q').pathname.replace(/.*\//, '') + (version ? ` ${version}` : ''));
    const { body, etag, status = 200 } = replies.shift()!;
    return new Response(body && JSON.stringify(body), { status, headers: etag ? { ETag: etag } : {} });
  });
});
afterEach(() => vi.unstubAllGlobals());

async function refresh() {
  await client.fetchQuery({ ...oiQueries.panorama(), staleTime: 0 });
  return client.getQueryData(oiQueries.panorama().queryKey)!;
}
const shown = (data: { bundle: OiBundle | null }) =>
  data.bundle?.frames.map(({ ts, last }) => `${ts}:${last}`).join(' ');

it('loads the day once, and then asks for what is new', async () => {
  replies = [
    {
      body: bundle('d1', [
        [5, 1],
        [10, 1],
        [12, 1],
      ]),
      etag: 'day',
    },
    {
      body: bundle('d1', [
        [15, 2],
        [10, 2],
        [5, 2],
      ]),
      etag: 'v1',
    },
    { status: 304 },
    {
      body: bundle('d1', [
        [10, 3],
        [15, 3],
        [20, 3],
      ]),
    },
    { status: 304, etag: 'v3' },
  ];
  expect(shown(await refresh())).toBe('5:1 10:1 12:1');
  const second = await refresh();
  expect(shown(second), 'the running frame is gone').toBe('5:2 10:2 15:2');
  expect((await refresh()).bundle).toBe(second.bundle);
  expect(shown(await refresh())).toBe('5:2 10:3 15:3 20:3');
  expect(await refresh()).toMatchObject({ etag: 'v3' });
  expect(asked).toEqual(['day', 'latest', 'latest v1', 'latest v1', 'latest']);
});

it.each([
  [
    'frames are missing in between',
    bundle('d1', [
      [20, 2],
      [25, 2],
    ]),
  ],
  ['another day has begun', bundle('d2', [[10, 2]])],
  ['the products are others', bundle('d1', [[10, 2]], ['A', 'M'])],
])('loads the whole day again when %s', async (_, newest) => {
  const whole = bundle('d2', [[5, 9]]);
  replies = [
    {
      body: bundle('d1', [
        [5, 1],
        [10, 1],
      ]),
    },
    { body: newest, etag: 'v1' },
    { body: whole, etag: 'v2' },
  ];
  await refresh();
  expect(await refresh()).toEqual({ bundle: whole, etag: null });
  expect(asked).toEqual(['day', 'latest', 'day']);
});

it('keeps the day after a failed refresh', async () => {
  replies = [{ body: bundle('d1', [[5, 1]]) }, { status: 503 }];
  const first = await refresh();
  await expect(refresh()).rejects.toMatchObject({ status: 503 });
  expect(client.getQueryData(oiQueries.panorama().queryKey)).toBe(first);
});

it('shows what can be read of a day, and leaves out what is no list', async () => {
  const whole = { ...bundle('d1', [[5, 1]]), names_cn: null, sectors: null, sector_names: null };
  const odd = { ts: '10', last: ['2'], chg_pct: null, notional: 'none', sector_agg: null };
  replies = [{ body: { ...whole, frames: [null, ...whole.frames, { last: [9] }, odd] } as never }];
  expect((await refresh()).bundle).toEqual({
    ...bundle('d1', [[5, 1]]),
    frames: [
      { ts: 5, last: [1] },
      { ts: 10, last: [2] },
    ],
  });
});
