import { afterEach, expect, it, vi } from 'vitest';
import { toCancelOrderInput } from '@/renderer/shared/order-tickets/sending/cancel-order';
import { findDifferences } from './books/book';
import { readBrokerBook } from './books/broker-book';
import { readTerminalBook } from './books/terminal-book';
import { MORNING, openBroker } from './broker';
import { complete, pass, takeOverTime, waitUntil } from './fake-time';
import { openTerminal } from './terminal';

afterEach(() => vi.useRealTimers());

it('shows nothing of the day before when another trading day has begun, and cancels no order by a number of then', async () => {
  takeOverTime(MORNING);
  const broker = await openBroker();
  const terminal = openTerminal(broker);
  await terminal.login();
  const [window] = terminal.windows;
  await waitUntil(() => window.state.orders.length > 0);
  const former = window.state.orders.find(({ orderSysId }) => orderSysId === '1')!;

  vi.setSystemTime(Date.parse('2026-12-10T21:01:00+08:00'));
  const compare = () => findDifferences(readTerminalBook(window, []), readBrokerBook(broker.readBook(), []));
  await pass(20_000);
  broker.stopMarket();
  await waitUntil(() => compare().length === 0, 30_000);
  expect(compare()).toEqual([]);

  broker.startMarket(Date.now());
  window.send({ type: 'confirm-settlement' });
  await waitUntil(() => !window.state.settlement.visible && !window.state.isInitializing);
  const order = { direction: 'LONG', offset: 'OPEN', price: 3000, volume: 1 } as const;
  const [contract] = window.state.instruments.filter(
    ({ exchangeId, productClass, instrumentId }) =>
      exchangeId === former.exchangeId && productClass === '1' && instrumentId !== former.instrumentId,
  );
  await complete(window.invoke({ type: 'place-order', input: { ...order, ...contract! } }));
  await waitUntil(() => window.state.orders.length > 0);
  expect(window.state.orders.map(({ orderSysId }) => orderSysId)).toEqual(['1']);
  const cancelling = window.invoke({ type: 'cancel-order', input: toCancelOrderInput(former) });
  await expect(complete(cancelling)).rejects.toThrow('上一交易日');

  await terminal.close();
  await broker.close();
});
