import type { GatewayData } from '@/gateway-protocol/message';
import { readText } from '@/gateway-protocol/read-values';
import type { Counter } from '../counter';
import { BankDesk, type BankRequest } from '../desk/bank-desk';
import type { Refusal } from '../desk/refusal';
import type { BankTransfer, TransferDirection } from '../exchange/bank';
import type { FaultPlan } from '../faults/fault-plan';
import type { TradingSession } from '../session/trading-session';
import { pushRows } from './account-feed';
import { accountDetailRow } from './account-rows';
import { dateField, timeField } from './order-rows';
import { pause } from './pause';
import type { Handler, Handlers, Reply } from './reply';

type BankRequestType =
  | 'account.detail.query'
  | 'bank_transfer.contract_banks.query'
  | 'bank_transfer.signed_accounts.query'
  | 'bank_transfer.serials.query'
  | 'bank_transfer.deposit'
  | 'bank_transfer.withdraw'
  | 'bank_transfer.bank_balance.query';

/** Banks take their time. */
const BANK_MS = 600;

/** CTP's business codes of transfers that the futures side begins. */
const TRADE_CODES: Readonly<Record<TransferDirection, string>> = { deposit: '202001', withdraw: '202002' };

const REFUSALS = {
  notLoggedIn: { code: 'NOT_LOGGED_IN', message: '尚未登录' },
  notReady: { code: 'BOOTSTRAP_IN_PROGRESS', message: '正在同步交易数据' },
  busy: { code: 'TRANSFER_IN_PROGRESS', message: '上一笔银期业务还在处理' },
  unknownCard: { code: 'INVALID_BANK', message: '没有这张签约银行卡' },
  invalid: { code: 'INVALID_PARAMS', message: '转账参数不正确' },
} as const satisfies Record<string, Refusal>;

interface BankContext {
  readonly counter: Counter;
  readonly session: TradingSession;
  readonly faults: FaultPlan;
}

/** The account's funds in detail, and the way between them and the bank. */
export function createBankHandlers({ counter, session, faults }: BankContext): Handlers<BankRequestType> {
  const desk = new BankDesk(counter);
  let isBusy = false;

  const findSessionRefusal = () =>
    !session.status.isLoggedIn ? REFUSALS.notLoggedIn : session.mayTrade ? undefined : REFUSALS.notReady;

  const query =
    (answer: (data: GatewayData, reply: Reply) => void): Handler =>
    (data, reply) => {
      const refusal = findSessionRefusal();
      if (refusal) reply.refuse(refusal);
      else {
        reply.ack();
        answer(data, reply);
      }
    };

  /** The bank is asked once the request has been taken; it may also never answer. */
  const askBank =
    (
      isValid: (data: GatewayData) => boolean,
      tell: (reply: Reply, stage: string, fields?: GatewayData) => void,
      ask: (request: BankRequest, data: GatewayData) => { readonly error: string } & GatewayData,
    ): Handler =>
    async (data, reply) => {
      const request = readBankRequest(data);
      const refusal =
        findSessionRefusal() ??
        (isBusy ? REFUSALS.busy : undefined) ??
        (desk.findCard(request) ? undefined : REFUSALS.unknownCard) ??
        (isValid(data) ? undefined : REFUSALS.invalid);
      if (refusal) {
        reply.refuse(refusal);
        return;
      }
      isBusy = true;
      reply.ack();
      tell(reply, 'accepted');
      await pause(BANK_MS);
      isBusy = false;
      const { error, ...fields } = ask(request, data);
      if (faults.take('bank-silence')) tell(reply, 'unknown');
      else tell(reply, error ? 'failed' : 'succeeded', { ...fields, error_msg: error });
    };

  const transfer = (direction: TransferDirection) =>
    askBank(
      ({ amount }) => typeof amount === 'number' && Number.isFinite(amount) && amount > 0,
      (reply, stage, fields) => reply.push('bank_transfer.result', { direction, stage, ...fields }),
      (request, { amount }) => ({
        error: desk.transfer(direction, request, Number(amount), faults.take('refuse-transfer')?.message)
          .error,
      }),
    );

  return {
    'account.detail.query': query((_data, reply) =>
      pushRows(reply.push, 'account.detail', [accountDetailRow(counter.account, counter.value())]),
    ),
    'bank_transfer.contract_banks.query': query((_data, reply) => {
      const rows = counter.account.cards.map(({ bankId, bankName }) => ({
        bank_id: bankId,
        bank_name: bankName,
      }));
      pushRows(reply.push, 'bank_transfer.contract_bank', rows);
    }),
    'bank_transfer.signed_accounts.query': query((_data, reply) => {
      const rows = counter.account.cards.map(({ bankId, bankAccount, currency }) => ({
        bank_id: bankId,
        bank_account: bankAccount,
        currency_id: currency,
      }));
      pushRows(reply.push, 'bank_transfer.signed_account', rows);
    }),
    'bank_transfer.serials.query': query(({ currency_id: wanted }, reply) => {
      const transfers = counter.account.transfers.filter(({ currency }) => !wanted || currency === wanted);
      pushRows(reply.push, 'bank_transfer.serial', transfers.map(serialRow));
    }),
    'bank_transfer.deposit': transfer('deposit'),
    'bank_transfer.withdraw': transfer('withdraw'),
    'bank_transfer.bank_balance.query': askBank(
      () => true,
      (reply, stage, fields) => reply.push('bank_transfer.bank_balance', { stage, ...fields }),
      (request) => {
        const error = desk.findWrongPassword(request);
        const { balance = 0 } = desk.findCard(request) ?? {};
        return { error, ...(!error && { bank_use_amount: balance, bank_fetch_amount: balance }) };
      },
    ),
  };
}

function readBankRequest(data: GatewayData): BankRequest {
  return {
    bankId: readText(data.bank_id),
    bankAccount: readText(data.bank_account),
    currency: readText(data.currency_id),
    fundPassword: data.fund_password,
    bankPassword: data.bank_password,
  };
}

function serialRow(transfer: BankTransfer): GatewayData {
  return {
    plate_serial: transfer.serial,
    future_serial: transfer.serial,
    trade_date: dateField(transfer.time),
    trade_time: timeField(transfer.time),
    trade_code: TRADE_CODES[transfer.direction],
    amount: transfer.amount,
    currency_id: transfer.currency,
    bank_id: transfer.bankId,
    bank_account: transfer.bankAccount,
    availability: transfer.error ? 'invalid' : 'valid',
    error_id: transfer.error ? 1 : 0,
    error_msg: transfer.error,
  };
}
