import { beforeEach, expect, test, vi } from 'vitest';
import {
  TEMPLATE_EDITOR_TAB_PREFIX,
  type WidgetMember,
  type WorkspaceTab,
  type WorkspaceWidget,
} from './workspace-tab';

const storage = new Map<string, string>();
let onStorage: (event: { key: string }) => void = () => {};
vi.stubGlobal('localStorage', {
  getItem: (key: string) => storage.get(key) ?? null,
  setItem: (key: string, value: string) => storage.set(key, value),
});
vi.stubGlobal('addEventListener', (_type: string, listener: typeof onStorage) => {
  onStorage = listener;
});

const KEY = 'quorvane-tarvik-workspace';
const stored = () => JSON.parse(storage.get(KEY) ?? 'null');

/** A window that starts now. */
async function openWindow() {
  vi.resetModules();
  const [{ useWorkspaceStore }, session] = await Promise.all([
    import('./workspace-store'),
    import('../../session/session-cleared'),
  ]);
  return { useWorkspaceStore, ...session, desk: () => useWorkspaceStore.getState() };
}

const widget = (id: string, type = 'orders', config = {}): WorkspaceWidget => ({
  id,
  type,
  config,
  layout: { x: 0, y: 0, w: 6, h: 6 },
});

const tab = (id: string, widgets: WorkspaceTab['widgets'] = []): WorkspaceTab => ({
  id,
  name: id,
  icon: 'LAYOUT',
  version: '1.0.0',
  sort: 0,
  widgets,
  activeHotkeysWidgetId: '',
});

beforeEach(() => storage.clear());

test('the remembered tab is shown again when it is still there', async () => {
  storage.set(KEY, JSON.stringify({ state: { activeTabId: 'b' }, version: 4 }));
  const { desk } = await openWindow();
  desk().setTabs([tab('a'), tab('b')]);
  expect(desk().activeTabId).toBe('b');
  desk().setTabs([tab('a')]);
  expect(desk().activeTabId).toBe('a');
  // One that is gone at the next start.
  desk().appendTab(tab(`${TEMPLATE_EDITOR_TAB_PREFIX}1`));
  expect(stored().state.activeTabId).toBe('a');
});

test.each([
  ['of another version', JSON.stringify({ state: { activeTabId: 'b' }, version: 3 })],
  [
    'that is damaged',
    '{"state":{"activeTabId":5,"productSelectorSize":{"width":"x"},"chartIndicatorParams":[]',
  ],
  [
    'of other types',
    JSON.stringify({ state: { activeTabId: 5, chartIndicatorParams: { ma: 'x' } }, version: 4 }),
  ],
])('a record %s is ignored', async (_name, record) => {
  storage.set(KEY, record);
  const { desk } = await openWindow();
  expect(desk()).toMatchObject({
    activeTabId: null,
    productSelectorSize: { width: 320, listHeight: 360 },
    chartIndicatorParams: {},
  });
});

test('a window writes what it changed and leaves what another has set since', async () => {
  const { desk } = await openWindow();
  storage.set(KEY, JSON.stringify({ state: { chartIndicatorParams: { ma: [5, 10] } }, version: 4 }));
  desk().setTabs([tab('a')]);
  expect(stored().state).toMatchObject({ activeTabId: 'a', chartIndicatorParams: { ma: [5, 10] } });
  onStorage({ key: KEY });
  const params = desk().chartIndicatorParams;
  expect(params).toEqual({ ma: [5, 10] });
  desk().updateChartIndicatorParams('ma', [5, 10]);
  onStorage({ key: KEY });
  expect(desk().chartIndicatorParams).toBe(params);
});

test('a window with a tab of its own shows that one from the start and leaves the main window’s alone', async () => {
  storage.set(KEY, JSON.stringify({ state: { activeTabId: 'a' }, version: 4 }));
  vi.stubGlobal('electronAPI', { isDetachedWindow: () => true });
  vi.stubGlobal('window', { location: { hash: '#/workspace?detachedTabId=b' } });
  const kept = new Map<string, string>();
  vi.stubGlobal('sessionStorage', {
    getItem: (key: string) => kept.get(key) ?? null,
    setItem: (key: string, value: string) => kept.set(key, value),
  });
  await openWindow();
  // Loaded anew on a page whose address doesn't name the tab any more.
  vi.stubGlobal('window', { location: { hash: '#/workspace' } });
  const { desk } = await openWindow();
  vi.stubGlobal('electronAPI', undefined);
  expect(desk().activeTabId).toBe('b');
  desk().setTabs([tab('a'), tab('b')]);
  desk().updateChartIndicatorParams('ma', [5]);
  expect(desk().activeTabId).toBe('b');
  expect(stored().state).toMatchObject({ activeTabId: 'a', chartIndicatorParams: { ma: [5] } });
});

