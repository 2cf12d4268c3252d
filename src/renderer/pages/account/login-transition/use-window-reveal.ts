/*
 * Brings the application window up for a transition that is not yet revealed. It waits for the
 * window and then for a paint, starts the sound and marks the transition as revealed, which lets
 * the page mount its animation.
 */
import { useEffectEvent, useLayoutEffect } from 'react';
import { createLogger } from '@/analytics/client-logger';
import {
  type LoginTransition,
  useLoginTransitionFlow,
  waitForPaint,
  withinLimit,
} from '../../../ground/session/login-transition-flow';
import { requireTarvikWindowApi } from '../../../ground/window/window-api';
import { playLoginTransitionAudio } from './login-transition-audio';

const logger = createLogger('login-success-transition');

/** Shows the prepared window, then starts sound and animation. `onFailed` tells that it cannot be shown. */
export function useWindowReveal(transition: LoginTransition | null, onFailed: () => void): void {
  const failed = useEffectEvent(onFailed);
  // Turns null once the transition is revealed, so the same one is not revealed twice.
  const transitionId = transition && !transition.revealed ? transition.id : null;

  useLayoutEffect(() => {
    if (!transitionId) return;
    let cancelled = false;
    const context = { transitionId };

    const reveal = async () => {
      try {
        await withinLimit(requireTarvikWindowApi().revealAppWindow());
      } catch (error) {
        logger.error('Login transition reveal failed', { action: 'revealLoginTransition', error, context });
        // An abandoned reveal is still logged, but no longer reported to the page.
        if (!cancelled) failed();
        return;
      }
      if (cancelled) return;
      try {
        await waitForPaint(1);
      } catch (error) {
        // A failed wait costs only the smooth start; the reveal goes on.
        logger.error('Login transition paint wait failed', { action: 'waitForPaint', error, context });
      }
      if (cancelled) return;
      playLoginTransitionAudio();
      // Comes last, because it changes `transitionId`, and the cleanup then cancels this run.
      useLoginTransitionFlow.getState().markRevealed();
    };
    void reveal();
    return () => {
      cancelled = true;
    };
  }, [transitionId]);
}
