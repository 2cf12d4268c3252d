/*
 * Adds widgets through the real workspace store and reads the result back from its active tab.
 * Each test starts with one empty tab, and within a test every addition builds on the ones before.
 * The last test needs no store: it checks how a stored layout is fitted to the grid.
 */
import { beforeEach, expect, test } from 'vitest';
import { getActiveTab } from '../../../ground/desk/tabs/workspace-state';
import { useWorkspaceStore } from '../../../ground/desk/tabs/workspace-store';
import type { WorkspaceItem } from '../../../ground/desk/tabs/workspace-tab';
import { addWidget, createWidgetDraft } from './add-widget';
import { getWidgetMinimum, toPlanningWidget } from './placement/widget-size';

const open = (widgets: readonly WorkspaceItem[]) => {
  const tab = { id: 'tab', name: '', icon: '', version: '', sort: 0, activeHotkeysWidgetId: '', widgets };
  useWorkspaceStore.getState().setTabs([tab]);
};
const read = () => getActiveTab(useWorkspaceStore.getState())?.widgets ?? [];
beforeEach(() => open([]));

test('of each type the first widget is linked; a widget that says otherwise keeps its word', () => {
  // The first of its type, so it would be linked by default; the false in its config has to win.
  const own = { ...createWidgetDraft('optionChain', false), config: { instrumentLinkEnabled: false } };
  for (const request of ['chart', 'chart', own]) expect(addWidget('tab', request, null)).toBe(true);
  expect(read().map((item) => 'config' in item && item.config.instrumentLinkEnabled)).toEqual([
    true,
    false,
    false,
  ]);
});

test('a new widget joins another in its frame, which then is large enough for both', () => {
  addWidget('tab', 'positions', null);
  const target = read()[0]!;
  expect(addWidget('tab', 'ladderOrder', target.id)).toBe(true);
  const [group, ...others] = read();
  expect(others).toEqual([]);
  expect(group).toMatchObject({
    kind: 'group',
    activeWidgetId: target.id,
    layout: { x: 0, y: 0, w: 7, h: 10 },
  });
  expect(getWidgetMinimum(group!)).toEqual({ w: 5, h: 10 });
  // The target is a group by now, and planAddition refuses to merge into a group.
  expect(addWidget('tab', 'chart', group!.id)).toBe(false);
});

test('nothing is added to a full tab, nor to one that has been left', () => {
  // Its minimum equals its size, so it can't shrink to make room.
  const fixed = {
    ...createWidgetDraft('volatility3d', false),
    layout: { x: 0, y: 0, w: 24, h: 24, minW: 24, minH: 24 },
  };
  open([fixed]);
  expect(addWidget('tab', 'chart', null)).toBe(false);
  expect(addWidget('another', 'chart', null)).toBe(false);
  expect(read()).toEqual([fixed]);
});

test('what a stranger has stored outside the grid is shown inside it, at no more than its size', () => {
  const { layout } = toPlanningWidget({
    ...createWidgetDraft('chart', false, 'a'),
    layout: { x: 30, y: 22.4, w: 2, h: 40 },
  });
  // With 24 columns and rows, x becomes 24 - 2 = 22, h is cut from 40 to 24, and that leaves only
  // y = 0. The minimum is missing from the stored layout and is filled in.
  expect(layout).toEqual({ x: 22, y: 0, w: 2, h: 24, minW: 2, minH: 8 });
});
