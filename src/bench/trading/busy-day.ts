import type { Order } from '@/ctp-trading/records/order';
import { sampleOrder } from '@/ctp-trading/testing/sample-records';
import type { GatewayData } from '@/gateway-protocol/message';
import { StateFeed } from '@/main/trading/bridge/state-feed';
import { openAdapterDesk } from '@/main/trading/testing/adapter-desk';
import { type Figure, measure } from '../measure';
import { openWindows } from './windows';

const RECORDS = 10_000;

const ORDER: GatewayData = {
  instrument_id: 'rb2610',
  exchange_id: 'SHFE',
  direction: 'BUY',
  offset: 'OPEN',
  price: 3500,
  front_id: 1,
  session_id: 1,
  volume_total_original: 2,
  order_status: '0',
  insert_time: '09:30:00',
};

function* answerRows(fields: (id: string) => GatewayData): Generator<GatewayData> {
  for (let row = 1; row <= RECORDS; row += 1) {
    const id = String(200_000 + row);
    yield { ...ORDER, order_sys_id: id, ...fields(id), is_query_response: true, is_last: row === RECORDS };
  }
}

/** A login late on a busy day reads all its orders and trades again. */
export function benchDayReplay(): Figure[] {
  const orders = [...answerRows((id) => ({ order_ref: id, client_order_id: id }))];
  const trades = [...answerRows((id) => ({ trade_id: id, volume: 2, trade_time: '09:30:00' }))];
  const replay = (type: 'order.update' | 'trade.update', rows: readonly GatewayData[]) =>
    measure(() => {
      const { receive } = openAdapterDesk();
      for (const row of rows) receive(type, row);
    });
  return [
    { name: `Read ${RECORDS} orders at a login`, value: replay('order.update', orders), unit: 'ms' },
    { name: `Read ${RECORDS} trades at a login`, value: replay('trade.update', trades), unit: 'ms' },
  ];
}

/** What one more report costs at the end of such a day, up to the windows. */
export async function benchOneMoreReport(): Promise<Figure[]> {
  const { store, receive } = openAdapterDesk();
  for (const row of answerRows((id) => ({ order_ref: id }))) receive('order.update', row);
  for (const row of answerRows((id) => ({ trade_id: id, volume: 2 }))) receive('trade.update', row);
  const send = openWindows(2);
  const feed = new StateFeed((update) => send('ctp:state-patch', update));
  await feed.publish(store.getState());

  const oldest = store.getState().orders.at(-1) as Order;
  let count = 0;
  const tell = (change: () => void) =>
    measure(() => {
      count += 1;
      change();
      void feed.publish(store.getState());
    });
  const trade = { ...ORDER, volume: 1, event_source: 'query' };
  return [
    {
      name: `Tell two windows of one changed order of ${RECORDS}`,
      value: tell(() => store.upsertOrder(sampleOrder({ ...oldest, volumeTraded: count }))),
      unit: 'ms',
    },
    {
      name: `Tell two windows of one more trade after ${RECORDS}`,
      value: tell(() => receive('trade.update', { ...trade, trade_id: `n${count}`, order_sys_id: '200001' })),
      unit: 'ms',
    },
  ];
}
