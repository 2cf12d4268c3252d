import { ChartLineIcon, XIcon } from 'lucide-react';
import { lazy, Suspense, useState } from 'react';
import type { TradeRecord } from '@/http/trades/trades-contract';
import { formatTime, instantOf } from '@/shared-core/clock';
import type { Currency } from '@/shared-core/format/currency';
import { formatCurrencyAmount, formatNumberWithSign } from '@/shared-core/format/numbers';
import { getColorByNumberSign } from '@/shared-core/format/sign-colors';
import { calculateDaysHeld } from '@/strategy-core/trades/trade-metrics';
import { Button } from '@/ui/Button';
import { useTradeProfitUpdater } from './use-trade-profit-updater';

const TradeProfitDialog = lazy(() => import('./TradeProfitDialog'));

interface Props {
  tradeData: TradeRecord;
  currency: Currency;
  /** Leaves the trade. */
  onClose: () => void;
}

/** The saved trade that the builder shows, and what it has made so far. */
export function StrategyTradeInfo({ tradeData, currency, onClose }: Props) {
  const profit = useTradeProfitUpdater(tradeData);
  const [isOpen, setIsOpen] = useState(false);
  const { name, description, created } = tradeData;
  return (
    <section
      aria-label="已保存的交易"
      className="flex flex-wrap items-center gap-x-4 gap-y-1 border-b border-primary/40 bg-primary/15 px-3 py-1.5"
    >
      <b className="text-sm">{name}</b>
      {description && <span className="text-muted-foreground">{description}</span>}
      <span
        className="font-semibold tabular-nums"
        style={{ color: getColorByNumberSign(profit?.tradeProfit ?? 0) }}
      >
        {profit
          ? `${formatCurrencyAmount(profit.tradeProfit, 2, currency)} (${formatNumberWithSign(profit.tradeProfitRate)}%)`
          : '--'}
      </span>
      {created && (
        <span className="text-muted-foreground">
          创建于 {formatTime(instantOf(created), 'YYYY-MM-DD HH:mm')} · 已持有 {calculateDaysHeld(created)} 天
        </span>
      )}
      <Button variant="outline" size="xs" className="ml-auto" onClick={() => setIsOpen(true)}>
        <ChartLineIcon />
        盈亏曲线
      </Button>
      <Button variant="ghost" size="icon-xs" aria-label="关闭" title="关闭" onClick={onClose}>
        <XIcon />
      </Button>
      {isOpen && (
        <Suspense>
          <TradeProfitDialog trade={tradeData} onClose={() => setIsOpen(false)} />
        </Suspense>
      )}
    </section>
  );
}
