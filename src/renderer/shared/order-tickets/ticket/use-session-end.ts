import { useEffect, useEffectEvent } from 'react';
import { useCtpSession } from '../../trading/provider/hooks';
import type { CtpSessionState } from '../../trading/state/session-state';

/** Not merely interrupted: nobody knows which account is the next. */
export const hasSessionEnded = ({ status }: Pick<CtpSessionState, 'status'>): boolean =>
  status === 'logged-out' || status === 'failed';

/** Closes what was prepared for the account that has been logged in. */
export function useSessionEnd(onEnd: () => void): void {
  const hasEnded = hasSessionEnded(useCtpSession());
  const end = useEffectEvent(onEnd);
  useEffect(() => {
    if (hasEnded) end();
  }, [hasEnded]);
}
