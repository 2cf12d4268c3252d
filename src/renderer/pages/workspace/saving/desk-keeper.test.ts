import { afterAll, beforeAll, beforeEach, expect, test, vi } from 'vitest';
import { MINUTE_MS } from '@/shared-core/clock';
import { getActiveTab } from '../../../ground/desk/tabs/workspace-state';
import { PRESET_WORKSPACE_TEMPLATES } from '../presets/preset-templates';
import { getServerLayoutSignature } from './layout-signature';
import { DeskService } from './testing/desk-service';
import type { SimulatedClock } from './testing/simulated-clock';
import { ORDERING, type SimulatedTerminal } from './testing/simulated-terminal';
import { openTerminals, untilSilent } from './testing/terminals';
import { NOTICE_DELAY_MS, SLOW_LIST_MS } from './timing';

let service: DeskService;
let clock: SimulatedClock;
let terminal: SimulatedTerminal;

beforeAll(async () => {
  service = await DeskService.start();
});
afterAll(() => service.close());
beforeEach(async () => {
  ({
    clock,
    terminals: [terminal],
  } = (await openTerminals(service, ['one'])) as { clock: SimulatedClock; terminals: [SimulatedTerminal] });
});

const state = () => terminal.main.store.getState();
const keeper = () => terminal.main.desk.keeper;
const names = () => state().openTabs.map(({ name }) => name);
const storedNames = async () => (await service.layouts()).map(({ name }) => name);
const rename = (name: string) => state().renameTab(state().activeTabId!, name);
const silent = (limitMs?: number) => untilSilent(service, clock, limitMs);
const storedWidgets = async () =>
  (await service.layouts()).map((record) => JSON.parse(getServerLayoutSignature(record)).widgets.length);

test('a new user finds one blank tab, and its changes are saved', async () => {
  expect(names()).toEqual(['未命名']);
  rename('早盘');
  clock.advance(499);
  await service.idle();
  expect(await storedNames()).toEqual(['未命名']);
  clock.advance(1);
  await service.idle();
  expect(await storedNames()).toEqual(['早盘']);
});

test('a tab that goes on changing is saved every three seconds; one that changes back is not', async () => {
  const before = service.requests;
  for (let step = 0; step < 100; step += 1) {
    rename(`${step}`);
    clock.advance(100);
    await service.idle();
  }
  await silent();
  expect(service.requests - before).toBe(4);
  rename('x');
  rename('99');
  await silent();
  expect(service.requests - before).toBe(4);
});

test.each([
  ['answered late', null],
  ['refused', { status: 503 }],
  ['done without an answer', { lost: true }],
] as const)('a change taken back while its save is %s stays taken back', async (_case, fault) => {
  for (const restarts of [false, true]) {
    rename('早盘');
    await silent();
    if (fault) service.failSaves(state().activeTabId!, 1, fault);
    rename('晚盘');
    clock.advance(500);
    rename('早盘');
    await service.idle();
    if (restarts) terminal.restart(false);
    await silent(MINUTE_MS);
    expect(names()).toEqual(['早盘']);
    expect(await storedNames()).toEqual(['早盘']);
  }
});

test('copies stand beside their source under the next free name; eight tabs are all', async () => {
  rename('布局2');
  await keeper().createBlankTab();
  const source = state().openTabs[0]!.id;
  await keeper().duplicateTab(source);
  expect(names()).toEqual(['布局2', '布局3', '未命名']);
  expect(state().openTabs.map(({ sort }) => sort)).toEqual([0, 1, 2]);
  for (const preset of PRESET_WORKSPACE_TEMPLATES.slice(0, 5)) await keeper().createTabFromPreset(preset);
  expect(state().pendingRenameTabId).toBe(state().activeTabId);
  expect(getActiveTab(state())?.widgets.every(({ id }) => id.startsWith('w_'))).toBe(true);
  await keeper().createBlankTab();
  await keeper().duplicateTab(source);
  expect(terminal.messages).toEqual(['最多只能打开 8 个标签页']);
  await silent();
  expect(await storedNames()).toEqual(names());
  expect(names()).toHaveLength(8);
});

