import { mkdtempSync, rmSync } from 'node:fs';
import { tmpdir } from 'node:os';
import { join } from 'node:path';
import { afterAll, beforeAll, describe, expect, it } from 'vitest';
import { BUSINESS_API_PREFIX } from '@/http/client/business-contract';
import { DAY_MS, parseTime, SECOND_MS } from '@/shared-core/clock';
import { type LocalService, startLocalService } from './local-service';
import { ServiceClient } from './testing/service-client';

/**
 * The market stands still, and every answer that tells of a product's main month tells the same of it. What users see
 * side by side comes from all of these.
 */

// biome-ignore lint/suspicious/noExplicitAny: read like JSON, field by field
type Answer = any;

let dataFolder: string;
let service: LocalService;
let client: ServiceClient;
let now = 0;

beforeAll(async () => {
  dataFolder = mkdtempSync(join(tmpdir(), 'agreement-'));
  service = await startLocalService({ dataFolder, now: () => now, deliverSms: () => {} });
  client = new ServiceClient(service);
});
afterAll(async () => {
  await service.close();
  rmSync(dataFolder, { recursive: true });
});

const get = async (path: string): Promise<Answer> => (await client.call('GET', path)).result;
const post = async (path: string, body: unknown): Promise<Answer> =>
  (await client.call('POST', path, { body })).result;
const research = async (path: string): Promise<Answer> =>
  (await fetch(`${service.webOrigin}${BUSINESS_API_PREFIX}/${path}`)).json();

interface Facts {
  price?: number;
  previousClose?: number;
  /** Fraction. */
  change?: number;
  volume?: number;
  openInterest?: number;
  /** Percent. */
  volatility?: number;
  previousVolatility?: number;
  skew?: number;
}

/** What each answer says of a month, by the answer's name. */
type Statements = Record<string, Facts>;

/** Answers round to seven digits, and some figures are sums of such. */
const isSame = (one: number, other: number) => Math.abs(one - other) <= 1e-6 + 1e-5 * Math.abs(one);

function expectAgreement(statements: Statements): void {
  const facts = new Set(Object.values(statements).flatMap((told) => Object.keys(told) as (keyof Facts)[]));
  for (const fact of facts) {
    const told = Object.entries(statements).flatMap(([source, { [fact]: value }]) =>
      value === undefined ? [] : [[source, Number(value)] as const],
    );
    const first = told[0]?.[1] ?? Number.NaN;
    const strays = told.filter(([, value]) => !isSame(first, value));
    expect(Object.fromEntries(strays), `${fact}, ${first} in ${told[0]?.[0]}`).toEqual({});
  }
}

const ofBar = (bar: Answer): Facts => ({
  price: bar.close,
  previousClose: bar.pre_close,
  change: bar.close / bar.pre_close - 1,
  volume: bar.vol,
  openInterest: bar.oi,
});

const ofRecord = (record: Answer): Facts => ({
  price: record.forward_td,
  previousClose: record.forward_yd,
  volatility: record.atmvol_tday,
  previousVolatility: record.atmvol_yday,
  skew: record.rho_tday,
});

const atHalfDelta = (pairs: [number, number][]) => pairs.find(([delta]) => delta === 0.5)?.[1];

const MOMENTS = [
  ['a minute before nine in the evening', '2026-12-30 20:59:10'],
  ['seconds after nine', '2026-12-30 21:00:07'],
  ['after midnight', '2026-12-31 00:20:30'],
  ['in a break', '2026-12-31 10:20:00'],
  ['on a Sunday', '2026-12-27 15:00:00'],
] as const;

