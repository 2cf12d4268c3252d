import { expect, it, vi } from 'vitest';
import type { BankTransferSerial, BankTransferStage } from '@/ctp-trading/requests/bank-transfer';
import { sendFollowed } from './send-followed';
import { createTransferDesk, type TransferActions } from './transfer-desk';

const told = vi.hoisted(() => vi.fn());
vi.mock('../../../shared/order-tickets/sending/order-notice', () => ({ showOrderNotice: told }));

it('keeps the transfers that were there when their next query fails, and calls no failure an empty list', async () => {
  const answers = [
    { items: [{ futureSerial: 1, bankAccount: '6222000011112222' }], errorCode: '', errorMsg: '' },
    { items: [], errorCode: '', errorMsg: '查询超时' },
  ];
  const nothing = async () => ({ items: [], errorCode: 'TRADER_NOT_READY', errorMsg: '' });
  const actions = {
    queryBankTransferInflight: async () => ({ stage: null }),
    queryBankContractBanks: nothing,
    queryBankSignedAccounts: nothing,
    queryBankTransferSerials: async () => answers.shift(),
  } as unknown as TransferActions;
  const desk = createTransferDesk({ actions, listen: () => () => {} });
  desk.open();
  const numbers = async () => {
    await desk.refreshSerials();
    const { serials, failures } = desk.store.getState();
    return [serials.map(({ futureSerial }: BankTransferSerial) => futureSerial), failures.serials];
  };
  expect([await numbers(), await numbers()]).toEqual([
    [[1], false],
    [[1], true],
  ]);
  expect(desk.store.getState().failures.banks).toBe(true);
});

it.each([
  ['left to the user', { stage: 'unanswered' }, null],
  ['still looked for', { stage: 'unknown', reqId: 'r', direction: 'deposit' }, 'unknown'],
])('a transfer without an answer whose record is %s locks: %o', async (_case, inflight, lock) => {
  let listener: (stage: BankTransferStage) => void = () => {};
  const actions = {
    queryBankTransferInflight: async () => inflight,
    queryBankContractBanks: () => new Promise(() => {}),
    queryBankTransferSerials: async () => ({ items: [], errorCode: '', errorMsg: '' }),
    settleBankTransfer: () => {},
  } as unknown as TransferActions;
  const desk = createTransferDesk({
    actions,
    listen: (heard) => {
      listener = heard;
      return () => {};
    },
  });
  desk.open();
  listener({ reqId: 'r', direction: 'deposit', stage: 'unknown', errorMsg: '' });
  expect(desk.store.getState().lock).toBe('unknown');
  await desk.refreshSerials();
  expect(desk.store.getState().lock).toBe(lock);
});

it('stays locked by a transfer without an answer when the bank tells a balance', () => {
  let tell: (stage: BankTransferStage) => void = () => {};
  const listen = (listener: typeof tell) => {
    tell = listener;
    return () => {};
  };
  const actions = { queryBankTransferInflight: () => new Promise(() => {}) } as unknown as TransferActions;
  const desk = createTransferDesk({ actions, listen });
  desk.open();
  desk.store.setState({ lock: 'unanswered' });
  tell({ reqId: 'b', direction: 'balance', stage: 'succeeded', errorMsg: '' });
  expect(desk.store.getState().lock).toBe('unanswered');
});

it.each([
  ['refused by the bank', true, { stage: 'failed', errorMsg: '余额不足' }, ['资金转入失败']],
  ['not answered by the bank', true, { stage: 'unknown' }, ['资金转入结果未知']],
  ['refused by the counter', false, undefined, ['资金转入失败']],
  ['done', true, { stage: 'succeeded' }, []],
  ['still at the bank when a later one fails', true, { reqId: 'later', stage: 'failed' }, []],
])(
  'of a transfer that is %s a notice tells once its dialog is closed',
  async (_fate, success, end, titles) => {
    told.mockClear();
    let listener: (stage: BankTransferStage) => void = () => {};
    let isSeen = true;
    const listen = (heard: typeof listener) => {
      listener = heard;
      return () => {};
    };
    await sendFollowed({ direction: 'deposit', listen, isSeen: () => isSeen }, async () => {
      isSeen = false;
      return { success, reqId: 'r', errorCode: success ? '' : 'X', errorMessage: '' };
    });
    if (end) listener({ reqId: 'r', direction: 'deposit', errorMsg: '', ...end } as BankTransferStage);
    expect(told.mock.calls.map(([{ title }]) => title)).toEqual(titles);
  },
);