test('a new tab takes nobody from what he has gone on to, unless there is nothing else to show', async () => {
  const first = state().activeTabId!;
  for (const make of [keeper().createBlankTab, () => keeper().duplicateTab(first)]) {
    const making = make();
    terminal.presses += 1;
    await making;
    expect(state()).toMatchObject({ activeTabId: first, pendingRenameTabId: null });
  }
  expect(names()).toEqual(['未命名', '未命名3', '未命名2']);
  for (const { id } of state().openTabs) {
    const deleting = keeper().deleteTab(id);
    terminal.presses += 1;
    await deleting;
  }
  expect([names(), state().activeTabId]).toEqual([['未命名'], state().openTabs[0]!.id]);
});

test('a tab that cannot be deleted stays with its changes; the last one makes room for a blank one', async () => {
  const id = state().activeTabId!;
  rename('早盘');
  service.misbehave({ path: `tarvik/layouts/${id}`, method: 'DELETE', status: 409 });
  expect(await keeper().deleteTab(id)).toBe(false);
  expect(terminal.messages).toEqual(['“早盘”标签页删除失败']);
  rename('晚盘');
  await silent();
  expect(await storedNames()).toEqual(['晚盘']);
  expect(await keeper().deleteTab(id)).toBe(true);
  expect(names()).toEqual(['未命名']);
});

test.each([
  ['is created', 'POST', 'tarvik/layouts', () => keeper().createBlankTab(), ['未命名', '未命名2']],
  ['is deleted', 'DELETE', 'tarvik/layouts/:id', () => keeper().deleteTab(state().activeTabId!), []],
] as const)('a tab that %s without an answer is shown as the service has it', async (...scene) => {
  const [, method, path, act, expected] = scene;
  service.misbehave({ path, method, lost: true });
  await act();
  await silent();
  expect(names()).toEqual(expected);
  expect(await storedNames()).toEqual(expected);
  expect(terminal.messages).toEqual(['操作结果未知，正在重新加载标签页']);
});

test('a failed reorder takes back the order and nothing else', async () => {
  const first = state().activeTabId!;
  const second = (await keeper().createBlankTab())!;
  service.misbehave({ path: 'tarvik/layouts/sort', method: 'PUT', status: 409 });
  const reordering = keeper().reorderTabs(first, second);
  expect(state().openTabs.map(({ id }) => id)).toEqual([second, first]);
  rename('晚盘');
  await reordering;
  expect(names()).toEqual(['未命名', '晚盘']);
  expect(terminal.messages).toEqual(['标签页排序失败，已恢复']);
});

test('during an outage the strip says so once, and the changes outlast the app', async () => {
  service.failSaves(state().activeTabId!, 4, { status: 503 });
  rename('早盘');
  clock.advance(5000);
  await service.idle();
  expect(terminal.main.status.getState().saveFailing).toBe(true);
  expect(terminal.messages).toEqual(['自动保存失败']);
  terminal.restart(true);
  await silent(MINUTE_MS);
  expect(names()).toEqual(['早盘']);
  expect(await storedNames()).toEqual(['早盘']);
  expect(terminal.main.status.getState().saveFailing).toBe(false);
});

test.each([
  ['here alone', '早盘', '晚盘', []],
  ['elsewhere, too', '别处', '别处', ['“别处”已在别处更改，已换成最新的版本']],
])('a start while the service is away shows the last desk; after a change %s', async (...scene) => {
  const [, elsewhere, expected, messages] = scene;
  rename('早盘');
  await silent();
  service.misbehave({ path: 'tarvik/layouts', method: 'GET', status: 503 });
  terminal.restart(false);
  await service.idle();
  expect(names()).toEqual(['早盘']);
  const before = service.requests;
  rename('晚盘');
  clock.advance(1000);
  expect(service.requests).toBe(before);
  const [record] = await service.layouts();
  if (elsewhere !== '早盘') await service.apiOf('two').update(record!.id, { ...record!, name: elsewhere });
  await silent(MINUTE_MS);
  expect(names()).toEqual([expected]);
  expect(await storedNames()).toEqual([expected]);
  expect(terminal.messages).toEqual(messages);
});

