import type { TradingLogger } from '@/ctp-trading/trading-logger';
import { RandomStream } from '@/local-market/market/random';
import { ACTS } from './acts';
import { findDifferences, readBrokerBook, readTerminalBook } from './books';
import { openBreakableLink } from './breakable-link';
import { MORNING, openBroker } from './broker';
import { pass, takeOverTime, waitUntil } from './fake-time';
import { makeMischief } from './mischief';
import { openTerminal, type Terminal } from './terminal';
import { Trader } from './trader';
import { findCancelLie, findLie } from './wishes';

const ACT_COUNT = 30;
const LONGEST_PAUSE_MS = 1500;
const RECOVERY_MS = 40_000;

export type Trace = (kind: string, ...facts: readonly unknown[]) => void;

const createLogger = (trace: Trace): TradingLogger => ({
  debug: (...facts) => trace('debug', ...facts),
  info: (...facts) => trace('info', ...facts),
  warn: (...facts) => trace('warn', ...facts),
  error: (...facts) => trace('error', ...facts),
});

/**
 * Lets a trader trade at random while things go wrong at random, and then compares what the terminal shows with
 * the broker's own book, and what the trader was told with what has happened. Yields all that does not agree.
 */
export async function prove(
  seed: number,
  trace: (kind: string, ...facts: readonly unknown[]) => void = () => {},
) {
  takeOverTime(MORNING);
  const random = new RandomStream(seed, 'trader');
  const broker = await openBroker();
  const link = await openBreakableLink(broker.port);
  const waitsForAnswers = random.uniform() < 0.3;
  const terminal = openTerminal({
    ...{ port: link.port, token: broker.token },
    isOrderAckWaitEnabled: () => waitsForAnswers,
    logger: createLogger(trace),
  });
  await terminal.login();
  const trader = new Trader(random, broker, terminal.windows);
  const [window] = terminal.windows;

  for (let act = 0; act < ACT_COUNT; act += 1) {
    if (trader.chance(0.25)) trace('mischief', makeMischief(random, broker, link));
    trace('act', trader.act(ACTS));
    if (trader.chance(0.7)) await pass(random.uniform() * LONGEST_PAUSE_MS);
  }
  await waitUntil(() => trader.waiting.size === 0);
  broker.stopMarket();

  const findProblems = () => {
    const book = broker.readBook();
    const others = reversingOrders(terminal);
    const evidence = { orders: book.account.orders, notices: window.notices, others };
    return [
      ...findHindrances(terminal, trader),
      ...findDifferences(readTerminalBook(window.state), readBrokerBook(book)),
      ...trader.wishes.flatMap((wish) => findLie(wish, evidence) ?? []),
      ...trader.cancelled.flatMap((order) => findCancelLie(order, evidence) ?? []),
      ...findStrayOrders(
        terminal,
        [...trader.wishes, ...others].map(({ clientOrderId }) => clientOrderId),
      ),
    ];
  };
  const isWell = () => findProblems().length === 0;
  // A login that was refused is not tried again by itself. The window hears of it a moment later.
  const isLoggedIn = () => terminal.runtime.getSnapshot().isLoggedIn;
  if (!(await waitUntil(isLoggedIn, RECOVERY_MS))) await terminal.login();
  if (!(await waitUntil(isWell, RECOVERY_MS))) {
    // What a failed query or an unreadable answer leaves old on the screen, the trader asks for again.
    window.refresh();
    await waitUntil(isWell, RECOVERY_MS);
  }
  const problems = findProblems();

  const closing = terminal.close();
  link.close();
  await closing;
  await broker.close();
  return problems;
}

function reversingOrders({ windows: [{ state }] }: Terminal) {
  const tasks = state.reversePositionTasks;
  return tasks.flatMap(({ closeLegs, openLegs }) => [...closeLegs, ...openLegs]).map(({ input }) => input);
}

function findHindrances({ windows: [{ state }] }: Terminal, { waiting }: Trader): string[] {
  const { isLoggedIn, connectionOverlay, statusMessage } = state;
  const canTrade = isLoggedIn && connectionOverlay === null;
  return [
    ...(canTrade ? [] : [`Nobody can trade: ${statusMessage}`]),
    ...(waiting.size > 0 ? [`${waiting.size} commands were never answered`] : []),
  ];
}

/** Every order is somebody's wish, and leaves once. */
function findStrayOrders({ requests }: Terminal, known: readonly (string | undefined)[]): string[] {
  const sent = requests
    .filter(({ type }) => type === 'order.new')
    .map(({ data }) => String(data?.client_order_id));
  return sent
    .filter((id, index) => !known.includes(id) || sent.indexOf(id) !== index)
    .map((id) => `Sent twice, or without a wish: ${id}`);
}
