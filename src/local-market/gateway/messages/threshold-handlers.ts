import {
  INFO_RATE_INDICATORS,
  type InfoRateIndicator,
  THRESHOLD_OPERATORS,
  type ThresholdOperator,
} from '@/ctp-trading/records/info-rate';
import { readText } from '@/gateway-protocol/read-values';
import type { AccountStore } from '../account/account-store';
import { checkNextOrder, type OrderThreshold } from '../exchange/order-counts';
import type { Handlers } from './reply';

type ThresholdRequest =
  | 'order.inforate.check'
  | 'inforate.threshold.set'
  | 'inforate.threshold.remove'
  | 'inforate.threshold.query';

const INVALID = { code: 'INVALID_PARAMS', message: '阈值参数无效' };

/** Warnings before the account orders or cancels too often. */
export function createThresholdHandlers(store: AccountStore): Handlers<ThresholdRequest> {
  const without = (contractId: string, indicator: string) =>
    store.current.thresholds.filter(
      (threshold) => threshold.contractId !== contractId || threshold.indicator !== indicator,
    );
  return {
    'order.inforate.check': (data, reply) => {
      const { thresholds, orderCounts } = store.current;
      const contractId = readText(data.instrument_id);
      const checks = checkNextOrder(thresholds, contractId, orderCounts[contractId]);
      reply.ack({
        any_triggered: checks.some(({ isReached }) => isReached),
        items: checks.map(({ indicator, op, threshold, current, predicted, isReached }) => ({
          indicator,
          op,
          threshold,
          current_value: current,
          predicted_value: predicted,
          triggered: isReached,
        })),
      });
    },
    'inforate.threshold.set': (data, reply) => {
      const indicator = readText(data.indicator);
      const op = THRESHOLD_OPERATORS.find((known): known is ThresholdOperator => known === data.op);
      const contractId = readText(data.instrument_id);
      if (!isIndicator(indicator) || !op || !contractId || typeof data.threshold !== 'number') {
        reply.refuse(INVALID);
        return;
      }
      const threshold: OrderThreshold = { contractId, indicator, op, threshold: data.threshold };
      store.update({ thresholds: [...without(contractId, indicator), threshold] });
      reply.ack();
    },
    'inforate.threshold.remove': (data, reply) => {
      const [instrument_id, indicator] = [readText(data.instrument_id), readText(data.indicator)];
      store.update({ thresholds: without(instrument_id, indicator) });
      reply.ack({ instrument_id, indicator });
    },
    'inforate.threshold.query': (_data, reply) => {
      const rules = store.current.thresholds.map(({ contractId, indicator, op, threshold }) => ({
        indicator,
        op,
        threshold,
        instrument_id: contractId,
        enabled: true,
      }));
      reply.ack({ rules });
    },
  };
}

const isIndicator = (text: string): text is InfoRateIndicator => Object.hasOwn(INFO_RATE_INDICATORS, text);
