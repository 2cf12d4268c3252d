import { create } from 'zustand';
import market from '../../pages/market/market.page';
import { SIGN_IN_PATHS } from '../navigation/paths';
import { createRandomId } from './random-id';

export const LOGIN_TRANSITION_AUTH_GUARD_MS = 10_000;
export const LOGIN_TRANSITION_PATH = SIGN_IN_PATHS.loginTransition;

export interface LoginTransition {
  readonly id: string;
  readonly phase: 'active' | 'completed' | 'failed';
  readonly targetPath: string;
  readonly source?: string;
  /** The window can be seen and the animation may run. */
  readonly revealed: boolean;
  readonly error?: string;
}

export interface LoginTransitionFlow {
  readonly current: LoginTransition | null;
  /** Until then, on the monotonic clock, answers without a sign-in are not taken at their word. */
  readonly authGuardUntil: number;
  begin: (options?: { targetPath?: string; source?: string }) => LoginTransition;
  markRevealed: () => void;
  complete: () => void;
  fail: (error: unknown) => void;
  reset: () => void;
}

interface LoginTransitionOptions {
  defaultTargetPath: string;
  authGuardMs?: number;
}

/** Leads a window from the login form to the application and remembers where it stands. */
export function createLoginTransitionFlow({
  defaultTargetPath,
  authGuardMs = LOGIN_TRANSITION_AUTH_GUARD_MS,
}: LoginTransitionOptions) {
  const guardFromNow = () => performance.now() + authGuardMs;

  const useLoginTransitionFlow = create<LoginTransitionFlow>()((set, get) => {
    const change = (fields: Partial<LoginTransition>) => {
      const { current } = get();
      if (current) set({ current: { ...current, ...fields } });
    };
    return {
      current: null,
      authGuardUntil: 0,
      begin({ targetPath = defaultTargetPath, source } = {}) {
        const { current } = get();
        if (current?.phase === 'active' && current.targetPath === targetPath) return current;
        const started: LoginTransition = {
          id: createRandomId('login_transition'),
          phase: 'active',
          targetPath,
          source,
          revealed: false,
        };
        set({ current: started, authGuardUntil: guardFromNow() });
        return started;
      },
      markRevealed() {
        if (!get().current?.revealed) change({ revealed: true });
      },
      complete() {
        set({ authGuardUntil: guardFromNow() });
        change({ phase: 'completed' });
      },
      fail: (error) =>
        change({ phase: 'failed', error: error instanceof Error ? error.message : String(error) }),
      reset: () => set({ current: null }),
    };
  });

  /** The first answers of a fresh session may still say that nobody is signed in. */
  function isLoginTransitionAuthGuardActive(): boolean {
    const { current, authGuardUntil } = useLoginTransitionFlow.getState();
    return (current !== null && current.phase !== 'failed') || performance.now() < authGuardUntil;
  }

  return {
    useLoginTransitionFlow,
    isLoginTransitionAuthGuardActive,
    waitForPaint,
    authGuardMs,
    defaultTargetPath,
  };
}

/** Resolves after the given number of display frames. */
export async function waitForPaint(frameCount = 1): Promise<void> {
  for (let frame = 0; frame < Math.max(1, frameCount); frame++) {
    await new Promise((resolve) => requestAnimationFrame(resolve));
  }
}

export const loginTransition = createLoginTransitionFlow({ defaultTargetPath: market.path });
export const { useLoginTransitionFlow, isLoginTransitionAuthGuardActive } = loginTransition;

const WINDOW_LIMIT_MS = 5_000;

/** Waits for the window no longer than that: one that does not answer must not keep a user from his pages. */
export const withinLimit = (answer: Promise<unknown>): Promise<unknown> =>
  Promise.race([answer, new Promise((resolve) => setTimeout(resolve, WINDOW_LIMIT_MS))]);
