import { describe, expect, it } from 'vitest';
import { formatTime, parseTime } from '../clock';
import { exchangeTickTime } from './exchange-tick-time';
import { isTradeTime, resolveTradeMarket } from './trade-time';

const at = (text: string) => parseTime(text) ?? Number.NaN;

describe('exchangeTickTime', () => {
  it.each([
    ['a day tick', '10:00:01', '20250115', '2025-01-15 10:00:01', '2025-01-15 10:00:01'],
    [
      'a night tick of the next trading day',
      '21:05:03',
      '20250116',
      '2025-01-15 21:05:03',
      '2025-01-15 21:05:03',
    ],
    ['a tick after midnight', '00:30:00', '20250116', '2025-01-16 00:30:01', '2025-01-16 00:30:00'],
    [
      'a tick just before midnight that arrives after it',
      '23:59:59',
      '20250117',
      '2025-01-16 00:00:00',
      '2025-01-15 23:59:59',
    ],
    [
      'a tick just after midnight that arrives before it',
      '00:00:01',
      '20250116',
      '2025-01-15 23:59:59',
      '2025-01-16 00:00:01',
    ],
    ['an old clock in the evening', '00:59:59', '20250116', '2025-01-15 23:30', '2025-01-15 00:59:59'],
    [
      "Friday night's close on a Monday",
      '02:29:59',
      '20250113',
      '2025-01-13 08:55:00',
      '2025-01-11 02:29:59',
    ],
    [
      "last night's clock in a morning snapshot",
      '22:59:59',
      '20250115',
      '2025-01-15 08:55:00',
      '2025-01-14 22:59:59',
    ],
    ['a tick of an earlier day', '14:59:59', '20250110', '2025-01-13 08:55:00', '2025-01-10 14:59:59'],
    ['no trading day', '10:00:00', '00000000', '2025-01-15 10:00:00', '2025-01-15 10:00:00'],
    ['no time', '24:00:00', '20250115', '2025-01-15 10:00:00', ''],
    ['a day that does not exist', '10:00:00', '20240231', '2025-01-15 10:00:00', ''],
  ])('dates %s', (_name, updateTime, tradingDay, now, expected) => {
    const time = exchangeTickTime({ updateTime, tradingDay, updateMillisec: 1000 }, at(now));
    expect(time === null ? '' : formatTime(time)).toBe(expected);
  });

  it('keeps the milliseconds', () => {
    const now = at('2025-01-15 10:00:00');
    expect(exchangeTickTime({ updateTime: '10:00:00', updateMillisec: 500 }, now)).toBe(now + 500);
  });
});

describe('isTradeTime', () => {
  it.each([
    ['CZCE', '2025-01-15 10:20', false],
    ['CZCE', '2025-01-15 15:00', true],
    ['SHFE', '2025-01-15 21:00', true],
    ['SHFE', '2025-01-18 02:30', true],
    ['SHFE', '2025-01-18 10:00', false],
    ['SHFE', '2025-01-19 21:30', false],
    ['CFFEX', '2025-01-15 09:15', false],
    ['CFFEX', '2025-01-15 15:15', true],
    ['CFFEX', '2025-01-15 21:30', false],
    ['SHSE', '2025-01-15 15:10', false],
    ['', '2025-01-15 13:10', true],
  ])('%s at %s: %s', (exchange, now, expected) => {
    expect(isTradeTime({ exchange, now: at(now) })).toBe(expected);
  });

  it('takes a bare moment, and a night flag that only commodities heed', () => {
    const night = at('2025-01-15 22:00');
    expect(isTradeTime(new Date(night))).toBe(true);
    expect(isTradeTime({ now: night, exchange: 'DCE', hasNightTrading: false })).toBe(false);
    expect(isTradeTime({ now: night, exchange: 'CFFEX', hasNightTrading: true })).toBe(false);
    expect([' cffex ', '', 'CME'].map(resolveTradeMarket)).toEqual(['cffex', 'union', 'union']);
  });
});
