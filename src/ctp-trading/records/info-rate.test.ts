import { describe, expect, it } from 'vitest';
import {
  buildProductThresholdConfig,
  type InfoRateIndicator,
  isThresholdReached,
  mergeProductThresholdConfig,
  predictedCancelValue,
  type ThresholdRule,
} from './info-rate';

describe('one more cancel', () => {
  const stats = {
    instrumentId: 'rb2610',
    orderCount: 10,
    cancelCount: 4,
    tradeCount: 0,
    infoCount: 14,
    otr: 1,
    cancelOrderRatio: 0.4,
  };

  it.each<[InfoRateIndicator, object, number]>([
    ['cancel_count', {}, 5],
    ['info_count', {}, 15],
    ['otr', {}, 1],
    ['otr', { tradeCount: 5 }, 2],
    ['otr', { tradeCount: 20 }, 0],
    ['cancel_order_ratio', {}, 0.5],
    ['cancel_order_ratio', { orderCount: 0 }, 0],
    ['order_count', {}, 10],
  ])('makes %s with %o %d', (indicator, fields, value) => {
    expect(predictedCancelValue(indicator, { ...stats, ...fields })).toBe(value);
  });

  it('reaches a threshold as its operator says', () => {
    const reached = (['>', '>=', '<', '<='] as const).map((op) =>
      isThresholdReached(5, { op, threshold: 5 }),
    );
    expect(reached).toEqual([false, true, false, true]);
  });
});

describe('thresholds of products', () => {
  it('follow the last rule that is switched on', () => {
    const rule = (threshold: number, fields: Partial<ThresholdRule> = {}): ThresholdRule => ({
      instrumentId: 'rb2610',
      exchangeId: 'SHFE',
      productId: 'rb',
      indicator: 'order_count',
      op: '>',
      threshold,
      enabled: true,
      ...fields,
    });
    const rules = [rule(1), rule(2), rule(3, { enabled: false }), rule(4, { exchangeId: '' })];
    expect(buildProductThresholdConfig(rules)).toEqual({
      SHFE: { rb: { order_count: { op: '>', threshold: 2 } } },
    });
  });

  it('give way to a saved template, indicator by indicator', () => {
    const backend = {
      SHFE: { rb: { order_count: { op: '>=', threshold: 100 }, cancel_count: { op: '>', threshold: 9 } } },
    } as const;
    const persisted = {
      SHFE: { rb: { order_count: { op: '>', threshold: 50 } } },
      DCE: { m: { order_count: { op: '>', threshold: 1 } } },
    } as const;
    const before = structuredClone(backend);
    expect(mergeProductThresholdConfig(backend, persisted)).toEqual({
      SHFE: { rb: { order_count: { op: '>', threshold: 50 }, cancel_count: { op: '>', threshold: 9 } } },
      DCE: persisted.DCE,
    });
    expect(backend).toEqual(before);
  });
});
