import type { Instrument } from '@/ctp-trading/records/catalog';
import {
  INFO_RATE_INDICATORS,
  type InfoRateIndicator,
  type InfoRateStats,
  THRESHOLD_OPERATORS,
  type ThresholdOperator,
  type ThresholdRule,
} from '@/ctp-trading/records/info-rate';
import type { ThresholdCheckItem } from '@/ctp-trading/requests/thresholds';
import { getExchangeFromInstrument } from '@/ctp-trading/state/instrument-lookups';
import { readFlag, readNumber, readRecords, readText } from '@/gateway-protocol/read-values';
import { findProductId } from '@/shared-core/instruments/catalogue-index';
import { isRecord } from '@/shared-core/records';

/** Absent when the report carried no counts. */
export function mapInfoRateStats(instrumentId: string, inforate: unknown): InfoRateStats | undefined {
  if (!isRecord(inforate)) return undefined;
  return {
    instrumentId,
    orderCount: readNumber(inforate.order_count),
    cancelCount: readNumber(inforate.cancel_count),
    tradeCount: readNumber(inforate.trade_count),
    infoCount: readNumber(inforate.info_count),
    otr: readNumber(inforate.otr),
    cancelOrderRatio: readNumber(inforate.cancel_order_ratio),
  };
}

/** The rules that the gateway holds; those on unknown indicators or with unknown operators are left out. */
export function mapThresholdRules(rules: unknown, instruments: readonly Instrument[]): ThresholdRule[] {
  return readRecords(rules).flatMap((rule) => {
    const indicator = readIndicator(rule.indicator);
    const op = readOperator(rule.op);
    if (!indicator || !op) return [];
    const instrumentId = readText(rule.instrument_id);
    return {
      instrumentId,
      exchangeId: readText(rule.exchange_id) || getExchangeFromInstrument(instrumentId, instruments),
      productId: findProductId(instrumentId, instruments),
      indicator,
      op,
      threshold: readNumber(rule.threshold),
      enabled: rule.enabled !== false,
    };
  });
}

export function normalizeThresholdCheckItems(items: readonly unknown[]): ThresholdCheckItem[] {
  return items.filter(isRecord).flatMap((item) => {
    const indicator = readIndicator(item.indicator);
    const op = readOperator(item.op);
    if (!indicator || !op) return [];
    return {
      indicator,
      op,
      threshold: readNumber(item.threshold),
      current_value: readNumber(item.current_value),
      predicted_value: readNumber(item.predicted_value),
      triggered: readFlag(item.triggered),
    };
  });
}

function readIndicator(value: unknown): InfoRateIndicator | undefined {
  const text = readText(value).trim();
  return Object.hasOwn(INFO_RATE_INDICATORS, text) ? (text as InfoRateIndicator) : undefined;
}

function readOperator(value: unknown): ThresholdOperator | undefined {
  const text = readText(value).trim() || '>=';
  return THRESHOLD_OPERATORS.find((operator) => operator === text);
}
