// @vitest-environment happy-dom
import { act, render, renderHook } from '@testing-library/react';
import { createElement } from 'react';
import { beforeEach, expect, test, vi } from 'vitest';
import { samplePosition } from '@/ctp-trading/testing/sample-records';
import { workspaceOrderDialogStore } from '../../../ground/desk/tabs/trading-dialog-slots';
import { useWorkspaceStore } from '../../../ground/desk/tabs/workspace-store';
import type { WorkspaceTab } from '../../../ground/desk/tabs/workspace-tab';
import { announceSessionCleared, announceSessionEnded } from '../../../ground/session/session-cleared';
import { useFollowedPick } from '../../../shared/order-tickets/order-keys/picked-contracts';
import { useWidgetOrderShortcutStore } from '../../../shared/order-tickets/order-keys/widget-order-shortcuts';
import { useOpenQuestions } from '../../../shared/order-tickets/questions/open-questions';
import { setTicketProgress } from '../../../shared/order-tickets/sending/ticket-progress';
import type { OrderTicketDraft } from '../../../shared/order-tickets/ticket/ticket-draft';
import {
  useOpenOrderTicket,
  useWorkspaceOrderTicketStore,
} from '../../../shared/order-tickets/ticket/workspace-order-ticket';
import { CtpTradingContext } from '../../../shared/trading/provider/trading-context';
import { createTradingCore } from '../../../shared/trading/provider/trading-core';
import { NoteUnsentOrders } from '../windows/NoteUnsentOrders';
import { noteUnsentOrders } from '../windows/unsent-orders';
import './end-open-orders';

const told = vi.hoisted(() => vi.fn());
vi.mock('../../../shared/order-tickets/sending/order-notice', () => ({ showOrderNotice: told }));

const tab = (id: string) => ({ id, name: id, sort: 0, widgets: [] }) as unknown as WorkspaceTab;
const desk = (id: string, widgetId: string) =>
  ({ ...tab(id), widgets: [{ id: widgetId, type: 'positions', config: {} }] }) as unknown as WorkspaceTab;
const ticket = (id: string) => ({ id }) as OrderTicketDraft;
const tickets = () => useWorkspaceOrderTicketStore.getState();
const dialogs = () => workspaceOrderDialogStore.getState();

beforeEach(() => useWorkspaceStore.getState().setTabs([tab('a'), tab('ab')]));

test('a tab shows one ticket, in place of any other order dialog', () => {
  const closeOther = vi.fn();
  dialogs().claim('a', 'order-cancel:1', closeOther);
  tickets().openTicket(ticket('1'));
  expect(closeOther).toHaveBeenCalledOnce();
  tickets().openTicket(ticket('2'));
  expect(tickets().ticketByTabId).toEqual({ a: { id: '2' } });

  dialogs().claim('a', 'order-cancel:2', closeOther);
  expect(tickets().ticketByTabId).toEqual({});
  expect(dialogs().byTabId.a?.dialogId).toBe('order-cancel:2');
});

test('a ticket remembers what was held when it was opened', () => {
  const core = createTradingCore();
  const positions = { a: samplePosition() };
  core.store.applyStatePatch({ positions });
  const { result } = renderHook(useOpenOrderTicket, {
    wrapper: ({ children }) => createElement(CtpTradingContext, { value: core }, children),
  });
  result.current({ ...ticket('1'), quantity: 3 });
  core.store.applyStatePatch({ positions: {} });
  expect(tickets().ticketByTabId.a?.opened).toEqual({ positions, quantity: 3 });
});

test('a ticket goes with its tab, and without a tab there is none', () => {
  tickets().openTicket(ticket('1'));
  tickets().setOffset('a', 'center', { x: 1, y: 2 });
  tickets().setOffset('ab', 'center', { x: 3, y: 4 });
  tickets().clearTab('a');
  expect(tickets()).toMatchObject({ ticketByTabId: {}, offsetByKey: { 'ab:center': { x: 3, y: 4 } } });
  expect(tickets().offsetByKey).not.toHaveProperty('a:center');

  tickets().openTicket(ticket('2'));
  useWorkspaceStore.getState().setTabs([]);
  expect(tickets().ticketByTabId).toEqual({});
  tickets().openTicket(ticket('3'));
  expect(tickets().ticketByTabId).toEqual({});
});

test('a ticket ends when its tab moves into a window of its own', () => {
  useWorkspaceStore.getState().switchTab('a');
  tickets().openTicket(ticket('1'));
  told.mockClear();
  useWorkspaceStore.getState().markTabDetached('ab');
  expect(Object.keys(tickets().ticketByTabId)).toEqual(['a']);
  useWorkspaceStore.getState().markTabDetached('a');
  expect([Object.keys(tickets().ticketByTabId), told.mock.calls.length]).toEqual([[], 1]);
  useWorkspaceStore.getState().setDetachedTabIds([]);
});

