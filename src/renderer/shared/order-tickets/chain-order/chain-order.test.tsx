// @vitest-environment happy-dom
import { act, cleanup, fireEvent, render, screen, waitFor } from '@testing-library/react';
import { afterEach, beforeEach, expect, it, vi } from 'vitest';
import type { CtpFeedback } from '@/bridge';
import { ORDER_SUBMISSION_BUSY } from '@/ctp-trading/orders/ctp-order-runtime';
import type { MarketTick } from '@/ctp-trading/records/market-tick';
import type { RepriceOrderResult } from '@/ctp-trading/requests/change-order';
import type { PlaceOrderInput } from '@/ctp-trading/requests/place-order';
import type { RequestCommand } from '@/ctp-trading/requests/trading-command';
import { sampleInstrument } from '@/ctp-trading/testing/sample-records';
import { ctpError } from '@/ctp-trading/vocabulary/errors';
import type { ProductProfile } from '@/shared-core/products/product-profile';
import type { OptionLeg } from '@/strategy-core/legs/leg-types';
import { workspaceOrderDialogStore } from '../../../ground/desk/tabs/trading-dialog-slots';
import { useWorkspaceStore } from '../../../ground/desk/tabs/workspace-store';
import type { WorkspaceTab } from '../../../ground/desk/tabs/workspace-tab';
import { DOUBLE_PRESS_MS } from '../../../ground/window/unread-question';
import { noteRefusal } from '../../trading/feedback/refused-orders';
import { CtpTradingContext } from '../../trading/provider/trading-context';
import { createTradingCore } from '../../trading/provider/trading-core';
import { sendAmendment } from '../sending/submit-amendment';
import { tellOfOrders } from '../sending/tell-of-orders';
import { tellTicketEnd } from '../sending/ticket-end';
import type { LegOrder } from '../ticket/ticket-orders';
import { useChainOrder } from './chain-orders';
import { OptionStrategyOrderTicket } from './OptionStrategyOrderTicket';
import { sendChainOrder } from './send-chain-order';

vi.mock('@/analytics/client-logger', () => ({ createLogger: () => ({ info() {}, warn() {}, error() {} }) }));
vi.mock('@/analytics/product-events', () => ({ trackOrderSubmitSuccess: () => {} }));
/**
 * Hoisted, because `vi.mock` calls are moved above the imports and their factories could not read
 * an ordinary constant yet. The same array is returned each time, so its identity stays stable
 * between renders.
 */
const PROFILES = vi.hoisted(() => []);
vi.mock('../../products/product-runtime', () => ({ useProductProfiles: () => PROFILES }));
const [told, dropped] = vi.hoisted(() => [vi.fn(), vi.fn()]);
vi.mock('../sending/order-notice', () => ({ showOrderNotice: told, dropOrderNotice: dropped }));

const CODES = ['m2609-C-3100', 'm2609-C-3200', 'm2609-P-3000', 'm2609-P-2900'];
/**
 * Strike and option type don't follow the code: each leg is a call whose strike is its position.
 * Only `contract_code` tells the legs apart in what is expected below.
 */
const leg = (contract_code: string, index: number): OptionLeg => ({
  id: `leg-${index}`,
  symbol: contract_code,
  strike: index,
  optionType: 'C',
  expiration: '202609',
  orderSide: 'buy',
  quantity: 1,
  price: 20,
  contract_code,
  productUnd: 'M',
});
const PROFILE = {
  productUnd: 'M',
  productAlias: '豆粕',
  availableExpirations: [],
} as unknown as ProductProfile;

type Answer = { success: boolean; clientOrderId?: string; errorCode?: string; errorMessage?: string };
/**
 * Keeps its value from one test to the next, unlike `commands`, so a test that sends orders
 * through the ticket sets its own.
 */
let answers: ((input: PlaceOrderInput) => Answer) | undefined;
let commands: string[];

