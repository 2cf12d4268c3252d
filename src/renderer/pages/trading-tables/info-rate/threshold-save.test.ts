/*
 * Follows thresholds from the watched rules to the dialog's rows, through their validation and on
 * to the input of a save. The small builders make records on one exchange with order_count as the
 * indicator, so a case spells out just what differs. Rules and templates say "> 5" while edited
 * rows say ">= 9", which shows in the result where a value came from.
 */
import { expect, it } from 'vitest';
import type { ProductThresholdConfig, ThresholdRule } from '@/ctp-trading/records/info-rate';
import { DEFAULT_TRADING_STATE } from '@/ctp-trading/state/trading-state';
import { sampleOrder } from '@/ctp-trading/testing/sample-records';
import {
  buildDraftRowsFromRules,
  type ThresholdDraftRow,
  validateThresholdDraftRows,
} from './threshold-draft';
import { buildThresholdSaveInput } from './threshold-save';

const rule = (instrumentId: string, productId: string, more: Partial<ThresholdRule> = {}): ThresholdRule => ({
  instrumentId,
  productId,
  exchangeId: 'DCE',
  indicator: 'order_count',
  op: '>',
  threshold: 5,
  enabled: true,
  ...more,
});
const templateOf = (...products: string[]): ProductThresholdConfig => ({
  DCE: Object.fromEntries(products.map((id) => [id, { order_count: { op: '>', threshold: 5 } }])),
});
const row = (productId: string, threshold = '9'): ThresholdDraftRow => ({
  id: productId,
  exchangeId: 'DCE',
  productId,
  indicator: 'order_count',
  op: '>=',
  threshold,
});

// The disabled y rule and the otr rule of p give no row, since otr is not among the indicators of
// the dialog. For m, order_count takes 5 from the rule over the template's 1, and cancel_count 2
// comes from the template alone.
it('shows what the gateway watches, and of the template what it does not', () => {
  const rules = [
    rule('m2609', 'm'),
    rule('y2609', 'y', { enabled: false }),
    rule('p', 'p', { indicator: 'otr' }),
  ];
  const template = {
    DCE: { m: { order_count: { op: '>', threshold: 1 }, cancel_count: { op: '<', threshold: 2 } } },
  };
  // Row ids are random, so the rows are compared as short texts without them.
  const shown = buildDraftRowsFromRules(rules, template as never).map(({ productId, indicator, threshold }) =>
    [productId, indicator, threshold].join(' '),
  );
  expect(shown).toEqual(['m cancel_count 2', 'm order_count 5']);
});

it.each([
  [[row('m', '0')], '请完整填写'],
  [[row('m', '2.5')], '请完整填写'],
  [[row('m', '')], '请完整填写'],
  [[row('')], '请完整填写'],
  [[row('m'), { ...row('m'), op: '<' as const }], '只允许配置一条'],
  [[row('m'), row('y')], undefined],
])('checks the rows %#', (rows, fault) => {
  // For valid rows the fault is undefined, and the expected value is then undefined too.
  expect(validateThresholdDraftRows(rows)).toEqual(fault && expect.stringContaining(fault));
});

it('sets the rules of what is held or ordered, and removes those that the user has seen and dropped', () => {
  const shown = [rule('m2609', 'm'), rule('c2609', 'c'), rule('m2701', 'm', { indicator: 'otr' })];
  // Only m2611 makes m active: the order on m2701 is cancelled, and the held option belongs to the
  // product m_o, not to m.
  const state = {
    ...DEFAULT_TRADING_STATE,
    positions: { a: { instrumentId: 'm2609-C-3000', exchangeId: 'DCE', position: 1 } } as never,
    orders: [
      sampleOrder({ instrumentId: 'm2611', exchangeId: 'DCE', status: 'SUBMITTED' }),
      sampleOrder({ instrumentId: 'm2701', exchangeId: 'DCE', status: 'CANCELED' }),
    ],
    instruments: [
      { instrumentId: 'm2609-C-3000', productId: 'm_o', exchangeId: 'DCE' },
      { instrumentId: 'y2609', productId: 'y', exchangeId: 'DCE' },
    ] as never,
    // The last one has come after the rows were made.
    thresholdRules: [...shown, rule('jd2609', 'jd')],
    // Before an order that is long over; its old limit would hold for the next one.
    instrumentThresholdCache: { y2609: { order_count: { op: '>', threshold: 5 } } } as const,
  };
  // The second argument is what the rows were made from, the third is the state at the time of the
  // save. They differ by jd, which the user has not seen.
  const { input, templateOnlyKeys } = buildThresholdSaveInput(
    [row('m'), row('y')],
    { thresholdRules: shown, productThresholdConfig: templateOf('m', 'c') },
    { ...state, productThresholdConfig: templateOf('m', 'c', 'jd') },
  );
  // c was shown and has no row any more, so it goes; jd came later and stays; y is new from the
  // rows.
  expect(Object.keys(input.templateConfig?.DCE ?? {}).sort()).toEqual(['jd', 'm', 'y']);
  expect(input.set).toEqual([{ instrumentId: 'm2611', indicator: 'order_count', op: '>=', threshold: 9 }]);
  // m2609 goes although m still has a row, because nothing is held or working in that instrument.
  // y2609 is known from the cache alone. The otr rule and jd2609 are left as they are.
  expect(input.remove.map(({ instrumentId }) => instrumentId)).toEqual(['m2609', 'c2609', 'y2609']);
  // No instrument of y is active, so its rule is written to the template and sets nothing at the
  // gateway.
  expect(templateOnlyKeys).toEqual(['DCE/y/order_count']);
});
