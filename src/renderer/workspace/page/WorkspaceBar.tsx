import type { ReactNode } from 'react';
import { HealthNotice } from '../../trading/health/HealthNotice';
import { useCtpTradingSessionView } from '../../trading/provider/hooks';

/** Above the widgets: what is wrong with the trading session, and at the right end what can be done. */
export function WorkspaceBar({ children }: { children: ReactNode }) {
  const { phase } = useCtpTradingSessionView();
  return (
    <div className="flex min-h-9 shrink-0 items-center gap-2 border-b bg-card px-2">
      <div className="flex min-w-0 flex-1 flex-wrap gap-x-4">{phase === 'ready' && <HealthNotice />}</div>
      {children}
    </div>
  );
}
