import { mkdtempSync, rmSync } from 'node:fs';
import { tmpdir } from 'node:os';
import { join } from 'node:path';
import { afterAll, beforeAll, describe, expect, it } from 'vitest';
import { BUSINESS_API_PREFIX } from '@/http/client/business-contract';
import { MINUTE_MS, parseTime } from '@/shared-core/clock';
import { type LocalService, startLocalService } from '../local-service';
import { ServiceClient } from '../testing/service-client';

let dataFolder: string;
let service: LocalService;
let client: ServiceClient;
let now = 0;

beforeAll(async () => {
  dataFolder = mkdtempSync(join(tmpdir(), 'business-answers-'));
  service = await startLocalService({ dataFolder, now: () => now, deliverSms: () => {} });
  client = new ServiceClient(service);
});
afterAll(async () => {
  await service.close();
  rmSync(dataFolder, { recursive: true });
});

const request = (path: string, headers = {}) =>
  fetch(`${service.webOrigin}${BUSINESS_API_PREFIX}/${path}`, { headers });

async function research(path: string) {
  const reply = await request(path);
  expect([path, reply.status]).toEqual([path, 200]);
  return reply.json();
}

const lastBar = async (name: string) => (await client.call('GET', `last-bar/${name}`)).result;

interface Exposure {
  k: number;
  call_gamma_bn: number;
  put_gamma_bn: number;
}
const sum = (values: readonly number[]) => values.reduce((total, value) => total + value, 0);
const netOf = (rows: readonly Exposure[]) => sum(rows.map((row) => row.call_gamma_bn + row.put_gamma_bn));

// Research stands at full minutes, and so do these.
describe.each([
  ['a morning', '2026-03-18 10:08:00'],
  ['an evening', '2026-03-18 22:14:00'],
  ['a Sunday', '2026-03-22 12:00:00'],
])('research in %s agrees with the market', (_name, text) => {
  const stand = () => {
    now = parseTime(text) ?? Number.NaN;
  };

  it('about spreads', async () => {
    stand();
    for (const [kind, id] of [
      ['calendar', 'M%3A05-09%402026'],
      ['intercommodity', 'Y-P%3A05%402026'],
    ]) {
      const { data: quote } = await research(`spreads/${kind}-spreads/${id}/quote`);
      const [near, far] = [await lastBar(quote.near_contract), await lastBar(quote.far_contract)];
      expect([quote.near_close, quote.far_close]).toEqual([near.close, far.close]);
      expect(quote.spread).toBe(near.close - far.close);
      const { data: bands } = await research(`spreads/${kind}-spreads/${id}/historical-bands`);
      expect(bands.at(-1).spread).toBe(quote.spread);
      const { data: position } = await research(`spreads/${kind}-spreads/${id}/position?window=all`);
      const [low, high] = bands.at(-1).band;
      if (quote.spread < low) expect(position.percentile).toBeLessThan(25);
      if (quote.spread > high) expect(position.percentile).toBeGreaterThan(75);
    }
  });

  it('about time values', async () => {
    stand();
    const dto = (await client.call('GET', 'dto/M?exps=202605')).result;
    const { data, meta } = await research('market/option-time-value/series/M2605/contracts');
    const strikes = dto.context.i.c.M2605[0].s;
    expect(data).toHaveLength(2 * Object.keys(strikes).length);
    for (const { cp, strike, bid, ask, forward, instrument } of data) {
      const quote = strikes[strike][cp.toLowerCase()];
      expect([bid ?? 0, ask ?? 0, forward, instrument]).toEqual([quote.b, quote.a, quote.f, quote.cc]);
    }
    const { data: month } = await research('market/option-time-value/series/M2605/summary');
    expect(month.metrics.decay_24h_cny).toBeGreaterThan(month.metrics.decay_1h_cny);

    // Later pages belong to the first one's minute, as long as it is kept; nothing new comes while all is closed.
    const { snapshot_id: id } = meta;
    now += 5 * MINUTE_MS;
    const page = `market/option-time-value/series/M2605/contracts?expected_snapshot_id=${id}`;
    expect((await research(page)).data).toEqual(data);
    now += 10 * MINUTE_MS;
    const late = await request(page);
    const { error } = await late.json();
    if (meta.market_state === 'closed') expect(late.status).toBe(200);
    else expect([late.status, error.message]).toEqual([409, '行情快照已更新，请刷新']);
  });

  it('about gamma exposure', async () => {
    stand();
    const live = await research('gex/M/latest?expiry=202605');
    const { agg } = live.expiries.find(({ code }: { code: string }) => code === '202605');
    const rows: Exposure[] = live.strikes['202605'];
    expect(agg.net_gex_bn).toBeCloseTo(netOf(rows), 6);
    expect(rows.map(({ k }) => k)).toEqual(expect.arrayContaining([agg.call_wall, agg.put_wall]));
    expect(live.spot).toBe((await lastBar('M2605')).close);
    const frames = await research(`gex/M/replay?expiry=202605&date=${live.replay_date}`);
    expect(frames.at(-1)).toMatchObject({ spot: live.spot, ...agg });
    const { snapshots } = await research('gex-history/M/2605/snapshots?trading_days=20&version=1');
    expect(snapshots).toHaveLength(20);
    const whole = snapshots.filter(({ status }: { status: string }) => status === 'available');
    expect(whole.length).toBeGreaterThan(15);
    for (const { net_gex_bn, strikes } of whole) expect(net_gex_bn).toBeCloseTo(netOf(strikes), 6);
  });

  it('about prices and open interest', async () => {
    stand();
    const day = await research('oi/day');
    const newest = day.frames.at(-1);
    const { result: rows } = await client.call('GET', 'future-ts-all');
    for (const [i, symbol] of day.symbols.entries()) {
      const prices = Object.values(rows[symbol].exps).map(
        (month) => (month as { future_tday: number }).future_tday,
      );
      expect(prices).toContain(newest.last[i]);
    }
    for (const [j, name] of day.sector_names.entries()) {
      const members = newest.chg_pct.filter((_: number, i: number) => day.sectors[i] === name);
      expect(newest.sector_agg.y_pct[j]).toBeGreaterThanOrEqual(Math.min(...members) - 1e-6);
      expect(newest.sector_agg.y_pct[j]).toBeLessThanOrEqual(Math.max(...members) + 1e-6);
    }
    const latest = await request('oi/latest');
    expect((await latest.json()).frames.at(-1)).toEqual(newest);
    const unchanged = await request('oi/latest', { 'If-None-Match': latest.headers.get('ETag') });
    expect([unchanged.status, await unchanged.text()]).toEqual([304, '']);
  });

  it('about quotes that contradict each other', async () => {
    stand();
    const { as_of, data } = await research('devlens/episodes?expand=legs,economics');
    expect(data.length).toBeGreaterThan(0);
    for (const { net_cny, economics, last_seen_ms } of data) {
      expect(net_cny).toBeGreaterThan(-economics.fee_cny);
      expect(last_seen_ms).toBeLessThanOrEqual(as_of.last_tick_ms);
    }
    const { data: timeline } = await research(`devlens/episodes/${data[0].id}/timeline`);
    expect(timeline.length).toBeGreaterThan(0);
  });
});
