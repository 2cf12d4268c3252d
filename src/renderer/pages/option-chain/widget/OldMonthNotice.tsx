import { Button } from '@/ui/Button';
import type { OptionChainRuntime } from '../../../shared/option-chain-parts/model/use-option-chain-runtime';

/** Stands above a month that is still that of the trading day before. */
export function OldMonthNotice({ isError, retry }: Pick<OptionChainRuntime, 'isError' | 'retry'>) {
  if (!isError) return null;
  return (
    <div
      role="alert"
      className="flex items-center justify-between gap-2 bg-destructive-soft px-3 py-1 text-destructive"
    >
      新交易日的合约未能加载，涨跌仍按上一交易日计算
      <Button size="sm" variant="outline" onClick={retry}>
        重试
      </Button>
    </div>
  );
}
