import { hasLiveQuotes } from '@/ctp-trading/records/session-health';
import type { ReversePositionTask } from '@/ctp-trading/requests/reverse-position-task';
import type { TradingState } from '@/ctp-trading/state/trading-state';
import type { TradingLogger } from '@/ctp-trading/trading-logger';
import { RandomStream } from '@/local-market/market/random-stream';
import { ACTS } from './acts/acts';
import { changeAccount, settle, turnDay } from './aftermath';
import { openBreakableLink } from './breakable-link';
import { EVENING, MORNING, openBroker } from './broker';
import { Disorder } from './disorder';
import { pass, takeOverTime, waitUntil } from './fake-time';
import { findProblems } from './judge';
import { watchMeanwhile } from './meanwhile';
import { makeMischief } from './mischief';
import { openTerminal, type Terminal } from './terminal';
import { Trader } from './trader';

const ACT_COUNT = 30;
const LONGEST_PAUSE_MS = 1500;
const RECOVERY_MS = 120_000;
const LOOK_MS = 1000;

export type Trace = (kind: string, ...facts: readonly unknown[]) => void;

const createLogger = (trace: Trace): TradingLogger => ({
  debug: (...facts) => trace('debug', ...facts),
  info: (...facts) => trace('info', ...facts),
  warn: (...facts) => trace('warn', ...facts),
  error: (...facts) => trace('error', ...facts),
});

/**
 * Lets a trader trade at random while things go wrong at random, and then looks at what the windows show by themselves
 * once all is quiet. Yields all that does not agree with the broker's own book and with what the trader was told.
 */
export async function prove(seed: number, trace: Trace = () => {}): Promise<string[]> {
  takeOverTime(seed % 8 === 5 ? EVENING : MORNING);
  const random = new RandomStream(seed, 'trader');
  const broker = await openBroker();
  const link = await openBreakableLink(broker.port);
  const waitsForAnswers = random.uniform() < 0.3;
  const disorder = new Disorder(new RandomStream(seed, 'disorder'));
  let journal: readonly ReversePositionTask[] = [];
  const start = () =>
    openTerminal({
      port: link.port,
      token: broker.token,
      isOrderAckWaitEnabled: () => waitsForAnswers,
      logger: createLogger(trace),
      storage: {
        readReversePositionTasks: () => journal,
        saveReversePositionTasks: (tasks) => {
          journal = structuredClone(tasks);
        },
      },
      // Every other time the messages themselves are in order.
      ...(seed % 2 === 0 && { disturb: (socket) => disorder.disturb(socket) }),
    });
  let terminal = start();
  await terminal.login();
  const lookMeanwhile = watchMeanwhile(broker, terminal);
  const trader = new Trader(random, broker, terminal.windows);

  for (let act = 0; act < ACT_COUNT; act += 1) {
    if (trader.chance(0.25)) trace('mischief', makeMischief(random, broker, link));
    trace('act', trader.act(ACTS));
    if (trader.chance(0.7)) await pass(random.uniform() * LONGEST_PAUSE_MS);
    lookMeanwhile();
  }
  await waitUntil(() => trader.waiting.size === 0);
  await recover(terminal);
  const hasQuotes = await waitUntil(() => hasLiveQuotes(terminal.windows[0].state), RECOVERY_MS);
  broker.stopMarket();
  let problems = findProblems(terminal, broker, trader);
  for (let passed = 0; passed < RECOVERY_MS && problems.length > 0; passed += LOOK_MS) {
    await pass(LOOK_MS);
    problems = findProblems(terminal, broker, trader);
  }
  problems = [...problems, ...lookMeanwhile()];
  if (!hasQuotes) problems = ['The quotes stayed dead', ...problems];
  if (problems.length === 0 && seed % 4 === 1) {
    await terminal.close();
    broker.startMarket(Date.now());
    terminal = start();
    await terminal.login();
    problems = await settle(terminal, broker);
  }
  if (problems.length === 0 && seed % 4 === 2) problems = await turnDay(terminal, broker);
  if (problems.length === 0) problems = await logOut(terminal, () => makeMischief(random, broker, link));
  if (problems.length === 0 && seed % 4 === 3) problems = await changeAccount(terminal, broker);

  const closing = terminal.close();
  link.close();
  await closing;
  await broker.close();
  return problems;
}

/**
 * A login that was refused is not tried again by itself. A front that hangs looks well until it wakes up and says so:
 * only a new quote shows that it is there.
 */
async function recover({ runtime, login }: Terminal): Promise<void> {
  const isReady = () => canTrade(runtime.getSnapshot());
  for (let tries = 0; tries < 3; tries += 1) {
    if (!(await waitUntil(isReady, RECOVERY_MS))) await login();
    const seen = new Set(runtime.getLatestMarketData());
    const hasNews = () => runtime.getLatestMarketData().some((quote) => !seen.has(quote));
    await waitUntil(() => hasNews() || !isReady(), RECOVERY_MS);
    if (isReady()) return;
  }
}

const canTrade = ({ isLoggedIn, connectionOverlay }: TradingState) =>
  isLoggedIn && connectionOverlay === null;

/** Whoever has logged out stays so, whatever happens to the fronts. */
async function logOut({ windows, runtime, requests }: Terminal, disturb: () => void): Promise<string[]> {
  const [window] = windows;
  const loggingOut = window.invoke({ type: 'logout' }).catch(() => {});
  await waitUntil(() => !runtime.getSnapshot().isLoggedIn);
  await pass(LOOK_MS);
  const sent = requests.length;
  disturb();
  await pass(10_000);
  await loggingOut;
  const { isLoggedIn, orders, positions } = window.state;
  const isOut = !isLoggedIn && orders.length === 0 && Object.keys(positions).length === 0;
  return [
    ...(isOut ? [] : ['The session came back after the logout']),
    ...requests
      .slice(sent)
      .filter(({ type }) => type.startsWith('user.login') || type.startsWith('query.'))
      .map(({ type }) => `Sent after the logout: ${type}`),
  ];
}
