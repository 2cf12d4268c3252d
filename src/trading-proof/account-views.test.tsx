// @vitest-environment happy-dom
import { fireEvent, screen, within } from '@testing-library/react';
import { afterEach, beforeEach, describe, expect, it, vi } from 'vitest';
import type { PlaceOrderInput } from '@/ctp-trading/requests/place-order';
import { DEMO_TRADING_LOGIN } from '@/local-market/gateway/demo-login';
import type { Fault } from '@/local-market/gateway/faults/fault';
import { AccountSheetContent } from '@/renderer/pages/trading-tables/account/AccountSheetContent';
import { TradingSessionGate } from '@/renderer/pages/workspace/frame/TradingSessionGate';
import { complete, pass } from './fake-time';
import { type ShownDesk, showDesk } from './shown-desk';

vi.mock('@/analytics/client-logger', () => ({ createLogger: () => ({ info() {}, warn() {}, error() {} }) }));
let desk: ShownDesk;
beforeEach(async () => {
  desk = await showDesk(
    [],
    <TradingSessionGate>
      <AccountSheetContent showRuntimeLogs />
    </TradingSessionGate>,
  );
});
afterEach(() => desk.close());

const press = (name: string, place: HTMLElement = document.body) =>
  fireEvent.click(within(place).getByRole('button', { name }));
const amountOf = (label: string | RegExp, place: HTMLElement) =>
  Number(within(place).getByText(label).nextElementSibling?.textContent);

/** The bank takes its own time, whatever the clock of the test says. */
const bankHasAnswered = (before: number) =>
  vi.waitFor(() => expect(desk.broker.readBook().account.transfers).toHaveLength(before + 1), 10_000);
const NEVER_AT_THE_BANK = ['refuse', 'lose-request', 'expire-session'];

const UNSETTLED = '上一笔转账结果未知，请先核对转账明细，请勿重复转账。转账明细';

const on = (request: string) => ({ on: request, times: 1 });
const refuse = (request: string, code: string, message: string): Fault => ({
  kind: 'refuse',
  ...on(request),
  code,
  message,
});

it('sends no second transfer before the user has looked at what became of the first', async () => {
  const { transfers } = desk.broker.readBook().account;
  press('资金转账');
  await pass(500);
  const column = () => screen.getByRole('region', { name: '资金转入(入金)' });
  const enter = () =>
    fireEvent.change(within(column()).getByLabelText('转账金额'), { target: { value: '5' } });
  const isOffered = () =>
    !within(column()).getByRole<HTMLButtonElement>('button', { name: '资金转入(入金)' }).disabled;
  enter();
  desk.broker.misbehave({ kind: 'lose-answer', on: 'bank_transfer.deposit', times: 1 });
  press('资金转入(入金)', column());
  press('Close');
  await bankHasAnswered(transfers.length);
  await pass(21_000);
  press('资金转账');
  await pass(500);
  enter();
  expect([screen.getByRole('status').textContent, isOffered()]).toEqual([UNSETTLED, false]);
  press('转账明细', screen.getByRole('status'));
  await pass(500);
  press('资金转账', screen.getByRole('dialog'));
  enter();
  expect(isOffered()).toBe(true);
});

describe('money', () => {
  const UNANSWERED = '没有收到答复，转账结果未知，请到转账明细查看，请勿重试。转账明细';
  const SILENT = '银行处理超时，请到转账明细查看，请勿重试。转账明细';

  /** What the user reads in the end, whether the money has moved, and whether he may send more. */
  it.each<[string, Fault | undefined, string, boolean, boolean]>([
    ['moves', undefined, '转账成功 可至转账明细查看', true, true],
    [
      'moves unacknowledged',
      { kind: 'drop-ack', ...on('bank_transfer.deposit') },
      '转账成功 可至转账明细查看',
      true,
      true,
    ],
    ['is refused', refuse('bank_transfer.deposit', 'TRADER_NOT_READY', ''), '交易柜台未就绪', false, true],
    [
      'is refused by the bank',
      { kind: 'refuse-transfer', times: 1, message: '系统维护中' },
      '系统维护中',
      false,
      true,
    ],
    ['never arrives', { kind: 'lose-request', ...on('bank_transfer.deposit') }, UNANSWERED, false, false],
    [
      'moves without a word',
      { kind: 'lose-answer', ...on('bank_transfer.deposit') },
      UNANSWERED,
      true,
      false,
    ],
    ['moves, and the bank is silent', { kind: 'bank-silence', times: 1 }, SILENT, true, false],
    ['meets a lost session', { kind: 'expire-session' }, '交易连接已断开，转账没有发出', false, true],
  ])('%s', async (_fate, fault, text, isMoved, mayRepeat) => {
    press('资金转账');
    await pass(500);
    const readColumn = () => screen.getByRole('region', { name: '资金转入(入金)' });
    const enter = (label: string, value: string) =>
      fireEvent.change(within(readColumn()).getByLabelText(label), { target: { value } });
    enter('转账金额', '1234');
    enter('资金账户密码', DEMO_TRADING_LOGIN.fundPassword);
    enter('银行账户密码', DEMO_TRADING_LOGIN.bankPassword);
    const { ledger, transfers } = desk.broker.readBook().account;
    if (fault) desk.broker.misbehave(fault);
    press('资金转入(入金)', readColumn());
    if (!fault || !NEVER_AT_THE_BANK.includes(fault.kind)) await bankHasAnswered(transfers.length);
    await pass(21_000);
    expect(screen.getByRole('status').textContent).toBe(text);
    expect(desk.broker.readBook().account.ledger.deposit - ledger.deposit).toBe(isMoved ? 1234 : 0);
    expect(within(readColumn()).getByLabelText<HTMLInputElement>('资金账户密码').value).toBe('');
    enter('转账金额', '1');
    const button = within(readColumn()).getByRole<HTMLButtonElement>('button', { name: '资金转入(入金)' });
    expect(button.disabled).toBe(!mayRepeat);
  });
});

