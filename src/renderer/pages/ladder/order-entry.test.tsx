// @vitest-environment happy-dom
import { act, cleanup, renderHook, waitFor } from '@testing-library/react';
import { afterEach, beforeEach, expect, it, vi } from 'vitest';
import { DEFAULT_INSTRUMENT_CATALOG_STATUS } from '@/ctp-trading/records/catalog';
import type { PlaceOrderInput } from '@/ctp-trading/requests/place-order';
import type { RequestCommand } from '@/ctp-trading/requests/trading-command';
import { sampleInstrument } from '@/ctp-trading/testing/sample-records';
import type { OrderNotice } from '../../shared/order-tickets/sending/order-notice';
import type { OrderTicketDraft } from '../../shared/order-tickets/ticket/ticket-draft';
import { CtpTradingContext } from '../../shared/trading/provider/trading-context';
import { createTradingCore } from '../../shared/trading/provider/trading-core';
import { type LadderConfig, readLadderConfig } from './ladder-config';
import { useOrderEntry } from './use-order-entry';

// Vitest lifts these mocks above the imports, so the modules under test load with a silent logger
// and an event tracker that does nothing.
vi.mock('@/analytics/client-logger', () => ({ createLogger: () => ({ info() {}, warn() {}, error() {} }) }));
vi.mock('@/analytics/product-events', () => ({ trackOrderSubmitSuccess: () => {} }));
/**
 * Created through vi.hoisted because the lifted mock factory below refers to it; a plain const
 * would not exist yet when that factory runs.
 */
const told = vi.hoisted(() => vi.fn());
const described = vi.hoisted(() => vi.fn());
vi.mock('../../shared/order-tickets/sending/order-notice', () => ({
  showOrderNotice({ title, description }: OrderNotice) {
    told(title);
    described(description);
  },
}));
/**
 * The mocked hook pushes into this very array, so it is emptied in place between tests and never
 * replaced.
 */
const opened = vi.hoisted((): OrderTicketDraft[] => []);
vi.mock('../../shared/order-tickets/ticket/workspace-order-ticket', () => ({
  useOpenOrderTicket: () => (ticket: OrderTicketDraft) => opened.push(ticket),
}));

/** Orders that have left the window, and how the main process will answer the next one. */
let sent: PlaceOrderInput[];
/**
 * Read at the moment a command arrives, so a test can change it between two orders of the same
 * ladder.
 */
let answer: object;

beforeEach(() => {
  sent = [];
  opened.length = 0;
  told.mockClear();
  answer = { success: true, clientOrderId: 'c' };
  // Whatever the command, it gets the current answer, but only orders are recorded, so other
  // traffic cannot disturb the counts.
  const invokeCtp = async (command: RequestCommand) => {
    if (command.type === 'place-order') sent.push(command.input);
    return answer;
  };
  vi.stubGlobal('electronAPI', { invokeCtp, sendCtp: () => {} });
});
afterEach(() => {
  cleanup();
  vi.unstubAllGlobals();
});

const CONTRACT = { instrumentId: 'rb2610', exchangeId: 'SHFE', productClass: '1', tick: 1, legs: undefined };

/**
 * Each call builds its own core and hook, while sent, opened and told are shared: a test with two
 * ladders sees the orders of both together. The overrides are laid over the result of
 * readLadderConfig and do not pass through it.
 */
function openLadder(config: Partial<LadderConfig> = {}) {
  const core = createTradingCore();
  const report = (mdFrontConnected: boolean) =>
    act(() => {
      const instruments = [sampleInstrument({ maxLimitOrderVolume: 200 })];
      const session = { isLoggedIn: true, wsStatus: 'connected', mdFrontConnected } as const;
      core.store.applyStatePatch({ instruments, ...session });
      // Comes after the patch, so that the runtime is handed the session just reported and not the
      // one before.
      core.sessionRuntime.sync(core.store.getState());
    });
  // Has to precede the first render, which then finds the contract listed and the session
  // connected.
  report(true);
  const settings = { ...readLadderConfig({ volume: 2, skipOrderConfirm: true }), ...config };
  const { result } = renderHook(() => useOrderEntry(CONTRACT, settings), {
    wrapper: ({ children }) => <CtpTradingContext value={core}>{children}</CtpTradingContext>,
  });
  const order = async (more: { price?: number; mustConfirm?: boolean } = {}) => {
    // Reads result.current anew on each call, so the submit of the latest render is used. An order
    // that only opens the ticket leaves placing false, and the wait ends at once.
    act(() => result.current.submit({ side: 'sell', price: 3500, ...more }));
    await waitFor(() => expect(result.current.placing).toBe(false));
  };
  return { order, report, core };
}

