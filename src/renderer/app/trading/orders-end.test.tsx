// @vitest-environment happy-dom
import { render } from '@testing-library/react';
import { beforeEach, expect, test, vi } from 'vitest';
import { useWorkspaceStore } from '../../ground/desk/tabs/workspace-store';
import type { WorkspaceTab } from '../../ground/desk/tabs/workspace-tab';
import { onPageOrdersEnd } from '../../shared/order-tickets/ticket/page-orders';
import type { OrderTicketDraft } from '../../shared/order-tickets/ticket/ticket-draft';
import { useWorkspaceOrderTicketStore } from '../../shared/order-tickets/ticket/workspace-order-ticket';
import type { CtpSessionState } from '../../shared/trading/state/session-state';
import { OrdersEndWithAccount } from './OrdersEndWithAccount';

const session = vi.hoisted(() => ({ current: {}, siteId: '', day: '', statusCode: 'none' }));
vi.mock('../../shared/trading/provider/hooks', () => ({
  useCtpSession: () => session.current,
  useCtpTradingState: (select: (state: object) => unknown) =>
    select({ currentSiteId: session.siteId, tradingDay: session.day, statusCode: session.statusCode }),
}));
const told = vi.hoisted(() => vi.fn());
vi.mock('../../shared/order-tickets/sending/order-notice', () => ({ showOrderNotice: told }));

let isBegunOnPage = false;
onPageOrdersEnd(() => {
  const wasBegun = isBegunOnPage;
  isBegunOnPage = false;
  return wasBegun;
});
const tickets = () => useWorkspaceOrderTicketStore.getState();
/** One on the desk, and one on a page. */
const openTickets = () => {
  tickets().openTicket({ id: '1' } as OrderTicketDraft);
  isBegunOnPage = true;
};
const countTickets = () => Object.keys(tickets().ticketByTabId).length + Number(isBegunOnPage);

beforeEach(() => {
  const tab = { id: 'a', name: 'a', sort: 0, widgets: [] } as unknown as WorkspaceTab;
  useWorkspaceStore.getState().setTabs([tab]);
});

test('no ticket lives on into the session of another account', () => {
  const isKeptBy = (state: Partial<CtpSessionState>, siteId = '') => {
    openTickets();
    Object.assign(session, { current: state, siteId });
    render(<OrdersEndWithAccount />).unmount();
    return countTickets() === 2;
  };
  const ready = (accountId: string) => ({ status: 'ready', accountId }) as const;
  expect(
    [ready('-'), ready('A'), { status: 'recovering' } as const, ready('A'), ready('B')].map((state) =>
      isKeptBy(state),
    ),
  ).toEqual([true, true, true, true, false]);
  expect([{ status: 'logged-out' } as const, ready('-'), ready('C')].map((state) => isKeptBy(state))).toEqual(
    [false, true, true],
  );
  // The real account may have the number of the practice one.
  expect(['practice', 'practice', '', 'real'].map((siteId) => isKeptBy(ready('C'), siteId))).toEqual([
    true,
    true,
    true,
    false,
  ]);
});

test('tickets end with their trading day, and the user hears of it once', () => {
  const states = ['20261012', '', '20261012', '20261013'].map((day) => {
    openTickets();
    session.day = day;
    render(<OrdersEndWithAccount />).unmount();
    return [countTickets(), told.mock.calls.length];
  });
  expect(states).toEqual([
    [2, 0],
    [2, 0],
    [2, 0],
    [0, 1],
  ]);
});

test.each([
  ['login-refused', 1],
  ['none', 0],
])('tickets end with their session, and the user hears of it unless he has logged out: %s', (code, count) => {
  told.mockClear();
  openTickets();
  Object.assign(session, { current: { status: 'logged-out' }, statusCode: code });
  render(<OrdersEndWithAccount />).unmount();
  expect([countTickets(), told.mock.calls.length]).toEqual([0, count]);
});
