// @vitest-environment happy-dom
import { act, renderHook } from '@testing-library/react';
import { afterEach, expect, it } from 'vitest';
import { createMarketData, freezeClock } from '@/strategy-core/test-market';
import { useOrderTicketStrategyStore } from './session-store';
import { useOrderTicketStrategySession } from './use-order-ticket-strategy-session';

const thaw = freezeClock();
afterEach(thaw);

it('settles at once, although its callers make new legs at every render', () => {
  let renders = 0;
  const market = createMarketData();
  const profile = { productOpt: 'CU', productUnd: 'CU', productAlias: '沪铜', availableExpirations: [] };
  const strikes: number[] = [];
  const { result, rerender } = renderHook(
    ({ strike, expiration }: { strike: number; expiration: string }) => {
      renders++;
      const leg = { id: 'a', symbol: '', strike, optionType: 'C', orderSide: 'buy', quantity: 1 } as const;
      const session = useOrderTicketStrategySession({
        optionLegs: [{ ...leg, price: 3, expiration: '202506' }],
        activeProfile: { ...profile },
        activeExpiration: expiration,
        marketDataDto: market,
      });
      strikes.push(session.helpers.getCurrentStrategy()?.strikes[0] ?? 0);
      return session;
    },
    { initialProps: { strike: 100, expiration: '202506' } },
  );
  expect(result.current.state.computed.metrics?.breakeven).toBe('103.00');
  expect(useOrderTicketStrategyStore.getState().computed).toBe(result.current.state.computed);
  rerender({ strike: 105, expiration: '202506' });
  act(() => result.current.actions.setView({ range: undefined }));
  expect([result.current.state.computed.metrics?.breakeven, strikes.at(-1)]).toEqual(['108.00', 105]);
  rerender({ strike: 105, expiration: '202512' });
  expect(result.current.state.runtime.error).toBe('无法生成策略符号');
  expect(renders).toBeLessThan(12);
});
