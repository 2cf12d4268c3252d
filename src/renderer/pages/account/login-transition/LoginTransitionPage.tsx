/*
 * Leads a signed-in user from the login window to the first page. A session that is still loading
 * is checked first; once it is ready, a transition is begun unless the flow store already holds
 * one. The window is then revealed, which mounts the dot field, while the target's data is fetched
 * in the background. When the animation ends or the reveal fails, the flow is completed and the
 * route replaced.
 */
import { useQueryClient } from '@tanstack/react-query';
import { useReducedMotion } from 'motion/react';
import { useEffect, useRef, useState } from 'react';
import { Navigate } from 'react-router';
import { useNavigation } from '../../../ground/navigation/navigation';
import { SIGN_IN_PATHS } from '../../../ground/navigation/paths';
import { authActions } from '../../../ground/session/account-session';
import { useAuthStore } from '../../../ground/session/auth-store';
import { useLoginTransitionFlow, waitForPaint } from '../../../ground/session/login-transition-flow';
import { useTarvikTheme } from '../../../ground/window/theme/use-tarvik-theme';
import { LoginEntranceDotField } from './LoginEntranceDotField';
import { prefetchTarget } from './prefetch-target';
import { useWindowReveal } from './use-window-reveal';

const LOGIN_TRANSITION_DURATION_MS = 3_000;
const REDUCED_MOTION_DURATION_MS = 120;

/** Turns the login window into the application: reveals it, plays the entrance, opens the first page. */
export function LoginTransitionPage() {
  const navigation = useNavigation();
  const { colorScheme } = useTarvikTheme();
  const reducedMotion = useReducedMotion();
  const loading = useAuthStore((state) => state.loading);
  const sessionReady = useAuthStore((state) => state.isAuthenticated);
  const userId = useAuthStore((state) => state.user?.id);
  const queryClient = useQueryClient();
  const current = useLoginTransitionFlow((state) => state.current);
  const [animationEnded, setAnimationEnded] = useState(false);
  // Marks the navigation as done for as long as this page is mounted. Without it, the reset that
  // empties `current` would make the effect below begin a second transition.
  const finished = useRef(false);
  // A transition left in the store counts for nothing until the session is ready.
  const transition = sessionReady ? current : null;
  const targetPath = transition?.targetPath;

  useEffect(() => {
    if (loading) void authActions.checkAuth();
  }, [loading]);

  useEffect(() => {
    if (!sessionReady || current || finished.current) return;
    useLoginTransitionFlow.getState().begin({ source: 'login-transition-page' });
  }, [sessionReady, current]);

  // A window that cannot be revealed is treated like an animation that has ended, so the user is
  // not left waiting.
  useWindowReveal(transition, () => setAnimationEnded(true));

  useEffect(() => {
    if (targetPath) prefetchTarget(queryClient, targetPath, userId);
  }, [queryClient, targetPath, userId]);

  useEffect(() => {
    if (!targetPath || !animationEnded || finished.current) return;
    finished.current = true;
    const flow = useLoginTransitionFlow.getState();
    flow.complete();
    navigation.replace(targetPath);
    // The reset waits for a paint after the route change; until then `current` still holds the
    // completed transition.
    void waitForPaint(1).then(flow.reset);
  }, [targetPath, animationEnded, navigation]);

  if (!loading && !sessionReady) return <Navigate to={SIGN_IN_PATHS.login} replace />;
  // While the session loads or the window is hidden, only the plain background is rendered. The
  // dots mount after the reveal, so their clock does not run unseen.
  return (
    <div className="fixed inset-0 bg-background">
      {transition?.revealed && !animationEnded && (
        <LoginEntranceDotField
          key={transition.id}
          durationMs={reducedMotion ? REDUCED_MOTION_DURATION_MS : LOGIN_TRANSITION_DURATION_MS}
          colorScheme={colorScheme}
          onComplete={() => setAnimationEnded(true)}
        />
      )}
    </div>
  );
}
