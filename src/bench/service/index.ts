import { fork } from 'node:child_process';
import { once } from 'node:events';
import { setTimeout as delay } from 'node:timers/promises';
import mqtt from 'mqtt';
import { STREAM_PROFILE } from '@/local-market/service/live/topics';
import { ServiceClient } from '@/local-market/service/testing/service-client';
import { withService } from '../busy-morning';
import { type Figure, measureLoad, median } from '../measure';
import { withFolder } from '../with-folder';

/** From the start of the built program until it answers. */
export const benchServiceStart = (): Promise<Figure> =>
  withFolder(async (dataFolder) => {
    const started = performance.now();
    const env = { ...process.env, QUORVANE_TARVIK_LOCAL_DATA: dataFolder };
    const service = fork('dist/node/service.js', { env });
    await once(service, 'message');
    const value = (performance.now() - started) / 1000;
    const ended = once(service, 'exit');
    service.disconnect();
    await ended;
    return { name: 'Local service start', value, unit: 's' };
  });

const CHAIN_REQUESTS = 100;

/** All options of a month, with their greeks, as the terminal gets them. */
export const benchChain = (): Promise<Figure> =>
  withService(async (service) => {
    const client = new ServiceClient(service);
    const times: number[] = [];
    for (let i = 0; i < CHAIN_REQUESTS; i++) {
      const started = performance.now();
      await client.call('GET', 'dto/M?exps=202605');
      times.push(performance.now() - started);
    }
    return { name: 'Option chain answered', value: median(times), unit: 'ms' };
  });

const WARM_UP_MS = 3000;
/** A whole number of rounds of every stream. */
const WATCHED_MS = 6000;

/** A busy desk: two chains, the overview, the flow, and many prices and volatilities. Its listener is counted in. */
export const benchLiveTopics = (): Promise<Figure> =>
  withService(async (service) => {
    const stream = (source: string, path = '') => `zent/stream/${source}/${STREAM_PROFILE}${path}`;
    const products = 'M Y P A C CS L V PP EG EB PG JD LH I JM'.split(' ');
    const topics = [
      stream('ctamap'),
      stream('optionflow'),
      ...['M', 'P'].map((code) => stream('optiongreeks', `/prodUnd/${code}/expiry_month/2605`)),
      ...products.flatMap((code) => [
        stream('dataview', `/instr/FUT_DCE_${code}%3A202605`),
        stream('dataview', `/instr/FUT_DCE_${code}%3A202607`),
        stream('fitterport', `/sym/OPT_DCE_${code}/exp/202605`),
      ]),
    ].slice(0, 50);
    const client = await mqtt.connectAsync(service.brokerUrl, { protocolVersion: 4 });
    await client.subscribeAsync(topics);
    await delay(WARM_UP_MS);
    const value = await measureLoad(WATCHED_MS);
    await client.endAsync(true);
    return { name: '50 live topics', value, unit: 'cores' };
  });
