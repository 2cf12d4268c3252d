/*
 * Runs the whole local service in a temporary folder and checks the public API from outside, over
 * HTTP and MQTT. The published document drives the main test: its own example values are sent back
 * as requests, and the replies are compared with the fields it promises. The tests share one
 * service, one key and one movable clock, so their order matters: the last one replaces the key.
 * Several tests move the clock on by a minute first, which opens a fresh rate limit window for
 * them.
 */
import { mkdtempSync, rmSync } from 'node:fs';
import { tmpdir } from 'node:os';
import { join } from 'node:path';
import { gunzipSync } from 'node:zlib';
import mqtt from 'mqtt';
import { afterAll, beforeAll, describe, expect, it } from 'vitest';
import type {
  DataField,
  OpenApiConsoleDocs,
  OpenApiDocument,
  OpenApiOperation,
} from '@/http/public-api/public-api-contract';
import { MINUTE_MS, parseTime } from '@/shared-core/clock';
import { type LocalService, startLocalService } from '../local-service';
import { ServiceClient } from '../testing/service-client';

/**
 * Unreadable text becomes NaN, which keeps the type a plain number.
 */
const timeOf = (text: string) => parseTime(text) ?? Number.NaN;

/**
 * The service reads this through a closure, so assigning to it moves the market at once, without
 * any waiting.
 */
let now = timeOf('2026-03-18 10:30:00');
let dataFolder: string;
let service: LocalService;
let client: ServiceClient;
let token: string;
let key: string;

// Each step needs the one before: the client needs the running service, ask needs the token, and
// the key is read through ask.
beforeAll(async () => {
  dataFolder = mkdtempSync(join(tmpdir(), 'public-api-'));
  service = await startLocalService({ dataFolder, now: () => now, deliverSms: () => {} });
  client = new ServiceClient(service);
  token = (await client.signIn('console')).result.clientToken;
  key = (await ask('status')).api_key.api_key;
});
// The service is closed before its folder is removed, so it isn't still using files that are being
// deleted.
afterAll(async () => {
  await service.close();
  rmSync(dataFolder, { recursive: true });
});

/**
 * Talks to the console with the session token, not with the API key, so these requests don't add
 * to the usage being measured.
 */
const ask = async (path: string, method = 'GET') => {
  const { status, result } = await client.call(method, `openapi-console/${path}`, { token });
  // The path is part of the comparison so that a failure shows which request went wrong.
  expect([path, status]).toEqual([path, 200]);
  return result;
};

/**
 * Leaving bearer out, or passing undefined, means the current key, because the default applies to
 * both. A call without any header therefore has to pass an empty string.
 */
const call = async (address: string, bearer: string | undefined = key) => {
  const headers = bearer ? { Authorization: `Bearer ${bearer}` } : undefined;
  const reply = await fetch(service.webOrigin + address, headers && { headers });
  return { status: reply.status, ...(await reply.json()) };
};

/**
 * Sent without a key: the document is answered before any caller is looked up.
 */
const readDocument = async (): Promise<OpenApiDocument> =>
  (await fetch(`${service.webOrigin}/public-api/openapi.json`)).json();

/** Every value that a documented path leads to; a list without entries has none. */
function valuesAt(data: unknown, path: string): unknown[] {
  // Walks down one step at a time and keeps every branch. For items[].exp and two items with
  // months 202605 and 202609, the holders go from the data to the two items and then to both
  // months.
  return path.split('.').reduce<unknown[]>(
    (holders, step) => {
      const name = step.replace('[]', '');
      const values = holders.map((holder) => (holder as Record<string, unknown> | undefined)?.[name]);
      return step.endsWith('[]') ? values.flat() : values;
    },
    [data],
  );
}

/**
 * typeof reports object for null and for arrays, so both are named first. A type such as "string |
 * null" accepts either of its parts, and a field without a type matches nothing.
 */
const hasType = (value: unknown, type = '') =>
  type.split(' | ').includes(value === null ? 'null' : Array.isArray(value) ? 'array' : typeof value);

/**
 * Fills the documented examples into the path or the query, as a reader of the document would.
 * Path values are encoded so that a special character can't change the route.
 */
function addressIn(path: string, { parameters = [] }: OpenApiOperation): string {
  const query = new URLSearchParams();
  let address = path;
  for (const { name, in: place, example } of parameters) {
    if (place === 'path') address = address.replace(`{${name}}`, encodeURIComponent(String(example)));
    else query.set(name, String(example));
  }
  return `${address}?${query}`;
}

