import { readFileSync } from 'node:fs';
import { join } from 'node:path';
import type { Page } from 'playwright-core';
import { afterAll, beforeAll, expect, it } from 'vitest';
import type { ElectronApi } from '@/bridge';
import type { MarketTick } from '@/ctp-trading/records/market-tick';
import type { Trade } from '@/ctp-trading/records/trade';
import { type MarketBatchText, readMarketBatch } from '@/ctp-trading/replica/market-batch';
import { DEMO_TRADING_LOGIN } from '@/local-market/gateway/demo-login';
import { signIn, startTerminal, type Terminal } from './terminal';

/** What every window of the app has; functions that run in a page see it there. */
declare const electronAPI: ElectronApi;
declare const fills: Trade[];

let terminal: Terminal;

beforeAll(async () => {
  terminal = await startTerminal();
});
afterAll(() => terminal?.stop());

const LOGGED_IN = { name: '账户摘要', exact: true };

async function logIn(page: Page, password: string): Promise<void> {
  await page.getByLabel('资金账号').fill(DEMO_TRADING_LOGIN.userId);
  await page.getByLabel('交易密码').fill(password);
  await page.getByLabel('交易密码').press('Enter');
}

/** Collects the fills that the main process tells this window of. */
const noteFills = (page: Page) =>
  page.evaluate(() => {
    const noted: Trade[] = [];
    Object.assign(globalThis, { fills: noted });
    electronAPI.onCtpStatePatch(({ changes }) => {
      for (const [field, change] of changes) {
        if (field === 'trades' && 'add' in change) noted.push(...(change.add as Trade[]));
      }
    });
  });

/** The next one that comes, to whoever has asked for it. */
async function awaitQuote(page: Page, instrumentId: string): Promise<MarketTick> {
  const batch = await page.evaluate(
    (wanted) =>
      new Promise<MarketBatchText>((resolve) => {
        const stop = electronAPI.onCtpMarketBatch((text) => {
          if (!text.includes(`"${wanted}"`)) return;
          stop();
          resolve(text);
        });
      }),
    instrumentId,
  );
  return readMarketBatch(batch).ticks.find((tick) => tick.instrumentId === instrumentId)!;
}

/** A contract that the account holds. */
let held = '';

it('logs in to the trading front, and every window trades with the same account', async () => {
  const page = await terminal.page('/login');
  await signIn(page);
  await page.waitForURL(/#\/market/);
  await page.evaluate(() => {
    location.hash = '/workspace';
  });
  // Widgets that need the account offer it, too.
  await page.getByRole('button', { name: '登录', exact: true }).first().click();

  await page.getByRole('button', { name: '测速' }).click();
  await page.getByRole('row', { name: /华宸电信一.*ms/ }).click();
  await page.getByRole('button', { name: '确定' }).click();
  await page.getByRole('heading', { name: '登录 华宸电信一 交易账号' }).waitFor();

  await logIn(page, 'wrong-password');
  await page.getByText('（密码错误）').waitFor();
  await logIn(page, DEMO_TRADING_LOGIN.password);
  const statement = page.getByRole('dialog', { name: '结算单确认' });
  held = /\brb\d{4}\b/.exec(await statement.getByText('持仓汇总').innerText())?.[0] ?? '';
  await statement.getByRole('button', { name: '确认' }).click();
  await page.getByRole('button', LOGGED_IN).waitFor();
  await page.getByRole('heading', { name: /交易账号/ }).waitFor({ state: 'detached' });
  const remembered = readFileSync(join(terminal.userData, 'ctp-login-credentials.json'), 'utf8');
  expect(Object.keys(JSON.parse(remembered))).toEqual(['version', 'userId', 'siteId']);

  await page.getByRole('tab', { name: '期货交易' }).click({ button: 'right' });
  await page.getByRole('menuitem', { name: '在新窗口打开' }).click();
  const second = await terminal.page('detachedTabId=');
  await second.getByRole('button', LOGGED_IN).waitFor();

  await noteFills(second);
  const { askPrice1 } = await awaitQuote(page, held);
  const order = { instrumentId: held, exchangeId: 'SHFE', direction: 'LONG', offset: 'OPEN' } as const;
  // It trades also when the price has risen meanwhile.
  const input = { ...order, price: askPrice1 + 20, volume: 1 };
  const result = await page.evaluate(
    (sent) => electronAPI.invokeCtp({ type: 'place-order', input: sent }),
    input,
  );
  expect(result).toMatchObject({ success: true });
  await second.waitForFunction(() => fills.length > 0);
  expect(await second.evaluate(() => fills)).toMatchObject([{ ...order, volume: 1 }]);
});

it('comes back by itself after the link was cut, and its quotes with it', async () => {
  const page = await terminal.page('#/workspace');
  // The link may be back before anybody has looked; the session takes longer.
  const told = page.getByText(/交易网关已断开|正在恢复交易会话/).waitFor();
  await terminal.misbehave({ kind: 'restart-front' });
  await told;
  await page.getByRole('button', LOGGED_IN).waitFor();
  await awaitQuote(page, held);
});

it('moves on to the evening with all windows, and begins a new trading day', async () => {
  const page = await terminal.page('#/workspace');
  const second = await terminal.page('detachedTabId=');
  terminal.moveTo('21:05');
  const isEvening = () => new Date().toISOString().startsWith('2026-03-18T13:05');
  await Promise.all([page, second].map((each) => each.waitForFunction(isEvening)));
  await page.getByRole('dialog', { name: '结算单确认' }).getByRole('button', { name: '确认' }).click();
  await page.getByRole('button', LOGGED_IN).waitFor();
  expect(await awaitQuote(page, held)).toMatchObject({ tradingDay: '20260319' });
});
