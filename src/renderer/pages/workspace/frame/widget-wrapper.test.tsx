// @vitest-environment happy-dom
import { act, cleanup, fireEvent, render, screen } from '@testing-library/react';
import { afterEach, beforeEach, expect, it, vi } from 'vitest';
import type { WidgetBodyProps, WidgetView } from '../../../ground/desk/catalogue/widget-view';
import type { InstrumentLinkValue, WidgetInstrumentLink } from '../../../ground/desk/tabs/link-types';
import { getActiveTab, INITIAL_WORKSPACE } from '../../../ground/desk/tabs/workspace-state';
import { useWorkspaceStore } from '../../../ground/desk/tabs/workspace-store';
import type { WorkspaceTab, WorkspaceWidget } from '../../../ground/desk/tabs/workspace-tab';
import { useWidgetOrderShortcutStore } from '../../../shared/order-tickets/order-keys/widget-order-shortcuts';
import { OpenAddWidgetPanelContext } from './open-add-widget-panel';
import { WidgetWrapper } from './WidgetWrapper';

// Vitest hoists this above the imports, so a module that creates its logger while loading already
// gets the silent one.
vi.mock('@/analytics/client-logger', () => ({ createLogger: () => ({ info() {}, warn() {}, error() {} }) }));

const widget = (id: string, type: string, config = {}): WorkspaceWidget => ({
  id,
  type,
  config,
  layout: { x: 0, y: 0, w: 4, h: 4 },
});
/**
 * The cast hides that only these three fields are set: code under test that reads another field of
 * a tab gets undefined.
 */
const tab = (id: string, ...widgets: WorkspaceWidget[]) =>
  ({ id, name: id, widgets }) as unknown as WorkspaceTab;

/** What each body was last given. */
const links = new Map<string, WidgetInstrumentLink>();
function Sound({ widgetId, instrumentLink }: WidgetBodyProps) {
  // Stored on each render and kept from test to test, so a test has to render its widget before it
  // reads the entry for that id.
  links.set(widgetId, instrumentLink);
  return <p>内容 {widgetId}</p>;
}

/**
 * Read while Frail renders, so a change shows nothing until something makes the widget render
 * again.
 */
let isBroken = false;
function Frail() {
  if (isBroken) throw new Error('malformed record');
  return <p>又好了</p>;
}

const views: Record<string, WidgetView> = {
  volatility3d: { Body: Sound },
  futurePositionRank: { Body: Frail, HeaderActions: Frail },
};
// The factory is hoisted above `views`. That works because only the inner functions read it, and
// they run later, during a render.
vi.mock('../../../ground/desk/catalogue/widget-views', () => ({
  hasWidgetView: (type: string) => type in views,
  useWidgetView: (type: string) => views[type],
}));

/**
 * Taken before a test touches the store. It holds the real actions, which showDesk puts back after
 * a test has replaced one.
 */
const original = useWorkspaceStore.getState();

beforeEach(() => {
  // React logs errors that a boundary has caught, which would flood the output of the tests with
  // Frail.
  vi.spyOn(console, 'error').mockImplementation(() => {});
  vi.stubGlobal('matchMedia', () => ({ matches: true, addEventListener() {}, removeEventListener() {} }));
  isBroken = true;
  useWidgetOrderShortcutStore.setState({ focusedWidgetId: null, targets: {} });
});
afterEach(() => {
  cleanup();
  vi.restoreAllMocks();
});

/**
 * Subscribes to the store, so a changed config or a removed widget reaches the wrappers as new
 * props. The cast holds because the tests put no groups on the desk.
 */
function Desk() {
  const shown = useWorkspaceStore(getActiveTab);
  return shown?.widgets.map((item) => <WidgetWrapper key={item.id} widget={item as WorkspaceWidget} />);
}

/** Two tabs with the same widgets, as after a tab has been copied. */
function showDesk(...widgets: WorkspaceWidget[]) {
  const openTabs = [tab('here', ...widgets), tab('copy', ...widgets)];
  // The order of the spreads matters: the actions come from `original`, the empty state then
  // covers what earlier tests left, and the two tabs go in last.
  useWorkspaceStore.setState({ ...original, ...INITIAL_WORKSPACE, openTabs, activeTabId: 'here' });
  render(
    <OpenAddWidgetPanelContext value={openPanel}>
      <Desk />
    </OpenAddWidgetPanelContext>,
  );
}
const openPanel = vi.fn();
const widgetIds = (tabId: string) =>
  useWorkspaceStore
    .getState()
    .openTabs.find(({ id }) => id === tabId)
    ?.widgets.map(({ id }) => id);

/**
 * Leaves the menu open and returns its labels in order, so the caller can click an item next. The
 * search has to be awaited, since the items may appear only after the key event has been handled.
 */
async function openMenu(name: string) {
  const button = screen.getByRole('button', { name });
  fireEvent.keyDown(button, { key: 'Enter' });
  return (await screen.findAllByRole('menuitem')).map(({ textContent }) => textContent);
}

it('leaves the rest of the desk alone when a widget fails, and shows that widget again when it can', () => {
  showDesk(widget('good', 'volatility3d'), widget('bad', 'futurePositionRank'));
  expect(screen.getByText('内容 good')).toBeTruthy();
  expect(screen.getByText('组件发生错误')).toBeTruthy();
  // The menu has to survive the failure, or a broken widget could not be removed.
  expect(screen.getByRole('button', { name: '期货会员持仓菜单' })).toBeTruthy();
  isBroken = false;
  fireEvent.click(screen.getByRole('button', { name: '重试' }));
  // getByText throws on two matches. Body and HeaderActions of this type are both Frail, so just
  // one of them may show its text here.
  expect(screen.getByText('又好了')).toBeTruthy();
});

