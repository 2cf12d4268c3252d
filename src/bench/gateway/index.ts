import { setTimeout as delay } from 'node:timers/promises';
import type { GatewayData } from '@/gateway-protocol/message';
import { type Gateway, startGateway } from '@/local-market/gateway/gateway';
import { GatewayClient } from '@/local-market/gateway/testing/gateway-client';
import { SITES } from '@/local-market/sites';
import { startMorning } from '../busy-morning';
import { type Figure, measureLoad } from '../measure';
import { withFolder } from '../with-folder';

/** A gateway whose market is open. */
const withGateway = <T>(work: (gateway: Gateway) => Promise<T>): Promise<T> =>
  withFolder(async (dataRoot) => {
    const place = { dataRoot, sites: SITES, host: '127.0.0.1', port: 0 };
    const gateway = await startGateway({ ...place, now: startMorning() });
    try {
      return await work(gateway);
    } finally {
      await gateway.close();
    }
  });

/** With the whole catalogue, the first time in a trading day and again. */
export const benchGatewayLogin = (): Promise<Figure[]> =>
  withGateway(async (gateway) => {
    const login = async (name: string): Promise<Figure> => {
      const started = performance.now();
      const client = await GatewayClient.login(gateway);
      const value = performance.now() - started;
      await client.request('user.logout');
      client.close();
      await client.closes();
      return { name, value, unit: 'ms' };
    };
    return [await login('First login at the gateway'), await login('Next login at the gateway')];
  });

const WARM_UP_MS = 2000;
const WATCHED_MS = 5000;
const SUBSCRIBED = 1000;

/** Futures and options alike. The listener is counted in. */
export const benchGatewayQuotes = (): Promise<Figure> =>
  withGateway(async (gateway) => {
    const client = await GatewayClient.login(gateway);
    const ids = client.messages
      .filter(({ type }) => type === 'instrument.list')
      .flatMap(({ data }) => data.items as GatewayData[])
      .map((row) => row.instrument_id);
    const step = Math.floor(ids.length / SUBSCRIBED);
    const symbols = ids.filter((_, index) => index % step === 0).slice(0, SUBSCRIBED);
    await client.request('md.subscribe', { symbols });
    await delay(WARM_UP_MS);
    const value = await measureLoad(WATCHED_MS);
    client.close();
    return { name: `${SUBSCRIBED} quoted instruments`, value, unit: 'cores' };
  });
