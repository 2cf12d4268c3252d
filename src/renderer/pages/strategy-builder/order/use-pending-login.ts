import { useEffect, useEffectEvent, useState } from 'react';
import { ctpFlowCoordinator, useCtpFlowState } from '../../../shared/trading/flow/ctp-flow-coordinator';
import { useCtpSession } from '../../../shared/trading/provider/hooks';

const STRATEGY_LOGIN_INTENT_ID = 'strategy-builder-order';

/** Logs in first where that is needed, then goes on; unless the login comes to nothing or `place` changes. */
export function usePendingLogin(place: string, onReady: () => void) {
  const { status } = useCtpSession();
  const { loginIntent } = useCtpFlowState();
  /** `began`: a link that had failed before says nothing of this login. */
  const [pending, setPending] = useState<{ place: string; began: boolean }>();
  const isCancelled = loginIntent?.id === STRATEGY_LOGIN_INTENT_ID && loginIntent.status === 'cancelled';
  const goOn = useEffectEvent(onReady);

  useEffect(() => {
    if (!pending) return;
    const hasFailed = status === 'failed' && pending.began;
    if (status === 'ready' || hasFailed || isCancelled || pending.place !== place) {
      setPending(undefined);
      if (status === 'ready' && pending.place === place) goOn();
    } else if (status !== 'failed' && !pending.began) {
      setPending({ place, began: true });
    }
  }, [pending, status, isCancelled, place]);

  return {
    isPending: pending !== undefined,
    start(): void {
      if (status === 'ready') {
        onReady();
        return;
      }
      setPending({ place, began: status !== 'failed' });
      ctpFlowCoordinator.execute({ intentId: STRATEGY_LOGIN_INTENT_ID });
    },
  };
}
