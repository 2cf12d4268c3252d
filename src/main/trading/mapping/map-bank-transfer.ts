import type {
  AccountDetail,
  BankTransferSerial,
  BankTransferStage,
} from '@/ctp-trading/requests/bank-transfer';
import type { GatewayData } from '@/gateway-protocol/message';
import { present, readNumber, readOptionalNumber, readText } from '@/gateway-protocol/read-values';

/** Null for an empty frame, which may still carry an error. */
export function mapBankTransferSerial(data: GatewayData): BankTransferSerial | null {
  const serial = {
    plateSerial: readNumber(data.plate_serial),
    futureSerial: readNumber(data.future_serial),
    tradeDate: readText(data.trade_date),
    tradeTime: readText(data.trade_time),
    tradeCode: readText(data.trade_code),
    direction: transferDirection(readText(data.trade_code)),
    amount: readNumber(data.amount),
    currencyId: readText(data.currency_id),
    bankId: readText(data.bank_id),
    bankAccount: readText(data.bank_account),
    availability: readAvailability(data),
    errorId: readNumber(data.error_id),
    errorMsg: readText(data.error_msg),
  };
  const isEmpty =
    !serial.plateSerial && !serial.futureSerial && !serial.amount && !serial.tradeCode && !serial.bankAccount;
  return isEmpty ? null : serial;
}

/** Counters also mark what the bank has not confirmed yet as invalid: without an error that is no end. */
function readAvailability(data: GatewayData): string {
  const availability = readText(data.availability);
  return availability === 'invalid' && readNumber(data.error_id) === 0 ? 'unconfirmed' : availability;
}

/** CTP's business codes end alike whether the bank or the futures side began the transfer. */
function transferDirection(tradeCode: string): string {
  if (tradeCode.endsWith('2001')) return 'deposit';
  if (tradeCode.endsWith('2002')) return 'withdraw';
  return tradeCode;
}

export function mapAccountDetail(data: GatewayData): AccountDetail {
  return {
    currencyId: readText(data.currency_id),
    preBalance: readNumber(data.pre_balance),
    preCredit: readNumber(data.pre_credit),
    preMortgage: readNumber(data.pre_mortgage),
    mortgage: readNumber(data.mortgage),
    withdraw: readNumber(data.withdraw),
    deposit: readNumber(data.deposit),
    closeProfit: readNumber(data.close_profit),
    positionProfit: readNumber(data.position_profit),
    cashIn: readNumber(data.cash_in),
    commission: readNumber(data.commission),
    preFundMortgageIn: readNumber(data.pre_fund_mortgage_in),
    preFundMortgageOut: readNumber(data.pre_fund_mortgage_out),
    fundMortgageIn: readNumber(data.fund_mortgage_in),
    fundMortgageOut: readNumber(data.fund_mortgage_out),
    currMargin: readNumber(data.curr_margin),
    frozenMargin: readNumber(data.frozen_margin),
    frozenCommission: readNumber(data.frozen_commission),
    deliveryMargin: readNumber(data.delivery_margin),
    frozenCash: readNumber(data.frozen_cash),
    credit: readNumber(data.credit),
    fundMortgageAvailable: readNumber(data.fund_mortgage_available),
    reserve: readNumber(data.reserve),
    withdrawQuota: readNumber(data.withdraw_quota),
    mortgageableFund: readNumber(data.mortgageable_fund),
    balance: readNumber(data.balance),
    available: readNumber(data.available),
    errorId: readNumber(data.error_id),
    errorMsg: readText(data.error_msg),
  };
}

const STAGES = ['accepted', 'succeeded', 'failed', 'unknown'] as const;

/** Null for a stage or a direction that nobody knows. */
export function mapBankTransferStage(
  reqId: string,
  direction: unknown,
  data: GatewayData,
): BankTransferStage | null {
  const stage = STAGES.find((known) => known === readText(data.stage));
  if (!stage || (direction !== 'deposit' && direction !== 'withdraw' && direction !== 'balance')) return null;
  const errorMsg = readText(data.error_msg);
  // A balance moves no money: a question that the bank leaves unanswered may simply be asked again.
  if (direction === 'balance' && stage === 'unknown') {
    return { reqId, direction, stage: 'failed', errorMsg: errorMsg || '银行没有答复，请稍后重新查询' };
  }
  const amounts = {
    bankUseAmount: readOptionalNumber(data.bank_use_amount),
    bankFetchAmount: readOptionalNumber(data.bank_fetch_amount),
  };
  return {
    reqId,
    direction,
    stage,
    errorMsg,
    ...(direction === 'balance' && present(amounts)),
  };
}
