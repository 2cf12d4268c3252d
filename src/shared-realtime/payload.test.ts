import { expect, it } from 'vitest';
import { DATA_SOURCES } from '@/http/live/live-contract';
import { adaptRealtimePayloadBySource, parseRealtimePayload } from './payload';
import { recordTime } from './record-time';

it.each([
  [
    { value: 105, close: 104, volume: 60 },
    { value: 105, volume: 60 },
  ],
  [
    { value: null, close: '104.5', price: 1, volume: null, vol: '60' },
    { value: 104.5, volume: 60 },
  ],
  [
    { last_trade_price: 103, close: 101, vol: 7 },
    { value: 103, volume: 7 },
  ],
  [{ value: '', price: 102 }, { value: 102 }],
  [
    { open_price: 101, highest_price: 106, low_price: 99 },
    { open: 101, high: 106, low: 99 },
  ],
  [
    { pre_close_price: '98', bid: '102', ask: '103', oi: '7' },
    { pre_close: 98, bid: 102, ask: 103, oi: 7 },
  ],
])('reads the figures of %o', (record, figures) => {
  expect(adaptRealtimePayloadBySource(DATA_SOURCES.DATAVIEW, record)).toMatchObject(figures);
});

it('keeps the records beside one whose figure is none', () => {
  const text = '{"t":"live","s":"ctamap","d":[{"prodUnd":"M","atmv":NaN},{"prodUnd":"Y","atmv":15.2}]}';
  expect(parseRealtimePayload(text, '', '')?.data).toEqual([
    { prodUnd: 'M', atmv: null },
    { prodUnd: 'Y', atmv: 15.2 },
  ]);
});

it.each([
  [1_773_801_300, 1_773_801_300_000],
  ['1773801300', 1_773_801_300_000],
  [1_773_801_300_500, 1_773_801_300_500],
  [null, 9],
  [undefined, 9],
  ['10:35:00', 9],
  [0, 9],
])('takes %s for a moment, or the arrival', (tm, moment) => {
  expect(recordTime({ tm }, 9)).toBe(moment);
});
