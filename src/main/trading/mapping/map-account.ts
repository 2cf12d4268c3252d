import type { Account } from '@/ctp-trading/records/account';
import type { GatewayData } from '@/gateway-protocol/message';
import { present, readNumber, readOptionalNumber, readText } from '@/gateway-protocol/read-values';

export function mapAccount(data: GatewayData): Account {
  return {
    investorName: readText(data.investor_name),
    accountId: readText(data.account_id),
    balance: readNumber(data.balance),
    available: readNumber(data.available),
    margin: readNumber(data.curr_margin),
    positionProfit: readNumber(data.position_profit),
    closeProfit: readNumber(data.close_profit),
    commission: readNumber(data.commission),
    ...present({
      preBalance: readOptionalNumber(data.pre_balance),
      frozenCash: readOptionalNumber(data.frozen_cash),
      frozenMargin: readOptionalNumber(data.frozen_margin),
      frozenCommission: readOptionalNumber(data.frozen_commission),
      cashIn: readOptionalNumber(data.cash_in),
      withdrawQuota: readOptionalNumber(data.withdraw_quota),
      reserveBalance: readOptionalNumber(data.reserve_balance),
      exchangeMargin: readOptionalNumber(data.exchange_margin),
    }),
  };
}
