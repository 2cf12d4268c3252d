// @vitest-environment happy-dom
import { act, cleanup, fireEvent, render, screen, waitFor } from '@testing-library/react';
import { useEffect, useState } from 'react';
import { afterEach, beforeEach, expect, it, vi } from 'vitest';
import type { ConditionalOrder } from '@/ctp-trading/records/conditional-order';
import { positionKey } from '@/ctp-trading/records/position';
import type { RepriceOrderInput } from '@/ctp-trading/requests/change-order';
import type { PlaceOrderInput } from '@/ctp-trading/requests/place-order';
import type { RequestCommand } from '@/ctp-trading/requests/trading-command';
import type { TradingStatePatch } from '@/ctp-trading/state/trading-state';
import { sampleInstrument, sampleOrder, samplePosition } from '@/ctp-trading/testing/sample-records';
import type { Offset } from '@/ctp-trading/vocabulary/offsets';
import { refuseStrayInput } from '../../../ground/window/stray-input';
import { DOUBLE_PRESS_MS } from '../../../ground/window/unread-question';
import { CtpTradingContext } from '../../trading/provider/trading-context';
import { createTradingCore } from '../../trading/provider/trading-core';
import { toCancelOrderInput } from '../sending/cancel-order';
import { createAmendOrderTicketDraft, createSingleOrderTicketDraft } from '../ticket/single-ticket';
import type { OrderTicketDraft } from '../ticket/ticket-draft';
import { CtpOrderConfirmHost } from './CtpOrderConfirmHost';

vi.mock('@/analytics/client-logger', () => ({ createLogger: () => ({ info() {}, warn() {}, error() {} }) }));
vi.mock('@/analytics/product-events', () => ({ trackOrderSubmitSuccess: () => {} }));
const PROFILES = vi.hoisted(() => []);
vi.mock('../../products/product-runtime', () => ({ useProductProfiles: () => PROFILES }));
const told = vi.hoisted(() => vi.fn());
vi.mock('../sending/order-notice', () => ({
  showOrderNotice: ({ title }: { title: string }) => told(title),
  dropOrderNotice: () => {},
}));

/** What the main process has been asked for and has not answered yet. */
let asked: { command: RequestCommand; answer: (result: unknown) => void }[];
const invokeCtp = (command: RequestCommand) =>
  new Promise((answer) => {
    if (command.type !== 'query-order-margin-preview') asked.push({ command, answer });
  });

/** Whether two presses belong together is a question of time: it passes only when a test says so. */
let now = 0;
const letPressesPass = () => {
  now += DOUBLE_PRESS_MS;
};

refuseStrayInput();
beforeEach(() => {
  vi.spyOn(performance, 'now').mockImplementation(() => now);
  letPressesPass();
  asked = [];
  told.mockClear();
  const getCtpRuntimeEndpoint = () => ({ orderSubmissionMode: 'fire-and-forget' });
  vi.stubGlobal('electronAPI', { invokeCtp, sendCtp: () => {}, getCtpRuntimeEndpoint });
});
afterEach(() => {
  cleanup();
  vi.useRealTimers();
  vi.unstubAllGlobals();
  vi.restoreAllMocks();
});

const single = (volume: number) =>
  createSingleOrderTicketDraft({
    accountName: '',
    instrumentName: '',
    input: {
      instrumentId: 'rb2610',
      exchangeId: 'SHFE',
      direction: 'LONG',
      offset: 'OPEN',
      price: 3500,
      volume,
      priceType: 'LIMIT',
      timeInForce: 'GFD',
      hedgeFlag: 'SPECULATION',
    },
  });

const sale = (volume: number, terms: Partial<OrderTicketDraft>): OrderTicketDraft => {
  const ticket = single(volume);
  return { ...ticket, ...terms, legs: ticket.legs.map((leg) => ({ ...leg, side: 'sell' })) };
};
/** Three lots of today and four earlier ones. */
const HELD = { [positionKey('rb2610', 'LONG', 'SPECULATION')]: samplePosition() };

interface Shown {
  show: (ticket: OrderTicketDraft | null) => void;
}

/** Shows one ticket at a time. */
function TicketWindow({ first, shown }: { first: OrderTicketDraft; shown: Shown }) {
  const [ticket, setTicket] = useState<OrderTicketDraft | null>(first);
  useEffect(() => {
    shown.show = setTicket;
  }, [shown]);
  const dismiss = (id: string) => setTicket((open) => (open?.id === id ? null : open));
  return <CtpOrderConfirmHost ownerId="test" ticket={ticket} onDismiss={dismiss} />;
}

