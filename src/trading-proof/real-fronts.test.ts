import { afterEach, beforeEach, expect, it, vi } from 'vitest';
import { DEMO_TRADING_LOGIN, NEW_TRADING_LOGIN } from '@/local-market/gateway/demo-login';
import { type Broker, MORNING, openBroker } from './broker';
import { complete, pass, takeOverTime, waitUntil } from './fake-time';
import { HOST, openTerminal, type Terminal } from './terminal';

let broker: Broker;
let terminal: Terminal;
const state = () => terminal.windows[0].state;
const titles = () => terminal.windows[0].notices.map(({ title }) => title);

beforeEach(async () => {
  takeOverTime(MORNING);
  broker = await openBroker();
  terminal = openTerminal(broker);
});
afterEach(async () => {
  await terminal.close();
  await broker.close();
  vi.useRealTimers();
});

it('says once of a cancel that it waits for the trading front, and sends it then', async () => {
  await terminal.login();
  await pass(1000);
  const [order] = state().orders.filter(({ status }) => status === 'SUBMITTED');
  broker.misbehave({ kind: 'lose-trader', ms: 5000 });
  await pass(500);
  const { orderSysId, exchangeId } = order!;
  await complete(terminal.windows[0].invoke({ type: 'cancel-order', input: { orderSysId, exchangeId } }));
  await pass(12_000);
  expect(titles().filter((title) => title.startsWith('撤单'))).toEqual(['撤单未完成', '撤单成功']);
});

it('changes the password that a broker demands before the first login', async () => {
  const [window] = terminal.windows;
  const { userId, password: oldPassword } = DEMO_TRADING_LOGIN;
  await complete(window.invoke({ type: 'connect', host: HOST, port: broker.port }));
  broker.misbehave({ kind: 'demand-password', times: 1 });
  const change = { userId, oldPassword, newPassword: 'another-one', siteId: 'huacheng_sim' };
  window.send({ type: 'change-password', ...change });
  await waitUntil(() => state().passwordChangeResult.success !== null);
  expect([state().passwordChangeResult.success, titles()]).toEqual([true, []]);
  await terminal.login({ ...DEMO_TRADING_LOGIN, password: 'another-one' });
  expect(state().isLoggedIn).toBe(true);
});

it('logs in when a front that has just started is ready, and shows its positions once', async () => {
  await terminal.login();
  const lots = () => Object.values(state().positions).map(({ position }) => position);
  const before = lots();
  broker.misbehave(
    { kind: 'break-answer', on: 'query.positions', times: 1, ms: 500 },
    { kind: 'refuse', on: 'user.login', times: 3, code: '7', message: 'CTP:还没有初始化' },
  );
  terminal.windows[0].refresh();
  await pass(3000);
  broker.misbehave({ kind: 'lose-trader', ms: 1000, refusal: 'CTP:还没有初始化' });
  await pass(2000);
  await waitUntil(() => state().isLoggedIn && state().connectionOverlay === null, 120_000);
  expect([state().isLoggedIn, lots()]).toEqual([true, before]);
});

it('lets the next account in although the logout of the one before was lost', async () => {
  const [window] = terminal.windows;
  await terminal.login();
  broker.misbehave({ kind: 'lose-request', on: 'user.logout', times: 1 });
  await complete(window.invoke({ type: 'connect', host: HOST, port: broker.port }));
  window.send({ type: 'login', ...NEW_TRADING_LOGIN, siteId: 'huacheng_sim' });
  expect(await waitUntil(() => state().account.accountId === NEW_TRADING_LOGIN.userId)).toBe(true);
});

it('ends a login that nobody answers', async () => {
  const [window] = terminal.windows;
  await complete(window.invoke({ type: 'connect', host: HOST, port: broker.port }));
  broker.misbehave({ kind: 'lose-request', on: 'user.login', times: 1 });
  window.send({ type: 'login', ...DEMO_TRADING_LOGIN, siteId: 'huacheng_sim' });
  await pass(61_000);
  expect(state()).toMatchObject({ statusCode: 'login-refused', statusMessage: '登录失败: 没有回应，请重试' });
  await terminal.login();
});
