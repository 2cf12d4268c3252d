// @vitest-environment happy-dom
import { act, cleanup, renderHook } from '@testing-library/react';
import { afterEach, beforeEach, expect, test } from 'vitest';
import { announceSessionCleared, announceSessionEnded } from '../../session/session-cleared';
import {
  createWidgetMemory,
  endWidgetMemories,
  giveTabLook,
  takeTabLook,
  useWidgetMemory,
} from './widget-memory';
import { useWorkspaceStore } from './workspace-store';
import type { WorkspaceTab } from './workspace-tab';

const typedPrices = createWidgetMemory('typed', 0);
const charts = createWidgetMemory('chart', { lines: 0, pick: '' }, ({ lines }) => ({ lines, pick: '' }));

const layout = { x: 0, y: 0, w: 4, h: 4 };
const tab = (id: string, widgetId = 'w') =>
  ({ id, widgets: [{ id: widgetId, type: 'ladderOrder', layout, config: {} }] }) as unknown as WorkspaceTab;
const desk = () => useWorkspaceStore.getState();

const widget = () =>
  renderHook(() => ({
    price: useWidgetMemory(typedPrices, 'w', 'rb2610'),
    chart: useWidgetMemory(charts, 'w'),
  })).result.current;
const remembered = (tabId: string) => {
  act(() => desk().switchTab(tabId));
  const { price, chart } = widget();
  return [price[0], chart[0].lines, chart[0].pick];
};

beforeEach(() => {
  desk().setTabs([tab('a'), tab('b')]);
  desk().switchTab('a');
  const { price, chart } = widget();
  act(() => {
    price[1](3480);
    chart[1]({ lines: 2, pick: 'm2609-C-3000' });
  });
});
afterEach(() => {
  cleanup();
  desk().setTabs([]);
});

const ALL = [3480, 2, 'm2609-C-3000'];
const LOOK = [0, 2, ''];
const NOTHING = [0, 0, ''];

test('copies of a tab share nothing: one begins with the look of the other', () => {
  expect([remembered('a'), remembered('b')]).toEqual([ALL, NOTHING]);
  giveTabLook('b', takeTabLook('a'));
  expect([remembered('a'), remembered('b')]).toEqual([ALL, LOOK]);
});

test('a tab that moves into another window leaves behind what was typed and picked', () => {
  desk().markTabDetached('a');
  desk().markTabReattached('a');
  expect(remembered('a')).toEqual(LOOK);
});

test('what was typed ends with the account and the trading day', () => {
  endWidgetMemories();
  expect(remembered('a')).toEqual([0, 2, 'm2609-C-3000']);
});

test.each([
  ['finds all of it where tab and widget are still there', () => {}, tab('a'), ALL],
  ['nothing in the place of a widget that is gone', () => {}, tab('a', 'other'), NOTHING],
  ['nothing after an own sign-out', announceSessionCleared, tab('a'), NOTHING],
])('who comes back after his session has ended %s', (_, then, stored, expected) => {
  announceSessionEnded();
  then();
  desk().adoptTabs([stored], new Set());
  desk().setTabs([tab('a')]);
  expect(remembered('a')).toEqual(expected);
});
