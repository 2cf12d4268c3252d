import { expect, it } from 'vitest';
import type { BankTransferSerial } from '@/ctp-trading/requests/bank-transfer';
import { createTransferDesk, type TransferActions } from './transfer-desk';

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
