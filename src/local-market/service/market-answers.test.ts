import { mkdtempSync, rmSync } from 'node:fs';
import { tmpdir } from 'node:os';
import { join } from 'node:path';
import { afterAll, beforeAll, describe, expect, it } from 'vitest';
import { DAY_MS, MINUTE_MS, parseTime, SECOND_MS } from '@/shared-core/clock';
import { parseCompositeCode } from '@/shared-core/instruments/composite-code';
import { buildDataviewUnderlyingSymbol } from '@/shared-core/instruments/product-month';
import { normalizeProductProfile, type ProductProfile } from '@/shared-core/products/product-profile';
import { mergeOptionGreeksIntoMarketDto } from '@/shared-core/quotes/live-merges';
import { ClockContext } from '@/strategy-core/calendar/clock-context';
import { inspectDtoExpiration } from '@/strategy-core/instruments/market-checks';
import type { MarketDataDto, SeriesDto } from '@/strategy-core/instruments/market-data';
import { MarketDataBuilder } from '@/strategy-core/instruments/market-data-builder';
import { type LocalService, startLocalService } from './local-service';
import { ServiceClient } from './testing/service-client';

let dataFolder: string;
let service: LocalService;
let client: ServiceClient;
let now = 0;

beforeAll(async () => {
  dataFolder = mkdtempSync(join(tmpdir(), 'market-answers-'));
  service = await startLocalService({ dataFolder, now: () => now, deliverSms: () => {} });
  client = new ServiceClient(service);
});
afterAll(async () => {
  await service.close();
  rmSync(dataFolder, { recursive: true });
});

const ask = async (path: string, body?: unknown) => {
  const { status, result } = await client.call(body === undefined ? 'GET' : 'POST', path, { body });
  expect([path, status]).toEqual([path, 200]);
  return result;
};

/** Answers about the whole market serve the tests of a moment together. */
const known = new Map<string, ReturnType<typeof ask>>();
const askOnce = (path: string) => {
  const key = `${now} ${path}`;
  if (!known.has(key)) known.set(key, ask(path));
  return known.get(key);
};

const profileOf = async (code: string): Promise<ProductProfile> => {
  const items: object[] = await askOnce('reference/product-profiles?add_overseas=true');
  const profiles = items.map((item) => normalizeProductProfile(item));
  return profiles.find((profile) => profile?.productUnd === code) ?? expect.fail(`no ${code}`);
};

const PRODUCTS = ['M', 'SR', 'AU', 'IF', '510300'];

describe.each([
  ['a morning', '2026-03-18 10:08:23', PRODUCTS],
  ['a holiday in mid-week', '2027-06-09 10:00:00', ['SR']],
])('in %s', (_name, text, codes) => {
  it.each(codes)('every answer about the options on %s has the same contracts', async (code) => {
    now = parseTime(text) ?? Number.NaN;
    const profile = await profileOf(code);
    const { productUnd, productOpt, frontMonthExp: exp, symbolId } = profile;
    const dto: MarketDataDto = await ask(`dto/${productUnd}?exps=${exp}`);
    const surface = await ask(`volatility-surface/${productUnd}`);
    const structure = (await askOnce('volatility-ts-all?add_overseas=true'))[productOpt];
    const record = surface[exp];
    const [underlying] = dto.context.i.i;

    // The same months and strikes everywhere.
    const exps = profile.availableExpirations.map((month) => month.exp);
    expect([Object.keys(surface), Object.keys(structure.exps)]).toEqual([exps, exps]);
    expect(inspectDtoExpiration(productUnd, exp, dto).status).toBe('available');
    const [series] = Object.values(dto.context.i.c ?? {}).flat() as SeriesDto[];
    const strikes = Object.entries(series?.s ?? {});
    const smile = new Map<number, number>(JSON.parse(record.theovol_tday));
    expect([...smile.keys()]).toEqual(strikes.map(([strike]) => Number(strike)).sort((a, b) => a - b));

    // Each option has one contract, one volatility and one open interest.
    const { data: ranked } = await ask('flow-data', {
      conditions: [
        { field: 'exchange', value: profile.exchange },
        { field: 'contract_code', value: strikes[0]?.[1].c?.cc?.slice(0, 6) },
      ],
      pageSize: 500,
    });
    const byCode = new Map(ranked.map((option: { contract_code: string }) => [option.contract_code, option]));
    const [held, added] = ['strike_poi_c', 'strike_oid_c'].map((field) => JSON.parse(record[field]));
    for (const [strike, { c: call }] of strikes) {
      expect(call?.iv).toBe(smile.get(Number(strike)));
      expect(held[strike] + added[strike]).toBe(call?.o);
      expect(byCode.get(call?.cc)).toMatchObject({ oi: call?.o, last_trade_price: call?.l, volume: call?.v });
    }

    // The terminal's own engine finds the volatility that the service tells of.
    const clock = new ClockContext(new Date(now).toISOString());
    const { context } = new MarketDataBuilder(dto);
    const [month] = [...(context.instruments.getChain(underlying?.s ?? '')?.series ?? [])];
    const pair = month?.getATMPair();
    const quoted = series?.s[String(pair?.call.profile.strike)]?.c;
    expect(100 * (pair?.call.iv ?? 0)).toBeGreaterThanOrEqual(Number(quoted?.iv_bid) - 0.01);
    expect(100 * (pair?.call.iv ?? 0)).toBeLessThanOrEqual(Number(quoted?.iv_ask) + 0.01);
    clock.dispose();

    expect(parseCompositeCode((await ask(`symbol/${productUnd}${exp}`)).ticker).productCode).toBe(productUnd);
    expect(symbolId).toContain(productOpt);
  });
});

