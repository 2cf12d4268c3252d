import { RetryNotice } from '@/components/query-state/RetryNotice';
import type { OptionChainRuntime } from '../model/use-option-chain-runtime';

/** Stands above a month that is still that of the trading day before. */
export function OldMonthNotice({ isError, retry }: Pick<OptionChainRuntime, 'isError' | 'retry'>) {
  if (!isError) return null;
  return (
    <RetryNotice onRetry={retry} className="mx-2 my-1">
      新交易日的合约未能加载，涨跌仍按上一交易日计算
    </RetryNotice>
  );
}
