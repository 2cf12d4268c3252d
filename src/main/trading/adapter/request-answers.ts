import { buildInstrumentThresholdCache, buildProductThresholdConfig } from '@/ctp-trading/records/info-rate';
import type { GatewayData } from '@/gateway-protocol/message';
import type { GatewayIncomingType } from '@/gateway-protocol/message-types';
import {
  present,
  readError,
  readFlag,
  readItems,
  readNumber,
  readOptionalBoolean,
  readText,
  readTextIfGiven,
} from '@/gateway-protocol/read-values';
import type { ConditionalOrderAck, ExecOrderAck, OrderAck } from '../events/trading-event-emitter';
import { mapAutoParent } from '../mapping/map-auto-parent';
import { mapAccountDetail, mapBankTransferSerial, mapBankTransferStage } from '../mapping/map-bank-transfer';
import { mapConditionalOrder } from '../mapping/map-conditional-order';
import { mapThresholdRules } from '../mapping/map-info-rate';
import { mapOrderMarginPreview } from '../mapping/map-margin-preview';
import { mapSiteProbeResult } from '../mapping/map-sites';
import { type AdapterContext, type MessageHandler, readRow } from './adapter-context';

type Handlers = Partial<Record<GatewayIncomingType, MessageHandler>>;

/** Answers that change nothing here: the trading client waits for them as events. */
export function createRequestAnswerHandlers(context: AdapterContext): Handlers {
  const { emitter, store, logger } = context;
  const readConditionalOrder = (data: GatewayData) => readRow(context, () => mapConditionalOrder(data));
  /** One that cannot be read still stands at the gateway, as it was known before. */
  const findConditionalOrder = ({ conditional_order_id }: GatewayData) =>
    store.getState().conditionalOrders.find((order) => order.conditionalId === conditional_order_id);

  const orderAck =
    (operation: OrderAck['operation']): MessageHandler =>
    (data, reqId) =>
      emitter.emit('orderAck', {
        reqId,
        operation,
        success: readFlag(data.success),
        clientOrderId: readText(data.client_order_id),
        tradingDay: readText(data.trading_day),
        ...readError(data),
        errorSource: readText(data.error_source),
        replayed: readFlag(data.replayed),
        recoveryState: readText(data.recovery_state),
        submitEvidence: readText(data.submit_evidence),
        activityLifecycle: readText(data.activity_lifecycle),
        cancelIntentId: readText(data.cancel_intent_id),
        cancelErrorCode: readText(data.cancel_error_code),
        ...present({
          accepted: typeof data.accepted === 'boolean' ? data.accepted : undefined,
          submissionPersistence: readTextIfGiven(data.submission_persistence),
        }),
      });

  const conditionalOrderAck =
    (operation: ConditionalOrderAck['operation']): MessageHandler =>
    (data, reqId) =>
      emitter.emit('conditionalOrderAck', {
        ...readOutcome(data, reqId),
        operation,
        conditionalOrderId: readText(data.conditional_order_id),
      });

  const execOrderAck =
    (operation: ExecOrderAck['operation']): MessageHandler =>
    (data, reqId) =>
      emitter.emit('execOrderAck', {
        ...readOutcome(data, reqId),
        operation,
        clientExecOrderId: readText(data.client_exec_order_id),
      });

  const bankAck: MessageHandler = (data, reqId) =>
    emitter.emit('bankTransferAck', { reqId, success: readFlag(data.success), ...readError(data) });

  const bankStage = (data: GatewayData, reqId: string, direction: unknown) => {
    const stage = mapBankTransferStage(reqId, direction, data);
    if (stage) emitter.emit('bankTransferStage', stage);
  };

  const autoParent: MessageHandler = (data) => {
    const parent = mapAutoParent(data);
    if (parent) emitter.emit('autoParentUpdated', { parent });
  };

  return {
    'site.probe.ack': (data, reqId) =>
      emitter.emit('siteProbeReceived', { reqId, result: mapSiteProbeResult(data) }),
    'settlement.history.query.ack': (data, reqId) =>
      emitter.emit('settlementHistoryReceived', {
        reqId,
        success: readFlag(data.success),
        content: readText(data.content),
        errorMessage: readError(data).errorMessage,
      }),
    'query_trader.prepare.ack': (data, reqId) =>
      emitter.emit('queryTraderPrepareAck', readOutcome(data, reqId)),

    'order.new.ack': orderAck('new'),
    'order.cancel.ack': orderAck('cancel'),
    'order.replace.ack': (data, reqId) =>
      emitter.emit('orderReplaceAck', {
        reqId,
        success: readFlag(data.success),
        replaceIntentId: readText(data.replace_intent_id),
        phase: readText(data.phase),
        clientOrderId: readText(data.client_order_id),
        cancelOrderIds: readTexts(data.cancel_order_ids),
        partialCancelSent: readFlag(data.partial_cancel_sent),
        cancelRequestsSent: readNumber(data.cancel_requests_sent),
        ...readError(data),
      }),
    'order.replace.update': (data, reqId) =>
      emitter.emit('orderReplaceUpdate', {
        reqId,
        replaceIntentId: readText(data.replace_intent_id),
        phase: readText(data.phase),
        accepted: readFlag(data.accepted),
        clientOrderId: readText(data.client_order_id),
        submitEvidence: readText(data.submit_evidence),
        recoveryState: readText(data.recovery_state),
        ...readError(data),
      }),
    'recovery.resolve.ack': (data, reqId) =>
      emitter.emit('recoveryResolveAck', {
        reqId,
        success: readFlag(data.success),
        clientOrderId: readText(data.client_order_id),
        ...readError(data),
      }),

    'md.subscribe.ack': (data, reqId) =>
      emitter.emit('marketSubscriptionAck', { reqId, success: readFlag(data.success) }),
    'auto_order.update': autoParent,
    'query.auto_parent.ack': (data, reqId) => {
      if (readFlag(data.success)) {
        autoParent(data, reqId);
        return;
      }
      const { errorCode, errorMessage } = readError(data);
      emitter.emit('queryError', {
        context: 'query.auto_parent',
        message: errorMessage || 'AUTO parent 查询失败',
        errorCode: errorCode || 'AUTO_PARENT_NOT_FOUND',
      });
    },

    'conditional_order.create.ack': conditionalOrderAck('create'),
    'conditional_order.modify.ack': conditionalOrderAck('modify'),
    'conditional_order.cancel.ack': conditionalOrderAck('cancel'),
    'conditional_order.cancel_all.ack': conditionalOrderAck('cancel_all'),
    'conditional_order.set_enabled.ack': conditionalOrderAck('set_enabled'),
    'conditional_order.delete.ack': conditionalOrderAck('delete'),
    'conditional_order.delete_all.ack': conditionalOrderAck('delete_all'),
    'conditional_order.update': (data) => {
      const conditionalOrder = readConditionalOrder(data);
      if (conditionalOrder) emitter.emit('conditionalOrderUpdated', { conditionalOrder });
      else logger.warn('忽略无效 conditional_order.update');
    },
    'conditional_order.snapshot': (data) =>
      emitter.emit('conditionalOrdersSnapshotReceived', {
        conditionalOrders: readItems(data).flatMap(
          (item) => readConditionalOrder(item) ?? findConditionalOrder(item) ?? [],
        ),
        recoveryRecheck: readFlag(data.recovery_recheck),
      }),

    'exec_order.insert.ack': execOrderAck('insert'),
    'exec_order.action.ack': execOrderAck('action'),

    'query.order_margin_preview.ack': (data, reqId) =>
      emitter.emit('orderMarginPreviewAck', {
        ...readOutcome(data, reqId),
        preview: mapOrderMarginPreview(data),
      }),
    'order.inforate.check.ack': (data, reqId) =>
      emitter.emit('orderInfoRateCheck', {
        ...readOutcome(data, reqId),
        anyTriggered: readFlag(data.any_triggered),
        items: Array.isArray(data.items) ? data.items : [],
      }),
    'inforate.threshold.set.ack': (data, reqId) =>
      emitter.emit('thresholdSetResponse', readOutcome(data, reqId)),
    'inforate.threshold.remove.ack': (data, reqId) =>
      emitter.emit('thresholdRemoveResponse', {
        ...readOutcome(data, reqId),
        instrumentId: readText(data.instrument_id),
        indicator: readText(data.indicator),
      }),
    'inforate.threshold.query.ack': (data) => {
      if (!readOptionalBoolean(data.success)) return;
      const rules = mapThresholdRules(data.rules, store.getState().instruments);
      emitter.emit('thresholdRulesUpdated', {
        rules,
        instrumentThresholdCache: buildInstrumentThresholdCache(rules),
        productThresholdConfig: buildProductThresholdConfig(rules),
      });
    },

    'account.detail.query.ack': (data, reqId) =>
      emitter.emit('accountDetailAck', { reqId, success: readFlag(data.success), ...readError(data) }),
    'account.detail': (data, reqId) =>
      emitter.emit('accountDetailRow', {
        reqId,
        isLast: readFlag(data.is_last),
        row: mapAccountDetail(data),
      }),

    'bank_transfer.contract_banks.query.ack': bankAck,
    'bank_transfer.signed_accounts.query.ack': bankAck,
    'bank_transfer.serials.query.ack': bankAck,
    'bank_transfer.deposit.ack': bankAck,
    'bank_transfer.withdraw.ack': bankAck,
    'bank_transfer.bank_balance.query.ack': bankAck,
    'bank_transfer.contract_bank': (data, reqId) =>
      emitter.emit('bankContractBank', {
        ...readBankRow(data, reqId),
        bankName: readText(data.bank_name),
      }),
    'bank_transfer.signed_account': (data, reqId) =>
      emitter.emit('bankSignedAccount', {
        ...readBankRow(data, reqId),
        bankAccount: readText(data.bank_account),
        currencyId: readText(data.currency_id),
      }),
    'bank_transfer.serial': (data, reqId) => {
      const serial = mapBankTransferSerial(data);
      emitter.emit('bankTransferSerial', {
        reqId,
        serial,
        isLast: readFlag(data.is_last),
        errorMsg: serial ? '' : readText(data.error_msg),
      });
    },
    'bank_transfer.result': (data, reqId) => {
      if (data.direction !== 'balance') bankStage(data, reqId, data.direction);
    },
    'bank_transfer.bank_balance': (data, reqId) => bankStage(data, reqId, 'balance'),
  };
}

function readOutcome(data: GatewayData, reqId: string) {
  return { reqId, success: readFlag(data.success), errorMsg: readError(data).errorMessage };
}

function readBankRow(data: GatewayData, reqId: string) {
  return {
    reqId,
    bankId: readText(data.bank_id),
    isLast: readFlag(data.is_last),
    errorMsg: readText(data.error_msg),
  };
}

function readTexts(value: unknown): string[] {
  return Array.isArray(value) ? value.filter((item) => typeof item === 'string') : [];
}
