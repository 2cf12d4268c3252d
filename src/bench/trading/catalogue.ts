import { monitorEventLoopDelay } from 'node:perf_hooks';
import { setImmediate as nextTurn } from 'node:timers/promises';
import { StateFeed } from '@/main/trading/bridge/state-feed';
import { openAdapterDesk } from '@/main/trading/testing/adapter-desk';
import type { Figure } from '../measure';
import { openWindows } from './windows';

const INSTRUMENTS = 30_000;
const BATCH = 500;

/** The whole catalogue comes in at a login and goes on to two windows. */
export async function benchCatalogue(): Promise<Figure[]> {
  const batches = Array.from({ length: INSTRUMENTS / BATCH }, (_, batch) =>
    JSON.stringify({
      batch_offset: batch * BATCH,
      count: INSTRUMENTS,
      source: 'query',
      query_phase: 'bootstrap',
      is_last: (batch + 1) * BATCH === INSTRUMENTS,
      items: Array.from({ length: BATCH }, (_, index) => ({
        instrument_id: `IO2610-C-${batch * BATCH + index}`,
        instrument_name: '沪深300股指期权2610',
        exchange_id: 'CFFEX',
        product_id: 'IO',
        product_class: '2',
        options_type: 'CALL',
        volume_multiple: 100,
        price_tick: 0.2,
        expire_date: '20261016',
        is_trading: true,
        underlying_instrument_id: 'IO2610',
        strike_price: 4000,
        max_limit_order_volume: 20,
      })),
    }),
  );
  const { store, receive } = openAdapterDesk({ instruments: [] });
  const send = openWindows(2);
  const feed = new StateFeed((update) => send('ctp:state-patch', update));
  await feed.publish(store.getState());

  const delays = monitorEventLoopDelay({ resolution: 1 });
  delays.enable();
  const startedAt = performance.now();
  for (const batch of batches) {
    receive('instrument.list', JSON.parse(batch));
    await nextTurn();
  }
  await feed.publish(store.getState());
  const elapsed = performance.now() - startedAt;
  delays.disable();
  return [
    { name: `Load ${INSTRUMENTS} instruments into two windows`, value: elapsed, unit: 'ms' },
    { name: 'Longest stall meanwhile', value: delays.max / 1e6, unit: 'ms' },
  ];
}