// The moments differ in kind: seconds after nine on a Monday, the middle of a Wednesday morning,
// that day's evening, and a Sunday. Examples have to work at each of them.
describe.each(['2026-03-16 09:00:04', '2026-03-18 10:30:00', '2026-03-18 21:30:00', '2026-03-22 12:00:00'])(
  'at %s',
  (time) => {
    it('answers every operation as it is documented, with its own examples', async () => {
      now = timeOf(time);
      const { paths, tags } = await readDocument();
      const operations = Object.entries(paths).map(([path, { get }]) => ({ path, operation: get! }));
      // Counts the operations under each tag in the document's order. Adding, removing or moving
      // an operation means changing these numbers.
      expect(
        tags?.map(({ name }) => operations.filter(({ operation }) => operation.tags?.[0] === name).length),
      ).toEqual([8, 14, 5, 1, 4, 10, 5, 8]);
      // Faults are gathered rather than thrown, so one run names every operation that is off.
      const faults: string[] = [];
      for (const { path, operation } of operations) {
        const { status, data, error } = await call(addressIn(path, operation));
        if (status !== 200 || error !== null) faults.push(`${path}: ${status}`);
        if (Object.keys(data).length === 0) faults.push(`${path}: empty`);
        const fields = operation['x-zent']?.data_fields as DataField[];
        for (const { path: field = '', type } of fields) {
          const values = valuesAt(data, field);
          const wrong = values.find((value) => !hasType(value, type));
          // No value at all is a fault too: an example has to fill the lists it documents, or
          // their fields would go unchecked.
          if (values.length === 0 || values.some((value) => !hasType(value, type))) {
            faults.push(`${path}: ${field} is ${JSON.stringify(wrong)}`);
          }
        }
        // Moves the market by one second per operation, so the answers aren't all read at a single
        // frozen instant.
        now += MINUTE_MS / 60;
      }
      expect(faults).toEqual([]);
    }, 120_000);
  },
);

it('names no path that ends another', async () => {
  // Parameter names are reduced to {} so that two paths differing just in such a name count as the
  // same shape.
  const paths = Object.keys((await readDocument()).paths).map((path) => path.replace(/{\w+}/g, '{}'));
  const below = paths.map((path) => path.replace('/public-api/v1', ''));
  // With /flow/rules present, a path such as /other/flow/rules would fail here, because its end
  // alone couldn't tell the two apart.
  expect(below.filter((path) => below.some((other) => other !== path && other.endsWith(path)))).toEqual([]);
});

it('answers what does not exist with nothing, and refuses what it cannot read', async () => {
  now += MINUTE_MS;
  // A well-formed month that isn't listed is a successful call with empty data, not a 404; that
  // status is kept for unknown paths.
  expect(await call('/public-api/v1/volatility/indicators/M/209912')).toMatchObject({
    status: 200,
    data: {},
  });
  expect(await call('/public-api/v1/quotes/history')).toMatchObject({
    status: 422,
    error: { code: 'invalid_parameter' },
  });
  expect(await call('/public-api/v1/nothing')).toMatchObject({ status: 404, error: { code: 'not_found' } });
});

it('knows an option by both of its codes, and its side in either case', async () => {
  now += MINUTE_MS;
  // The products come from different exchanges, and the last is named by digits alone, so several
  // ways of writing a code are covered.
  for (const product of ['M', 'SR', 'CU', 'IF', '510050']) {
    const { items: months } = (await call(`/public-api/v1/catalog/expiries/${product}`)).data;
    const { items } = (await call(`/public-api/v1/catalog/contracts/${product}/${months[0].exp}`)).data;
    const { symbol, contract_code } = items.at(-1);
    // Both spellings must lead to the same contract, in the resolver as well as in the quotes.
    for (const name of [symbol, contract_code]) {
      const { data } = await call(`/public-api/v1/catalog/resolve?symbol=${name}`);
      const quote = await call(`/public-api/v1/market/option-quotes/${name}`);
      expect([data, quote.data]).toMatchObject([
        { symbol, contract_code },
        { symbol, contract_code },
      ]);
    }
  }
  const { items } = (await call('/public-api/v1/positioning/seat-products')).data;
  const [{ product, codes }] = items;
  const sideOf = async (query: string) => {
    const address = `/public-api/v1/positioning/seat-details?product=${product}&month=${codes[0]}${query}`;
    const { status, data } = await call(address);
    // The name ends in the two characters of its side. A refused call has empty data, so its
    // status shows up instead.
    return data?.name?.slice(-2) ?? status;
  };
  expect([
    await sideOf(''),
    await sideOf('&direction=c'),
    await sideOf('&direction=p'),
    await sideOf('&direction=put'),
  ]).toEqual(['看涨', '看涨', '看跌', 422]);
});

