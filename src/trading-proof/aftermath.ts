import { NEW_TRADING_LOGIN } from '@/local-market/gateway/demo-login';
import { DAY_MS, dayCode } from '@/shared-core/clock';
import { findDifferences } from './books/book';
import { readBrokerBook } from './books/broker-book';
import { readTerminalBook } from './books/terminal-book';
import type { Broker } from './broker';
import { pass, waitUntil } from './fake-time';
import type { Terminal } from './terminal';

const SETTLING_MS = 120_000;

/** Whatever has come between, in the end the windows show the broker's book again, and nothing besides. */
export async function settle(terminal: Terminal, broker: Broker): Promise<string[]> {
  const [window] = terminal.windows;
  // Quotes may still be mute, and none come any more once the market stands.
  const isQuoted = () =>
    Object.values(window.state.positions).every(({ instrumentId }) => window.quotes.has(instrumentId));
  await waitUntil(isQuoted, SETTLING_MS);
  broker.stopMarket();
  const compare = () => findDifferences(readTerminalBook(window, []), readBrokerBook(broker.readBook(), []));
  await waitUntil(() => compare().length === 0, SETTLING_MS);
  return compare();
}

/** The user sits before his desk when the next trading day begins. */
export async function turnDay(terminal: Terminal, broker: Broker): Promise<string[]> {
  // What is late comes within seconds, and not a day later.
  await pass(10_000);
  broker.startMarket(Date.parse(`${toDate(Date.now() + DAY_MS)}T09:05:00+08:00`));
  await pass(20_000);
  if (!terminal.windows[0].state.isLoggedIn) await terminal.login();
  return settle(terminal, broker);
}

/** Somebody else trades at the same desk. */
export async function changeAccount(terminal: Terminal, broker: Broker): Promise<string[]> {
  broker.startMarket(Date.now());
  const login = () => terminal.login(NEW_TRADING_LOGIN);
  // What went wrong before may still go wrong once.
  await login().catch(login);
  return settle(terminal, broker);
}

const toDate = (time: number) => dayCode(time).replace(/(....)(..)(..)/, '$1-$2-$3');
