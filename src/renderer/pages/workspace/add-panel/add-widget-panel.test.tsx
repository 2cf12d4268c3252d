// @vitest-environment happy-dom
import { act, renderHook } from '@testing-library/react';
import { afterEach, beforeEach, expect, it, vi } from 'vitest';
import { WIDGETS } from '../../../ground/desk/catalogue/widget-catalogue';
import { useAddWidgetPanel } from './use-add-widget-panel';
import { findWidgetsToAdd } from './widget-categories';

// Only performance is faked: performance.now(), which the dismiss guard reads, stands still until
// a test advances it.
beforeEach(() => void vi.useFakeTimers({ toFake: ['performance'] }));
afterEach(() => void vi.useRealTimers());

function openPanel(mergeTargetId?: string) {
  const { result } = renderHook(useAddWidgetPanel);
  act(() => result.current.open(mergeTargetId));
  // The holder is returned, not its current value: each render replaces current, so tests read
  // panel.current afresh after every act.
  return result;
}

it('stays open while the menu closes from which it was opened, and forgets the widget when it closes', () => {
  const panel = openPanel('w');
  // No time has passed since open, so now is still below now + 200 and the request is ignored.
  act(() => panel.current.requestOpen(false));
  expect(panel.current).toMatchObject({ isOpen: true, mergeTargetId: 'w' });
  // Exactly 200 ms reaches the limit, which counts as past it because the guard compares with >=.
  vi.advanceTimersByTime(200);
  act(() => panel.current.requestOpen(false));
  expect(panel.current.isOpen).toBe(false);
  // requestOpen sets no target, so the null below shows that closing has cleared 'w'.
  act(() => panel.current.requestOpen(true));
  expect(panel.current).toMatchObject({ isOpen: true, mergeTargetId: null });
});

// Each row gives the merge target, the grid's answer and whether the panel stays open. Only a
// successful add with a target closes it.
it.each([
  ['for more after a widget has found its place', undefined, true, true],
  ['after there was no room', 'w', false, true],
  ['no longer once a widget has joined another', 'w', true, false],
])('is open %s', (_name, mergeTargetId, ok, isOpen) => {
  const panel = openPanel(mergeTargetId);
  // Nothing is registered yet, so the refusing default answers.
  expect(panel.current.add('chart')).toEqual({ ok: false });
  act(() => panel.current.registerAdd(() => ({ ok })));
  act(() => void expect(panel.current.add('chart')).toEqual({ ok }));
  expect(panel.current.isOpen).toBe(isOpen);
});

it('finds widgets by name and description in all categories', () => {
  const find = (text: string) => findWidgetsToAdd(WIDGETS, 'trading', text).map(({ type }) => type);
  expect(find('波动率')).toEqual(['volatilityOptionChain', 'volatility2dGrid', 'volatility3d']);
  expect(find('')).toContain('ladderOrder');
  expect(find('')).not.toContain('volatility3d');
  // Type ids aren't searched, only label and description.
  expect(find('kline')).toEqual([]);
});
