// @vitest-environment happy-dom
import { renderHook } from '@testing-library/react';
import { afterEach, beforeEach, expect, it, vi } from 'vitest';
import type { ProductProfile } from '@/shared-core/products/product-profile';
import { useWorkspaceStore } from '../../../ground/desk/tabs/workspace-store';
import { usePublishedOptionStrategy } from '../../../shared/order-tickets/chain-order/workspace-option-strategy';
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
afterEach(() => useWorkspaceStore.setState({ activeTabId: null }));

function choose(expiration: string, waiting: { productUnd: string; expiration: string } | null = null) {
  const pending = waiting && { ...waiting, optionLegs: [], underlyingLegs: [] };
  renderHook(() => usePublishedOptionStrategy('tab', pending));
  const widget = { activeProfile, activeExpiration: '202505', setProductSelection };
  const { result } = renderHook(() =>
    useExpirationChoice(widget, { config: { instrumentLinkEnabled: true }, onConfigChange }),
  );
  result.current(expiration);
}

it('turns the linked widgets to the month, and keeps it for the next start', () => {
  choose('202509');
  expect(setProductSelection).toHaveBeenCalledExactlyOnceWith(activeProfile, '202509');
  expect(onConfigChange).toHaveBeenCalledExactlyOnceWith({
    instrumentLinkEnabled: true,
    productUnd: 'M',
    expiration: '202509',
  });
});

it.each([
  ['the month that is shown', '202505', null, 0, 0],
  ['another month than that of waiting legs', '202512', { productUnd: 'M', expiration: '202509' }, 0, 1],
  ['the month of waiting legs', '202509', { productUnd: 'M', expiration: '202509' }, 1, 0],
  ['a month while legs of another product wait', '202509', { productUnd: 'CU', expiration: '202509' }, 0, 1],
])('knows what to do with %s', (_, expiration, waiting, changes, warnings) => {
  choose(expiration, waiting);
  expect([setProductSelection.mock.calls.length, warned.mock.calls.length]).toEqual([changes, warnings]);
});
