/*
 * Puts a notice in place of its children until the trading session reaches the phase 'ready'. The
 * children aren't mounted before that, and they unmount, losing their local state, when the
 * session leaves that phase.
 */
import { LogIn, User } from 'lucide-react';
import type { ReactNode } from 'react';
import { EmptyDataState } from '@/components/query-state/EmptyDataState';
import { Button } from '@/ui/Button';
import { ctpFlowCoordinator } from '../../../shared/trading/flow/ctp-flow-coordinator';
import { useCtpTradingSessionView } from '../../../shared/trading/provider/hooks';
import type { TradingSessionView } from '../../../shared/trading/provider/session-view';

/** Shows its content while the trading account can be used. */
export function TradingSessionGate({ children }: { children: ReactNode }) {
  const state = useCtpTradingSessionView();
  return state.phase === 'ready' ? children : <TradingSessionRequiredState state={state} />;
}

/** In a low widget the way to log in goes before the picture. */
const LOW =
  'border-0 [@container(max-height:8rem)]:p-0 [@container(max-height:8rem)]:[&_span[aria-hidden]]:hidden';

export function TradingSessionRequiredState({ state }: { state: TradingSessionView }) {
  // Only this phase offers the login button. Any other phase that isn't ready shows just the
  // title, as there is nothing for the user to start.
  const mustLogIn = state.phase === 'login-required';
  // The size container here is what the queries in LOW measure: at a height of 8rem or less,
  // padding and picture go.
  return (
    <div className="flex size-full items-center-safe justify-center overflow-auto p-2 [container-type:size]">
      {mustLogIn ? (
        <EmptyDataState
          variant="compact"
          className={LOW}
          icon={<User className="size-4" />}
          title={state.gateTitle}
          action={
            <Button size="xs" onClick={() => ctpFlowCoordinator.execute()}>
              <LogIn />
              登录
            </Button>
          }
        />
      ) : (
        <EmptyDataState variant="inline" title={state.gateTitle} />
      )}
    </div>
  );
}