function openWindow(first: OrderTicketDraft) {
  const core = createTradingCore();
  const report = (patch: TradingStatePatch) =>
    act(() => {
      core.store.applyStatePatch(patch);
      core.sessionRuntime.sync(core.store.getState());
    });
  const instruments = [sampleInstrument({ maxLimitOrderVolume: 200 })];
  report({ instruments, isLoggedIn: true, wsStatus: 'connected' });
  const shown: Shown = { show: () => {} };
  render(
    <CtpTradingContext value={core}>
      <TicketWindow first={first} shown={shown} />
    </CtpTradingContext>,
  );
  return { report, show: (ticket: OrderTicketDraft) => act(() => shown.show(ticket)) };
}

const confirm = () => screen.getByRole('button', { name: /手 @/ });
const press = (element: Element, key: string, more = {}) => fireEvent.keyDown(element, { key, ...more });
const isOpen = () => screen.queryByRole('dialog') !== null;

it('is not sent by the second half of the double press that has opened it', () => {
  openWindow(single(2));
  expect(press(confirm(), 'Enter')).toBe(false);
  letPressesPass();
  expect(press(confirm(), 'Enter')).toBe(true);
});

it('takes the keyboard, sends once, and leaves nothing behind that looks like a dialog', async () => {
  openWindow(single(2));
  expect(document.activeElement).toBe(confirm());
  // Enter alone would open this list.
  press(screen.getByRole('combobox', { name: '开平' }), 'Enter', { shiftKey: true });
  expect(isOpen()).toBe(false);
  await waitFor(() => expect(asked).toHaveLength(1));
  const { command, answer } = asked[0]!;
  expect((command as { input: PlaceOrderInput }).input).toMatchObject({ volume: 2, price: 3500 });
  await act(async () => answer({ success: true, clientOrderId: 'x' }));
  expect(told.mock.calls).toEqual([['委托提交中'], ['委托已提交']]);
});

it('gives the keyboard back to where it came from, but not the second half of a double press', () => {
  const opener = document.body.appendChild(document.createElement('button'));
  opener.focus();
  const focus = vi.spyOn(HTMLElement.prototype, 'focus');
  openWindow(single(2));
  press(confirm(), 'Enter', { shiftKey: true });
  expect([isOpen(), document.activeElement]).toEqual([false, opener]);
  // To scroll would lay another price of the desk under the pointer.
  expect(focus.mock.calls).toEqual([[{ preventScroll: true }], [{ preventScroll: true }]]);
  focus.mockRestore();
  expect(press(opener, 'Enter')).toBe(false);
  letPressesPass();
  expect(press(opener, 'Enter')).toBe(true);
  opener.remove();
});

it('sends nothing that the field read otherwise', () => {
  openWindow(single(2));
  const field = screen.getByRole('textbox', { name: '委托手数' }) as HTMLInputElement;
  act(() => field.focus());
  fireEvent.change(field, { target: { value: '500' } });
  expect(confirm().textContent).toMatch(/^买入开仓 200手 @ 3500/);
  press(field, 'Enter', { shiftKey: true });
  expect([isOpen(), field.value, told.mock.calls.flat()]).toEqual([true, '200', ['委托数量已调整']]);
  press(document.activeElement!, 'Enter', { shiftKey: true });
  expect(isOpen()).toBe(false);
});

it('takes no half of a double click that began before it was there, and leaves none for what lies beneath', async () => {
  openWindow(single(2));
  const before = document.body.childElementCount;
  fireEvent.click(confirm(), { detail: 2 });
  expect([isOpen(), document.body.childElementCount]).toEqual([true, before]);
  fireEvent.click(confirm(), { detail: 1 });
  expect([isOpen(), document.body.childElementCount]).toEqual([false, before + 1]);
  await waitFor(() => expect(document.body.childElementCount).toBe(before));
});

it('keeps a second ticket open when the first has been sent', async () => {
  const { show } = openWindow(single(2));
  fireEvent.click(confirm());
  show(single(3));
  expect(confirm().textContent).toMatch(/3手/);
  await waitFor(() => expect(asked).toHaveLength(1));
  await act(async () => asked[0]!.answer({ success: true, clientOrderId: 'x' }));
  expect(told).toHaveBeenCalledWith('委托已提交');
  expect(confirm().textContent).toMatch(/3手/);
});

