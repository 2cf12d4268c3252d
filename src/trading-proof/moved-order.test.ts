import { afterEach, beforeEach, expect, it, vi } from 'vitest';
import { sampleOrder } from '@/ctp-trading/testing/sample-records';
import { openClientDesk, settle } from '@/main/trading/testing/client-desk';
import { createMove } from '@/renderer/pages/kline/trade/orders/move-order';

beforeEach(() => vi.useFakeTimers());
afterEach(() => vi.useRealTimers());

it('a partly filled order that is dragged on the chart is placed anew with the rest of its lots', async () => {
  const { client, store, requestsOf } = openClientDesk();
  const order = sampleOrder({ volume: 10, volumeTraded: 4, status: 'PART_FILLED' });
  store.upsertOrder(order);
  const moving = client.repriceOrder(createMove(order, 3510));
  await settle();
  store.upsertOrder({ ...order, status: 'CANCELED' });
  await expect(moving).resolves.toMatchObject({ status: 'submitted', volume: 6 });
  expect(requestsOf('order.new')).toMatchObject([{ data: { volume: 6, price: 3510 } }]);
});
