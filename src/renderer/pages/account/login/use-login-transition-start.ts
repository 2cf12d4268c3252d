import { useCallback, useEffect, useRef } from 'react';
import { createLogger } from '@/analytics/client-logger';
import { toast } from '@/components/toast/toast';
import { useNavigation } from '../../../ground/navigation/navigation';
import { authActions } from '../../../ground/session/account-session';
import { useAuthStore } from '../../../ground/session/auth-store';
import { loginTransition } from '../../../ground/session/login-transition-flow';
import { requireTarvikWindowApi } from '../../../ground/window/window-api';
import market from '../../market/market.page';
import { startLoginSuccessTransition } from './start-login-success-transition';

const authLogger = createLogger('auth');
const windowLogger = createLogger('window');

async function restoreLoginWindow() {
  try {
    await requireTarvikWindowApi().enterLoginWindow();
  } catch (error) {
    windowLogger.error('Failed to restore login window after auth cancel', { error });
  }
}

/**
 * Leaves the login page as soon as somebody is signed in, be it by the form or by a remembered session, and
 * takes the window back when the sign-in does not last until then. Returns the form's success handler.
 *
 * While somebody signs in by hand, a remembered session waits: it may be another one's.
 */
export function useLoginTransitionStart(isSigningIn: boolean): () => void {
  const { replace } = useNavigation();
  const loading = useAuthStore((state) => state.loading);
  const isAuthenticated = useAuthStore((state) => state.isAuthenticated);
  const transitionStarted = useRef(false);
  const run = useRef(0);

  const start = useCallback(() => {
    if (transitionStarted.current) return;
    transitionStarted.current = true;
    run.current += 1;
    const thisRun = run.current;
    startLoginSuccessTransition({
      replace,
      targetPath: market.path,
      isCancelled: () => run.current !== thisRun,
      source: 'quorvane-login',
    }).catch((error: unknown) => {
      windowLogger.error('runLoginTransition failed', { error });
      if (run.current !== thisRun) return;
      transitionStarted.current = false;
      toast.error('暂时无法打开主界面，请重新登录');
    });
  }, [replace]);

  useEffect(() => {
    if (loading || isSigningIn) return;
    if (isAuthenticated) return start();
    const wasStarted = transitionStarted.current;
    run.current += 1;
    transitionStarted.current = false;
    loginTransition.useLoginTransitionFlow.getState().reset();
    if (wasStarted) void restoreLoginWindow();
  }, [loading, isSigningIn, isAuthenticated, start]);

  return useCallback(() => {
    // Where the last attempt has failed, its user is signed in already.
    start();
    authActions.refreshAuthUser().catch((error: unknown) => {
      authLogger.error('Failed to refresh auth user after login', {
        action: 'auth.refreshAfterLogin',
        error,
      });
    });
  }, [start]);
}
