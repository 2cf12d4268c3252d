import { beforeEach, describe, expect, it, vi } from 'vitest';
import { createAuthActions } from './auth-actions';
import type { AuthUser } from './auth-store';

const user = (id: number): AuthUser => ({ id });
const offline = new TypeError('Failed to fetch');

interface PendingRequest {
  resolve: (answer: { user: AuthUser | null }) => void;
  reject: (error: unknown) => void;
}

/** A session whose requests are answered by hand. */
function setUp(token: string | null = 'token') {
  const state = { user: user(1) as AuthUser | null, loading: true, token, guard: false, cleared: 0 };
  const requests: PendingRequest[] = [];
  const send = () =>
    new Promise<{ user: AuthUser | null }>((resolve, reject) => requests.push({ resolve, reject }));
  const actions = createAuthActions({
    logoutApi: send,
    fetchUser: send,
    setUser: (next) => Object.assign(state, { user: next, loading: false }),
    clearUser: () => Object.assign(state, { user: null, loading: false }),
    setAuthLoading: (loading) => Object.assign(state, { loading }),
    readAuthToken: () => state.token,
    clearClientAuthSession: () => Object.assign(state, { token: null }),
    isAuthGuardActive: () => state.guard,
    onClearSession: () => Object.assign(state, { cleared: state.cleared + 1 }),
  });
  return { state, requests, actions };
}

describe('refreshing the signed-in user', () => {
  it('asks nobody without a token', async () => {
    const { state, requests, actions } = setUp(null);
    await actions.refreshAuthUser();
    expect(requests).toEqual([]);
    expect(state).toMatchObject({ user: null, loading: false, cleared: 1 });
  });

  const signedOut = { user: null, token: null, cleared: 1 };
  const kept = { user: user(1), token: 'token', cleared: 0 };
  it.each<[string, { guard?: boolean; preserve?: boolean; answer: AuthUser | null | Error }, object]>([
    ['takes the new user', { answer: user(2) }, { ...kept, user: user(2) }],
    ['takes no user for signed out', { answer: null }, { ...kept, user: null }],
    ['ends the session on a failure', { answer: new Error('请求失败 (500)') }, signedOut],
    ['ends it when offline, unless told to keep it', { answer: offline }, signedOut],
    ['keeps it offline when told', { answer: offline, preserve: true }, kept],
    [
      'keeps it after a hanging ticket request when told',
      {
        answer: new DOMException('timed out', 'TimeoutError') as unknown as Error,
        preserve: true,
      },
      kept,
    ],
    [
      'ends it on a failed request even when told',
      { answer: new Error('网络请求失败'), preserve: true },
      signedOut,
    ],
    ['keeps the user while guarded: no user', { answer: null, guard: true }, kept],
    ['keeps the user while guarded: failure', { answer: new Error('401'), guard: true }, kept],
  ])('%s', async (_, { guard = false, preserve, answer }, expected) => {
    const { state, requests, actions } = setUp();
    state.guard = guard;
    const done = actions.refreshAuthUser({ preserveOnNetworkError: preserve });
    expect(state.loading).toBe(true);
    if (answer === null || 'id' in answer) requests[0]!.resolve({ user: answer as AuthUser | null });
    else requests[0]!.reject(answer);
    await done;
    expect(state).toMatchObject({ ...expected, loading: false });
  });

  it('lets a known user go on while he is checked again', async () => {
    const { state, requests, actions } = setUp();
    state.loading = false;
    const done = actions.refreshAuthUser();
    expect(state.loading).toBe(false);
    requests[0]!.resolve({ user: user(1) });
    await done;
  });

  it.each(['resolve', 'reject'] as const)('leaves a newer sign-in alone: %s', async (settle) => {
    const { state, requests, actions } = setUp();
    const done = actions.refreshAuthUser();
    Object.assign(state, { token: 'newer', user: user(7) });
    requests[0]![settle]({ user: null });
    await done;
    expect(state).toMatchObject({ user: user(7), token: 'newer', loading: true, cleared: 0 });
  });

  it('checks once per session', async () => {
    const { state, requests, actions } = setUp();
    const first = actions.checkAuth();
    expect(actions.checkAuth()).toBe(first);
    actions.clearAuthSession();
    state.token = 'token';
    const second = actions.checkAuth();
    expect(requests).toHaveLength(2);
    requests[0]!.resolve({ user: user(1) });
    requests[1]!.resolve({ user: user(2) });
    await Promise.all([first, second]);
    expect(state.user).toEqual(user(2));
  });
});

describe('signing out', () => {
  let failure: Error;
  beforeEach(() => {
    failure = new Error('请求超时');
  });

  it('ends the session here even when the service does not answer, and says so', async () => {
    const { state, requests, actions } = setUp();
    const done = actions.logoutAuthSession();
    requests[0]!.reject(failure);
    await expect(done).rejects.toBe(failure);
    expect(state).toMatchObject({ user: null, token: null, cleared: 1 });
  });

  it('does not end the session of whoever signed in meanwhile', async () => {
    const { state, requests, actions } = setUp();
    const done = actions.logoutAuthSession();
    state.token = 'newer';
    requests[0]!.resolve({ user: null });
    await done;
    expect(state).toMatchObject({ user: user(1), token: 'newer', cleared: 0 });
  });
});

it('tells late listeners of a session that ended before', async () => {
  const { announceSessionCleared, onAuthSessionCleared } = await import('./session-cleared');
  const early = vi.fn();
  const undo = onAuthSessionCleared(early);
  expect(early).not.toHaveBeenCalled();
  announceSessionCleared();
  undo();
  announceSessionCleared();
  expect(early).toHaveBeenCalledOnce();
  const late = vi.fn();
  onAuthSessionCleared(late);
  expect(late).toHaveBeenCalledOnce();
});