beforeEach(() => {
  commands = [];
  told.mockClear();
  const invokeCtp = async (command: RequestCommand) => {
    // Never settles, so the margin stays pending, and returns before the push, so these queries
    // don't appear in `commands`.
    if (command.type === 'query-order-margin-preview') return new Promise(() => {});
    commands.push(command.type);
    // One answer for each input, in the same order, so that a single leg of a batch can be
    // refused.
    return command.type === 'place-orders' ? command.inputs.map((input) => answers?.(input)) : null;
  };
  const getCtpRuntimeEndpoint = () => ({ orderSubmissionMode: 'fire-and-forget' });
  // The marks around a batch go into the same list as the requests, which lets a test check the
  // order of both.
  const sendCtp = ({ type }: { type: string }) => {
    if (type.endsWith('strategy-batch')) commands.push(type);
  };
  vi.stubGlobal('electronAPI', { invokeCtp, sendCtp, getCtpRuntimeEndpoint });
  // The ticket is drawn into this element; without it `OptionStrategyOrderTicket` returns null.
  document.body.innerHTML = '<div id="workspace-drawing-area"></div>';
  const tab = (id: string) => ({ id, name: id, sort: 0, widgets: [] }) as unknown as WorkspaceTab;
  // Going through an empty list makes tab `a` leave and come anew, though its id is the same in
  // each test.
  useWorkspaceStore.getState().setTabs([]);
  useWorkspaceStore.getState().setTabs([tab('a')]);
});
afterEach(() => {
  // Unmounting comes first, while the stubbed `electronAPI` is still there for effects that clean
  // up.
  cleanup();
  vi.unstubAllGlobals();
});

let chains: Record<string, ReturnType<typeof useChainOrder>>;

/**
 * Stores the hook's result on each render, so that after an `act` the tests read the newest order
 * and call the newest setters through `chains`.
 */
function Chain({ id }: { id: string }) {
  const chain = useChainOrder(id, 'M');
  chains = { ...chains, [id]: chain };
  return <OptionStrategyOrderTicket widgetId={id} profile={PROFILE} expiration="202609" />;
}

/**
 * The returned function renders another set of chains over the same trading core: a chain that
 * isn't named is unmounted, and one named again later is mounted afresh.
 */
function openChains(...ids: string[]) {
  const core = createTradingCore();
  act(() => {
    const option = { exchangeId: 'DCE', productClass: '2', priceTick: 0.5, maxLimitOrderVolume: 100 };
    core.store.applyStatePatch({
      instruments: CODES.map((instrumentId) => sampleInstrument({ instrumentId, ...option })),
      isLoggedIn: true,
      wsStatus: 'connected',
    });
    // Reads the state patched just above, so it can't move before the patch.
    core.sessionRuntime.sync(core.store.getState());
    core.marketDataBus.publishBatch(
      CODES.map((instrumentId) => ({ instrumentId, lastPrice: 20 }) as MarketTick),
    );
  });
  const show = (shown: string[]) => (
    <CtpTradingContext value={core}>
      {shown.map((id) => (
        <Chain key={id} id={id} />
      ))}
    </CtpTradingContext>
  );
  const { rerender } = render(show(ids));
  return (...shown: string[]) => rerender(show(shown));
}

/**
 * Hands over the whole list of legs, not an addition: two legs and then three of them make a
 * ticket of three.
 */
const pick = (id: string, codes = CODES) =>
  act(() => chains[id]!.setLegs({ optionLegs: codes.map(leg), underlyingLegs: [] }));
const legsOf = (id: string) => chains[id]!.order.optionLegs.map(({ contract_code }) => contract_code);

it('sends the legs as one batch, says which was refused, and leaves none of them for the next order', async () => {
  answers = ({ instrumentId }) =>
    instrumentId === CODES[2]
      ? { success: false, errorCode: 'x', errorMessage: '资金不足' }
      : { success: true, clientOrderId: instrumentId };
  openChains('one');
  pick('one');
  fireEvent.click(screen.getByRole('button', { name: /^提交 4 个合约/ }));
  // The ticket is gone within the click, before any answer, because `send` sets the progress ahead
  // of its first `await`.
  expect(screen.queryByRole('dialog')).toBeNull();
  // The first notice says that the order is under way, the second how it ended. Both calls have to
  // be in before the order of commands is checked.
  await waitFor(() => expect(told).toHaveBeenCalledTimes(2));
  expect(commands).toEqual(['begin-strategy-batch', 'place-orders', 'end-strategy-batch']);
  expect(told.mock.calls.map(([notice]) => notice)).toEqual([
    { tone: 'loading', title: '委托提交中' },
    { tone: 'error', title: '策略委托部分失败', description: `已提交 3 个合约。\n${CODES[2]}: 资金不足` },
  ]);
  // The refused leg goes, too, although it was never placed.
  expect(legsOf('one')).toEqual([]);
  pick('one', [CODES[0]!]);
  // The button is there again for a new pick, so the sending state of the last order has not
  // stayed behind.
  screen.getByRole('button', { name: /^提交 1 个合约/ });
});

