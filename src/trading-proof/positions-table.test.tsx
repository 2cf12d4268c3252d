// @vitest-environment happy-dom
import { fireEvent, screen, within } from '@testing-library/react';
import type { ReactNode } from 'react';
import { afterEach, beforeEach, expect, it, vi } from 'vitest';
import { type Direction, formatDirection } from '@/ctp-trading/vocabulary/directions';
import { volumeOf } from '@/local-market/gateway/exchange/holdings';
import type { Fault } from '@/local-market/gateway/faults/fault';
import type { WidgetBodyProps } from '@/renderer/ground/desk/catalogue/widget-view';
import { AccountSummaryWidget } from '@/renderer/pages/trading-tables/account/AccountSummaryWidget';
import { PositionsWidget } from '@/renderer/pages/trading-tables/positions/PositionsWidget';
import { TradingSessionGate } from '@/renderer/pages/workspace/frame/TradingSessionGate';
import { useCtpMarketDataBus } from '@/renderer/shared/trading/provider/hooks';
import type { MarketDataBus } from '@/renderer/shared/trading/quotes/market-data-bus';
import { complete, pass } from './fake-time';
import { readRows, type ShownDesk, showDesk } from './shown-desk';
import { told } from './told-notices';

vi.mock('@/analytics/client-logger', () => ({ createLogger: () => ({ info() {}, warn() {}, error() {} }) }));
vi.mock('@/components/toast/toast', () => import('./told-notices'));

/** The contracts whose live cells are drawn, one for each drawing. */
const drawn = vi.hoisted(() => [] as string[]);
vi.mock('@/renderer/shared/trading/quotes/LiveQuote', async (importOriginal) => ({
  ...(await importOriginal<object>()),
  LiveQuote({ instrumentId, children }: { instrumentId: string; children: ReactNode }) {
    drawn.push(instrumentId);
    return children;
  },
}));

const Positions = (props: WidgetBodyProps) => (
  <TradingSessionGate>
    <PositionsWidget {...props} />
  </TradingSessionGate>
);

let bus: MarketDataBus;
function Probe() {
  bus = useCtpMarketDataBus();
  return null;
}

let desk: ShownDesk;
beforeEach(async () => {
  document.body.innerHTML = '<div id="workspace-drawing-area"></div>';
  desk = await showDesk([Positions, AccountSummaryWidget], <Probe />);
  told.length = 0;
});
afterEach(() => desk.close());

const table = () => screen.getByRole('treegrid', { name: '持仓' });
const findRow = (id: string) => within(table()).getAllByText(id)[0]!.closest<HTMLElement>('tr[data-index]')!;
const click = (text: string, place: HTMLElement) => fireEvent.click(within(place).getByText(text));

/** Contract, side and lots of every position, at the broker and on the screen. */
const readBroker = () =>
  desk.broker
    .readBook()
    .account.holdings.map((held) => `${held.contractId} ${formatDirection(held.side)} ${volumeOf(held)}`);
const readTable = () =>
  readRows(table())
    .filter(([, side]) => side !== '-')
    .map((cells) => cells.slice(0, 3).join(' '));

/** Of these rb2705 has lots of today and earlier ones, which are closed apart. */
const CHOSEN = ['m2705', 'rb2705'];
const readChosen = () => readTable().filter((line) => CHOSEN.includes(line.split(' ')[0]!));

const FAULTS = {
  accepted: [],
  refused: [{ kind: 'refuse', on: 'order.new', times: 9, code: '-1', message: 'CTP:系统忙' }],
  unanswered: [{ kind: 'drop-ack', on: 'order.new', times: 9 }],
  lost: [{ kind: 'lose-request', on: 'order.new', times: 9 }],
  'sent without a session': [{ kind: 'expire-session' }],
} as const satisfies Record<string, readonly Fault[]>;

const HELD = ['m2705 买 10', 'rb2705 买 25'];
const UNKNOWN = '委托状态未知';
const STARTED = '反手任务已启动 2 笔将在全部平仓成交后提交反向开仓';
const STOPPED = '反手任务已停止';
/** A stop on the contract outlives its position. */
const LEFT_BEHIND = '条件单仍在等待';