it('sends at once only where the widget is set to, the order was seen, and quotes flow', async () => {
  const careful = openLadder({ skipOrderConfirm: false });
  await careful.order();
  const { order, report } = openLadder();
  await order({ mustConfirm: true });
  report(false);
  await order();
  // Three orders went to the ticket for three different reasons: the widget asks for it, the order
  // demands it, and the quotes have stopped.
  expect([opened.length, sent.length]).toEqual([3, 0]);
  report(true);
  await order();
  expect(sent).toMatchObject([{ direction: 'SHORT', offset: 'OPEN', price: 3500, volume: 2 }]);
  // Only the direct order tells anything, first that it is on its way and then that it is placed;
  // the three tickets left no notice.
  expect(told.mock.calls.flat()).toEqual(['委托提交中', '委托已提交']);
});

it('never calls an order refused that may stand, and repeats a closing one under its name', async () => {
  const { order } = openLadder({ offset: 'AUTO_YESTERDAY_FIRST' });
  answer = { success: false, errorCode: 'ORDER_SUBMISSION_UNKNOWN', errorMessage: '委托状态未知' };
  await order();
  expect(told).toHaveBeenLastCalledWith('委托状态未知');
  answer = { success: true, clientOrderId: 'c', replayed: true };
  // The unknown outcome did not settle the intent, so this one goes out under the same
  // parentIntentId. Its answer is known, which settles the intent, and the third order gets a new
  // name.
  await order();
  expect(told).toHaveBeenLastCalledWith('该委托已提交过，未重复发出');
  await order();
  const [first, again, another] = sent.map(({ parentIntentId }) => parentIntentId);
  expect(first).toBeTruthy();
  expect(again).toBe(first);
  expect(another).not.toBe(first);
});

it('says which order was refused: another one may be on its way', async () => {
  const { order } = openLadder();
  answer = { success: false, errorCode: 'ORDER_REJECTED', errorMessage: 'CTP:资金不足' };
  await order();
  expect(told).toHaveBeenLastCalledWith('下单失败');
  // The first line is built from the order itself, the second is the message of the answer.
  expect(described).toHaveBeenLastCalledWith('rb2610 卖出 2手 @ 3500\nCTP:资金不足');
});

it('keeps back what the gateway cannot part, and what is too large for one order', async () => {
  const { order } = openLadder({ offset: 'AUTO_TODAY_FIRST', timeInForce: 'FOK' });
  // An automatic offset together with FOK is refused before sending; the last expectation of this
  // test would show it in sent otherwise.
  await order();
  expect(told).toHaveBeenLastCalledWith('下单失败');
  const large = openLadder({ volume: 500 });
  await large.order();
  // Not the last notice, since those of the sending follow it. The 500 lots are cut to the 200
  // that openLadder gives the contract as maxLimitOrderVolume.
  expect(told).toHaveBeenCalledWith('委托数量已调整');
  expect(sent.map(({ volume }) => volume)).toEqual([200]);
});

it('sends nothing for an option that has left the list since the desk was saved', async () => {
  const { order, core } = openLadder();
  // Replaces the list by one without rb2610; loading says whether that list is still incomplete.
  const receive = (loading: boolean) =>
    act(() => {
      const instrumentCatalogStatus = {
        ...DEFAULT_INSTRUMENT_CATALOG_STATUS,
        source: 'network',
        loading,
      } as const;
      const instruments = [sampleInstrument({ instrumentId: 'rb2701' })];
      core.store.applyStatePatch({ instruments, instrumentCatalogStatus });
    });
  receive(false);
  await order();
  // The check for an ended contract stands before the choice between ticket and direct sending, so
  // confirming does not get round it.
  await order({ mustConfirm: true });
  expect([opened.length, sent.length]).toEqual([0, 0]);
  expect(told).toHaveBeenLastCalledWith('下单失败');
  // Half of the list says nothing yet.
  receive(true);
  await order({ mustConfirm: true });
  expect(opened).toHaveLength(1);
});
