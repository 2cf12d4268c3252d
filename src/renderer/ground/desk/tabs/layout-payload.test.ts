import { expect, test } from 'vitest';
import type { LayoutRecord } from '@/http/workspace/workspace-contract';
import { resolveWidgetConfig } from '../catalogue/new-widget';
import { toLayoutPayload, toWorkspaceTab } from './layout-payload';
import { getWorkspaceMembers } from './widget-members';

const layout = { x: 0, y: 0, w: 6, h: 6 };
const widget = (id: string, type: string, config: unknown = {}) => ({ id, type, layout, config });
const group = (members: unknown[], change = {}) => ({
  id: 'g',
  kind: 'group',
  layout,
  activeWidgetId: 'a',
  members,
  ...change,
});
const member = (id: string, type = 'orders') => ({ id, type, config: {} });
const record = (...widgets: unknown[]): LayoutRecord => ({
  id: 'tab',
  name: '交易',
  icon: 'LAYOUT',
  version: '1.0.0',
  sort: 3,
  activeHotkeysWidgetId: '',
  templateId: 'AB12',
  widgets,
});

const switches = (tab: LayoutRecord) =>
  getWorkspaceMembers(toWorkspaceTab(tab).widgets).map(({ type, config }) => [
    type,
    config.instrumentLinkEnabled,
  ]);

test('the first widget of a type is linked, wherever it stands, unless its switch was set', () => {
  expect(switches(record(widget('1', 'klineChart'), widget('2', 'klineChart')))).toEqual([
    ['chart', true],
    ['chart', false],
  ]);
  expect(
    switches(record(widget('1', 'chart', { instrumentLinkEnabled: false }), widget('2', 'chart'))),
  ).toEqual([
    ['chart', false],
    ['chart', false],
  ]);
  expect(switches(record(group([member('a'), member('b', 'infoRate')]), widget('1', 'orders')))).toEqual([
    ['orders', true],
    ['infoRate', undefined],
    ['orders', false],
  ]);
});

test.each([
  ['a group of one', group([member('a')])],
  ['a group with an id twice', group([member('a'), member('a')])],
  ['a group with its own id inside', group([member('a'), member('g')])],
  ['a group in a group', group([member('a'), { ...member('b'), kind: 'widget' }])],
  ['a group that shows nothing', group([member('a'), member('b')], { activeWidgetId: 'c' })],
  ['a group without a place', group([member('a'), member('b')], { layout: undefined })],
  ['a widget without a place', { id: 'x', type: 'orders', config: {} }],
  ['a widget of no width', { ...widget('x', 'orders'), layout: { ...layout, w: 0 } }],
  ['a widget placed by texts', { ...widget('x', 'orders'), layout: { ...layout, x: '1' } }],
  ['something else', null],
])('%s would break the tab and is left out; the others stay', (_name, broken) => {
  const tab = toWorkspaceTab(record(widget('1', 'orders'), broken, widget('2', 'constructor', null)));
  expect(tab.widgets.map(({ id }) => id)).toEqual(['1', '2']);
  expect(tab.widgets[1]).toMatchObject({ type: 'constructor', config: {} });
});

test('a tab without a list of widgets is an empty one, and keeps no other from being shown', () => {
  expect(toWorkspaceTab({ ...record(), widgets: null } as never).widgets).toEqual([]);
});

test('what did not change remains the very same when a layout is read again', () => {
  const stored = record(widget('1', 'chart', { a: 1, b: [2] }), group([member('a'), member('b')]));
  const first = toWorkspaceTab(stored);
  const again = toWorkspaceTab(JSON.parse(JSON.stringify(stored)), first);
  expect(again.widgets[0]).toBe(first.widgets[0]);
  expect(again.widgets[1]).toBe(first.widgets[1]);
  const changed = toWorkspaceTab(record(widget('1', 'chart', { a: 2 }), stored.widgets[1]), first);
  expect(changed.widgets[0]).not.toBe(first.widgets[0]);
  expect(changed.widgets[1]).toBe(first.widgets[1]);
});

test('a saved tab reads back as it was', () => {
  const tab = toWorkspaceTab(record(widget('1', 'chart'), group([member('a'), member('b')])));
  const payload = toLayoutPayload(tab);
  expect(payload).not.toHaveProperty('id');
  expect(payload).not.toHaveProperty('templateId');
  expect(toWorkspaceTab({ ...payload, id: 'tab', templateId: 'AB12' })).toEqual(tab);
});

test('a config is completed with the defaults of its type', () => {
  expect(resolveWidgetConfig('chart', { showAtmv: false })).toEqual({ showAtmv: false });
  expect(resolveWidgetConfig('ladderOrder', { volume: 5 })).toMatchObject({ volume: 5, offset: 'OPEN' });
  expect(resolveWidgetConfig('orders', { a: 1 })).toEqual({ a: 1 });
});
