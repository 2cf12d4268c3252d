import { afterEach, expect, it, vi } from 'vitest';
import { findDifferences } from './books/book';
import { readBrokerBook } from './books/broker-book';
import { readTerminalBook } from './books/terminal-book';
import { MORNING, openBroker } from './broker';
import { pass, takeOverTime, waitUntil } from './fake-time';
import { openTerminal } from './terminal';

afterEach(() => vi.useRealTimers());

it('shows nothing of the day before when another trading day has begun', async () => {
  takeOverTime(MORNING);
  const broker = await openBroker();
  const terminal = openTerminal(broker);
  await terminal.login();
  const [window] = terminal.windows;
  await waitUntil(() => window.state.orders.length > 0);
  expect(window.state.orders.length).toBeGreaterThan(0);

  vi.setSystemTime(Date.parse('2026-12-10T21:01:00+08:00'));
  const compare = () => findDifferences(readTerminalBook(window, []), readBrokerBook(broker.readBook(), []));
  await pass(20_000);
  broker.stopMarket();
  await waitUntil(() => compare().length === 0, 30_000);
  expect(compare()).toEqual([]);

  await terminal.close();
  await broker.close();
});
