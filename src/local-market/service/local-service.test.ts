import { mkdtempSync, readFileSync, rmSync, writeFileSync } from 'node:fs';
import { get, type IncomingMessage } from 'node:http';
import { tmpdir } from 'node:os';
import { join } from 'node:path';
import { afterAll, afterEach, beforeAll, beforeEach, describe, expect, it } from 'vitest';
import { layoutsChangedTopic } from '@/http/workspace/workspace-contract';
import { DEMO_ACCOUNT, type LocalService, startLocalService } from './local-service';
import { type CallOptions, ServiceClient } from './testing/service-client';

let dataFolder: string;
let service: LocalService;
let client: ServiceClient;
let codes: string[];

const start = async (options = {}) => {
  service = await startLocalService({
    dataFolder,
    deliverSms: (_phone, code) => codes.push(code),
    ...options,
  });
  client = new ServiceClient(service);
};

const open = () => {
  dataFolder = mkdtempSync(join(tmpdir(), 'local-service-'));
  codes = [];
  return start();
};

const close = async () => {
  await service.close();
  rmSync(dataFolder, { recursive: true });
};

const call: ServiceClient['call'] = (...request) => client.call(...request);
const signIn = (device: string) => client.signIn(device);

describe('sign-in', () => {
  beforeEach(open);
  afterEach(close);

  it('is closed to pages whose name a stranger has led to this machine', async () => {
    const { port } = new URL(service.webOrigin);
    const statusFor = (host: string, headers = {}) =>
      new Promise<number | undefined>((resolve, reject) => {
        const tell = (answer: IncomingMessage) => resolve(answer.destroy().statusCode);
        const request = get({ port, path: '/mqtt', headers: { host: `${host}:${port}`, ...headers } }, tell);
        request.on('upgrade', tell).on('error', reject);
      });
    const upgrade = {
      connection: 'Upgrade',
      upgrade: 'websocket',
      'sec-websocket-version': '13',
      'sec-websocket-key': 'AAAAAAAAAAAAAAAAAAAAAA==',
    };
    expect([await statusFor('rebound.example'), await statusFor('localhost')]).toEqual([421, 404]);
    expect(await statusFor('rebound.example', upgrade)).toBe(404);
    expect(await statusFor('127.0.0.1', upgrade)).toBe(101);
  });

  it('gives a token that names the user and ends with the sign-out', async () => {
    const { result } = await signIn('a');
    const token = result.clientToken;
    expect((await call('GET', 'auth/user', { token })).result.user).toMatchObject({
      phone: DEMO_ACCOUNT.phone,
      access: { streamProfiles: { dataview: 'pro' } },
    });
    const signOut = { method: 'POST', headers: { Authorization: `Bearer ${token}` } };
    expect((await fetch(`${service.webOrigin}/api/auth/logout`, signOut)).status).toBe(200);
    expect(await call('GET', 'auth/user', { token })).toMatchObject({
      status: 401,
      result: { reason: 'login_required' },
    });
  });

  it('ends the oldest session when a fourth device signs in', async () => {
    const tokens = [];
    for (const device of ['a', 'b', 'c', 'd']) tokens.push((await signIn(device)).result.clientToken);
    expect(await call('GET', 'auth/user', { token: tokens[0] })).toMatchObject({
      status: 401,
      result: { reason: 'session_revoked', maxActiveSessions: 3 },
    });
    expect((await call('GET', 'auth/user', { token: tokens[1] })).status).toBe(200);
  });

  it('says when a session has run out', async () => {
    await service.close();
    await start({ sessionLifetimeMs: -1 });
    const { result } = await signIn('a');
    expect(await call('GET', 'auth/user', { token: result.clientToken })).toMatchObject({
      status: 401,
      result: { reason: 'token_expired' },
    });
  });
});

