// @vitest-environment happy-dom
import { cleanup, render } from '@testing-library/react';
import { afterEach, expect, it, vi } from 'vitest';
import type { ConditionalOrder } from '@/ctp-trading/records/conditional-order';
import { DEFAULT_TRADING_STATE, type TradingState } from '@/ctp-trading/state/trading-state';
import { sampleInstrument } from '@/ctp-trading/testing/sample-records';
import { WaitingStopOrders } from './WaitingStopOrders';

const waiting = { instrumentId: 'rb2610', status: 'WAITING', enabled: true } as ConditionalOrder;
let conditionalOrders: readonly ConditionalOrder[] = [];

vi.mock('../../../shared/trading/provider/hooks', () => ({
  useCtpTradingState: (select: (state: TradingState) => unknown) =>
    select({
      ...DEFAULT_TRADING_STATE,
      conditionalOrders,
      instruments: [sampleInstrument({ instrumentId: 'rb2610' })],
      instrumentCatalogStatus: { ...DEFAULT_TRADING_STATE.instrumentCatalogStatus, source: 'network' },
    }),
}));
afterEach(cleanup);

it.each([
  [[waiting, waiting], /^2 个/],
  [
    [waiting, { ...waiting, enabled: false }, { ...waiting, status: 'TRIGGERED' } as ConditionalOrder],
    /^1 个/,
  ],
  [[{ ...waiting, enabled: false }], /^$/],
  [[waiting, { ...waiting, instrumentId: 'IO2605-C-5200' }], /^1 个/],
])('names the stop orders that the end of the app leaves unwatched: %#', (orders, expected) => {
  conditionalOrders = orders;
  expect(render(<WaitingStopOrders />).container.textContent).toMatch(expected);
});
