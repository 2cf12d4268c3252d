import { mkdtempSync, rmSync } from 'node:fs';
import { tmpdir } from 'node:os';
import { join } from 'node:path';
import { afterAll, beforeAll, expect, it, vi } from 'vitest';
import { addTarvikBreadcrumb } from '@/analytics/breadcrumbs';
import { configureClientLogger } from '@/analytics/client-logger';
import { initApiClient } from '@/http/client/api-client';
import { DEMO_ACCOUNT, type LocalService, startLocalService } from '@/local-market/service/local-service';

const shell = vi.hoisted(() => {
  const stored = new Map<string, string>();
  const storage = {
    getItem: (key: string) => stored.get(key) ?? null,
    setItem: (key: string, value: string) => void stored.set(key, value),
    removeItem: (key: string) => void stored.delete(key),
  };
  const bridge = {
    token: null as string | null,
    getDeviceId: () => 'device',
    isDetachedWindow: () => false,
    readAuthToken: () => bridge.token,
    saveAuthToken: (token: string) => {
      bridge.token = token;
      return true;
    },
    clearAuthToken: () => {
      bridge.token = null;
    },
  };
  Object.assign(globalThis, {
    window: { localStorage: storage },
    sessionStorage: storage,
    electronAPI: bridge,
  });
  return { stored, bridge };
});

const { authActions, clientAuthSession } = await import('./account-session');
const { authApi } = await import('./auth-api');
const { useAuthStore } = await import('./auth-store');
const { onAuthSessionCleared } = await import('./session-cleared');
const { useEndedSession } = await import('./ended-session');

let dataFolder: string;
let service: LocalService;
const codes: string[] = [];

beforeAll(async () => {
  dataFolder = mkdtempSync(join(tmpdir(), 'account-session-'));
  service = await startLocalService({ dataFolder, deliverSms: (_phone, code) => codes.push(code) });
  configureClientLogger({ addBreadcrumb: addTarvikBreadcrumb, getElectronApi: () => null });
  initApiClient({
    baseURL: `${service.webOrigin}/api`,
    getAuthToken: clientAuthSession.readAuthToken,
    getClientId: clientAuthSession.readDeviceId,
  });
});
afterAll(async () => {
  await service.close();
  rmSync(dataFolder, { recursive: true });
});

it('signs in at the service, carries its tokens along, and leaves none behind at the sign-out', async () => {
  const { clientToken, user } = await authApi.loginWithPassword({
    ...DEMO_ACCOUNT,
    captchaCode: 'false',
    clientType: 'tarvik',
  });
  clientAuthSession.persistAuthToken(clientToken, 'persistent');
  useAuthStore.getState().setUser(user);
  await authActions.checkAuth();
  expect(useAuthStore.getState()).toMatchObject({ isAuthenticated: true, loading: false });
  expect(shell.stored.get('auth-storage')).toContain(DEMO_ACCOUNT.phone);

  await authApi.sendSmsCode({ phone: '13900139000', captchaCode: '', type: 'change_phone' });
  const verified = authApi.verifySmsCode({ phone: '13900139000', type: 'change_phone', code: codes[0]! });
  await expect(verified).resolves.toHaveProperty('verifyToken');

  await authActions.logoutAuthSession();
  expect(useAuthStore.getState()).toMatchObject({ user: null, isAuthenticated: false });
  expect(shell.bridge.token).toBeNull();
  expect(clientAuthSession.readAuthToken()).toBeNull();
  expect([...shell.stored.values()].join()).not.toContain(DEMO_ACCOUNT.phone);
  await expect(authApi.userInfo()).rejects.toMatchObject({ result: { reason: 'login_required' } });
});

it('leaves a user in whom the service has let in before, whatever fails but his sign-in', async () => {
  const failure = { path: 'auth/user', status: 502 };
  const { clientToken, user } = await authApi.loginWithPassword({
    ...DEMO_ACCOUNT,
    captchaCode: 'false',
    clientType: 'tarvik',
  });
  clientAuthSession.persistAuthToken(clientToken, 'persistent');
  service.misbehave([failure]);
  await authActions.checkAuth();
  expect(useAuthStore.getState().isAuthenticated).toBe(false);

  clientAuthSession.persistAuthToken(clientToken, 'persistent');
  useAuthStore.getState().setUser(user);
  // A new start of the app finds him in the store alone.
  shell.stored.clear();
  service.misbehave([failure]);
  await authActions.checkAuth();
  expect(useAuthStore.getState()).toMatchObject({ isAuthenticated: true, loading: false });
  expect(shell.bridge.token).toBe(clientToken);

  clientAuthSession.persistAuthToken('revoked', 'persistent');
  await authActions.checkAuth();
  expect(useAuthStore.getState().isAuthenticated).toBe(false);
});

it('remembers why the service ended a session, until somebody signs in', async () => {
  clientAuthSession.persistAuthToken('of another day', 'persistent');
  await authActions.checkAuth();
  expect(useAuthStore.getState().isAuthenticated).toBe(false);
  expect(useEndedSession.getState().reason?.title).toBe('登录已过期');
  useAuthStore.getState().setUser({ id: 1 });
  expect(useEndedSession.getState().reason).toBeNull();
});

it.each([
  [1, 2],
  ['1', '2'],
  ['b7f2', 'c091'],
] as [number, number][])(
  'clears what is remembered of user %j when he signs out or another one signs in, not when his session ends',
  async (id, another) => {
    const { setUser } = useAuthStore.getState();
    setUser({ id });
    const cleared = vi.fn();
    onAuthSessionCleared(cleared);
    cleared.mockClear();
    setUser({ id, nickname: 'renamed' });
    authActions.clearAuthSession();
    setUser({ id });
    authActions.clearAuthSession();
    expect(cleared).not.toHaveBeenCalled();
    setUser({ id: another });
    expect(cleared).toHaveBeenCalledTimes(1);
    await authActions.logoutAuthSession().catch(() => {});
    expect(cleared).toHaveBeenCalledTimes(2);
  },
);

it('does not take the token of a newer sign-in in another window with it', () => {
  clientAuthSession.persistAuthToken('old', 'persistent');
  expect(clientAuthSession.isSuperseded()).toBe(false);
  shell.bridge.token = 'newer';
  expect(clientAuthSession.isSuperseded()).toBe(true);
  authActions.clearAuthSession();
  expect(shell.bridge.token).toBe('newer');
  expect(clientAuthSession.readAuthToken()).toBeNull();
});

it.each([
  [{ version: 4, state: { user: { id: 5 }, isAuthenticated: false } }, 5],
  [{ version: 4, state: { user: null, isAuthenticated: true } }, null],
  [{ version: 3, state: { user: { id: 5 }, isAuthenticated: true } }, null],
])('restores %j', async (record, id) => {
  const { createAuthStore } = await import('./auth-store');
  vi.spyOn(console, 'error').mockImplementation(() => {});
  shell.stored.set('other', JSON.stringify(record));
  const { user, isAuthenticated, loading } = createAuthStore({ persistConfig: { name: 'other' } }).getState();
  expect({ id: user?.id ?? null, isAuthenticated, loading }).toEqual({
    id,
    isAuthenticated: id !== null,
    loading: true,
  });
});