test('a sign-out leaves nothing of the desk; after an interruption its user comes back to the same tab', async () => {
  const { desk, announceSessionEnded, announceSessionCleared } = await openWindow();
  const tabs = [tab('a'), tab('b', [widget('w', 'chart')])];
  desk().setTabs(tabs);
  desk().switchTab('b');
  announceSessionEnded();
  expect(desk()).toMatchObject({ openTabs: [], tabsHydrated: false });
  desk().setTabs(tabs);
  expect(desk().activeTabId).toBe('b');
  announceSessionEnded();
  announceSessionCleared();
  expect(desk()).toMatchObject({ openTabs: [], activeTabId: null, instrumentLinkByTabId: {} });
});

test('merging, splitting and removing keep every widget with its config', async () => {
  const { desk } = await openWindow();
  const [chart, orders, trades] = [widget('c', 'chart', { period: 5 }), widget('o'), widget('t', 'trades')];
  const place = { x: 2, y: 2, w: 10, h: 10, minW: 8, minH: 8 };
  desk().setTabs([tab('a', [orders, chart, trades])]);
  const items = () => desk().openTabs[0]?.widgets ?? [];

  expect(desk().mergeWidgets('c', 'o', place, [{ i: 't', x: 12, y: 0, w: 4, h: 4 }])).toBe(true);
  const [group, moved] = items();
  expect(group).toMatchObject({ kind: 'group', activeWidgetId: 'c', layout: place });
  expect(moved).toMatchObject({ id: 't', layout: { x: 12, w: 4 } });
  const groupId = group?.id ?? '';
  const ids = (members: readonly WidgetMember[]) => members.map(({ id }) => id);
  expect(group && 'members' in group && ids(group.members)).toEqual(['c', 'o']);

  const before = desk();
  expect(desk().mergeWidgets('t', groupId, place)).toBe(false);
  expect(desk().mergeWidgets('t', 't', place)).toBe(false);
  expect(desk().addIntoWidget(groupId, widget('n'), place)).toBe(false);
  expect(desk().splitWidget(groupId, 'x', place)).toBe(false);
  desk().updateAllLayouts([{ i: 't', x: 12, y: 0, w: 4, h: 4 }]);
  desk().patchWidgetConfig('nobody', { a: 1 });
  expect(desk()).toBe(before);

  expect(desk().splitWidget(groupId, 'c', { x: 0, y: 0, w: 8, h: 8 })).toBe(true);
  // What stays has the group's place, but not the least size that its largest member asked for.
  expect(items().map(({ id, layout }) => [id, layout])).toEqual([
    ['o', { x: 2, y: 2, w: 10, h: 10 }],
    ['c', { x: 0, y: 0, w: 8, h: 8 }],
    ['t', { x: 12, y: 0, w: 4, h: 4 }],
  ]);
  expect(items()[1]).toMatchObject({ type: 'chart', config: { period: 5 } });

  desk().removeWidget('o');
  expect(items().map(({ id }) => id)).toEqual(['c', 't']);
});

test('a widget leaves the tab on which it was removed, not the copy that is shown by then', async () => {
  const { desk } = await openWindow();
  desk().setTabs([tab('a', [widget('w'), widget('o')]), tab('copy', [widget('w'), widget('o')])]);
  desk().switchTab('copy');
  desk().removeWidget('w', 'a');
  expect(desk().activeTabId).toBe('copy');
  expect(desk().openTabs.map(({ widgets }) => widgets.map(({ id }) => id))).toEqual([['o'], ['w', 'o']]);
});

test('a frame that has lost its largest widget may be made smaller', async () => {
  const { desk } = await openWindow();
  const place = { x: 0, y: 0, w: 12, h: 12 };
  desk().setTabs([tab('a', [widget('large', 'volatility3d'), widget('o'), widget('t', 'trades')])]);
  desk().mergeWidgets('large', 'o', { ...place, minW: 8, minH: 10 });
  desk().mergeWidgets(desk().openTabs[0]?.widgets[0]?.id ?? '', 't', { ...place, minW: 8, minH: 10 });
  desk().removeWidget('large');
  expect(desk().openTabs[0]?.widgets).toMatchObject([{ kind: 'group', activeWidgetId: 'o' }]);
  expect(desk().openTabs[0]?.widgets[0]?.layout).toEqual(place);
});
