import type { Account } from '@/ctp-trading/records/account';
import type { TradingState } from '@/ctp-trading/state/trading-state';
import { indexInstruments } from '@/shared-core/instruments/catalogue-index';
import type { InfoRateRow } from './info-rate-columns';

const byName = new Intl.Collator();

interface Source extends Pick<TradingState, 'infoRateStats' | 'instruments'> {
  readonly account: Pick<Account, 'accountId' | 'investorName'>;
}

/** What was neither ordered nor cancelled has nothing to count. */
export function buildInfoRateRows({ infoRateStats, instruments, account }: Source): InfoRateRow[] {
  const catalogue = indexInstruments(instruments);
  return Object.values(infoRateStats)
    .filter((stats) => stats?.infoCount > 0)
    .sort((one, other) => byName.compare(one.instrumentId, other.instrumentId))
    .map((stats) => {
      const instrument = catalogue.get(stats.instrumentId);
      return {
        ...stats,
        exchangeId: instrument?.exchangeId ?? '',
        productId: instrument?.productId ?? '',
        investorAccount: account.accountId || '-',
        investorName: account.investorName || '-',
      };
    });
}
