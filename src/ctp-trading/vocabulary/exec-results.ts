/** Why an exercise order was not carried out. */
export const EXEC_FAILURES: ReadonlyMap<string, string> = new Map([
  ['NO_POSITION', '仓位不足'],
  ['NO_DEPOSIT', '资金不足'],
  ['NO_PARTICIPANT', '会员不存在'],
  ['NO_CLIENT', '客户不存在'],
  ['NO_INSTRUMENT', '合约不存在'],
  ['NO_RIGHT', '没有权限'],
  ['INVALID_VOLUME', '数量不合法'],
  ['NO_ENOUGH_HISTORY_TRADE', '历史成交不足'],
]);