describe('refusals', () => {
  beforeAll(open);
  afterAll(close);

  const login = 'auth/login/password';
  it.each([
    [
      'a wrong password',
      'POST',
      login,
      { body: { phone: DEMO_ACCOUNT.phone, password: 'x' } },
      400,
      '手机号或密码错误',
    ],
    ['a missing member', 'POST', login, { body: { phone: '1' } }, 422, '参数校验失败'],
    ['a body that is no JSON', 'POST', login, { body: '{' }, 422, '参数校验失败'],
    ['an unknown path', 'GET', 'nothing/here', {}, 404, '接口不存在'],
    ['a wrong token', 'GET', 'user/profile', { token: 'x' }, 401, '请先登录'],
    ['a wrong signature', 'GET', 'captcha/generate', { headers: { 'X-Sign': '00' } }, 460, '访问凭证无效'],
    [
      'a code without captcha',
      'POST',
      'sms/send',
      { body: { phone: '13900000000' } },
      400,
      '请输入图形验证码',
    ],
    ['an unknown product', 'GET', 'future-ts/XX', {}, 404, '没有品种 XX'],
    ['an unknown contract', 'GET', 'last-bar/M209901', {}, 404, '没有合约 M209901'],
    ['an unknown resolution', 'GET', 'history?symbol=M&resolution=7&from=0&to=1', {}, 422, '参数校验失败'],
    ['a malformed list', 'POST', 'price-volatility-series', { body: { codes: '[1' } }, 422, '参数校验失败'],
    ['a watchlist without sign-in', 'GET', 'watchlist', {}, 401, '请先登录'],
  ])('answers %s', async (_name, method, path, options, status, message) => {
    expect(await call(method, path, options as CallOptions)).toMatchObject({ status, message });
  });
});

it('changes the phone after a code, and keeps users over a restart', async () => {
  await open();
  const token = (await signIn('a')).result.clientToken;
  const phone = '13900139000';
  const { smsToken } = (await call('POST', 'sms/send', { body: { phone, type: 'change_phone' } })).result;
  const verify = { phone, type: 'change_phone', smsToken };
  const wrong = codes[0] === '000000' ? '000001' : '000000';
  expect((await call('POST', 'sms/verify', { body: { ...verify, code: wrong } })).message).toBe(
    '短信验证码错误',
  );
  const { verifyToken } = (await call('POST', 'sms/verify', { body: { ...verify, code: codes[0] } })).result;
  expect((await call('PUT', 'user/phone', { body: { phone, verifyToken }, token })).status).toBe(200);
  await service.close();

  // What a crash in the middle of a write leaves behind must not matter.
  writeFileSync(join(dataFolder, 'records.json.new'), '{"users":{"1');
  await start();
  expect((await call('GET', 'auth/user', { token })).result.user.phone).toBe(phone);
  expect(readFileSync(join(dataFolder, 'records.json'), 'utf8')).not.toContain(DEMO_ACCOUNT.password);
  await close();
});

describe('a service told to misbehave', () => {
  beforeAll(open);
  afterAll(close);

  it('refuses, loses and delays what it is told to, and is well again', async () => {
    const { clientToken: token } = (await signIn('a')).result;
    const ask = (path: string) =>
      call('GET', path, { token }).then(({ status, message }) => [status, message]);
    service.misbehave([
      { path: 'watchlist', times: 2, status: 503 },
      { path: 'tarvik/layouts/:id', method: 'DELETE', lost: true },
      { path: 'b2b/v1/*', status: 503, reason: 'WARMING_UP', message: '准备中' },
      { path: 'symbol/M', ms: 500 },
    ]);
    const answers = [await ask('watchlist'), await ask('watchlist'), await ask('watchlist')];
    expect(answers).toEqual([
      [503, '服务暂时不可用'],
      [503, '服务暂时不可用'],
      [200, 'ok'],
    ]);

    const { result: layouts } = await call('GET', 'tarvik/layouts', { token });
    await expect(call('DELETE', `tarvik/layouts/${layouts[0].id}`, { token })).rejects.toThrow(
      'fetch failed',
    );
    expect((await call('GET', 'tarvik/layouts', { token })).result).toEqual(layouts.slice(1));

    const research = await fetch(`${service.webOrigin}/api/b2b/v1/spreads/products`);
    expect(await research.json()).toEqual({
      error: { code: '503', reason: 'WARMING_UP', message: '准备中' },
    });
    const finished: string[] = [];
    const note = (path: string) => ask(path).then(() => finished.push(path));
    await Promise.all([note('symbol/M'), note('symbol/RB')]);
    expect(finished).toEqual(['symbol/RB', 'symbol/M']);
    expect(() => service.misbehave([{ path: 'watchlist', status: 200 }])).toThrow();
  });
});

