// @vitest-environment happy-dom
import { act, cleanup, renderHook } from '@testing-library/react';
import { afterEach, expect, it } from 'vitest';
import type { ProductProfile } from '@/shared-core/products/product-profile';
import { RealtimeContext, type RealtimeContextValue } from '@/shared-realtime/realtime-context';
import type { RecordListener } from '@/shared-realtime/subscription-manager';
import { calculateOrderTicketCashGreeks } from '../../../shared/order-tickets/figures/cash-greeks';
import type { StrategyOrder } from './create-order-draft';
import { useStrategyOrderGreeks } from './use-strategy-order-greeks';

afterEach(cleanup);

const leg = (strike: number) => ({
  sourceLegId: String(strike),
  ...{ kind: 'option', optionType: 'C', side: 'buy', ratioQuantity: 1, volumeMultiple: 10, strike },
  ...{ instrumentId: `m2609-C-${strike}`, underlyingInstrumentId: 'm2609' },
  theoreticalGreeks: { delta: 0.5, gamma: 0.01, vega: 2, theta: -1 },
});
const PROFILE = { productUnd: 'M' } as ProductProfile;
const ORDER = {
  ticket: { quantity: 1, legs: [leg(3000), leg(3100)] },
  optionLegs: ['3000', '3100'].map((id) => ({ id, expiration: '202609' })),
} as unknown as StrategyOrder;

it('keeps what a live message leaves out', () => {
  let send: RecordListener = () => {};
  const subscribe: RealtimeContextValue['subscribe'] = (_source, _filter, listener) => {
    send = listener;
    return () => {};
  };
  const { result } = renderHook(() => useStrategyOrderGreeks(PROFILE, ORDER, 3050), {
    wrapper: ({ children }) => (
      <RealtimeContext value={{ subscribe } as RealtimeContextValue}>{children}</RealtimeContext>
    ),
  });
  const read = (optiongreeks: object) => {
    act(() => send({ optiongreeks }));
    const { vega, theta, complete } = calculateOrderTicketCashGreeks(ORDER.ticket, result.current);
    return [vega, theta, complete];
  };
  expect(read({ 'C:3000': { contract_code: 'M2609C3000', vega: 3 } })).toEqual([50, -20, true]);
  expect(read({ 'C:3000': { theta: -2 }, 'C:3100': { vega: '4', theta: null } })).toEqual([70, -30, true]);
});