it('follows the order that it amends, and does not mistake a lost session for its end', () => {
  const order = sampleOrder({ volume: 5 });
  const { report } = openWindow(
    createAmendOrderTicketDraft({
      accountName: '',
      instrumentName: '',
      remainingVolume: 5,
      tradedVolume: 0,
      input: order,
      replaceCancelInput: toCancelOrderInput(order),
    }),
  );
  report({ orders: [order] });
  report({ orders: [{ ...order, volumeTraded: 2, status: 'PART_FILLED' }] });
  expect(confirm().textContent).toMatch(/买入开仓 3手 @ 3500/);
  report({ orders: [], connectionOverlay: 'ctp' });
  expect([isOpen(), told.mock.calls]).toEqual([true, []]);
  report({ orders: [{ ...order, volumeTraded: 2, status: 'CANCELED' }], connectionOverlay: null });
  expect([isOpen(), told.mock.calls.flat()]).toEqual([false, ['无法继续改单']]);
});

it('ends with the order that it amends, also when that happened while the ticket was out of sight', () => {
  const order = sampleOrder({ volume: 5 });
  const { report, show } = openWindow(single(2));
  report({ orders: [{ ...order, status: 'CANCELED' }] });
  show(
    createAmendOrderTicketDraft({
      accountName: '',
      instrumentName: '',
      remainingVolume: 5,
      tradedVolume: 0,
      input: order,
      replaceCancelInput: toCancelOrderInput(order),
    }),
  );
  expect([isOpen(), told.mock.calls.flat()]).toEqual([false, ['无法继续改单']]);
});

it('asks for one kind of lots after the other when working orders hold all that a position has', async () => {
  const { report } = openWindow(sale(7, { openCloseMode: 'AUTO_TODAY_FIRST', closeOnlyOffsets: true }));
  expect((confirm() as HTMLButtonElement).disabled).toBe(true);
  const closing = (orderSysId: string, offset: Offset, volume: number) =>
    sampleOrder({
      orderId: orderSysId,
      orderSysId,
      orderSysIdRaw: orderSysId,
      direction: 'SHORT',
      offset,
      volume,
      price: 3600,
    });
  report({
    positions: HELD,
    orders: [closing('101', 'CLOSETODAY', 3), closing('102', 'CLOSEYESTERDAY', 4)],
  });
  vi.setSystemTime('2026-09-10T10:20:00+08:00');
  fireEvent.click(confirm());
  await waitFor(() => expect(asked).toHaveLength(2));
  const refused = { success: false, accepted: false, errorCode: 'INSUFFICIENT_CLOSE_AVAILABLE' };
  await act(async () => asked.splice(0).forEach(({ answer }) => void answer(refused)));

  for (const [orderSysId, volume] of [
    ['101', 3],
    ['102', 4],
  ] as const) {
    const answerYes = (detail: number) =>
      act(async () => fireEvent.click(screen.getByRole('button', { name: '确认撤单并重挂' }), { detail }));
    screen.getByText('当前可能不在交易时段，撤单后新委托可能被拒绝');
    // The second half of a double click belongs to the question before.
    await answerYes(2);
    expect(asked).toEqual([]);
    await answerYes(1);
    await waitFor(() => expect(asked).toHaveLength(1));
    const { command, answer } = asked.pop()!;
    expect((command as { input: RepriceOrderInput }).input).toMatchObject({
      cancelInput: { orderSysId },
      replacementVolume: volume,
      newPrice: 3500,
    });
    await act(async () => answer({ status: 'submitted', clientOrderId: 'x', volume }));
  }
  const ends = told.mock.calls.flat().filter((title) => title !== '委托提交中');
  expect([isOpen(), ends]).toEqual([false, ['平仓撤旧挂新已提交', '平仓撤旧挂新已提交']]);
});

it('says that the other lots have gone out when it asks for those that a working order holds', async () => {
  const { report } = openWindow(sale(7, { openCloseMode: 'AUTO_TODAY_FIRST', closeOnlyOffsets: true }));
  report({ positions: HELD, orders: [sampleOrder({ direction: 'SHORT', offset: 'CLOSEYESTERDAY' })] });
  fireEvent.click(confirm());
  await waitFor(() => expect(asked).toHaveLength(2));
  const [today, earlier] = asked;
  await act(async () => {
    today?.answer({ success: true, clientOrderId: 'x' });
    earlier?.answer({ success: false, errorCode: 'INSUFFICIENT_CLOSE_AVAILABLE' });
  });
  screen.getByText('确认撤旧挂新');
  expect(told).toHaveBeenLastCalledWith('部分委托未提交');
});

