import { expect, it } from 'vitest';
import type { Instrument } from '@/ctp-trading/records/catalog';
import type { ProductProfile } from '@/shared-core/products/product-profile';
import { resolveChartSubject } from './chart-subject';

const product = (productUnd: string, productOpt: string, symbolId: string) =>
  ({
    productUnd,
    productOpt,
    symbolId,
    symbolUnd: '',
    isETF: false,
    availableExpirations: ['202605', '202609'].map((exp) => ({ exp, expDate: `${exp}07` })),
  }) as ProductProfile;
const futures = [product('M', '', 'FUT_DCE_M'), product('IF', '', 'FUT_CFFEX_IF')];
const options = [product('M', 'M', 'OPT_DCE_M'), product('IF', 'IO', 'OPT_CFFEX_IO')];
const instruments = ['m2605', 'm2609', 'm2609-C-3250', 'IF2605', 'IF2609', 'IO2605-P-5200'].map(
  (instrumentId) => ({ instrumentId, productId: /^[a-z]+/i.exec(instrumentId)![0] }) as Instrument,
);

const CHOICE = { activeProfile: futures[0], activeExpiration: '202605', futures, options, instruments };

it.each([
  ['the product and month chosen', '', 'm2605', '', 'OPT_DCE_M'],
  ['a future of another product than that chosen', 'IF2609', 'IF2609', '', 'OPT_CFFEX_IO'],
  ['an option with the contract under it', 'm2609-C-3250', 'm2609', 'm2609-C-3250', 'OPT_DCE_M'],
  [
    'an index option, whose future has another name',
    'IO2605-P-5200',
    'IF2605',
    'IO2605-P-5200',
    'OPT_CFFEX_IO',
  ],
  ['the choice while a combination is handed on', 'SP m2605&m2609', 'm2605', '', 'OPT_DCE_M'],
  ['the choice while an unlisted month is handed on', 'm2701', 'm2605', '', 'OPT_DCE_M'],
])('charts %s', (_name, linkedId, underlyingId, optionId, symbolId) => {
  const subject = resolveChartSubject({ linkedId, ...CHOICE, endedExpiration: '' });
  expect([subject?.underlyingId, subject?.optionId, subject?.optionProfile?.symbolId]).toEqual([
    ...[underlyingId, optionId, symbolId],
  ]);
});

it.each([
  ['the future of the ended month', 'm2603', undefined],
  ['an option of the ended month', 'm2603-C-3250', undefined],
  ['a contract of another month', 'm2609', 'm2609'],
])('never goes on to the next month by itself: %s', (_name, linkedId, expected) => {
  const subject = resolveChartSubject({ linkedId, ...CHOICE, endedExpiration: '202603' });
  expect(subject?.underlyingId).toBe(expected);
});

it('takes a contract of the trading front for none of a foreign product with the same letters', () => {
  const corn = { ...product('ZC', 'ZC', 'OPT_CBOT_ZC'), isOverseas: true };
  const coal = ['ZC609', 'ZC609C800'].map((id) => ({ instrumentId: id, productId: 'ZC' }) as Instrument);
  const chart = (linkedId: string) =>
    resolveChartSubject({
      ...{ linkedId, activeProfile: futures[0], activeExpiration: '202605', endedExpiration: '' },
      ...{ futures: [...futures, corn], options: [...options, corn], instruments: [...instruments, ...coal] },
    });
  for (const { instrumentId } of coal) expect(chart(instrumentId)?.profile.productUnd).toBe('M');
  for (const code of ['ZC2609', 'ZC2609C450']) {
    expect(chart(code)).toMatchObject({ profile: corn, expiration: '202609', underlyingId: '' });
  }
});
