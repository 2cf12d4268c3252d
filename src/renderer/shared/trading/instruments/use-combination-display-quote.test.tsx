// @vitest-environment happy-dom
import { act, renderHook } from '@testing-library/react';
import { expect, it } from 'vitest';
import type { MarketTick } from '@/ctp-trading/records/market-tick';
import { CtpTradingContext } from '../provider/trading-context';
import type { TradingCore } from '../provider/trading-core';
import { MarketDataBus } from '../quotes/market-data-bus';
import { resolveStandardCombinationLegs } from './combination-legs';
import { useCombinationDisplayQuote } from './use-combination-display-quote';

it('follows the combination and its legs, and stays the same record in between', () => {
  const marketDataBus = new MarketDataBus();
  const publish = (instrumentId: string, lastPrice: number) =>
    marketDataBus.publishBatch([{ instrumentId, lastPrice } as MarketTick]);
  publish('CY611', 100);
  publish('CY612', 120);

  const hook = renderHook(
    ({ enabled }) => {
      // As a row reads them: anew at each drawing.
      const legs = resolveStandardCombinationLegs('SPD CY611&CY612');
      return useCombinationDisplayQuote('SPD CY611&CY612', legs, '3', enabled);
    },
    {
      initialProps: { enabled: true },
      wrapper: ({ children }) => (
        <CtpTradingContext value={{ marketDataBus } as TradingCore}>{children}</CtpTradingContext>
      ),
    },
  );
  const first = hook.result.current;
  expect(first?.lastPrice).toBe(-20);
  hook.rerender({ enabled: true });
  expect(hook.result.current).toBe(first);

  act(() => marketDataBus.clear());
  expect(hook.result.current).toBeUndefined();
  publish('CY611', 100);
  publish('CY612', 90);
  hook.rerender({ enabled: true });
  expect(hook.result.current?.lastPrice).toBe(10);
  hook.rerender({ enabled: false });
  expect(hook.result.current).toBeUndefined();
  hook.unmount();
  marketDataBus.dispose();
});
