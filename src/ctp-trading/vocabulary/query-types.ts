/** Queries that the gateway answers, whether the main process asked or the gateway by itself. */
export type QueryType =
  | 'query.account'
  | 'query.positions'
  | 'query.positions_detail'
  | 'query.orders'
  | 'query.exec_orders'
  | 'query.trades'
  | 'query.broker_trading_params'
  | 'query.instrument'
  | 'query.investor'
  | 'query.exchange'
  | 'query.product'
  | 'settlement.query_info'
  | 'settlement.query_confirm';

/** The first part found in a context names its query: longer names stand before those they contain. */
const QUERY_CONTEXT_PARTS: readonly (readonly [part: string, query: QueryType])[] = [
  ['SettlementInfoConfirm', 'settlement.query_confirm'],
  ['SettlementInfo', 'settlement.query_info'],
  ['InvestorPositionDetail', 'query.positions_detail'],
  ['InvestorPosition', 'query.positions'],
  ['Investor', 'query.investor'],
  ['TradingAccount', 'query.account'],
  ['QryExecOrder', 'query.exec_orders'],
  ['Trade', 'query.trades'],
  ['Order', 'query.orders'],
  ['Exchange', 'query.exchange'],
  ['Product', 'query.product'],
  ['Instrument', 'query.instrument'],
];

/** The query that a failed CTP request belongs to, if it was one. */
export function queryTypeFromErrorContext(context: string): QueryType | undefined {
  if (!context.includes('Query') && !context.includes('Qry')) return undefined;
  return QUERY_CONTEXT_PARTS.find(([part]) => context.includes(part))?.[1];
}

/** A query error names the query itself or the CTP request that failed. */
export function queryTypeOfFailure(context: string): QueryType | undefined {
  return context.startsWith('query.') ? (context as QueryType) : queryTypeFromErrorContext(context);
}

export function isInstrumentQueryContext(context: string): boolean {
  return queryTypeOfFailure(context) === 'query.instrument';
}