it('stops the 121st call of a minute, and counts every call once', async () => {
  // Earlier tests have used part of the current minute; a minute of market time starts the count
  // again from zero.
  now += MINUTE_MS;
  const address = '/public-api/v1/flow/rules';
  for (let i = 1; i <= 120; i++) {
    // The call being answered is already counted: the first reports 119 left and the 120th reports
    // 0.
    expect(await call(address)).toMatchObject({ status: 200, meta: { remaining: 120 - i } });
  }
  const { status, error } = await call(address);
  expect([status, error.code, error.retry_after > 0]).toEqual([429, 'rate_limited', true]);
  // Hardly any real time has passed, so this shows that the market's clock alone can end the
  // window.
  now += MINUTE_MS;
  expect((await call(address)).status).toBe(200);

  const { today, daily } = await ask('usage-overview?days=7');
  const { date, count } = daily.at(-1);
  const logs = await ask(`usage-logs?from_date=${date}&to_date=${date}&page=1&page_size=20`);
  const { usage } = await ask('status');
  // The refused call must be missing from all of these counts, and the console's own requests as
  // well. The four figures come from different answers and have to agree.
  expect([daily.length, today.count, usage.today_count, logs.total]).toEqual([7, count, count, count]);
  // The newest call comes first, which is the one let through after the minute had passed.
  expect(logs.items[0]).toMatchObject({ request_path: address, status_code: 200, error_code: null });
});

describe('the public stream', () => {
  // The key travels as the password. Reconnecting is turned off, so a refused or dropped
  // connection ends there instead of being tried again.
  const connect = (docs: OpenApiConsoleDocs, password: string) =>
    mqtt.connectAsync(docs.mqtt_broker_url!, {
      protocolVersion: 4,
      password,
      reconnectPeriod: 0,
      username: 'api',
    });

  it('carries every documented source under the topic as it is printed', async () => {
    now = timeOf('2026-03-18 10:30:00');
    const docs: OpenApiConsoleDocs = await ask('docs');
    const sources = docs.mqtt_sources ?? [];
    expect(sources).toHaveLength(7);
    // A source fails if a field was given no type, or if its printed example carries no content
    // under d.
    expect(
      sources.filter(
        ({ fields, example }) => fields.some(({ type }) => type === 'undefined') || !JSON.parse(example).d,
      ),
    ).toEqual([]);
    // The rare trades are heard while the market goes on.
    const clock = setInterval(() => {
      // One real second is a minute of the market, which gives rare events a chance within the
      // time limit.
      now += MINUTE_MS;
    }, 1000);
    const listener = await connect(docs, key);
    // Holds the topics still to be heard. Each is removed by its first message, and the test is
    // done when none is left.
    const open = new Map(sources.map((source) => [source.filterTemplate, source]));
    try {
      await new Promise<void>((resolve) => {
        listener.on('message', (topic, payload) => {
          const { t, s, d } = JSON.parse(gunzipSync(payload).toString());
          const source = open.get(topic);
          // A topic already ticked off keeps sending while the others are awaited; those messages
          // are ignored.
          if (!source) return;
          expect([t, s]).toEqual(['live', source.source]);
          // Some sources send one record and others a list; wrapping and flattening gives the
          // first record in both cases.
          expect(Object.keys([d].flat()[0])).toEqual(
            expect.arrayContaining(source.fields.map(({ name }) => name)),
          );
          open.delete(topic);
          if (open.size === 0) resolve();
        });
        // Subscribing comes after the handler is set, so no early message is lost.
        listener.subscribe([...open.keys()] as string[]);
      });
    } finally {
      // Runs on failure too; otherwise the timer would go on moving the clock under the next test.
      clearInterval(clock);
      await listener.endAsync(true);
    }
  }, 60_000);

  it('ends with the key, as does every call', async () => {
    const docs: OpenApiConsoleDocs = await ask('docs');
    await expect(connect(docs, '')).rejects.toThrow();
    await expect(connect(docs, `${key.slice(0, -1)}!`)).rejects.toThrow();
    const listener = await connect(docs, key);
    // The wait is set up before the key is replaced, since the close could otherwise happen
    // unheard.
    const ended = new Promise((resolve) => listener.once('close', resolve as () => void));
    const { plaintext_api_key } = await ask('api-key/refresh', 'POST');
    await ended;
    await expect(connect(docs, key)).rejects.toThrow();
    const address = '/public-api/v1/status';
    // In order: the replaced key, no key at all, and the new key, which works at once.
    expect(
      await Promise.all([call(address, key), call(address, ''), call(address, plaintext_api_key)]),
    ).toMatchObject([{ status: 401, error: { code: 'unauthorized' } }, { status: 401 }, { status: 200 }]);
    // Asking for a key that is there replaces nothing.
    expect((await ask('api-key', 'POST')).api_key.api_key).toBe(plaintext_api_key);
  });
});
