import { expect, test } from 'vitest';
import { uniqueTabName } from './tab-names';
import {
  adoptTabs,
  insertTabAfter,
  markTabDetached,
  markTabReattached,
  removeTab,
  renameTab,
  reorderTabs,
  setDetachedTabIds,
  setTabs,
} from './tab-operations';
import { INITIAL_WORKSPACE, type WorkspaceState } from './workspace-state';
import type { WorkspaceTab } from './workspace-tab';

const tab = (name: string, sort = 0): WorkspaceTab => ({
  id: name,
  name,
  icon: 'LAYOUT',
  version: '1.0.0',
  sort,
  widgets: [],
  activeHotkeysWidgetId: '',
});

const desk = (names: string, change: Partial<WorkspaceState> = {}): WorkspaceState => ({
  ...setTabs(INITIAL_WORKSPACE, [...names].map(tab)),
  ...change,
});

const order = ({ openTabs }: WorkspaceState) => openTabs.map(({ id }) => id).join('');

test.each([
  ['未命名', ['未命名'], '未命名2'],
  ['布局2', ['布局2', '布局3'], '布局4'],
  ['A10', ['A10'], 'A2'],
  ['12', ['12'], '122'],
  ['新的', ['旧的'], '新的'],
])('the name %s with %j taken becomes %s', (name, taken, unique) => {
  expect(uniqueTabName(name, taken)).toBe(unique);
});

test.each([
  ['the left neighbour follows', 'abc', 'b', {}, 'a'],
  ['the new first follows the first', 'abc', 'a', {}, 'b'],
  ['nothing follows the last one', 'a', 'a', {}, null],
  ['a detached neighbour is not passed over', 'abc', 'b', { detachedTabIds: ['a'] }, 'a'],
])('after the active tab is removed %s', (_name, names, removed, change, active) => {
  const next = removeTab(desk(names, { ...change, activeTabId: removed }), removed);
  expect(next.activeTabId).toBe(active);
  expect(next.openTabs.map(({ sort }) => sort)).toEqual(next.openTabs.map((_, index) => index));
});

test('a moved tab takes the place of the other; only tabs with a new number are copied', () => {
  const state = desk('abcd');
  const moved = reorderTabs(state, 'a', 'c');
  expect(order(moved)).toBe('bcad');
  expect(moved.openTabs[3]).toBe(state.openTabs[3]);
  expect(order(reorderTabs(state, 'd', 'b'))).toBe('adbc');
  expect(reorderTabs(state, 'a', 'x')).toBe(state);
  expect(order(insertTabAfter(state, 'b', tab('n')))).toBe('abncd');
});

test('a window shows no tab that has a window of its own, as long as there is another', () => {
  expect(markTabDetached(desk('abc'), 'a').activeTabId).toBe('b');
  expect(markTabDetached(desk('a'), 'a').activeTabId).toBe('a');
  // The host names the detached tabs before the list has come.
  const early = setDetachedTabIds(INITIAL_WORKSPACE, ['a', 'gone']);
  const loaded = setTabs(early, [...'ab'].map(tab));
  expect(loaded).toMatchObject({ detachedTabIds: ['a'], activeTabId: 'b' });
});

test('a tab that comes back brings its product; the one it left with is forgotten', () => {
  const link = {
    productSelection: { productUnd: 'au', expiration: '202612' },
    effectiveInstrumentId: 'au2612',
    originWidgetId: null,
    originWatchlistSymbol: null,
    updateSource: 'workspace-restore' as const,
    highlightRevision: 0,
  };
  const away = markTabDetached(desk('ab', { instrumentLinkByTabId: { a: link, b: link } }), 'a');
  expect(away.instrumentLinkByTabId).toEqual({ b: link });
  const back = markTabReattached(away, 'a', { ...tab('a'), name: 'changed' });
  expect(back).toMatchObject({ detachedTabIds: [], activeTabId: 'b' });
  expect(back.openTabs[0]?.name).toBe('changed');
});

test('another terminal’s choice of product wins over the one that the tab followed here', () => {
  const link = {
    productSelection: { productUnd: 'au', expiration: '202612' },
    effectiveInstrumentId: 'au2612',
    originWidgetId: null,
    originWatchlistSymbol: null,
    updateSource: 'normal-widget-user',
    highlightRevision: 1,
  } as const;
  const chart = (productUnd: string) => ({
    id: 'w',
    type: 'chart',
    layout: { x: 0, y: 0, w: 6, h: 8 },
    config: { productUnd, expiration: '202612' },
  });
  const state = desk('ab', { instrumentLinkByTabId: { a: link, b: link } });
  const tabs = [
    { ...tab('a'), widgets: [chart('cu')] },
    { ...tab('b'), widgets: [chart('au')] },
  ];
  expect(adoptTabs(state, tabs, new Set(['a', 'b'])).instrumentLinkByTabId).toEqual({ b: link });
  expect(adoptTabs(state, tabs, new Set()).instrumentLinkByTabId).toEqual({ a: link, b: link });
});

test('a new name is trimmed and unique, and a blank one or the own one changes nothing', () => {
  const state = desk('ab');
  expect(renameTab(state, 'a', ' b ').openTabs[0]?.name).toBe('b2');
  for (const name of ['  ', 'a', ' a']) expect(renameTab(state, 'a', name)).toBe(state);
});