it('says the same of a month whose volatility is not known, or stands still', async () => {
  now = parseTime('2026-12-31 14:11:00') ?? Number.NaN;
  const structures = await askOnce('volatility-ts-all');
  const cloud = await askOnce('surfacemap');
  const seen = new Set<string>();
  for (const code of ['P', 'M', 'SP']) {
    const surface = await ask(`volatility-surface/${code}`);
    for (const [exp, record] of Object.entries<Record<string, string | number>>(surface)) {
      const { atmv, ready_fit } = await ask(`get-indicators/${code}/${exp}`);
      expect([record.is_ready_fit, cloud[code].exps[exp].is_ready]).toEqual([String(ready_fit), ready_fit]);
      expect([record.atmvol_tday, structures[code].exps[exp].atmvol_tday]).toEqual([atmv ?? '', atmv]);
      expect(record.forward_td === '').toBe(atmv === null);
      const volatilities = new Set(
        JSON.parse(String(record.theovol_tday)).map(([, value]: number[]) => value),
      );
      if (atmv === null) expect(volatilities).toEqual(new Set([100]));
      seen.add(ready_fit ? 'ready' : atmv === null ? 'none' : 'standing');
    }
  }
  expect(seen).toEqual(new Set(['ready', 'none', 'standing']));
});

it('takes a bound that is still being typed for none', async () => {
  const countOf = async (value: string[]) => {
    const exchange = { field: 'exchange', value: 'GFEX' };
    return (await ask('flow-data', { conditions: [exchange, { field: 'otmPct', value }] })).totalCount;
  };
  expect(await countOf(['-', ''])).toBe(await countOf(['', '']));
  expect(await countOf(['-5', ''])).toBeLessThan(await countOf(['-', '']));
});