it('keeps the legs, and what was settled for them, while something else is looked at', () => {
  const show = openChains('one');
  pick('one');
  // The second button belongs to the second leg, so `CODES[1]` is the one missing below.
  fireEvent.click(screen.getAllByRole('button', { name: /移除/ })[1]!);
  expect(legsOf('one')).toEqual([CODES[0], CODES[2], CODES[3]]);
  const price = () => screen.getAllByRole('textbox', { name: /价格/ })[0] as HTMLInputElement;
  fireEvent.focus(price());
  fireEvent.change(price(), { target: { value: '23.5' } });
  fireEvent.blur(price());
  // With no chain named, the panel unmounts, and its cleanup hands the settled terms to the order.
  // The panel mounted by `show('one')` takes the price from there, not from state of its own.
  show();
  expect(screen.queryByRole('dialog')).toBeNull();
  show('one');
  expect(price().value).toBe('23.5');
});

it('drops the legs on Escape in their chain and with nothing in focus, not elsewhere on the desk', () => {
  openChains('one');
  // Picks afresh before each press, so the counts don't depend on each other: 4 means that the key
  // was ignored, 0 that the legs were dropped.
  const press = (element: Element) => {
    pick('one');
    fireEvent.keyDown(element, { key: 'Escape' });
    return legsOf('one').length;
  };
  const elsewhere = document.body.appendChild(document.createElement('button'));
  expect([press(elsewhere), press(document.body)]).toEqual([CODES.length, 0]);
  pick('one');
  fireEvent.pointerDown(elsewhere);
  // A drag has its own use for the key.
  expect(press(document.body)).toBe(CODES.length);
  fireEvent.pointerUp(elsewhere);
  elsewhere.remove();
  // Carries the `gs-id` that the ticket's `area` selector looks for, so what has focus inside it
  // counts as being in the chain.
  const chain = document.body.appendChild(document.createElement('div'));
  chain.setAttribute('gs-id', 'one');
  chain.innerHTML = '<button>卖价</button><input>';
  // An input keeps Escape for itself even inside the chain; a button there lets the ticket have
  // it.
  expect([press(chain.lastElementChild!), press(chain.firstElementChild!)]).toEqual([CODES.length, 0]);
  chain.remove();
});

const send = () => screen.getByRole('button', { name: /^提交/ });
const dropByKey = () => fireEvent.keyDown(document.body, { key: 'Escape' });

it('is sent from its chain by one press, once the legs could be read, and from elsewhere only reached', async () => {
  // A clock that stands still: only the values set below let time pass between a pick and a press.
  const now = vi.spyOn(performance, 'now').mockReturnValue(10_000);
  answers = ({ instrumentId }) => ({ success: true, clientOrderId: instrumentId });
  openChains('one');
  const addButton = (widgetId: string) => {
    const button = document.body.appendChild(document.createElement('button'));
    button.setAttribute('gs-id', widgetId);
    return button;
  };
  const [own, other] = [addButton('one'), addButton('other')];
  // Tells whether a ticket is still shown and whether the focus stayed. `[true, false]` means that
  // the key only moved the focus into the ticket, `[false, true]` that the order went out.
  const press = (element: HTMLElement) => {
    element.focus();
    fireEvent.keyDown(element, { key: 'Enter', shiftKey: true });
    return [screen.queryByRole('dialog') !== null, document.activeElement === element];
  };
  pick('one');
  // No time has passed since the pick, so even the chain's own press only reaches the ticket.
  expect(press(own)).toEqual([true, false]);
  now.mockReturnValue(10_000 + DOUBLE_PRESS_MS);
  // The wait is over by now, but the press comes from another widget, which can't send.
  expect(press(other)).toEqual([true, false]);
  // Another pick starts the wait again: the next press comes at the same instant and only reaches
  // the ticket, and the one after a further `DOUBLE_PRESS_MS` sends.
  pick('one', CODES.slice(0, 2));
  expect(press(own)).toEqual([true, false]);
  now.mockReturnValue(10_000 + 2 * DOUBLE_PRESS_MS);
  expect(press(own)).toEqual([false, true]);
  // Pressed once more while the order is on its way, and again below when no legs are left.
  // Neither may add a second `place-orders`.
  press(own);
  await waitFor(() => expect(legsOf('one')).toEqual([]));
  press(own);
  expect(commands.filter((command) => command === 'place-orders')).toHaveLength(1);
  now.mockRestore();
  for (const button of [own, other]) button.remove();
});

