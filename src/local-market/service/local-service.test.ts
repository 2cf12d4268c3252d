import { mkdtempSync, readFileSync, rmSync, writeFileSync } from 'node:fs';
import { tmpdir } from 'node:os';
import { join } from 'node:path';
import { afterEach, beforeEach, describe, expect, it } from 'vitest';
import { canonicalizeSignPath, SERVICE_HEADERS, signRequest } from '@/http/service-contract';
import { DEMO_ACCOUNT, type LocalService, startLocalService } from './local-service';

let dataFolder: string;
let service: LocalService;
let codes: string[];
let ticket: { ticket_id: string; secret: string };

const start = async (options = {}) => {
  service = await startLocalService({
    dataFolder,
    deliverSms: (_phone, code) => codes.push(code),
    ...options,
  });
  const reply = await fetch(`${service.webOrigin}/api/client-ticket`, { method: 'POST' });
  ticket = (await reply.json()).result;
};

beforeEach(async () => {
  dataFolder = mkdtempSync(join(tmpdir(), 'local-service-'));
  codes = [];
  await start();
});

afterEach(async () => {
  await service.close();
  rmSync(dataFolder, { recursive: true });
});

interface CallOptions {
  body?: unknown;
  token?: string;
  device?: string;
  headers?: Record<string, string>;
}

async function call(
  method: string,
  path: string,
  { body, token, device = 'test', headers }: CallOptions = {},
) {
  const text = body === undefined ? '' : typeof body === 'string' ? body : JSON.stringify(body);
  const signed = { method, path: canonicalizeSignPath(`/api/${path}`), body: text };
  const reply = await fetch(`${service.webOrigin}/api/${path}`, {
    method,
    ...(text && { body: text }),
    headers: {
      'Content-Type': 'application/json',
      [SERVICE_HEADERS.clientId]: device,
      [SERVICE_HEADERS.ticketId]: ticket.ticket_id,
      [SERVICE_HEADERS.signature]: signRequest(signed, ticket.secret),
      ...(token && { Authorization: `Bearer ${token}` }),
      ...headers,
    },
  });
  return { status: reply.status, ...(await reply.json()) };
}

const signIn = async (device: string, password: string = DEMO_ACCOUNT.password) =>
  call('POST', 'auth/login/password', { body: { phone: DEMO_ACCOUNT.phone, password }, device });

describe('sign-in', () => {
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
  ])('answers %s', async (_name, method, path, options, status, message) => {
    expect(await call(method, path, options as CallOptions)).toMatchObject({ status, message });
  });
});

it('changes the phone after a code, and keeps users over a restart', async () => {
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
});
