import { useMemo } from 'react';
import type { TradingState } from '@/ctp-trading/state/trading-state';
import { useCtpTradingState } from '../provider/hooks';
import { type AccountMetrics, buildAccountMetrics, currentSiteName } from './account-metrics';

const selectSiteName = ({ sites, currentSiteId }: TradingState) => currentSiteName(sites, currentSiteId);

export function useAccountMetrics(): AccountMetrics {
  const account = useCtpTradingState((state) => state.account);
  const isLoggedIn = useCtpTradingState((state) => state.isLoggedIn);
  const siteName = useCtpTradingState(selectSiteName);
  return useMemo(
    () => buildAccountMetrics(account, { isLoggedIn, siteName }),
    [account, isLoggedIn, siteName],
  );
}
