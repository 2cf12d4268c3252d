import { isOrderErrorContext, ORDER_ERROR_LABELS } from '@/ctp-trading/vocabulary/order-error-contexts';
import { type QueryType, queryTypeFromErrorContext } from '@/ctp-trading/vocabulary/query-types';
import type { GatewayData } from '@/gateway-protocol/message';
import type { GatewayAckType } from '@/gateway-protocol/message-types';
import { readError, readErrorCode, readFlag, readRecord, readText } from '@/gateway-protocol/read-values';
import type { GatewayErrorCode } from '../events/trading-event-emitter';
import { mapExecOrderErrorDetail } from '../mapping/map-exec-order';
import { mapOrderErrorDetail } from '../mapping/map-orders';
import { type AdapterContext, findQueryOwner, type MessageHandler } from './adapter-context';
import type { ConnectionStatus } from './connection-status';

/** Acknowledgements of queries; those that the gateway runs by itself are acknowledged too. */
const QUERY_ACKS: Partial<Record<GatewayAckType | `${QueryType}.ack`, QueryType>> = Object.fromEntries(
  (
    [
      'query.account',
      'query.positions',
      'query.positions_detail',
      'query.orders',
      'query.exec_orders',
      'query.trades',
      'query.broker_trading_params',
      'query.instrument',
      'query.investor',
      'query.exchange',
      'query.product',
      'settlement.query_info',
      'settlement.query_confirm',
    ] satisfies QueryType[]
  ).map((type) => [`${type}.ack`, type]),
);

const LOGIN_CONTEXTS: readonly string[] = ['Login', 'Authentication'];

interface QueryFailure {
  readonly context: string;
  readonly message: string;
  readonly errorCode: GatewayErrorCode | undefined;
}

interface ErrorHooks {
  readonly dropInstruments: () => void;
  readonly dropPositions: () => void;
  readonly onPositionQueryFailed: () => void;
  readonly onLoginRefused: (reason: string) => void;
  /** The last report on the session, if there was one. */
  readonly getLatestStatus: () => ConnectionStatus | undefined;
}

/** Tells refused orders, failed queries, failed logins and everything else apart. */
export class GatewayErrors {
  readonly #context: AdapterContext;
  readonly #hooks: ErrorHooks;

  constructor(context: AdapterContext, hooks: ErrorHooks) {
    this.#context = context;
    this.#hooks = hooks;
  }

  readonly queryAckHandlers: Readonly<Record<string, MessageHandler>> = Object.fromEntries(
    Object.entries(QUERY_ACKS).map(([ackType, queryType]): [string, MessageHandler] => [
      ackType,
      (data, reqId) => this.#handleQueryAck(queryType, data, reqId),
    ]),
  );

  handleError(data: GatewayData, reqId: string): void {
    const { emitter, logger } = this.#context;
    const context = readText(data.context);
    const message = readText(data.message) || readError(data).errorMessage || '未知错误';
    const errorCode = readErrorCode(data.error_id ?? readRecord(data.error).code);
    const isBusiness = isOrderErrorContext(context) || LOGIN_CONTEXTS.includes(context);
    logger.error('ProtocolAdapter error message received', {
      context,
      message,
      errorCode,
      reqId,
      data,
      errorKind: isBusiness ? 'business' : 'integration',
      severity: isBusiness ? 'warning' : 'error',
    });

    if (isOrderErrorContext(context)) {
      const orderDetail = mapOrderErrorDetail(data.order_detail ?? data.order_action_detail);
      const execOrderDetail = mapExecOrderErrorDetail(data.exec_order_detail);
      emitter.emit('orderError', {
        context,
        message: `${ORDER_ERROR_LABELS[context]}: ${message}`,
        ...(errorCode !== undefined && { errorCode }),
        ...(orderDetail && { orderDetail }),
        ...(execOrderDetail && { execOrderDetail }),
      });
      return;
    }
    const queryType = queryTypeFromErrorContext(context);
    if (queryType) this.#failQuery(queryType, { context, message, errorCode });
    else if (LOGIN_CONTEXTS.includes(context)) this.#hooks.onLoginRefused(message);
    else emitter.emit('error', { context, message, ...(errorCode !== undefined && { errorCode }) });
  }

  #handleQueryAck(type: QueryType, data: GatewayData, reqId: string): void {
    const { logger } = this.#context;
    if (readFlag(data.success)) {
      // What came before belongs to an answer that was broken off.
      if (type === 'query.instrument') this.#hooks.dropInstruments();
      if (type === 'query.positions') this.#hooks.dropPositions();
      logger.debug(`${type} 查询请求已发送，等待数据`);
      return;
    }
    const errorCode = readErrorCode(readRecord(data.error).code);
    const message = readError(data).errorMessage || `${type} 查询请求失败`;
    logger.error(`${type} 查询请求失败`, { errorCode, message, reqId, data });
    this.#failQuery(type, { context: type, message, errorCode });
  }

  /** Only what the queue gives up on is told to the user. */
  #failQuery(type: QueryType, { context, message, errorCode }: QueryFailure): void {
    const { emitter, logger } = this.#context;
    if (isQueryInProgress(message, errorCode)) {
      this.#handleQueryBlocked(type);
      return;
    }
    if (type === 'query.instrument') this.#hooks.dropInstruments();
    const owner = findQueryOwner(this.#context, type);
    if (!owner) {
      logger.warn('query.instrument failure received without active owner', { context, message });
      return;
    }
    if (owner.onQueryFailed(type, errorCode) !== 'failed') return;
    if (type === 'query.positions') this.#hooks.onPositionQueryFailed();
    emitter.emit('queryError', { context, message, ...(errorCode !== undefined && { errorCode }) });
  }

  /** The gateway asks for the same by itself: its own answer will do. */
  #handleQueryBlocked(queryType: QueryType): void {
    const { emitter, logger } = this.#context;
    if (!findQueryOwner(this.#context, queryType)?.onQueryBlocked(queryType)) return;
    logger.debug('权威 reconciliation 占用查询，当前请求进入 BLOCKED', { queryType });
    const status = this.#hooks.getLatestStatus();
    emitter.emit('queryBlocked', {
      queryType,
      reason: 'QUERY_IN_PROGRESS',
      ...(status && {
        sessionGeneration: status.sessionGeneration,
        reconciliationRevision: status.startupReconciliationRevision,
        reconciliationReason: status.startupReconciliationReason,
        reconciliationError: status.startupReconciliationError,
      }),
    });
  }
}

function isQueryInProgress(message: string, errorCode: GatewayErrorCode | undefined): boolean {
  return [String(errorCode), message].some((text) => text.toUpperCase().includes('QUERY_IN_PROGRESS'));
}