/** What the user reads, and what is held in the end: never more is closed or opened than was asked for. */
it.each<['平仓' | '锁仓' | '反手', keyof typeof FAULTS, string[], string[]]>([
  ['平仓', 'accepted', ['批量委托已提交 3 笔', LEFT_BEHIND], []],
  ['平仓', 'refused', ['下单失败'], HELD],
  // The orders themselves are reported all the same.
  ['平仓', 'unanswered', ['批量委托已提交 3 笔', LEFT_BEHIND], []],
  ['平仓', 'lost', [UNKNOWN, UNKNOWN], HELD],
  ['平仓', 'sent without a session', ['下单失败'], HELD],
  [
    '锁仓',
    'accepted',
    ['批量委托已提交 2 笔'],
    ['m2705 买 10', 'm2705 卖 10', 'rb2705 买 25', 'rb2705 卖 25'],
  ],
  ['锁仓', 'refused', ['下单失败'], HELD],
  ['锁仓', 'lost', [UNKNOWN, UNKNOWN], HELD],
  ['锁仓', 'sent without a session', ['下单失败'], HELD],
  ['反手', 'accepted', [STARTED, LEFT_BEHIND], ['m2705 卖 10', 'rb2705 卖 25']],
  ['反手', 'refused', [STOPPED, STOPPED], HELD],
  ['反手', 'unanswered', [STARTED, LEFT_BEHIND], ['m2705 卖 10', 'rb2705 卖 25']],
  ['反手', 'lost', [STOPPED, STOPPED, UNKNOWN, UNKNOWN], HELD],
  ['反手', 'sent without a session', [STOPPED, STOPPED], HELD],
])('%s of two positions, %s', async (action, fault, notices, left) => {
  for (const id of CHOSEN) fireEvent.click(findRow(id), { ctrlKey: true });
  desk.broker.misbehave(...FAULTS[fault]);
  click(action, screen.getByRole('toolbar'));
  fireEvent.click(screen.getByRole('button', { name: new RegExp(`^确认${action}`) }));
  await pass(6000);
  expect(told).toEqual(notices);
  expect(readChosen()).toEqual(left);
  expect(readTable().sort()).toEqual(readBroker().sort());
});

const close = (id: string) => {
  click('平仓', findRow(id));
  fireEvent.click(screen.getByRole('button', { name: /^确认平仓/ }));
};

it('closes no lot that another order is closing already', async () => {
  // One of two bonds is being sold.
  close('T2703');
  await pass(2000);
  expect(told.splice(0)).toEqual(['下单失败']);
  expect(readTable()).toContain('T2703 买 2');

  // Of the earlier lots some are, of those of today none.
  const [window] = desk.terminal.windows;
  const price = (window.quotes.get('rb2705') ?? bus.getLatest('rb2705'))!.lastPrice + 50;
  const terms = { instrumentId: 'rb2705', exchangeId: 'SHFE', direction: 'SHORT', volume: 4 } as const;
  await complete(
    window.invoke({ type: 'place-order', input: { ...terms, offset: 'CLOSEYESTERDAY', price } }),
  );
  close('rb2705');
  await pass(2000);
  expect(told).toEqual(['部分委托未提交']);
  expect(readTable()).toContain('rb2705 买 20');
  expect(readTable().sort()).toEqual(readBroker().sort());
});

it('closes once, however often it is asked to', async () => {
  close('rb2705');
  close('rb2705');
  await pass(2000);
  expect(told).toEqual(['下单失败', '委托已提交 2 笔', LEFT_BEHIND]);
  expect(readChosen()).toEqual(['m2705 买 10']);
});

/** Two lots of each contract. */
async function open(direction: Direction, contracts: Readonly<Record<string, string>>): Promise<void> {
  for (const [instrumentId, exchangeId] of Object.entries(contracts)) {
    const price = bus.getLatest(instrumentId)!.lastPrice + (direction === 'LONG' ? 20 : -20);
    const input = { instrumentId, exchangeId, direction, offset: 'OPEN', volume: 2, price } as const;
    await complete(desk.terminal.windows[0].invoke({ type: 'place-order', input }));
  }
  await pass(3000);
}
const readLeftOut = () => screen.queryByText(/^持仓已增加/)?.textContent;