describe('live records', () => {
  const topicsOf = async (code: string) => {
    const profile = await profileOf(code);
    const { productUnd, frontMonthExp: exp, symbolId } = profile;
    const instr = encodeURIComponent(buildDataviewUnderlyingSymbol(profile, exp));
    return {
      exp,
      quote: `zent/stream/dataview/pro/instr/${instr}`,
      fit: `zent/stream/fitterport/pro/sym/${symbolId}/exp/${exp}`,
      greeks: `zent/stream/optiongreeks/pro/prodUnd/${productUnd}/expiry_month/${exp.slice(2)}`,
    };
  };

  it.each(PRODUCTS)('go on where the answers about %s end', async (code) => {
    now = parseTime('2026-03-18 10:48:23') ?? Number.NaN;
    const { exp, quote, fit, greeks } = await topicsOf(code);
    const { heard } = await client.listen([quote, fit, greeks], (messages) => messages.length === 3);
    const recordOf = (topic: string) => heard.find((message) => message.topic === topic)?.content.d;
    const bar = await ask(`last-bar/${code}${exp}`);
    expect(recordOf(quote)).toMatchObject({
      value: bar.close,
      pre_close: bar.pre_close,
      volume: bar.vol,
      oi: bar.oi,
    });
    expect(recordOf(fit)).toMatchObject(await ask(`get-indicators/${code}/${exp}`));
    const dto: MarketDataDto = await ask(`dto/${code}?exps=${exp}`);
    const [series] = Object.values(dto.context.i.c ?? {}).flat() as SeriesDto[];
    const live = recordOf(greeks).optiongreeks;
    for (const [strike, { p: put }] of Object.entries(series?.s ?? {})) {
      expect(live[`P:${strike}`]).toMatchObject({
        mask: put?.a,
        mbid: put?.b,
        iv: put?.iv,
        openInterest: put?.o,
        contract_code: put?.cc,
      });
    }
  });

  it.each(PRODUCTS)('lead all months of options on %s to a new answer', async (code) => {
    now = parseTime('2026-03-23 10:48:23') ?? Number.NaN;
    const { availableExpirations: listed, productUnd } = await profileOf(code);
    const months = listed.map(({ exp }) => exp);
    const path = `dto/${code}?exps=${months}`;
    const before: MarketDataDto = await ask(path);
    now += 20 * MINUTE_MS;
    const topics = months.map(
      (exp) => `zent/stream/optiongreeks/pro/prodUnd/${productUnd}/expiry_month/${exp.slice(2)}`,
    );
    const { heard } = await client.listen(topics, (messages) => messages.length === topics.length);
    const live = heard.reduce((dto, { content }) => mergeOptionGreeksIntoMarketDto(dto, content.d), before);
    const strikesOf = ({ context }: MarketDataDto) =>
      Object.values(context.i.c ?? {}).flatMap((series) => [series].flat().map(({ s }) => s));
    expect(strikesOf(live)).toEqual(strikesOf(await ask(path)));
  });

  it('tell the last price also to somebody who came just before the close', async () => {
    now = parseTime('2026-03-18 14:50:00') ?? Number.NaN;
    const { exp, quote } = await topicsOf('RB');
    const { heard } = await client.listen([quote], (messages) => {
      if (messages.length === 1) now = parseTime('2026-03-18 15:30:00') ?? Number.NaN;
      return messages.length === 2;
    });
    expect(heard.at(-1)?.content.d.value).toBe((await ask(`last-bar/RB${exp}`)).close);
  });

  it('follow the market, which goes on', async () => {
    const { quote } = await topicsOf('RB');
    const start = performance.now();
    const from = parseTime('2026-03-18 10:48:23') ?? Number.NaN;
    // A minute of the market for each second.
    const advance = setInterval(() => {
      now = from + 60 * (performance.now() - start);
    }, 20);
    const { heard } = await client.listen([quote], (messages) => messages.length === 2);
    clearInterval(advance);
    const volumes = heard.map(({ content }) => content.d.volume);
    expect(volumes).toEqual([...new Set(volumes)].sort((a, b) => a - b));
  });

  it('stay away while the market is closed, and from whoever asks for too much', async () => {
    now = parseTime('2026-03-18 12:30:00') ?? Number.NaN;
    const { quote, fit, greeks } = await topicsOf('M');
    // New York trades at that hour; the last topic of a request is answered last.
    const { quote: overseas, fit: listed } = await topicsOf('CL');
    const ended = overseas.replace(/%3A\d+$/, '%3A202601');
    // These options are yet to come.
    const unlisted = listed.replace(/\d+$/, '202702');
    const forbidden = [
      'zent/stream/#',
      'zent/stream/ctamap/+',
      'zent/stream/dataview/pro/instr/FUT_DCE_XX%3A202605',
      'other',
    ];
    const { heard, refused } = await client.listen(
      [quote, fit, greeks, ended, unlisted, ...forbidden, overseas],
      (messages) => messages.length > 0,
    );
    expect(heard.map(({ topic }) => topic)).toEqual([overseas]);
    expect(refused).toEqual(forbidden);
  });
});

it('values a saved trade by the chain, and after its end by what exercising brought', async () => {
  now = parseTime('2026-03-18 10:48:23') ?? Number.NaN;
  const { availableExpirations } = await profileOf('M');
  const { exp, expDate } = availableExpirations[0] ?? expect.fail('no month');
  const readChain = async () => {
    const dto: MarketDataDto = await ask(`dto/M?exps=${exp}`);
    return Object.values(dto.context.i.c ?? {}).flat()[0] as SeriesDto;
  };
  const { n, s } = await readChain();
  const strikes = Object.keys(s).map(Number);
  const [low = 0, high = 0] = [Math.min(...strikes), Math.max(...strikes)];
  const legs = [`C:${low}`, `C:${high}`, `P:${high}`];
  const items = legs.map((leg) => ({
    symbol: `${n}:${leg}`,
    instr: `M:${exp}:${leg}`,
    basis: 1,
    quantity: 1,
  }));

  const token = (await client.signIn('desk')).result.clientToken;
  const expiration = `${expDate.slice(0, 4)}-${expDate.slice(4, 6)}-${expDate.slice(6)}`;
  const body = { name: '组合', definitionId: 0, expiration, strategy: { items } };
  const { code } = (await client.call('POST', 'trade/save', { token, body })).result;
  const pricesOf = async (path: string) =>
    (await client.call('POST', path, { token, body: { codes: [code] } })).result[code];

  const current = await pricesOf('current-batch');
  expect(items.map(({ symbol }) => current[symbol].last)).toEqual([
    s[low]?.c?.l,
    s[high]?.c?.l,
    s[high]?.p?.l,
  ]);
  expect(await pricesOf('expired-batch')).toEqual({});

  now = (parseTime(`${expiration} 15:00`) ?? Number.NaN) + DAY_MS;
  const dayBars = await ask(
    `history?symbol=M${exp}&resolution=1D&from=${now / SECOND_MS - 5 * 86_400}&to=${now / SECOND_MS}`,
  );
  const settlement = dayBars.data.find((bar: { trade_date: string }) => bar.trade_date === expDate).close;
  expect(Object.values(await pricesOf('expired-batch'))).toEqual([settlement - low, 0, high - settlement]);
  expect(await pricesOf('current-batch')).toEqual({});
});
