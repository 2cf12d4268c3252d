import { NumberChangeIndicator } from '@/components/values/NumberChangeIndicator';
import { cn } from '@/ui/cn';
import { formatAccountMetricValue } from '../../../shared/trading/account/account-metrics';
import { useAccountMetrics } from '../../../shared/trading/account/use-account-metrics';
import { OutdatedNotice } from '../../../shared/trading/health/HealthNotice';
import { useCtpTradingState } from '../../../shared/trading/provider/hooks';
import { AccountMenu } from './AccountMenu';
import { AccountMetricRow } from './AccountMetricRow';
import { useAccountRefreshOwner } from './use-account-refresh-owner';

const formatMoney = (value: number) => formatAccountMetricValue(value);

/** The funds of the trading account; in the side sheet also the ways to its bank, its statements and its log. */
export function AccountSheetContent({ showRuntimeLogs }: { showRuntimeLogs: boolean }) {
  const { name, id, balance, settlementRows, fundRows, referenceRows } = useAccountMetrics();
  useAccountRefreshOwner();
  // The figures of another account are no change of these.
  const ownerId = `${useCtpTradingState((state) => state.currentSiteId)}|${id}`;
  return (
    <div className={cn('flex flex-col text-xs', showRuntimeLogs ? 'gap-3' : 'gap-1')}>
      <OutdatedNotice records="account" />
      <header
        className={cn(
          'flex border-b',
          showRuntimeLogs ? 'flex-col gap-3 pb-3' : 'flex-wrap items-start justify-between gap-x-2 pb-1.5',
        )}
      >
        <div className="max-w-full min-w-fit">
          <p title={name} className={cn('text-sm font-bold', showRuntimeLogs ? 'break-words' : 'truncate')}>
            {name}
          </p>
          <p className="truncate text-muted-foreground tabular-nums">{id}</p>
        </div>
        <div className={cn('shrink-0', !showRuntimeLogs && 'ml-auto text-right')}>
          <p className="text-muted-foreground">动态权益</p>
          <p className="text-base font-bold tabular-nums">
            <NumberChangeIndicator
              key={ownerId}
              id={`account-summary-balance-${ownerId}`}
              value={balance}
              customFormatter={formatMoney}
            />
          </p>
        </div>
      </header>
      <dl className={cn('grid grid-cols-1', showRuntimeLogs ? 'gap-2.5' : 'gap-1')}>
        {[...settlementRows, ...fundRows, ...referenceRows].map((metric) => (
          <AccountMetricRow key={`${ownerId} ${metric.label}`} ownerId={ownerId} metric={metric} />
        ))}
      </dl>
      {showRuntimeLogs && <AccountMenu />}
    </div>
  );
}