test('a live link that stands before the first list has come does not hold it up', async () => {
  const before = service.requests;
  service.misbehave({ path: 'tarvik/layouts', method: 'GET', ms: 300 });
  service.misbehave({ path: 'tarvik/layouts', method: 'GET', status: 503 });
  terminal.restart(false);
  await vi.waitFor(() => expect(service.requests).toBeGreaterThan(before));
  keeper().onLinked();
  clock.advance(NOTICE_DELAY_MS);
  await service.idle();
  expect(terminal.main.status.getState()).toMatchObject({ loaded: true, loadFailing: false });
  await silent();
  expect(service.requests).toBe(before + 3);
});

test('a start with a slow service shows the last desk before the answer is there', async () => {
  rename('早盘');
  await silent();
  const before = service.requests;
  service.misbehave({ path: 'tarvik/layouts', method: 'GET', ms: 300 });
  terminal.restart(false);
  await vi.waitFor(() => expect(service.requests).toBeGreaterThan(before));
  clock.advance(SLOW_LIST_MS - 1);
  expect(names()).toEqual([]);
  clock.advance(1);
  expect(names()).toEqual(['早盘']);
  await silent();
  expect(names()).toEqual(['早盘']);
});

test.each([
  ['was refused', { status: 503 }, false],
  ['had no answer', { lost: true }, false],
  ['failed in a window that has closed since', { status: 503 }, true],
] as const)('a change whose save %s does not go over what was done elsewhere since', async (...scene) => {
  const [, fault, isApart] = scene;
  const tab = state().openTabs[0]!;
  await keeper().createBlankTab();
  if (isApart) await terminal.detach(tab);
  await silent();
  service.failSaves(tab.id, 1, fault);
  terminal.windows.at(-1)!.store.getState().renameTab(tab.id, '早盘');
  clock.advance(500);
  await service.idle();
  const [record] = await service.layouts();
  // A terminal hears nothing of changes in its own name, as if its live link were broken.
  await service.apiOf('one').update(tab.id, { ...record!, name: '别处' });
  if (isApart) service.misbehave({ path: 'tarvik/layouts', method: 'GET', status: 503, times: 2 });
  terminal.closeDetached();
  await silent(MINUTE_MS);
  expect([names(), await storedNames()]).toEqual([
    ['别处', '未命名2'],
    ['别处', '未命名2'],
  ]);
  expect(terminal.messages).toEqual(['自动保存失败', '“别处”已在别处更改，已换成最新的版本']);
  expect(terminal.main.status.getState().saveFailing).toBe(false);
});

test('a change after a broken live link does not go over what was done elsewhere meanwhile', async () => {
  keeper().onLinkLost();
  const [record] = await service.layouts();
  await service.apiOf('one').update(record!.id, { ...record!, name: '别处' });
  rename('早盘');
  await silent();
  expect([names(), await storedNames()]).toEqual([['别处'], ['别处']]);
  rename('晚盘');
  await silent();
  expect(await storedNames()).toEqual(['晚盘']);
});

test('who adds a widget while another terminal does hears that one of the two is gone', async () => {
  const { clock: shared, terminals } = await openTerminals(service, ['one', 'two']);
  for (const [index, { main }] of terminals.entries()) {
    const layout = { x: index * 6, y: 0, w: 6, h: 6 };
    main.store.getState().addWidget({ id: `w_${index}`, type: 'orders', layout, config: {} }, []);
  }
  await untilSilent(service, shared);
  expect(terminals.flatMap(({ messages }) => messages)).toEqual(['“未命名”已在别处更改，已换成最新的版本']);
});

test('a detached window that crashes leaves what it had saved, not what the main window remembers', async () => {
  const tab = state().openTabs[0]!;
  await keeper().createBlankTab();
  expect(await terminal.detach(tab)).toBe('detached');
  await silent();
  const [, detached] = terminal.windows;
  detached!.store.getState().renameTab(tab.id, '夜盘');
  await silent();
  expect(names()).toEqual(['未命名', '未命名2']);
  terminal.crashDetached();
  await silent();
  expect(names()).toEqual(['夜盘', '未命名2']);
});

