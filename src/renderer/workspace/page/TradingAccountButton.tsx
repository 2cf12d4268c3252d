import { UserRound } from 'lucide-react';
import { useCtpAccountName, useCtpTradingSessionView } from '../../trading/provider/hooks';

/** Who trades in this window; until somebody does, the strip offers the login. */
export function TradingAccountButton() {
  const { phase } = useCtpTradingSessionView();
  const accountName = useCtpAccountName();
  if (phase !== 'ready') return null;
  return (
    <span className="flex h-7 max-w-56 items-center gap-1.5 rounded-full border border-input px-2.5 text-xs text-muted-foreground">
      <UserRound aria-hidden="true" className="size-3.5 shrink-0" />
      <span className="truncate" title={accountName}>
        交易账户 {accountName}
      </span>
    </span>
  );
}