it.each<[string, Partial<OrderTicketDraft>, TradingStatePatch, string[]]>([
  ['opens beside it', {}, { positions: HELD }, ['已有 rb2610 买仓 7 手：此委托是开仓，不会平掉']],
  [
    'was to close it, and finds it gone',
    { openCloseMode: 'AUTO_TODAY_FIRST', opened: { positions: HELD, quantity: 5 } },
    {},
    ['可平持仓已减少，此委托将开仓 5 手'],
  ],
  [
    'closes it, while more is bought and a stop waits for it',
    { closeOnlyOffsets: true, openCloseMode: 'AUTO_TODAY_FIRST', opened: { positions: {}, quantity: 5 } },
    {
      positions: HELD,
      orders: [sampleOrder({ volume: 1 })],
      conditionalOrders: [
        {
          ...{ instrumentId: 'rb2610', exchangeId: 'SHFE', side: 'SELL_STP', hedgeFlag: 'SPECULATION' },
          ...{ offset: 'CLOSETODAY', volume: 3, status: 'WAITING', enabled: true },
        } as ConditionalOrder,
      ],
    },
    [
      'rb2610 有未成交的开仓委托 1 手，成交后会产生新持仓',
      '持仓已增加，新增部分不在其中：rb2610',
      '此委托成交前会占用条件单要平的手数：触发时若未撤单，条件单会被拒绝，持仓不受保护',
    ],
  ],
])('says beforehand what it means for a position that it %s', (_case, terms, state, texts) => {
  const { report } = openWindow(sale(5, terms));
  report(state);
  expect(screen.getAllByRole('status').map(({ textContent }) => textContent)).toEqual(texts);
});

it.each([
  ['all that is left to open', 9, '2000.00'],
  ['nothing when it only closes', 7, undefined],
])('estimates the margin of an automatic order for %s', async (_case, volume, margin) => {
  const leg = { legId: 'single', available: true, perUnitMargin: 1000 };
  const invokeCtp = async () => ({ available: true, partial: false, legs: [leg] });
  vi.stubGlobal('electronAPI', { invokeCtp, sendCtp: () => {} });
  const { report } = openWindow(sale(volume, { openCloseMode: 'AUTO_TODAY_FIRST' }));
  report({ positions: HELD });
  const estimate = () => screen.queryByText('预估保证金')?.nextSibling?.textContent;
  await waitFor(() => expect(estimate()).toBe(margin), { timeout: 10_000 });
});

it('keeps the keyboard over a break of the session, but not on the button that sends', () => {
  const { report } = openWindow(single(2));
  report({ connectionOverlay: 'ctp' });
  report({ connectionOverlay: null });
  expect(document.activeElement).toBe(screen.getByRole('dialog'));
  press(document.activeElement!, 'Enter', { shiftKey: true });
  expect(isOpen()).toBe(false);
});

it('gets the keyboard back by its own key, which sends nothing from elsewhere', () => {
  openWindow(single(2));
  // As after a click on an empty place.
  act(() => confirm().blur());
  press(document.body, 'Enter', { shiftKey: true });
  expect(document.activeElement).toBe(confirm());
  press(confirm(), 'Enter', { shiftKey: true });
  expect(isOpen()).toBe(false);
});

it('closes on Escape after a press elsewhere, unless something there has a use for the key', () => {
  openWindow(single(2));
  const desk = document.body.appendChild(document.createElement('div'));
  desk.innerHTML =
    '<input><p role="menu" tabindex="0"></p><canvas tabindex="0"></canvas><button>持仓</button>';
  const [field, menu, drawing, row] = desk.children;
  drawing!.addEventListener('keydown', (event) => event.preventDefault());
  const isOpenAfter = [field, menu, drawing, row].map((element) => {
    press(element!, 'Escape');
    return isOpen();
  });
  expect(isOpenAfter).toEqual([true, true, true, false]);
  desk.remove();
});

it('closes on Escape, and with the session', () => {
  const { show, report } = openWindow(single(2));
  press(confirm(), 'Escape');
  expect(isOpen()).toBe(false);
  show(single(2));
  report({ isLoggedIn: false, wsStatus: 'disconnected' });
  expect(isOpen()).toBe(false);
});
