// @vitest-environment happy-dom
import { act, renderHook } from '@testing-library/react';
import { afterEach, beforeEach, expect, it, vi } from 'vitest';
import type { ProductProfile } from '@/shared-core/products/product-profile';
import type { OptionLeg } from '@/strategy-core/legs/leg-types';
import type { WidgetInstrumentLink } from '../../../ground/desk/tabs/link-types';
import { useWorkspaceStore } from '../../../ground/desk/tabs/workspace-store';
import { endChainOrders, useChainOrder } from '../../../shared/order-tickets/chain-order/chain-orders';
import { useExpirationChoice } from './use-expiration-choice';

const warned = vi.hoisted(() => vi.fn());
vi.mock('@/components/toast/toast', () => ({ toast: { warning: warned } }));

const activeProfile = { productUnd: 'M' } as ProductProfile;
const setProductSelection = vi.fn();
const onConfigChange = vi.fn();

beforeEach(() => {
  vi.clearAllMocks();
  useWorkspaceStore.setState({ activeTabId: 'tab' });
});
afterEach(() => {
  endChainOrders(() => true);
  useWorkspaceStore.setState({ activeTabId: null });
});

/** `waiting`: the product and month of the legs that are picked in each of the tab's chains. */
function choose(expiration: string, waiting: readonly (readonly [string, string])[] = [], enabled = true) {
  for (const [index, [productUnd, month]] of waiting.entries()) {
    const { result } = renderHook(() => useChainOrder(`chain-${index}`, productUnd));
    const leg = { id: '', expiration: month } as OptionLeg;
    act(() => result.current.setLegs({ optionLegs: [leg], underlyingLegs: [] }));
  }
  const widget = { activeProfile, activeExpiration: '202505', setProductSelection };
  const instrumentLink = { enabled } as WidgetInstrumentLink;
  const { result } = renderHook(() =>
    useExpirationChoice(widget, { config: { sound: true }, onConfigChange, instrumentLink }),
  );
  result.current(expiration);
}

it('turns the linked widgets to the month, and keeps it for the next start', () => {
  choose('202509');
  expect(setProductSelection).toHaveBeenCalledExactlyOnceWith(activeProfile, '202509');
  expect(onConfigChange).toHaveBeenCalledExactlyOnceWith({
    sound: true,
    productUnd: 'M',
    expiration: '202509',
  });
});

it.each([
  ['the month that is shown', '202505', [], true, 0, 0],
  ['another month than that of waiting legs', '202512', [['M', '202509']], true, 0, 1],
  ['the same in a widget that is not linked', '202512', [['M', '202509']], false, 1, 0],
  ['the month of waiting legs', '202509', [['M', '202509']], true, 1, 0],
  [
    'the month of legs whose ticket is hidden',
    '202509',
    [
      ['M', '202509'],
      ['M', '202512'],
    ],
    true,
    1,
    0,
  ],
  ['a month while legs of another product wait', '202509', [['CU', '202509']], true, 0, 1],
] as const)('knows what to do with %s', (_, expiration, waiting, isLinked, changes, warnings) => {
  choose(expiration, waiting, isLinked);
  expect([setProductSelection.mock.calls.length, warned.mock.calls.length]).toEqual([changes, warnings]);
});
