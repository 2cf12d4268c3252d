import { describe, expect, test } from 'vitest';
import { normalizeProductProfile, type ProductProfile } from '@/shared-core/products/product-profile';
import { findCoordinator, needsRestore, resolveWidgetProduct } from './widget-product';

const product = (productUnd: string, productAlias: string) =>
  normalizeProductProfile({
    symbol: `OPT_${productUnd}`,
    product_und: productUnd,
    product_alias: productAlias,
    front_exp: '202704',
    exps: [{ exp: '202702' }, { exp: '202704' }],
  }) as ProductProfile;
const PROFILES = [product('cu', '沪铜'), product('AU', '黄金'), product('m', '豆粕')];
const widget = (type: string, config = {}) => ({ id: type, type, config });
const SAVED = { productUnd: ' m ', expiration: '202702' };
const CHOSEN = { productUnd: 'cu', expiration: '202702' };

test.each([
  ['the choice of the tab', widget('chart', SAVED), CHOSEN, 'cu 202702'],
  ['what it has saved', widget('chart', SAVED), null, 'm 202702'],
  [
    'its own product first, where it only receives',
    widget('volatilityOptionChain', SAVED),
    CHOSEN,
    'm 202702',
  ],
  ['the default product', widget('chart', { productUnd: 7 }), null, 'AU 202704'],
  [
    'the front month for one that is gone',
    widget('chart', { ...SAVED, expiration: '202601' }),
    null,
    'm 202704',
  ],
  ['nothing for an unknown product', widget('chart', { productUnd: 'zz' }), null, 'zz '],
])('shows %s', (_, member, selection, expected) => {
  const link = { productSelection: selection, updateSource: null };
  const { productUnd, activeExpiration } = resolveWidgetProduct(member, link, PROFILES);
  expect([productUnd, activeExpiration].join(' ')).toBe(expected);
});

test.each([
  ['a month that the user chose', 'chart', '202601', 'normal-widget-user', '202601'],
  [
    'one that the tab has written into a widget',
    'volatilityOptionChain',
    '202601',
    'normal-widget-user',
    '202601',
  ],
  ['but none that nobody chose', 'chart', '202601', 'workspace-restore', ''],
  ['nor one that was never listed', 'chart', '202703', 'normal-widget-user', ''],
] as const)('tells that a month has ended: %s', (_, type, expiration, updateSource, expected) => {
  const selection = { productUnd: 'cu', expiration };
  const link = { productSelection: selection, updateSource };
  expect(resolveWidgetProduct(widget(type, selection), link, PROFILES).endedExpiration).toBe(expected);
});

test.each([
  ['the month of the tab, with options or not', '202703', '202703'],
  ['the month that the widget shows, where the tab has none', undefined, '202702'],
])('leaves to the order keys %s', (_, expiration, expected) => {
  const productSelection = expiration ? { productUnd: 'm', expiration } : null;
  const link = { productSelection, updateSource: null };
  expect(resolveWidgetProduct(widget('chart', SAVED), link, PROFILES).tabExpiration).toBe(expected);
});

test('takes the first by name where the default product is not traded', () => {
  expect(
    resolveWidgetProduct(
      null,
      { productSelection: null, updateSource: null },
      PROFILES.filter((one) => one.productUnd !== 'AU'),
    ).productUnd,
  ).toBe('m');
});

test('lets a chart go before a chain, and passes over widgets that are not linked', () => {
  const chain = widget('optionChain');
  expect(findCoordinator([chain, widget('advancedChart')])?.type).toBe('advancedChart');
  expect(findCoordinator([widget('chart', { instrumentLinkEnabled: false }), chain])?.type).toBe(
    'optionChain',
  );
  expect(findCoordinator([widget('orders')])).toBeUndefined();
});

describe('what a coordinator hands to its tab', () => {
  const value = { kind: 'product', selection: CHOSEN, instrumentId: 'cu2702' } as const;
  const other = { productUnd: 'cu', expiration: '202601' };
  test.each([
    ['a product for an empty tab', null, '', null, true],
    ['nothing over an instrument that stands alone', null, 'cu2702', 'normal-widget-user', false],
    ['another month for one that is gone', other, 'cu2601', 'workspace-restore', true],
    ['nothing over the choice of a user', other, 'cu2601', 'normal-widget-user', false],
    ['the contract that the catalogue now knows', CHOSEN, 'cu702', 'workspace-restore', true],
    ['nothing that is there', CHOSEN, 'cu2702', 'workspace-restore', false],
  ] as const)('%s', (_, productSelection, effectiveInstrumentId, updateSource, expected) => {
    expect(needsRestore({ productSelection, effectiveInstrumentId, updateSource }, value)).toBe(expected);
  });
});