describe('what users keep', () => {
  let token: string;
  let user: { id: number };
  beforeAll(async () => {
    await open();
    ({ clientToken: token, user } = (await signIn('a')).result);
  });
  afterAll(close);

  const layout = { name: '盘口', sort: 9, widgets: [{ id: 'w_1', kind: 'odd' }], futureField: 1 };

  it('outlives a restart', async () => {
    const item = { symbol: 'SR:202705', name: '白糖:2705', exchange: 'CZCE', sector: 'AG' };
    const add = { token, body: { groupId: user.id, item } };
    const { itemId } = (await call('POST', 'watchlist/items', add)).result;
    expect((await call('POST', 'watchlist/items', add)).result).toEqual({ itemId });
    const stored = (await call('POST', 'tarvik/layouts', { token, body: layout })).result;
    await call('POST', 'tarvik/templates/from-layout', {
      token,
      body: { layoutId: stored.id, name: '模板' },
    });
    await service.close();
    await start();

    const { group, items } = (await call('GET', 'watchlist', { token })).result;
    expect([group.id, items.at(-1)]).toEqual([user.id, expect.objectContaining(item)]);
    const tabs = (await call('GET', 'tarvik/layouts', { token })).result;
    expect(tabs.map(({ name }: { name: string }) => name)).toEqual([
      '期权交易',
      '期货交易',
      '波动率交易',
      '盘口',
    ]);
    expect(tabs.at(-1)).toEqual({ ...stored, ...layout });
    const [template] = (await call('GET', 'tarvik/templates', { token })).result;
    expect(template).toMatchObject({ id: expect.stringMatching(/^[A-Z0-9]{4}$/), widgets: layout.widgets });
  });

  it('is told to the other devices when layouts change', async () => {
    const topic = layoutsChangedTopic(user.id);
    const listening = client.listen([topic], (heard) => heard.length > 0);
    const writes: Promise<unknown>[] = [];
    const writing = setInterval(
      () => writes.push(call('POST', 'tarvik/layouts', { token, body: layout, device: 'desk' })),
      20,
    );
    const { heard } = await listening;
    clearInterval(writing);
    await Promise.all(writes);
    expect(heard).toEqual([{ topic, content: { sourceClientId: 'desk' } }]);
  });

  it.each<[string, string, string, CallOptions, number]>([
    [
      'a group of somebody else',
      'POST',
      'watchlist/items',
      { body: { groupId: 1, item: { symbol: 'M', name: 'M' } } },
      404,
    ],
    [
      'a symbol that is not there',
      'DELETE',
      'watchlist/items',
      { body: { groupId: 1001, symbol: 'XX' } },
      404,
    ],
    [
      'a symbol that is there already',
      'PUT',
      'watchlist/items',
      { body: { groupId: 1001, symbol: 'M', updates: { symbol: 'CU' } } },
      409,
    ],
    ['an unknown layout', 'PUT', 'tarvik/layouts/x', { body: layout }, 404],
    ['a layout without widgets', 'POST', 'tarvik/layouts', { body: { name: 'a', sort: 0 } }, 422],
    ['an unknown template code', 'POST', 'tarvik/templates/import', { body: { code: 'ZZZZ' } }, 404],
    ['a trade without legs', 'POST', 'trade/save', { body: { name: 'a', strategy: {} } }, 422],
  ])('stays as it is after %s', async (_name, method, path, options, status) => {
    const readAll = () =>
      Promise.all(
        ['watchlist', 'tarvik/layouts', 'tarvik/templates', 'trade/saved'].map((kept) =>
          call('GET', kept, { token }),
        ),
      );
    const before = await readAll();
    expect((await call(method, path, { ...options, token })).status).toBe(status);
    expect(await readAll()).toEqual(before);
  });
});
