export type { ConfirmOrderRisk, GatewaySender } from './client/client-context';
export { TradingClient, type TradingClientConfig } from './client/trading-client';
export {
  type PacedQueryType,
  QueryManager,
  type QueryManagerConfig,
  type QueryRequest,
} from './queries/query-manager';