it('offers transfers again when the bank has left a question for its balance unanswered', async () => {
  press('资金转账');
  await pass(500);
  press('银行账户', screen.getByRole('dialog'));
  desk.broker.misbehave({ kind: 'bank-silence', times: 1 });
  press('查询银行余额');
  await pass(100);
  press('Close');
  press('资金转账');
  await pass(500);
  expect(screen.queryByRole('status')).toBeNull();
  const column = within(screen.getByRole('region', { name: '资金转入(入金)' }));
  const button = column.getByRole<HTMLButtonElement>('button', { name: '资金转入(入金)' });
  fireEvent.change(column.getByLabelText('转账金额'), { target: { value: '5' } });
  expect(button.disabled).toBe(true);
  await vi.waitFor(() => expect(button.disabled).toBe(false), 10_000);
});

it('keeps a transfer that was being typed over a short break of the session, without the passwords', async () => {
  press('资金转账');
  await pass(500);
  const column = within(screen.getByRole('region', { name: '资金转入(入金)' }));
  const fields = ['转账金额', '资金账户密码'].map((label) => column.getByLabelText<HTMLInputElement>(label));
  const button = column.getByRole<HTMLButtonElement>('button', { name: '资金转入(入金)' });
  for (const field of fields) fireEvent.change(field, { target: { value: '5' } });
  desk.broker.misbehave({ kind: 'lose-trader', ms: 1000 });
  await pass(500);
  expect(button.disabled).toBe(true);
  await pass(6000);
  expect([button.disabled, ...fields.map(({ value }) => Number(value))]).toEqual([false, 5, 0]);
});

it('reads the same of the account here, in its details and at the broker', async () => {
  desk.broker.stopMarket();
  await pass(6000);
  const { account } = desk.broker.readBook();
  const { funds, claims } = desk.broker.readBook().value();
  press('查询资金');
  await pass(500);
  const details = screen.getByRole('dialog');
  const summary = screen.getByText('上次结算准备金').closest('dl')!;
  for (const [label, amount] of [
    ['可用资金', funds.available],
    ['占用保证金', claims.margin],
    ['冻结保证金', claims.frozenMargin],
    ['持仓盈亏', claims.positionProfit],
    ['平仓盈亏', account.ledger.closeProfit],
    ['手续费', account.ledger.commission],
  ] as const) {
    expect([label, amountOf(label, summary)]).toEqual([label, expect.closeTo(amount, 1)]);
    expect([label, amountOf(`${label}：`, details)]).toEqual([label, expect.closeTo(amount, 1)]);
  }
  expect(amountOf('动态权益：', details)).toBeCloseTo(funds.balance, 1);
});

it.each<[string, Fault | undefined, RegExp]>([
  ['arrives', undefined, /资金状况/],
  ['is not there', refuse('settlement.history.query', 'NOT_FOUND', 'SETTLEMENT not found'), /未查询到结算单/],
  ['is refused', refuse('settlement.history.query', '-1', 'CTP:系统忙'), /^CTP:系统忙$/],
  ['is lost', { kind: 'lose-answer', ...on('settlement.history.query') }, /^查询超时，请稍后重试。$/],
  ['meets a lost session', { kind: 'expire-session' }, /^会话已失效$/],
])('a statement %s', async (_fate, fault, text) => {
  press('查询结算单');
  if (fault) desk.broker.misbehave(fault);
  press('查询', screen.getByRole('dialog'));
  await pass(21_000);
  expect(document.querySelector('pre')?.textContent).toMatch(text);
});

it('takes as much margin for an order as was said before it', async () => {
  const [window] = desk.terminal.windows;
  const { account, contracts, quotes, now } = desk.broker.readBook();
  const isHeld = (id: string) => account.holdings.some(({ contractId }) => contractId === id);
  const contract = desk.broker.contractIds
    .map((id) => contracts.find(id, now())!)
    .find(({ id, kind }) => kind === 'future' && !isHeld(id))!;
  desk.broker.stopMarket();
  const input: PlaceOrderInput = {
    instrumentId: contract.id,
    exchangeId: contract.exchange,
    direction: 'LONG',
    offset: 'OPEN',
    price: quotes.of(contract, now()).asks.at(-1)!.price,
    volume: 1,
  };
  const preview = await complete(
    window.invoke({ type: 'query-order-margin-preview', inputs: [{ legId: 'a', input }] }),
  );
  const marginNow = () => desk.broker.readBook().value().claims.margin;
  const before = marginNow();
  await complete(window.invoke({ type: 'place-order', input }));
  await pass(6000);
  expect(marginNow() - before).toBeGreaterThan(0);
  expect(preview.totalMargin / (marginNow() - before)).toBeCloseTo(1, 2);
  expect(amountOf('占用保证金', screen.getByText('占用保证金').closest('dl')!)).toBeCloseTo(marginNow(), 1);
});
