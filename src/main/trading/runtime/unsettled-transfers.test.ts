import { expect, it } from 'vitest';
import type {
  BankRequestAck,
  BankTransferInput,
  BankTransferStage,
  UnsettledTransfer,
} from '@/ctp-trading/requests/bank-transfer';
import { TradingStore } from '@/ctp-trading/state/trading-store';
import { TradingEventEmitter } from '../events/trading-event-emitter';
import { UnsettledTransfers } from './unsettled-transfers';

const INPUT: BankTransferInput = {
  bankId: '1',
  bankAccount: '6222',
  currencyId: 'CNY',
  fundPassword: 'secret',
  bankPassword: 'secret',
  amount: 500,
};
const SILENT = { debug: () => {}, info: () => {}, warn: () => {}, error: () => {} };

/** Terminals on one computer, one after the other. */
function createComputer() {
  const disk = new Map<string, string>();
  const storage = {
    readUnsettledTransfer: (account: string) => JSON.parse(disk.get(account) ?? 'null') ?? undefined,
    saveUnsettledTransfer: (account: string, transfer?: UnsettledTransfer) =>
      void (transfer ? disk.set(account, JSON.stringify(transfer)) : disk.delete(account)),
  };
  const start = (accountId = '1', tradingDay = '20261210') => {
    const emitter = new TradingEventEmitter();
    const store = new TradingStore();
    store.setState({ tradingDay, currentSiteId: 's', account: { ...store.getState().account, accountId } });
    return { emitter, transfers: new UnsettledTransfers(emitter, store, storage, SILENT) };
  };
  return { disk, start };
}

const ack = (fields: Partial<BankRequestAck>) => async () => ({
  success: false,
  reqId: 'r1',
  errorCode: '',
  errorMessage: '',
  ...fields,
});
const TAKEN = ack({ success: true });
const stageOf = async (transfers: UnsettledTransfers) => (await transfers.describe(() => undefined)).stage;
const stage = (fields: Partial<BankTransferStage>): BankTransferStage => ({
  reqId: 'r1',
  direction: 'deposit',
  stage: 'succeeded',
  errorMsg: '',
  ...fields,
});

it.each<[string, () => Promise<BankRequestAck>, BankTransferStage | undefined, boolean]>([
  ['was taken', TAKEN, undefined, true],
  ['was never answered', ack({}), undefined, true],
  ['may have reached the bank', TAKEN, stage({ stage: 'unknown' }), true],
  ['stood beside another that has ended', TAKEN, stage({ reqId: 'r0' }), true],
  ['has succeeded', TAKEN, stage({}), false],
  ['has failed', TAKEN, stage({ stage: 'failed' }), false],
  ['was refused', ack({ errorCode: 'TRADER_NOT_READY' }), undefined, false],
  ['was not sent', () => Promise.reject(new Error('未连接')), undefined, false],
])('knows after a restart whether a transfer is open that %s', async (_case, send, last, isOpen) => {
  const { disk, start } = createComputer();
  const { emitter, transfers } = start();
  const sending = transfers.follow('deposit', INPUT, () => {
    expect([...disk.keys()]).toEqual(['s|1']);
    expect(disk.get('s|1')).not.toContain('secret');
    return send();
  });
  await sending.catch(() => {});
  if (last) emitter.emit('bankTransferStage', last);
  expect(await stageOf(start().transfers)).toBe(isOpen ? 'unanswered' : null);
});

it('forgets it with its day, and when the user has seen the records; other accounts are free', async () => {
  const { start } = createComputer();
  await start().transfers.follow('withdraw', INPUT, TAKEN);
  const { transfers } = start();
  const stages = () =>
    Promise.all([transfers, start('2').transfers, start('1', '20261211').transfers].map(stageOf));
  expect(await stages()).toEqual(['unanswered', null, null]);
  transfers.settle();
  expect(await stages()).toEqual([null, null, null]);
});

it('finds one again that was sent before the number of its account was known', async () => {
  const { disk, start } = createComputer();
  await start('-').transfers.follow('deposit', INPUT, TAKEN);
  const { transfers } = start('1');
  expect(await stageOf(transfers)).toBe('unanswered');
  transfers.settle();
  expect([...disk.keys()]).toEqual([]);
});

it('sends no second one, and calls none unanswered, while the first is on its way', async () => {
  const { transfers } = createComputer().start();
  let answer = (_ack: BankRequestAck) => {};
  const first = transfers.follow('deposit', INPUT, () => new Promise((resolve) => (answer = resolve)));
  const known = stageOf(transfers);
  await expect(transfers.follow('deposit', INPUT, TAKEN)).rejects.toThrow('正在提交');
  answer(await ack({ errorCode: 'INVALID_BANK' })());
  await first;
  expect(await known).toBeNull();
  expect(await transfers.follow('deposit', INPUT, TAKEN)).toMatchObject({ success: true });
});
