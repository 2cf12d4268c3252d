import { ApiError } from '@/http';
import { SERVICE_STATUS } from '@/http/service-contract';
import type { AuthUser } from './auth-store';

export interface AuthActionsDeps {
  logoutApi: () => Promise<unknown>;
  fetchUser: () => Promise<{ user?: AuthUser | null } | null | undefined>;
  setUser: (user: AuthUser | null) => void;
  clearUser: () => void;
  setAuthLoading: (loading: boolean) => void;
  readAuthToken: () => string | null;
  readAuthSessionEpoch?: () => unknown;
  clearClientAuthSession: () => void;
  /** While it holds, an answer without a user does not end the session. */
  isAuthGuardActive: () => boolean;
  onClearSession?: () => void;
}

interface SessionSnapshot {
  readonly token: string | null;
  readonly epoch: unknown;
  readonly revision: number;
}

const isSameSession = (a: SessionSnapshot, b: SessionSnapshot): boolean =>
  a.token === b.token && a.epoch === b.epoch && a.revision === b.revision;

/**
 * Whether the service itself has turned the session down. A lost connection, a proxy in between or a service in
 * trouble say nothing about it, and must not cost a trader his desk.
 */
function isRefusal(error: unknown): boolean {
  if (!(error instanceof ApiError)) return false;
  const { status, code } = error;
  return status === undefined ? code !== undefined : status === SERVICE_STATUS.unauthorized;
}

/**
 * Whatever a request brings back belongs to the session for which it was sent: every write after a wait first
 * checks that this session is still the current one.
 */
export function createAuthActions(deps: AuthActionsDeps) {
  let revision = 0;
  let check: { snapshot: SessionSnapshot; settled: Promise<void> } | null = null;

  const takeSnapshot = (): SessionSnapshot => ({
    token: deps.readAuthToken(),
    epoch: deps.readAuthSessionEpoch?.(),
    revision,
  });
  const ownsSession = (snapshot: SessionSnapshot): boolean => isSameSession(snapshot, takeSnapshot());

  function clearAuthSession(): void {
    revision += 1;
    deps.clearClientAuthSession();
    deps.setAuthLoading(false);
    deps.clearUser();
    deps.onClearSession?.();
  }

  async function logoutAuthSession(): Promise<void> {
    const snapshot = takeSnapshot();
    try {
      await deps.logoutApi();
    } finally {
      if (ownsSession(snapshot)) clearAuthSession();
    }
  }

  async function refreshAuthUser(): Promise<void> {
    const snapshot = takeSnapshot();
    if (!snapshot.token) {
      clearAuthSession();
      return;
    }
    deps.setAuthLoading(true);
    try {
      const user = (await deps.fetchUser())?.user ?? null;
      if (ownsSession(snapshot) && (user || !deps.isAuthGuardActive())) deps.setUser(user);
    } catch (error) {
      const ended = isRefusal(error) && !deps.isAuthGuardActive();
      if (ended && ownsSession(snapshot)) clearAuthSession();
    } finally {
      if (ownsSession(snapshot)) deps.setAuthLoading(false);
    }
  }

  function checkAuth(): Promise<void> {
    const snapshot = takeSnapshot();
    if (check && isSameSession(check.snapshot, snapshot)) return check.settled;
    const started = { snapshot, settled: refreshAuthUser() };
    check = started;
    started.settled.finally(() => {
      if (check === started) check = null;
    });
    return started.settled;
  }

  return { clearAuthSession, logoutAuthSession, refreshAuthUser, checkAuth };
}