test('what a crashed detached window could not save is saved by the main window', async () => {
  const tab = state().openTabs[0]!;
  await keeper().createBlankTab();
  await terminal.detach(tab);
  await silent();
  service.failSaves(tab.id, 1, { status: 503 });
  terminal.windows[1]!.store.getState().renameTab(tab.id, '夜盘');
  clock.advance(500);
  await service.idle();
  terminal.crashDetached();
  await silent();
  expect(names()).toEqual(['夜盘', '未命名2']);
  expect(await storedNames()).toEqual(['夜盘', '未命名2']);
});

test.each([
  ['here', false],
  ['in a window of its own', true],
])(
  'a tab %s ends with its window and order where another terminal closes it, and says so',
  async (...scene) => {
    const [, isApart] = scene;
    rename(ORDERING);
    const tab = state().openTabs[0]!;
    await keeper().createBlankTab();
    if (isApart) await terminal.detach(tab);
    await silent();
    await service.apiOf('two').remove(tab.id);
    await silent();
    expect(terminal.windows).toEqual([terminal.main]);
    expect(names()).toEqual(['未命名']);
    expect(terminal.messages).toEqual(['“下单”已在别处关闭：委托']);
  },
);

test.each([
  ['another contract', { selectedInstrumentId: 'cu2605' }, true],
  ['more lots', { volume: 20 }, true],
  ['another offset', { offset: 'CLOSE' }, true],
  ['another time in force', { timeInForce: 'FAK' }, false],
])('a flash order that gets %s from another terminal: %o is told: %s', async (_case, change, isTold) => {
  const config = { selectedInstrumentId: 'rb2610', volume: 2, offset: 'OPEN' };
  const ladder = { id: 'ladder', type: 'ladderOrder', layout: { x: 0, y: 0, w: 6, h: 6 }, config };
  state().addWidget(ladder, []);
  await silent();
  const [record] = await service.layouts();
  const widgets = [{ ...ladder, config: { ...config, ...change } }];
  await service.apiOf('two').update(record!.id, { ...record!, widgets });
  await silent();
  expect(state().openTabs[0]?.widgets).toMatchObject(widgets);
  expect(terminal.messages).toEqual(isTold ? ['“未命名”已在别处更改，已换成最新的版本'] : []);
});

test('another flash order that a second terminal brings up in a shared frame is told, other widgets are not', async () => {
  const member = (id: string, type: string) => ({ id, type, config: {} });
  const members = [member('rb', 'ladderOrder'), member('cu', 'ladderOrder'), member('table', 'orders')];
  const layout = { x: 0, y: 0, w: 6, h: 6 };
  const frame = { id: 'frame', kind: 'group', layout, activeWidgetId: 'rb', members } as const;
  state().setTabs([{ ...state().openTabs[0]!, widgets: [frame] }]);
  await silent();
  for (const [activeWidgetId, told] of [
    ['table', 0],
    ['rb', 0],
    ['cu', 1],
  ] as const) {
    const [record] = await service.layouts();
    await service.apiOf('two').update(record!.id, { ...record!, widgets: [{ ...frame, activeWidgetId }] });
    await silent();
    expect(state().openTabs[0]?.widgets).toMatchObject([{ activeWidgetId }]);
    expect(terminal.messages).toHaveLength(told);
  }
});

test('a list that arrives while a widget is dragged waits for its end', async () => {
  state().setArranging(true);
  const [record] = await service.layouts();
  const other = service.apiOf('two');
  await other.update(record!.id, { ...record!, name: '别处' });
  await service.idle();
  clock.advance(1000);
  await service.idle();
  expect(names()).toEqual(['未命名']);
  state().setArranging(false);
  await silent();
  expect(names()).toEqual(['别处']);
});

test('signing out takes the tabs off the screen and none off the service', async () => {
  await keeper().createTabFromPreset(PRESET_WORKSPACE_TEMPLATES[0]!);
  const before = await storedWidgets();
  state().setTabs([]);
  await silent();
  expect(await storedWidgets()).toEqual(before);
});
