import { useEffect, useId } from 'react';
import { useCtpTradingActions } from '../../../shared/trading/provider/hooks';

/** Keeps the account's funds fresh as long as the component shows them. */
export function useAccountRefreshOwner(): void {
  const ownerId = `account-summary:${useId()}`;
  const { acquireAccountRefresh, releaseAccountRefresh } = useCtpTradingActions();
  useEffect(() => {
    acquireAccountRefresh(ownerId);
    return () => releaseAccountRefresh(ownerId);
  }, [ownerId, acquireAccountRefresh, releaseAccountRefresh]);
}
