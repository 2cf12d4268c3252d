import { LogIn, LogOut } from 'lucide-react';
import { Button } from '@/ui/Button';
import { ctpFlowCoordinator } from './flow/ctp-flow-coordinator';
import { HealthNotice } from './health/HealthNotice';
import { useCtpAccountName, useCtpTradingActions, useCtpTradingSessionView } from './provider/hooks';

/** Who trades in this window, and the way in and out. */
export function TradingAccountStatus() {
  const { phase, gateTitle } = useCtpTradingSessionView();
  const accountName = useCtpAccountName();
  const { logout } = useCtpTradingActions();
  return (
    <div className="grid gap-2 text-xs">
      <div className="flex items-center justify-between gap-3">
        <span className="text-muted-foreground">
          {phase === 'ready' ? `交易账户 ${accountName}` : gateTitle}
        </span>
        {phase === 'login-required' && (
          <Button size="xs" onClick={() => ctpFlowCoordinator.execute()}>
            <LogIn />
            登录
          </Button>
        )}
        {phase === 'ready' && (
          <Button variant="outline" size="xs" onClick={() => void logout().catch(() => {})}>
            <LogOut />
            退出
          </Button>
        )}
      </div>
      {phase === 'ready' && <HealthNotice />}
    </div>
  );
}
