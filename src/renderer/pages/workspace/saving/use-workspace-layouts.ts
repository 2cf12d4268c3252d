import { useStore } from 'zustand';
import { DETACHED_TAB_ID } from '../../../ground/window/detached-tab';
import type { DeskKeeper } from './desk-keeper';
import type { TabActions } from './tab-actions';
import { deskStatus, getDeskKeeper } from './window-desk';

const run =
  <Args extends unknown[], Result>(
    choose: (keeper: DeskKeeper) => (...args: Args) => Promise<Result>,
    otherwise: Result,
  ) =>
  async (...args: Args): Promise<Result> => {
    const keeper = getDeskKeeper();
    return keeper ? choose(keeper)(...args) : otherwise;
  };

/** Makes, copies, closes and orders the tabs of this window; without a signed-in user none of them does anything. */
const tabActions: Omit<TabActions, 'sendOrder'> = {
  createTab: run(({ createTab }) => createTab, null),
  createBlankTab: run(({ createBlankTab }) => createBlankTab, null),
  createTabFromPreset: run(({ createTabFromPreset }) => createTabFromPreset, null),
  duplicateTab: run(({ duplicateTab }) => duplicateTab, null),
  deleteTab: run(({ deleteTab }) => deleteTab, false),
  reorderTabs: run(({ reorderTabs }) => reorderTabs, undefined),
};

/** The tab actions and what is under way. */
export const useWorkspaceLayouts = () => ({
  ...tabActions,
  ...useStore(deskStatus),
  isDetachedWindow: DETACHED_TAB_ID !== null,
});