test('what is on its way is not called unsent when its tab moves', () => {
  useWorkspaceStore.getState().switchTab('a');
  tickets().openTicket(ticket('under-way'));
  setTicketProgress('under-way', { stage: 'sending' });
  const questions = [{ id: 'exercise', tabId: 'a', core: null as never, content: null, isAnswered: true }];
  useOpenQuestions.setState({ questions });
  told.mockClear();
  useWorkspaceStore.getState().markTabDetached('a');
  expect([tickets().ticketByTabId, useOpenQuestions.getState().questions, told.mock.calls]).toEqual([
    {},
    [],
    [],
  ]);
  useWorkspaceStore.getState().setDetachedTabIds([]);
});

test.each([
  ['waits for a user whose session has ended', () => {}, ['a'], 1, 0],
  ['ends with a tab that was closed meanwhile, and he hears of it', () => {}, ['ab'], 0, 1],
  ['ends with an own sign-out, without a word', announceSessionCleared, ['a'], 0, 0],
])('a ticket %s', (_, then, tabIds, kept, notices) => {
  useWorkspaceStore.getState().switchTab('a');
  tickets().openTicket(ticket('1'));
  told.mockClear();
  announceSessionEnded();
  then();
  useWorkspaceStore.getState().adoptTabs(tabIds.map(tab), new Set());
  expect([Object.keys(tickets().ticketByTabId).length, told.mock.calls.length]).toEqual([kept, notices]);
});

test.each([
  ['has been signed out by the service', () => {}, 1],
  ['has signed out himself', announceSessionCleared, 0],
])('of a ticket that ended with its window a user hears once who %s', (_, then, notices) => {
  useWorkspaceStore.getState().markTabDetached('ab');
  noteUnsentOrders('ab', true);
  told.mockClear();
  const signInAgain = () => useWorkspaceStore.getState().adoptTabs([tab('a'), tab('ab')], new Set());
  announceSessionEnded();
  then();
  signInAgain();
  announceSessionEnded();
  signInAgain();
  expect(told.mock.calls.length).toBe(notices);
});

test.each([
  ['was being written', undefined, 1],
  ['was on its way', 'sending', 0],
] as const)('an order that %s when its window ended is called unsent, or not', (_, stage, notices) => {
  const { markTabDetached, adoptTabs, switchTab } = useWorkspaceStore.getState();
  markTabDetached('ab');
  switchTab('ab');
  tickets().openTicket(ticket('1'));
  setTicketProgress('1', stage && { stage });
  render(createElement(NoteUnsentOrders, { tabId: 'ab' })).unmount();
  tickets().dismissTicket('ab');
  setTicketProgress('1', undefined);
  told.mockClear();
  announceSessionEnded();
  adoptTabs([tab('a'), tab('ab')], new Set());
  expect(told.mock.calls.length).toBe(notices);
});

test('who closes the window of such a ticket himself hears nothing', () => {
  const { markTabDetached, markTabReattached, adoptTabs } = useWorkspaceStore.getState();
  markTabDetached('ab');
  noteUnsentOrders('ab', true);
  markTabReattached('ab');
  told.mockClear();
  announceSessionEnded();
  adoptTabs([tab('a'), tab('ab')], new Set());
  expect(told).not.toHaveBeenCalled();
});

test('the keys follow the focused widget of each tab, and only real changes are told', () => {
  const { setTabs, switchTab } = useWorkspaceStore.getState();
  setTabs([desk('a', 'w'), desk('ab', 'other')]);
  const store = useWidgetOrderShortcutStore;
  const focused = () => store.getState().focusedWidgetId;
  switchTab('a');
  store.getState().focusWidget('w');
  store.getState().setTarget('w', { instrumentId: 'cu2611', exchangeId: 'SHFE' });
  const before = store.getState();
  before.setTarget('other', null);
  before.setTarget('w', { instrumentId: 'cu2611', exchangeId: 'SHFE' });
  expect(store.getState()).toBe(before);

  switchTab('ab');
  expect(focused()).toBeNull();
  before.focusWidget('other');
  switchTab('a');
  expect(focused()).toBe('w');
  setTabs([tab('a'), tab('ab')]);
  expect(focused()).toBeNull();
});

test('the contract picked in a linked list follows what its tab turns to afterwards', () => {
  useWorkspaceStore.getState().setTabs([desk('a', 'list')]);
  const { result, rerender } = renderHook(
    (linkedId: string) => useFollowedPick('list', { enabled: true, effectiveInstrumentId: linkedId }),
    { initialProps: 'au2606' },
  );
  const pickedAt = (linkedId: string) => {
    rerender(linkedId);
    return result.current[0];
  };
  expect(pickedAt('cu2605')).toBe('');
  act(() => result.current[1]('rb2610'));
  // The catalogue is still to come: the list has not turned the tab.
  expect(['cu2605', 'rb2610', 'au2606', 'cu2605'].map(pickedAt)).toEqual([
    'rb2610',
    'rb2610',
    'au2606',
    'cu2605',
  ]);
});
