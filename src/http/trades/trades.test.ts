import { mkdtempSync, rmSync } from 'node:fs';
import { tmpdir } from 'node:os';
import { join } from 'node:path';
import { type MutationOptions, QueryClient } from '@tanstack/react-query';
import { afterAll, beforeAll, expect, it, vi } from 'vitest';
import { type LocalService, startLocalService } from '@/local-market/service/local-service';
import { ServiceClient } from '@/local-market/service/testing/service-client';
import { DAY_MS, parseTime } from '@/shared-core/clock';
import { initApiClient } from '../client/api-client';
import { tradeApi } from './trade-api';
import { tradeInvalidation, tradeMutations } from './trade-mutations';
import { tradeQueries } from './trade-queries';

/** A trade from its saving to its end, with the simulated market's service. */

const SAVED = parseTime('2026-03-16 10:35:00')!;
let dataFolder: string;
let service: LocalService;
const client = new QueryClient();

beforeAll(async () => {
  vi.useFakeTimers({ toFake: ['Date'], now: SAVED });
  dataFolder = mkdtempSync(join(tmpdir(), 'trades-'));
  service = await startLocalService({ dataFolder, now: () => Date.now(), deliverSms() {} });
  const { result } = await new ServiceClient(service).signIn('trades');
  initApiClient({
    baseURL: `${service.webOrigin}/api`,
    getAuthToken: () => result.clientToken,
    getClientId: () => 'trades',
  });
});
afterAll(async () => {
  await service.close();
  rmSync(dataFolder, { recursive: true });
  vi.useRealTimers();
});

const run = <Variables>(options: MutationOptions<unknown, Error, Variables>, variables: Variables) =>
  client.getMutationCache().build(client, options).execute(variables);

const leg = (strike: number, quantity: number, basis: number) => ({
  symbol: `M:260907:C:${strike}`,
  instr: `M:202609:C:${strike}`,
  quantity,
  basis,
  multiplier: 10,
  revision: 0,
  enabled: true,
});

it('values a saved trade while it runs, follows it over time, and forgets it with its list', async () => {
  const strategy = { symbol: 'M2609', isCashSecured: false, items: [leg(3400, 1, 90), leg(3500, -1, 60)] };
  const { code } = await tradeApi.save({
    strategy,
    expiration: '2026-09-07',
    definitionId: 15,
    name: '牛市价差',
    description: '',
    group: 'all',
    isCustomName: true,
    overwrite: false,
    isPublic: false,
    userId: 1,
  });
  await run(tradeMutations.updateName(), { tradeCode: code, name: '价差' });
  vi.setSystemTime(SAVED + 2 * DAY_MS);

  const { positions, totalSummary } = await client.fetchQuery(tradeQueries.savedSnapshot(1));
  const trade = positions[0]!;
  expect(trade).toMatchObject({ code, name: '价差', initialInvestment: 300, quantity: 1 });
  expect(totalSummary.totalProfit).toBeCloseTo(trade.tradeProfit, 2);
  const { currentPrices } = await client.fetchQuery(tradeQueries.priceContext(trade));
  expect(Object.keys(currentPrices ?? {})).toEqual(strategy.items.map(({ symbol }) => symbol));

  const single = await client.fetchQuery(tradeQueries.profitSeries(trade));
  const { profitData } = await client.fetchQuery(tradeQueries.savedProfitSeries(1, '7D', positions));
  expect(single.length).toBeGreaterThan(10);
  expect(profitData.at(-1)?.totalProfit).toBeCloseTo(single.at(-1)!.totalProfit, 6);

  await run(tradeMutations.confirmClose(), { tradeCode: code, updatedStrategy: strategy });
  await tradeInvalidation.savedTrade(client, 1);
  expect((await client.fetchQuery(tradeQueries.savedSnapshot(1))).positions).toEqual([]);
  await run(tradeMutations.deleteBatch(), [code]);
  expect(await client.fetchQuery({ ...tradeQueries.savedList(1), staleTime: 0 })).toEqual([]);
});

it('asks for instruments over times of their own as for several over one', async () => {
  const call = { type: 'option', productOpt: 'M', exp: '202609', right: 'C', strike: '3400' } as const;
  const future = { type: 'future', productUnd: 'M', exp: '202609' } as const;
  const [startTime, endTime] = ['2026-03-16 09:00:00', '2026-03-16 10:30:00'];
  const window = { freq: '5m', start_time: startTime, end_time: endTime };
  const [one, other] = (
    await tradeApi.getInstrumentQueryBatch([
      { ...call, ...window },
      { ...future, ...window, freq: '30m' },
    ])
  ).results;
  const readTogether = async (freq: '5m' | '30m') =>
    (await tradeApi.getInstrumentSeriesBatch({ instruments: [call, future], startTime, endTime, freq }))
      .results;
  expect(one).toMatchObject((await readTogether('5m'))[0]!);
  expect(other).toMatchObject((await readTogether('30m'))[1]!);
});