it('tries a failed widget again with the next product', () => {
  showDesk(widget('bad', 'futurePositionRank', { productUnd: 'au' }));
  isBroken = false;
  const { updateWidgetConfig } = useWorkspaceStore.getState();
  // Still "au": a change of columns alone must not start another try, although Frail would now
  // succeed. Only the step from "au" to "cu" does.
  act(() => updateWidgetConfig('bad', { productUnd: 'au', columns: 3 }));
  expect(screen.queryByText('又好了')).toBeNull();
  act(() => updateWidgetConfig('bad', { productUnd: 'cu' }));
  expect(screen.getByText('又好了')).toBeTruthy();
});

// The first type is unknown and gets the general label. The second is a name that every plain
// object inherits, which a careless table lookup would find. The third has a label of its own but
// no entry in `views`.
it.each([
  { type: 'gone', label: '组件', notice: '该组件已不可用，请删除后重新添加需要的组件。' },
  { type: 'constructor', label: '组件', notice: '该组件已不可用，请删除后重新添加需要的组件。' },
  { type: 'strikePosition', label: '行权价持仓', notice: '该组件已不可用，请删除后重新添加需要的组件。' },
])(
  'says of a widget "$type" that it cannot be shown, and lets it be removed',
  async ({ type, label, notice }) => {
    showDesk(widget('w', type));
    expect(screen.getByText(notice)).toBeTruthy();
    expect(await openMenu(`${label}菜单`)).toEqual(['合并组件', '删除组件']);
    fireEvent.click(screen.getByRole('menuitem', { name: '删除组件' }));
    // Both tabs hold a widget "w"; only the one in the active tab may go.
    expect([widgetIds('here'), widgetIds('copy')]).toEqual([[], ['w']]);
  },
);

it('opens the panel for a widget that is to join this one', async () => {
  showDesk(widget('w', 'volatility3d'));
  await openMenu('波动率 3D菜单');
  fireEvent.click(screen.getByRole('menuitem', { name: '合并组件' }));
  expect(openPanel).toHaveBeenCalledWith('w');
});

it('gives the order keys to the widget that is pressed or tabbed into, and to no unknown one', () => {
  showDesk(widget('a', 'volatility3d'), widget('b', 'volatility3d'), widget('c', 'gone'));
  const focused = () => useWidgetOrderShortcutStore.getState().focusedWidgetId;
  fireEvent.pointerDown(screen.getByText('内容 a'));
  expect(focused()).toBe('a');
  // The browser sends the keyup of Tab to the element that has just received the focus, so this
  // stands for tabbing into "b".
  fireEvent.keyUp(screen.getByText('内容 b'), { key: 'Tab' });
  fireEvent.keyUp(screen.getByText('内容 a'), { key: 'b' });
  fireEvent.pointerDown(screen.getByText(/已不可用/));
  // One check covers two steps: neither the letter typed in "a" nor the press on the unavailable
  // "c" may take the keys from "b".
  expect(focused()).toBe('b');
});

it('switches a widget in and out of what its tab follows', () => {
  showDesk(widget('w', 'volatility3d'));
  const instrumentLinkByTabId = {
    here: {
      productSelection: { productUnd: 'au', expiration: '202606' },
      effectiveInstrumentId: 'au2606',
      originWidgetId: 'other',
      originWatchlistSymbol: null,
      updateSource: 'normal-widget-user' as const,
      highlightRevision: 3,
    },
  };
  // The widget starts linked although its config is empty. It leaves the link before the tab gets
  // a value, so the next check shows that "au2606" and revision 3 are kept from it.
  fireEvent.click(screen.getByRole('button', { name: '已加入联动，点击取消联动' }));
  act(() => useWorkspaceStore.setState({ instrumentLinkByTabId }));
  expect(links.get('w')).toMatchObject({ enabled: false, effectiveInstrumentId: '', highlightRevision: 0 });
  fireEvent.click(screen.getByRole('button', { name: '未加入联动，点击加入联动' }));
  // Nothing new was sent: on joining again the widget receives what the tab already follows.
  expect(links.get('w')).toMatchObject({
    enabled: true,
    effectiveInstrumentId: 'au2606',
    originWidgetId: 'other',
  });
});

it('drops a choice that a widget hands on only after another tab has been opened', () => {
  showDesk(widget('w', 'volatility3d'));
  const update = vi.fn();
  useWorkspaceStore.setState({ updateInstrumentLink: update });
  // Keeps the link object of this render, as a body would that answers late, for instance after a
  // request.
  const early = links.get('w');
  const value: InstrumentLinkValue = { kind: 'instrument', instrumentId: 'cu2606' };
  early?.submit(value);
  expect(update).toHaveBeenCalledExactlyOnceWith({
    source: 'normal-widget-user',
    origin: { widgetId: 'w' },
    value,
  });
  // The same `early` object is used again, so the active tab has to be compared at the time of the
  // call. Neither submit nor restore may add to the one call counted above.
  useWorkspaceStore.setState({ activeTabId: 'copy' });
  early?.submit(value);
  const selection = { productUnd: 'CU', expiration: '202606' };
  early?.restore({ kind: 'product', selection, instrumentId: 'cu2606' }, () => false);
  expect(update).toHaveBeenCalledOnce();
});
