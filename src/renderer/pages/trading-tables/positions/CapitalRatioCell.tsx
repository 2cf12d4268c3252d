import { memo } from 'react';
import type { TradingState } from '@/ctp-trading/state/trading-state';
import { useCtpTradingState } from '../../../shared/trading/provider/hooks';

/** What the account is worth without the profit of its positions. */
export const selectEquity = ({ account }: Pick<TradingState, 'account'>): number =>
  account.balance - account.positionProfit;

/** The part of the account that the margin takes; follows the account by itself. */
export const CapitalRatioCell = memo(function CapitalRatioCell({ useMargin }: { useMargin: number }) {
  const equity = useCtpTradingState(selectEquity);
  if (!(equity > 0)) return <span className="text-muted-foreground">-</span>;
  return <span className="tabular-nums">{((useMargin / equity) * 100).toFixed(2)}%</span>;
});
