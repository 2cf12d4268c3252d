import { LogIn, UserRound } from 'lucide-react';
import { Button } from '@/ui/Button';
import { ctpFlowCoordinator } from '../../trading/flow/ctp-flow-coordinator';
import { useCtpAccountName, useCtpTradingSessionView } from '../../trading/provider/hooks';

/** Who trades in this window, or the way to log in. */
export function TradingAccountButton() {
  const { phase, gateTitle } = useCtpTradingSessionView();
  const accountName = useCtpAccountName();
  if (phase === 'login-required') {
    return (
      <Button
        size="xs"
        className="rounded-full"
        title={gateTitle}
        onClick={() => ctpFlowCoordinator.execute()}
      >
        <LogIn />
        登录
      </Button>
    );
  }
  return (
    <span className="flex h-7 max-w-56 items-center gap-1.5 rounded-full border border-input px-2.5 text-xs text-muted-foreground">
      <UserRound aria-hidden="true" className="size-3.5 shrink-0" />
      <span className="truncate" title={accountName}>
        {phase === 'ready' ? `交易账户 ${accountName}` : gateTitle}
      </span>
    </span>
  );
}
