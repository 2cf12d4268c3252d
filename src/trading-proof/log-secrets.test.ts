import { mkdtempSync, readdirSync, readFileSync, rmSync } from 'node:fs';
import { tmpdir } from 'node:os';
import { join } from 'node:path';
import { afterEach, describe, expect, it, vi } from 'vitest';
import { DEMO_TRADING_LOGIN } from '@/local-market/gateway/demo-login';
import { dataPathsOf, setTarvikDataPaths } from '@/main/host/storage/data-paths';
import { addRuntimeBreadcrumb, observeRuntimeError, tradingLogger } from '@/main/trading/host-reports';
import { MORNING, openBroker } from './broker';
import { complete, pass, takeOverTime, waitUntil } from './fake-time';
import { openTerminal } from './terminal';

const NEW_PASSWORD = 'trade-changed';
const WRONG_PASSWORD = 'trade-mistyped';

let userData: string;

afterEach(() => {
  vi.useRealTimers();
  vi.restoreAllMocks();
  rmSync(userData, { recursive: true, force: true });
});

/** All that the run has written anywhere, on the console too, which the app keeps of its gateway. */
function readEverything(): string {
  const files = readdirSync(userData, { recursive: true, withFileTypes: true }).filter((entry) =>
    entry.isFile(),
  );
  const texts = files.map((file) => readFileSync(join(file.parentPath, file.name), 'utf8'));
  const levels = ['log', 'info', 'warn', 'error'] as const;
  const printed = levels.flatMap((level) => vi.mocked(console[level]).mock.calls.flat().map(String));
  return [...texts, ...printed].join('\n');
}

describe('the log files of a whole run', () => {
  it('hold no password, no token and no bank account', async () => {
    userData = mkdtempSync(join(tmpdir(), 'logs-'));
    setTarvikDataPaths(dataPathsOf(userData));
    for (const level of ['log', 'info', 'warn', 'error'] as const) vi.spyOn(console, level).mockReturnValue();
    takeOverTime(MORNING);
    const broker = await openBroker();
    const terminal = openTerminal({
      ...broker,
      // Notes for debugging go nowhere in the app, but somebody may want to read them one day.
      logger: { ...tradingLogger, debug: tradingLogger.info },
      observeError: observeRuntimeError,
      addBreadcrumb: addRuntimeBreadcrumb,
    });
    const [window] = terminal.windows;
    const { userId, password, fundPassword, bankPassword } = DEMO_TRADING_LOGIN;

    await terminal.login();
    const { items } = await complete(window.invoke({ type: 'query-bank-signed-accounts' }));
    const card = { ...items[0]!, fundPassword, bankPassword };
    for (const [type, input] of [
      ['bank-transfer-deposit', { ...card, amount: 1000 }],
      ['bank-transfer-withdraw', { ...card, amount: 1000, bankPassword: WRONG_PASSWORD }],
      ['bank-transfer-deposit', { ...card, amount: 1_000_000_000 }],
    ] as const) {
      await complete(window.invoke({ type, input }));
      do await pass(100);
      while ((await window.invoke({ type: 'query-bank-transfer-inflight' })).stage !== null);
    }
    const siteId = window.state.currentSiteId;
    window.send({
      type: 'change-password',
      userId,
      siteId,
      oldPassword: password,
      newPassword: NEW_PASSWORD,
    });
    await waitUntil(() => window.state.passwordChangeResult.success);
    await waitUntil(() => !window.state.isLoggedIn);
    window.send({ type: 'login', userId, siteId, password: WRONG_PASSWORD });
    await waitUntil(() => window.state.statusMessage.startsWith('登录失败'));
    await terminal.close();
    await broker.close();

    const written = readEverything();
    expect(written).toContain('登录失败');
    const secrets = [
      password,
      NEW_PASSWORD,
      WRONG_PASSWORD,
      fundPassword,
      bankPassword,
      broker.token,
      card.bankAccount,
    ];
    expect(secrets.filter((secret) => written.includes(secret))).toEqual([]);
  }, 60_000);
});
