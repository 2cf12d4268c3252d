// @vitest-environment happy-dom
import { cleanup, render } from '@testing-library/react';
import { afterEach, expect, it, vi } from 'vitest';
import type { ConditionalOrder } from '@/ctp-trading/records/conditional-order';
import type { TradingState } from '@/ctp-trading/state/trading-state';
import { WaitingStopOrders } from './WaitingStopOrders';

const waiting = { status: 'WAITING', enabled: true } as ConditionalOrder;
let conditionalOrders: readonly ConditionalOrder[] = [];

vi.mock('../../trading/provider/hooks', () => ({
  useCtpTradingState: (select: (state: TradingState) => unknown) =>
    select({ conditionalOrders } as TradingState),
}));
afterEach(cleanup);

it.each([
  [[waiting, waiting], /^2 个/],
  [
    [waiting, { ...waiting, enabled: false }, { ...waiting, status: 'TRIGGERED' } as ConditionalOrder],
    /^1 个/,
  ],
  [[{ ...waiting, enabled: false }], /^$/],
])('names the stop orders that the end of the app leaves unwatched: %#', (orders, expected) => {
  conditionalOrders = orders;
  expect(render(<WaitingStopOrders />).container.textContent).toMatch(expected);
});