it.each([
  ['平仓', '100%', 'm2705'],
  ['平仓', '50%', undefined],
  ['反手', '100%', 'm2705'],
  ['锁仓', '100%', undefined],
  ['全平', '50%', 'm2705、rb2705'],
])('%s, with %s chosen, leaves out the lots that come while it asks: %s', async (action, part, leftOut) => {
  // On the other side, as earlier locks that are filled.
  await open('SHORT', { m2705: 'DCE' });
  fireEvent.click(screen.getAllByRole('button', { name: '平仓 m2705手数' })[0]!);
  fireEvent.click(screen.getByText(part));
  if (action === '全平') fireEvent.click(findRow('m2705'), { ctrlKey: true });
  const place = action === '全平' ? screen.getByRole('toolbar') : findRow('m2705');
  fireEvent.click(within(place).getByText(new RegExp(`^${action}`)));
  await pass(2000);
  expect(readLeftOut()).toBeUndefined();
  await open('SHORT', { m2705: 'DCE', rb2705: 'SHFE' });
  expect(readLeftOut()).toBe(leftOut && `持仓已增加，新增部分不在其中：${leftOut}`);
});

it('closes also the lots that have come once a break of the session has it ask anew', async () => {
  click('平仓', findRow('m2705'));
  await open('LONG', { m2705: 'DCE' });
  expect(readLeftOut()).toContain('m2705');
  desk.broker.misbehave({ kind: 'lose-trader', ms: 2000 });
  await pass(7000);
  expect(readLeftOut()).toBeUndefined();
  fireEvent.click(screen.getByRole('button', { name: /^确认平仓/ }));
  await pass(2000);
  expect(readChosen()).toEqual(['rb2705 买 25']);
});

it('goes on asking after a short break of the session, for orders that hold in the new one', async () => {
  fireEvent.click(screen.getByRole('button', { name: '平仓 rb2705手数' }));
  fireEvent.change(screen.getByLabelText('自定义平仓手数'), { target: { value: '3' } });
  click('锁仓', findRow('m2705'));
  fireEvent.click(screen.getByText('最新价'));
  const confirm = () => screen.getByRole<HTMLButtonElement>('button', { name: /^确认锁仓/ });
  const readMode = () => screen.getByText('最新价').getAttribute('aria-pressed');
  desk.broker.misbehave({ kind: 'lose-trader', ms: 2000 });
  await pass(1000);
  expect([screen.queryByRole('treegrid'), confirm().disabled]).toEqual([null, true]);
  await pass(6000);
  expect([confirm().disabled, readMode()]).toEqual([false, 'true']);
  expect(findRow('rb2705').textContent).toContain('平仓 3 手');
  fireEvent.click(screen.getByText('对价'));
  // A lock names the login that it was planned in, and is refused in another.
  fireEvent.click(confirm());
  await pass(2000);
  expect(readChosen()).toEqual(['m2705 买 10', 'm2705 卖 10', 'rb2705 买 25']);
});

it('declares the exercise of an option', async () => {
  click('行权', findRow('m2705-C-3000'));
  const button = screen.getByRole('button', { name: '确定' });
  fireEvent.click(button);
  // Out of the money it asks once more.
  fireEvent.click(button);
  await pass(2000);
  expect(told).toEqual(['行权下单成功']);
  const [declared] = desk.broker.readBook().account.execOrders.slice(-1);
  expect(declared).toMatchObject({ contractId: 'm2705-C-3000', volume: 10 });
});

it('adds up to the floating profit of the account, and to what the broker has', async () => {
  desk.broker.stopMarket();
  await pass(1000);
  const columns = within(table())
    .getAllByRole('columnheader')
    .map(({ textContent }) => textContent);
  const total = table().querySelectorAll('tfoot td')[columns.indexOf('浮动盈亏')]?.textContent;
  const profits = desk.broker
    .readBook()
    .value()
    .holdings.map(({ holding, contract, last }) => {
      const sign = holding.side === 'LONG' ? 1 : -1;
      const gained = holding.lots.reduce((sum, lot) => sum + (last - lot.openPrice) * lot.volume, 0);
      return sign * gained * contract.multiplier;
    });
  expect(total).toBe(profits.reduce((sum, profit) => sum + profit, 0).toFixed(2));
  expect(screen.getByText('浮动盈亏', { selector: 'dt' }).nextSibling?.textContent).toBe(total);
});

it('draws the cells of a contract alone when its quote moves', async () => {
  desk.broker.stopMarket();
  await pass(1000);
  drawn.length = 0;
  const tick = bus.getLatest('rb2705')!;
  bus.publishBatch([{ ...tick, lastPrice: tick.lastPrice + 5 }]);
  await pass(500);
  expect(new Set(drawn)).toEqual(new Set(['rb2705']));
});