it('only hides behind another trading dialog, and comes back as it stood, deaf to the key that closed that', async () => {
  openChains('one');
  pick('one');
  fireEvent.click(screen.getAllByRole('button', { name: /移除/ })[1]!);
  const analysis = () => screen.getByRole('radio', { name: '盈亏分析' });
  fireEvent.click(analysis());
  const { claim, clear } = workspaceOrderDialogStore.getState();
  // Another dialog takes the trading slot of tab `a`, so the ticket loses its turn while its chain
  // stays mounted.
  act(() => claim('a', 'question', () => {}));
  expect(screen.queryByRole('dialog')).toBeNull();
  act(() => clear('a', 'question'));
  // The panel was unmounted in between, so the chosen view has to outlive the panel's own state.
  expect(analysis().getAttribute('aria-checked')).toBe('true');
  fireEvent.click(screen.getByRole('radio', { name: '策略下单' }));
  expect(send().textContent).toMatch(/^提交 3 个合约/);
  // A ticket that comes back by itself leaves the focus where it was.
  expect(document.activeElement).toBe(document.body);
  // Stands for the key press that closed the other dialog: right after the return it must not drop
  // the three legs.
  dropByKey();
  expect(legsOf('one')).toHaveLength(3);
  // The ticket is deaf for a while only, so each try presses the key again until one gets through.
  await waitFor(() => {
    dropByKey();
    expect(legsOf('one')).toEqual([]);
  });
});

it('shows one ticket of a tab, that of the last pick, and names in it what it does not send', () => {
  const dismissed = vi.fn();
  openChains('one', 'other');
  const { claim } = workspaceOrderDialogStore.getState();
  act(() => claim('a', 'question', dismissed));
  pick('one', CODES.slice(0, 2));
  // A pick dismisses the dialog that holds the slot, where a ticket without a new pick would have
  // waited behind it.
  expect(dismissed).toHaveBeenCalledOnce();
  pick('other', [CODES[2]!]);
  expect(send().textContent).toMatch(/^提交 1 个合约/);
  // The two legs of the first chain wait while the other has its turn, and the ticket names them
  // so that nobody takes them for part of this order.
  screen.getByText(`未计入此委托：买入 ${CODES[0]}、买入 ${CODES[1]}`);
  pick('one', CODES.slice(0, 3));
  expect(send().textContent).toMatch(/^提交 3 个合约/);
  screen.getByText(`未计入此委托：买入 ${CODES[2]}`);
  fireEvent.click(screen.getByRole('button', { name: /^取消/ }));
  // Cancelling drops only the legs of the chain on show. The turn passes to the other chain, whose
  // single leg is then the whole order, so the notice about waiting legs goes.
  expect(send().textContent).toMatch(/^提交 1 个合约/);
  expect(screen.queryByText(/未计入/)).toBeNull();
});

it('ends legs with their widget', () => {
  const show = (...ids: string[]) => {
    const widgets = ids.map((id) => ({ id, type: 'optionChain', config: {} }));
    const tab = { id: 'a', name: 'a', sort: 0, widgets } as unknown as WorkspaceTab;
    act(() => useWorkspaceStore.getState().setTabs([tab]));
  };
  show('one', 'other');
  const showChains = openChains('one', 'other');
  pick('one');
  pick('other', [CODES[0]!]);
  // Unmounting the chain alone leaves its legs waiting, as they would for a chain that is out of
  // sight. They end with the next line, when the widget leaves the tab.
  showChains('other');
  show('other');
  expect(screen.queryByText(/未计入/)).toBeNull();
  expect(legsOf('other')).toHaveLength(1);
});

// The last column is `wasBusy`, on which the panel decides: true keeps the legs for another try,
// and anything else drops them, since the order may have gone out.
it.each([
  ['an earlier order is still on its way', ctpError(ORDER_SUBMISSION_BUSY, '请勿重复操作'), '下单失败', true],
  ['nobody knows what became of it', ctpError('CTP_API_EXCEPTION', ''), '委托状态未知', undefined],
])('can be sent again only when nothing was tried: %s', async (_name, error, title, wasBusy) => {
  const order = { legId: '', kind: 'option', input: { instrumentId: CODES[0] } } as LegOrder;
  // The rejection must not come through: `sendChainOrder` resolves with an end that can be
  // described.
  const end = await sendChainOrder([order], () => Promise.reject(error));
  expect([end.describe(0).title, end.wasBusy]).toEqual([title, wasBusy]);
});

