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
  /** Whether the session goes on though its check has failed like this. */
  outlivesFailure?: (error: unknown) => boolean;
  onClearSession?: () => void;
  /** After that, when its user has asked for it. */
  onSignedOut?: () => void;
  /** Told why a session ended without its user having asked for it. */
  onSessionLost?: (error: unknown) => void;
}

interface SessionSnapshot {
  readonly token: string | null;
  readonly epoch: unknown;
  readonly revision: number;
}

const isSameSession = (a: SessionSnapshot, b: SessionSnapshot): boolean =>
  a.token === b.token && a.epoch === b.epoch && a.revision === b.revision;

/**
 * The client ticket is fetched by a plain request, so these two reach us as they are; the failures of the
 * request proper come as ApiErrors.
 */
function isNetworkFailure(error: unknown): boolean {
  if (error instanceof TypeError) return error.message.includes('fetch');
  return error instanceof DOMException && error.name === 'TimeoutError';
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
      if (ownsSession(snapshot)) {
        clearAuthSession();
        deps.onSignedOut?.();
      }
    }
  }

  async function refreshAuthUser({ preserveOnNetworkError = false } = {}): Promise<void> {
    const snapshot = takeSnapshot();
    if (!snapshot.token) {
      clearAuthSession();
      return;
    }
    try {
      const user = (await deps.fetchUser())?.user ?? null;
      if (ownsSession(snapshot) && (user || !deps.isAuthGuardActive())) deps.setUser(user);
    } catch (error) {
      const keepUser =
        (preserveOnNetworkError && isNetworkFailure(error)) ||
        deps.isAuthGuardActive() ||
        deps.outlivesFailure?.(error);
      if (ownsSession(snapshot) && !keepUser) {
        clearAuthSession();
        deps.onSessionLost?.(error);
      }
    } finally {
      if (ownsSession(snapshot)) deps.setAuthLoading(false);
    }
  }

  function checkAuth(): Promise<void> {
    const snapshot = takeSnapshot();
    if (check && isSameSession(check.snapshot, snapshot)) return check.settled;
    const started = { snapshot, settled: refreshAuthUser({ preserveOnNetworkError: true }) };
    check = started;
    started.settled.finally(() => {
      if (check === started) check = null;
    });
    return started.settled;
  }

  return { clearAuthSession, logoutAuthSession, refreshAuthUser, checkAuth };
}