describe.each(MOMENTS)('%s', (_name, text) => {
  beforeAll(() => {
    now = parseTime(text) ?? Number.NaN;
  });

  it('all lists of the market agree on every product', async () => {
    const everything = '?add_overseas=true';
    const rows: Answer[] = await get(`ctamap-all${everything}`);
    const codes = rows.map((row) => `${row.prodUnd}:${row.exp}`);
    const [futures, volatilities, cloud, smiles, bars, previews, panorama] = await Promise.all([
      get(`future-ts-all${everything}`),
      get(`volatility-ts-all${everything}`),
      get(`surfacemap${everything}`),
      post('skewmap', { selectedExpiries: {}, add_overseas: true }),
      post('last-bars', { codes }),
      post('price-volatility-series', { codes: JSON.stringify(codes) }),
      research('oi/latest'),
    ]);
    expect(rows.length).toBeGreaterThan(55);
    for (const [i, row] of rows.entries()) {
      const { product, prodUnd, exp } = row;
      const month = futures[prodUnd]?.exps[exp];
      const frame = panorama.frames.at(-1);
      const place = panorama.symbols.indexOf(prodUnd);
      // Falling prices stand last: the put of 20 delta.
      const levels: [number, number][] = cloud[product].exps[exp].theovol_tday;
      const lean = (levels.at(-1)?.[1] ?? 0) - (levels[0]?.[1] ?? 0);
      if (Math.abs(row.skew_current) > 0.5) expect(Math.sign(lean)).toBe(Math.sign(row.skew_current));
      const isMainFuture = place >= 0 && frame.last[place] === row.price;
      expectAgreement({
        table: {
          price: row.price,
          change: row.ctn,
          volatility: row.atmv_current,
          previousVolatility: row.atmv_current - row.atmv_1dchg,
          skew: row.skew_current,
        },
        ...(month && {
          futures: {
            price: month.future_tday,
            previousClose: month.future_yday,
            openInterest: month.oi_tday,
          },
        }),
        terms: {
          change: volatilities[product].ctn,
          volatility: volatilities[product].exps[exp].atmvol_tday,
          previousVolatility: volatilities[product].exps[exp].atmvol_yday,
          skew: volatilities[product].exps[exp].rho_tday,
        },
        cloud: {
          change: cloud[product].ctn,
          volatility: atHalfDelta(cloud[product].exps[exp].theovol_tday),
          skew: cloud[product].exps[exp].skew,
        },
        smile: ofRecord(smiles[product].exp_data[exp]),
        bar: ofBar(bars[i]),
        preview: { price: previews[i].prices.at(-1)[1], volatility: previews[i].volatilities.at(-1)[1] },
        ...(isMainFuture && { panorama: { change: frame.chg_pct[place] / 100 } }),
      });
    }
  });

  it.each(['M', 'CU', 'IF', '510300'])('all that is told of %s agrees', async (code) => {
    const row = (await get('ctamap-all')).find((other: Answer) => other.prodUnd === code);
    const { exp, product } = row;
    const isFund = code.length === 6;
    const ticker = isFund ? code : code + exp.slice(2);
    const range = `&from=${(now - 14 * DAY_MS) / SECOND_MS}&to=${now / SECOND_MS}`;
    const dto = await get(`dto/${code}?exps=${exp}`);
    const [underlying] = dto.context.i.i;
    const [days, minutes, atms] = await Promise.all(
      ['history?resolution=1D', 'history?resolution=15', 'history-atmvol?resolution=1D'].map(
        async (path) => (await get(`${path}&symbol=${ticker}${range}`)).data,
      ),
    );
    const lastMinutes = await get(`underlying-series/${code}/${exp}?freq=1m`);
    const indicators = await get(`get-indicators/${code}/${exp}`);
    const surface = (await get(`volatility-surface/${code}`))[exp];
    const past = await get(`volatility-surface-yday/${code}/${exp}`);
    const gamma = isFund ? undefined : await research(`gex/${product}/strikes`);
    expectAgreement({
      table: { price: row.price, change: row.ctn, volatility: row.atmv_current, skew: row.skew_current },
      chain: {
        price: underlying.l,
        previousClose: underlying.p,
        change: underlying.l / underlying.p - 1,
      },
      bar: ofBar(await get(`last-bar/${ticker}`)),
      day: ofBar(days.at(-1)),
      dayBefore: { previousClose: days.at(-2).close },
      quarter: { price: minutes.at(-1).close, openInterest: minutes.at(-1).oi },
      volatilities: { volatility: atms.at(-1)[1], previousVolatility: atms.at(-2)[1] },
      minute: {
        price: lastMinutes.at(-1)[1],
        openInterest: lastMinutes.at(-1)[3],
        volume: lastMinutes.reduce((sum: number, each: number[]) => sum + (each[7] ?? 0), 0),
        volatility: lastMinutes.at(-1).at(-1),
      },
      indicators: {
        volatility: indicators.atmv,
        previousVolatility: indicators.atmv_1d_pre,
        skew: indicators.skew,
      },
      surface: ofRecord(surface),
      yesterday: ofRecord(past),
      ...(gamma && !gamma.awaiting_session && { gamma: { price: gamma.spot } }),
    });

    // And so do chain, smile, ranking and option history, on a busy option and on an idle one.
    const strikes: [string, Answer][] = Object.entries(dto.context.i.c[underlying.s][0].s);
    const distance = ([strike]: [string, Answer]) => Math.abs(Number(strike) - row.price);
    const byDistance = strikes.toSorted((a, b) => distance(a) - distance(b));
    const smile = new Map<number, number>(JSON.parse(surface.theovol_tday));
    for (const [strike, { c: call }] of [byDistance[0]!, byDistance.at(-4)!]) {
      const conditions = [
        { field: 'exchange', value: row.exchange },
        { field: 'sector', value: row.sector },
        { field: 'contract_code', value: call.cc },
      ];
      const [ranked] = (await post('flow-data', { conditions })).data;
      const path = [product, exp, 'C', strike].map(encodeURIComponent).join('/');
      const { option_series: history } = await post(`option-series-with-underlying/${path}`, { freq: '5m' });
      const last = history.at(-1);
      expectAgreement({
        chain: {
          price: call.l,
          previousClose: call.p,
          change: call.c,
          volume: call.v,
          openInterest: call.o,
          volatility: call.iv,
        },
        smile: { volatility: smile.get(Number(strike)) },
        ranking: {
          price: ranked.last_trade_price,
          change: ranked.ctnPct / 100,
          volume: ranked.volume,
          openInterest: ranked.oi,
        },
        bar: ofBar(await get(`last-bar/${[product, exp, 'C', strike].map(encodeURIComponent).join(':')}`)),
        // Nothing is known of a day before its first trade.
        ...(last && {
          history: {
            price: last[1],
            openInterest: last[3],
            volume: history.reduce((sum: number, each: number[]) => sum + (each[10] ?? 0), 0),
          },
        }),
      });
    }
  });
});
