import { expect, test } from 'vitest';
import type { WidgetLayout, WorkspaceItem } from '../../../../ground/desk/tabs/workspace-tab';
import { planWidgetMerge } from './merge-plan';

const widget = (
  id: string,
  x: number,
  w: number,
  h: number,
  least: Partial<WidgetLayout> = {},
): WorkspaceItem => ({
  id,
  type: 'orders',
  config: {},
  layout: { x, y: 0, w, h, ...least },
});
const group = (id: string, x: number, members: string[]): WorkspaceItem => ({
  id,
  kind: 'group',
  activeWidgetId: members[0] ?? '',
  members: members.map((member) => ({ id: member, type: 'orders', config: {} })),
  layout: { x, y: 0, w: 6, h: 6 },
});

const merge = (widgets: WorkspaceItem[], targetMinimum = { w: 6, h: 4 }, sourceMinimum = { w: 5, h: 4 }) =>
  planWidgetMerge(widgets, 't', 's', targetMinimum, sourceMinimum);

test('a group takes the place of its target when that is large enough', () => {
  expect(merge([widget('t', 0, 8, 6), widget('s', 10, 5, 4)])).toEqual({
    ok: true,
    groupLayout: { x: 0, y: 0, w: 8, h: 6, minW: 6, minH: 4 },
    resizedLayouts: [],
  });
});

test('it grows to the least size of both; the place of the source becomes free', () => {
  const widgets = [widget('t', 0, 4, 6), widget('o', 4, 4, 6), widget('s', 8, 8, 8)];
  expect(merge(widgets, { w: 4, h: 6 }, { w: 8, h: 8 })).toEqual({
    ok: true,
    groupLayout: { x: 0, y: 0, w: 8, h: 8, minW: 8, minH: 8 },
    resizedLayouts: [{ i: 'o', x: 8, y: 0, w: 4, h: 6 }],
  });
  expect(merge([widget('t', 20, 4, 6), widget('s', 0, 4, 6)])).toMatchObject({
    groupLayout: { x: 18, w: 6 },
  });
});

test.each([
  ['nobody can give way', [widget('t', 0, 4, 6), widget('o', 4, 20, 6), widget('s', 0, 8, 8)], 'no_space'],
  ['there is no source', [widget('t', 0, 8, 8)], 'invalid_target'],
  ['the source is a group', [widget('t', 0, 8, 8), group('s', 8, ['x', 'y'])], 'invalid_target'],
  ['the target holds it', [group('t', 0, ['s', 'y']), widget('s', 8, 5, 4)], 'invalid_target'],
])('no merge when %s', (_name, widgets, reason) => {
  expect(merge(widgets)).toEqual({ ok: false, reason });
});
