import { useMemo } from 'react';
import { NumberChangeIndicator } from '@/components/values/NumberChangeIndicator';
import {
  type AccountMetric,
  formatAccountMetricValue,
} from '../../../shared/trading/account/account-metrics';
import { calcRealtimeFloatingProfitTotal } from '../../../shared/trading/positions/realtime-pnl';
import { sortedPositions } from '../../../shared/trading/positions/sorted-positions';
import { useCtpTradingState } from '../../../shared/trading/provider/hooks';
import { useCtpMarketDataBatchValue } from '../../../shared/trading/quotes/quote-hooks';
import { AmountCell } from '../shared/AmountCell';

interface Props {
  metric: AccountMetric;
  /** Whose figure it is. */
  ownerId: string;
}

export function AccountMetricRow({ metric, ownerId }: Props) {
  return (
    <div className="flex flex-wrap items-baseline justify-between gap-x-3 leading-4">
      <dt className="truncate text-muted-foreground" title={metric.hint}>
        {metric.label}
      </dt>
      <dd className="ml-auto font-medium whitespace-nowrap tabular-nums">
        {metric.live ? <FloatingProfit /> : <AccountMetricValueDisplay {...metric} ownerId={ownerId} />}
      </dd>
    </div>
  );
}

export function AccountMetricValueDisplay({
  label,
  value,
  signed,
  format,
  ownerId,
}: AccountMetric & Pick<Props, 'ownerId'>) {
  if (value === undefined || signed) return <AmountCell value={value} signed={signed} />;
  return (
    <NumberChangeIndicator
      id={`account-summary-${label}-${ownerId}`}
      value={value}
      customFormatter={(shown) => formatAccountMetricValue(shown, format)}
    />
  );
}

/** Of all positions together. Only this text follows the market. */
function FloatingProfit() {
  const held = useCtpTradingState((state) => state.positions);
  const instruments = useCtpTradingState((state) => state.instruments);
  const products = useCtpTradingState((state) => state.products);
  const positions = useMemo(() => sortedPositions(held), [held]);
  const ids = useMemo(() => positions.map(({ instrumentId }) => instrumentId), [positions]);
  const total = useCtpMarketDataBatchValue(ids, (quotes) =>
    calcRealtimeFloatingProfitTotal(positions, quotes, instruments, products),
  );
  return <AmountCell value={total} signed />;
}
