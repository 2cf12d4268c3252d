const AWAITING_USER = 'settlement.awaiting_user';

/** What the gateway does between a login and trading. */
const STEP_LABELS: ReadonlyMap<string, string> = new Map([
  ['query.investor', '查询投资者信息'],
  ['query.exchange', '查询交易所'],
  ['query.product', '查询品种'],
  ['query.instrument', '查询合约'],
  ['query.broker_trading_params', '查询交易参数'],
  ['query.account', '查询资金'],
  ['query.positions', '查询持仓'],
  ['query.positions_detail', '查询持仓明细'],
  ['query.orders', '查询委托'],
  ['query.trades', '查询成交'],
  ['query.exec_orders', '查询行权申报'],
  ['settlement.query_confirm', '查询结算单确认状态'],
  ['settlement.query_info', '查询结算单'],
  [AWAITING_USER, '等待确认结算单'],
]);

/** A short name for the step in progress; empty for steps that the user need not know of. */
export function bootstrapStepLabel(step: string): string {
  return STEP_LABELS.get(step) ?? '';
}

/** The status line while a gateway step runs. */
export function bootstrapStepText(step: string): string {
  const label = step === AWAITING_USER ? '' : bootstrapStepLabel(step);
  return label && `正在${label}`;
}
