import { expect, it } from 'vitest';
import { OutputType } from '@/strategy-core/strategy/output-type';
import { createMarketData, freezeClock } from '@/strategy-core/test-market';
import { OrderTicketStrategySession } from '../../payoff/sessions/OrderTicketStrategySession';
import { createSessionStore } from '../../payoff/sessions/session-store';
import { findPricedMonth } from './analysis-legs';

const PROFILE = {
  productOpt: 'CU',
  productUnd: 'CU',
  productAlias: '沪铜',
  availableExpirations: [
    { exp: '202506', expDate: '20250625' },
    { exp: '202507', expDate: '20250725' },
  ],
};
const leg = (expiration: string, price: number) => ({
  ...{ id: expiration, symbol: '', productUnd: 'CU', contract_code: `cu${expiration.slice(2)}` },
  ...{ expiration, price, quantity: 1, orderSide: 'buy' as const },
});
const call = (expiration: string) => ({ ...leg(expiration, 3), strike: 100, optionType: 'C' as const });

it.each([
  ['a future', [leg('202506', 100)], [], '202506'],
  ['a future of a later month', [leg('202507', 102)], [], '202507'],
  ['a future and a later option', [leg('202506', 100)], [call('202507')], '202507'],
  ['options of two months', [], [call('202507'), call('202506')], '202506'],
])('prices %s by the month that the strategy stands on', (_what, underlyingLegs, optionLegs, month) => {
  const thaw = freezeClock();
  const session = new OrderTicketStrategySession(createSessionStore());
  const legs = { optionLegs, underlyingLegs };
  const marketDataDto = createMarketData();
  session.sync({ ...legs, activeProfile: PROFILE, activeExpiration: '202506', marketDataDto });
  const strategy = session.shared.helpers.getCurrentStrategy()!;
  expect([findPricedMonth(legs), strategy.underlying?.symbol]).toEqual([month, `CU${month.slice(2)}`]);
  if (optionLegs.length === 0) {
    const { last } = strategy.underlying!.quote;
    expect(strategy.getTheoreticalAs(last, strategy.earliestSeries!.dte, OutputType.ProfitLoss)).toBe(0);
  }
  thaw();
});
