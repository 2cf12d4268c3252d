// @vitest-environment happy-dom
import { cleanup, fireEvent, render, screen } from '@testing-library/react';
import { afterEach, expect, it, vi } from 'vitest';
import type { WidgetGroup } from '../../../../ground/desk/tabs/workspace-tab';
import { useWidgetOrderShortcutStore } from '../../../../shared/order-tickets/order-keys/widget-order-shortcuts';
import { GroupFrame } from './GroupFrame';
import type { GroupActions } from './group-actions';

vi.mock('@/analytics/client-logger', () => ({ createLogger: () => ({ info() {}, warn() {}, error() {} }) }));
vi.mock('../../../../ground/desk/catalogue/widget-views', () => ({ hasWidgetView: () => false }));
vi.stubGlobal('matchMedia', () => ({ matches: true, addEventListener() {}, removeEventListener() {} }));

const group: WidgetGroup = {
  id: 'g',
  kind: 'group',
  layout: { x: 0, y: 0, w: 8, h: 8 },
  activeWidgetId: 'a',
  members: [
    { id: 'a', type: 'chart', config: {} },
    { id: 'b', type: 'orders', config: {} },
  ],
};
/**
 * No drag is attached while isReady is false, so the empty actions are not called. The frames
 * share one members array, which therefore never causes the focus effect to run again.
 */
const frame = (shown: string, detaching: string | null = null) => (
  <GroupFrame
    group={{ ...group, activeWidgetId: shown }}
    isReady={false}
    detachingMemberId={detaching}
    actions={{} as GroupActions}
  />
);
const focused = () => useWidgetOrderShortcutStore.getState().focusedWidgetId;

afterEach(cleanup);

it('gives the order keys to the member that is seen, and to no hidden one', () => {
  useWidgetOrderShortcutStore.getState().focusWidget('elsewhere');
  const { rerender } = render(frame('a'));
  // Showing a group does not take the keys from a widget outside it.
  expect(focused()).toBe('elsewhere');
  fireEvent.pointerDown(screen.getByRole('button', { name: '组合菜单' }));
  expect(focused()).toBe('a');
  // The frame shows b meanwhile, but a keeps the keys as it is the one in the user's hand.
  rerender(frame('a', 'a'));
  expect(focused()).toBe('a');
  // The shown member was b already in the step before. The end of the detaching is what runs the
  // effect again and moves the keys from a to b.
  rerender(frame('b'));
  expect(focused()).toBe('b');
});
