// @vitest-environment happy-dom
import { fireEvent, screen, within } from '@testing-library/react';
import { afterEach, beforeEach, expect, it, vi } from 'vitest';
import type { Position } from '@/ctp-trading/records/position';
import type { Fault } from '@/local-market/gateway/faults/fault';
import { OrdersWidget } from '@/renderer/pages/trading-tables/orders/OrdersWidget';
import { TradesWidget } from '@/renderer/pages/trading-tables/trades/TradesWidget';
import { WorkspaceOrderTicket } from '@/renderer/pages/workspace/orders/WorkspaceOrderTicket';
import { complete, pass } from './fake-time';
import { readCells, type ShownDesk, showDesk } from './shown-desk';
import { told } from './told-notices';

vi.mock('@/analytics/client-logger', () => ({ createLogger: () => ({ info() {}, warn() {}, error() {} }) }));
vi.mock('@/components/toast/toast', () => import('./told-notices'));

let desk: ShownDesk;
beforeEach(async () => {
  desk = await showDesk([OrdersWidget, TradesWidget], <WorkspaceOrderTicket />);
  told.length = 0;
});
afterEach(() => desk.close());

const ordersTable = () => screen.getByRole('grid', { name: '委托单' });
const click = (text: string | RegExp, place = document.body) =>
  fireEvent.click(within(place).getByText(text));
/** The newest order that works. */
const findRow = () => within(ordersTable()).getAllByText('撤单')[0]!.closest<HTMLElement>('tr[data-index]')!;

const STATUSES = { FILLED: '全部成交', CANCELED: '已撤单', REJECTED: '已撤单' };

/** Number, contract, lots, traded lots and status of every order, at the broker and on the screen. */
const readBroker = () =>
  desk.broker.readBook().account.orders.map(({ sysId, contractId, volume, traded, status }) => {
    const label = status === 'WORKING' ? (traded > 0 ? '部分成交' : '已提交') : STATUSES[status];
    return [sysId, contractId, String(volume), String(traded || '-'), label];
  });
const readTable = () => readCells(ordersTable(), '报单编号', '合约', '手数', '已成交', '状态');

const ACTIONS = {
  'one by its button': () => {
    click('撤单', findRow());
    click('确定撤单');
  },
  'one by a double click': () => {
    const row = findRow();
    fireEvent.click(row, { detail: 1 });
    fireEvent.click(row, { detail: 2 });
  },
  'two of three': () => {
    click(/^全部撤单/);
    fireEvent.click(screen.getAllByRole('checkbox')[0]!);
    click(/^撤单（2 笔/);
  },
  all: () => {
    click(/^全部撤单/);
    click(/^全部撤单（3 笔/);
  },
  'one for another price': () => {
    click('改单', findRow());
    const price = screen.getByLabelText<HTMLInputElement>(/委托价格/);
    fireEvent.change(price, { target: { value: String(Number(price.value) + 1) } });
    fireEvent.click(document.querySelector('[data-confirm-order]')!);
  },
};

const FAULTS = {
  accepted: [],
  refused: [{ kind: 'refuse', on: 'order.cancel', times: 3, code: '-1', message: 'CTP:系统忙' }],
  unanswered: [{ kind: 'drop-ack', on: 'order.cancel', times: 3 }],
  'sent without a session': [{ kind: 'expire-session' }],
} as const satisfies Record<string, readonly Fault[]>;

const LOST = ['撤单状态未知', '撤单失败'];
/** A line among the other good news, so that the notices of several don't lie over the buttons below them. */
const SENT = expect.stringMatching(/^撤单已提交 ./);
const ALL_SENT = '正在撤销全部委托 共 3 笔，结果请以委托状态为准';

/** What the user reads, and how many of three orders work in the end. */
it.each<[keyof typeof ACTIONS, keyof typeof FAULTS, string[], number]>([
  ['one by its button', 'accepted', [SENT], 2],
  ['one by its button', 'refused', ['撤单未发送'], 3],
  ['one by its button', 'unanswered', ['撤单状态未知'], 2],
  ['one by its button', 'sent without a session', LOST, 3],
  ['one by a double click', 'accepted', [SENT], 2],
  ['one by a double click', 'refused', ['撤单未发送'], 3],
  ['one by a double click', 'unanswered', ['撤单状态未知'], 2],
  ['one by a double click', 'sent without a session', LOST, 3],
  ['two of three', 'accepted', [SENT], 1],
  ['two of three', 'refused', ['撤单未发送'], 3],
  ['two of three', 'unanswered', ['撤单状态未知'], 1],
  ['two of three', 'sent without a session', [...LOST, '撤单失败'], 3],
  ['all', 'accepted', [ALL_SENT], 0],
  ['all', 'refused', [ALL_SENT, ...Array(3).fill('撤单失败')], 3],
  ['all', 'unanswered', [ALL_SENT], 0],
  // They are cancelled as soon as the session is back.
  ['all', 'sent without a session', [ALL_SENT], 0],
  ['one for another price', 'accepted', ['改单中', expect.stringMatching(/^改单已提交 ./)], 3],
  ['one for another price', 'refused', ['改单中', '改单未执行'], 3],
  ['one for another price', 'unanswered', ['改单中', '撤单结果未确认', '无法继续改单'], 2],
  ['one for another price', 'sent without a session', ['改单中', '改单未执行'], 3],
])('cancels %s, %s', async (what, fault, notices, left) => {
  desk.broker.misbehave(...FAULTS[fault]);
  ACTIONS[what]();
  await pass(12_000);
  expect(told).toEqual(notices);
  expect(readTable().sort()).toEqual(readBroker().sort());
  expect(readTable().filter(([, , , , status]) => status === '已提交')).toHaveLength(left);
});

it('shows as many lots of an order as there are in its trades', async () => {
  const { broker, terminal } = desk;
  const [{ instrumentId, exchangeId }] = Object.values(terminal.windows[0].state.positions) as [Position];
  broker.misbehave({ kind: 'partial-fill', times: 1, volume: 2, rest: 1 });
  const terms = { instrumentId, exchangeId, direction: 'LONG', offset: 'OPEN', volume: 40 } as const;
  const { contracts, quotes, now } = broker.readBook();
  const price = quotes.of(contracts.find(instrumentId, now())!, now()).asks.at(-1)!.price;
  await complete(terminal.windows[0].invoke({ type: 'place-order', input: { ...terms, price } }));
  await pass(5000);

  const trades = readCells(screen.getByRole('grid', { name: '成交' }), '报单编号', '合约', '手数');
  const lotsOf = (...order: (string | undefined)[]) =>
    trades
      .filter(([sysId, contract]) => sysId === order[0] && contract === order[1])
      .reduce((sum, [, , lots]) => sum + Number(lots), 0);
  expect(readTable()[0]?.[4]).toBe('部分成交');
  for (const [sysId, contract, , traded] of readTable())
    expect([sysId, contract, lotsOf(sysId, contract)]).toEqual([sysId, contract, Number(traded) || 0]);
});
