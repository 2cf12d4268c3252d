import { WIDGETS } from '../../../../ground/desk/catalogue/widget-catalogue';
import { isWidgetGroup } from '../../../../ground/desk/tabs/widget-members';
import { getActiveTab } from '../../../../ground/desk/tabs/workspace-state';
import { SAVE_DELAY_MS } from '../timing';
import type { SimulatedClock } from './simulated-clock';
import type { SimulatedTerminal, SimulatedWindow } from './simulated-terminal';

/** A whole number from 0 up to the limit. */
export type Random = (limit: number) => number;

/** The same numbers for the same seed. */
export function randomNumbers(seed: number): Random {
  let state = seed;
  return (limit) => {
    state = (Math.imul(state, 1_664_525) + 1_013_904_223) >>> 0;
    return Math.floor((state / 2 ** 32) * limit);
  };
}

export const pick = <Item>(random: Random, items: readonly Item[]): Item | undefined =>
  items[random(items.length)];

/** Changes the active tab of a window in one of the ways in which users do. */
export function editDesk({ store }: SimulatedWindow, random: Random): void {
  const state = store.getState();
  const tab = getActiveTab(state);
  if (!tab) return;
  const item = pick(random, tab.widgets);
  const other = pick(random, tab.widgets);
  const layout = { x: random(12), y: random(12), w: 1 + random(12), h: 1 + random(12) };
  const kind = random(7);
  if (!item || kind === 0) {
    const { type, defaultConfig = {} } = pick(random, WIDGETS)!;
    state.addWidget({ id: `w_${random(1e9)}`, type, layout, config: defaultConfig }, []);
  } else if (kind === 1 && tab.widgets.length > 2) state.removeWidget(item.id);
  else if (kind === 2) state.renameTab(tab.id, `桌面${random(30)}`);
  else if (kind === 3 && other && other !== item && !isWidgetGroup(item)) {
    state.mergeWidgets(other.id, item.id, layout);
  } else if (kind === 4 && isWidgetGroup(item)) {
    state.splitWidget(item.id, pick(random, item.members)!.id, layout);
  } else if (kind === 5 && !isWidgetGroup(item)) state.patchWidgetConfig(item.id, { note: random(1e6) });
  else state.updateAllLayouts([{ i: item.id, ...layout }]);
}

/** Changes a tab and takes the change back while its save is on its way. */
export function changeAndTakeBack({ store }: SimulatedWindow, clock: SimulatedClock): void {
  const { activeTabId, renameTab } = store.getState();
  const tab = getActiveTab(store.getState());
  if (!activeTabId || !tab) return;
  renameTab(activeTabId, `${tab.name}*`);
  clock.advance(SAVE_DELAY_MS);
  renameTab(activeTabId, tab.name);
}

/** Changes the set of tabs; the answer may still be under way when it returns. */
export function changeTabs({ main }: SimulatedTerminal, random: Random): Promise<unknown> {
  const { openTabs, detachedTabIds, switchTab } = main.store.getState();
  const attached = openTabs.filter(({ id }) => !detachedTabIds.includes(id));
  const tab = pick(random, attached);
  const other = pick(random, attached);
  const { keeper } = main.desk;
  if (!tab || !other) return keeper.createBlankTab();
  switch (random(6)) {
    case 0:
      return keeper.createBlankTab();
    case 1:
      return keeper.duplicateTab(tab.id);
    case 2:
      return keeper.deleteTab(tab.id);
    case 3:
      return keeper.reorderTabs(tab.id, other.id);
    default:
      switchTab(tab.id);
      return Promise.resolve();
  }
}
