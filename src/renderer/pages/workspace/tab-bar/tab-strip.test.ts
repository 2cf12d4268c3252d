import { expect, test } from 'vitest';
import { INITIAL_WORKSPACE } from '../../../ground/desk/tabs/workspace-state';
import type { WorkspaceTab } from '../../../ground/desk/tabs/workspace-tab';
import { createWorkspaceTabSummarySelector } from './tab-summaries';
import { getWorkspaceTabsTrackWidth, getWorkspaceTabWidth } from './tab-widths';

const REM = 16;
const numbersIn = (style: string) => (style.match(/[\d.]+/g) ?? []).map(Number);

test.each([
  [0, 112, 112],
  [1, 112, 112],
  [5, 576, 112],
  [8, 600, 71.5],
])('%d tabs in 600 pixels make a strip of %d with tabs of %d', (count, stripWidth, tabWidth) => {
  const [, wanted = 0] = numbersIn(getWorkspaceTabsTrackWidth(count));
  const strip = Math.min(600, wanted * REM);
  const [most = 0, share = 0, gaps = 0] = numbersIn(getWorkspaceTabWidth(count));
  expect(strip).toBe(stripWidth);
  expect(Math.min(most * REM, (strip * share) / 100 - gaps * REM)).toBeCloseTo(tabWidth);
});

test('each window lists its own tabs, and the list stays while only widgets change', () => {
  const tab = (id: string) => ({ id, name: id, widgets: [] }) as unknown as WorkspaceTab;
  const state = {
    ...INITIAL_WORKSPACE,
    openTabs: ['a', 'b', '__template-editor__1'].map(tab),
    detachedTabIds: ['b'],
  };
  const main = createWorkspaceTabSummarySelector(null);
  const listed = main(state);
  expect(listed).toEqual([{ id: 'a', name: 'a' }]);
  expect(main({ ...state, openTabs: state.openTabs.map((open) => ({ ...open, widgets: [] })) })).toBe(listed);
  expect(createWorkspaceTabSummarySelector('b')(state)).toEqual([{ id: 'b', name: 'b' }]);
});
