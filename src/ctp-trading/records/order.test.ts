import { expect, it } from 'vitest';
import { sampleOrder } from '../testing/sample-records';
import { mergeOrder, type Order } from './order';

const day = (tradingDay: string) => ({ tradingDay });

it.each<[string, Partial<Order>, Partial<Order>, isTaken: boolean]>([
  ['a fill', { volumeTraded: 2 }, { volumeTraded: 3, status: 'PART_FILLED' }, true],
  ['the cancel of the rest', { volumeTraded: 2 }, { volumeTraded: 2, status: 'CANCELED' }, true],
  ['an old row without the last fill', { volumeTraded: 3 }, { volumeTraded: 2 }, false],
  [
    'an old row of a filled order',
    { volumeTraded: 5, status: 'FILLED' },
    { volumeTraded: 3, status: 'PART_FILLED' },
    false,
  ],
  ['an old row of a cancelled order', { status: 'CANCELED' }, { status: 'SUBMITTED' }, false],
  ['a row in words that nobody knows', { status: 'CANCELED' }, { status: 'UNKNOWN' }, false],
  ['a late row from before the exchange gave a number', {}, { orderSysId: '', status: 'UNKNOWN' }, false],
  [
    'the refusal of an order without a number',
    { orderSysId: '' },
    { orderSysId: '', status: 'CANCELED' },
    true,
  ],
  [
    'the number again on another day',
    { ...day('20260105'), volumeTraded: 5, status: 'FILLED' },
    day('20260106'),
    true,
  ],
  [
    'an order without a number on the way of one from the day before',
    day('20260105'),
    { ...day('20260106'), orderSysId: '', orderSysIdRaw: '', orderId: '1|1000|7' },
    true,
  ],
  [
    'an order of the day before with that number',
    day('20260106'),
    { ...day('20260105'), volumeTraded: 5, status: 'FILLED' },
    false,
  ],
])('%s changes the order or not', (_case, known, news, isTaken) => {
  const [stored, incoming] = [sampleOrder(known), sampleOrder(news)];
  expect(mergeOrder([stored], incoming).list).toEqual([isTaken ? incoming : stored]);
});

it.each<[string, Partial<Order>]>([
  ['number', { orderSysId: '', orderSysIdRaw: '', orderId: '1|1000|7' }],
  ['status', { status: 'UNKNOWN', statusMsg: '' }],
  ['volume', { volume: 0 }],
])('an order keeps the %s that a later row leaves out', (_what, lacking) => {
  const incoming = sampleOrder({ ...lacking, volumeTraded: 1 });
  expect(mergeOrder([sampleOrder()], incoming).list).toEqual([sampleOrder({ volumeTraded: 1 })]);
});