/**
 * Plays the later message by which an order that was accepted at first turns out to be refused.
 */
const refuseOrder = (refusedOrderId: string) =>
  noteRefusal({ type: 'notification', description: '', refusedOrderId } as CtpFeedback);

// Neither row counts as a strategy: the first has one contract in both parts, and the second says
// so with `false`. A single refusal therefore leaves the notice as it is.
it.each([
  ['one order in two parts', ['rb2610', 'rb2610'], undefined],
  ['the closing of several positions', ['rb2610', 'cu2605'], false],
])('takes the word back that %s was sent when all of it has been refused', (_name, contracts, isStrategy) => {
  told.mockClear();
  // `beforeEach` clears only `told`, so without this the calls of the row before would be counted
  // here.
  dropped.mockClear();
  // The ids contain the contracts of the row, so a refusal noted for one row can't match an order
  // of the other.
  const orders = contracts.map((instrumentId, index) => ({
    instrumentId,
    clientOrderId: `${contracts}-${index}`,
  }));
  tellOfOrders(() => ({ tone: 'success', title: '委托已提交' }), orders, 'id', isStrategy);
  refuseOrder(orders[0]!.clientOrderId);
  expect([told.mock.lastCall?.[0].title, dropped.mock.calls]).toEqual(['委托已提交', []]);
  refuseOrder(orders[1]!.clientOrderId);
  // Only with the second of two refusals is nothing left of what the notice said, and it is
  // dropped by its id.
  expect(dropped.mock.calls).toEqual([['id']]);
});

it('calls no strategy sent of which a leg was refused, at once or later', () => {
  told.mockClear();
  const legs = CODES.slice(0, 2).map((instrumentId) => ({
    instrumentId,
    clientOrderId: `id-${instrumentId}`,
  }));
  const refuse = (index: number) => refuseOrder(legs[index]!.clientOrderId);
  tellOfOrders(() => ({ tone: 'success', title: '策略委托已提交' }), legs, 'id');
  refuse(0);
  // The same legs are told of again after the first refusal, which is remembered: this notice
  // starts as a partial failure, not as a success.
  tellOfOrders(() => ({ tone: 'success', title: '策略委托已提交' }), legs, 'id');
  refuse(1);
  const notices = told.mock.calls.map(([{ title }]) => title);
  // One success, then a partial failure from the refusal and another from the second telling. Both
  // tellings still follow the second leg, so its refusal turns each of them into a failure, which
  // makes five notices.
  expect(notices).toEqual([
    '策略委托已提交',
    ...Array(2).fill('策略委托部分失败'),
    ...Array(2).fill('下单失败'),
  ]);
});

it('goes on saying that a leg may stand when another one is refused', () => {
  const notice = { tone: 'warning', title: '委托状态未知', description: 'm2609: 状态未知' } as const;
  tellOfOrders(() => notice, [{ instrumentId: 'rb2610', clientOrderId: 'beside-unknown' }], 'id');
  refuseOrder('beside-unknown');
  const description = 'm2609: 状态未知\nrb2610: 委托被拒绝';
  // Tone and title stay, because the order of unknown state may still stand; the refusal is only
  // added as a further line.
  expect(told.mock.lastCall?.[0]).toEqual({ ...notice, description });
});

it('says that nothing is left of an order whose replacement is refused after all', async () => {
  // The replacement is accepted at first, so the refusal can only arrive afterwards, through
  // `refuseOrder`.
  const repriceOrder = async () =>
    ({ status: 'submitted', clientOrderId: 'replacement', volume: 2 }) satisfies RepriceOrderResult;
  const input = { cancelInput: { orderSysId: '101', instrumentId: 'rb2610' }, newPrice: 3500 };
  tellTicketEnd(await sendAmendment(input, 1, { repriceOrder, readOrders: () => [] }), 'id');
  refuseOrder('replacement');
  // The second notice speaks of the old order as well: it was withdrawn to make room for the
  // replacement, so after the refusal neither stands.
  expect(told.mock.calls.map(([{ title, description }]) => [title, description])).toEqual([
    ['改单已提交', 'rb2610 2手 @ 3500'],
    ['新委托被拒绝', '原委托已撤：rb2610 2手 @ 3500'],
  ]);
});
