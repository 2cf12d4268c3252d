import { expect, it } from 'vitest';
import type { GexReplayFrame } from '@/http/gamma/gamma-contract';
import { shanghaiTime } from '@/shared-core/clock';
import {
  formatBnSignedOrDash,
  lots,
  perceivableGex,
  sumLegGex,
  vsSpotPct,
  yiYuanSignedOrDash,
} from './gex-values';
import { frameClock, frameIndexOfEvent } from './replay-frame';
import { sessionOf, tradingMinOf, tradingMinToClock, tsTradingMin } from './trading-minute';

it('counts the minutes of a trading day from its night session on', () => {
  const clocks = ['20:59', '21:00', '23:30', '00:00', '02:30', '09:00', '15:00'];
  const minutes = clocks.map(tsTradingMin);
  expect(minutes).toEqual([-1, 0, 150, 180, 330, 720, 1080]);
  expect(minutes.map(tradingMinToClock)).toEqual(clocks);
  expect(tradingMinToClock(179.6)).toBe('00:00');
  expect(tradingMinOf(shanghaiTime(2026, 3, 18, 10, 15, 30))).toBe(tsTradingMin('10:15:30'));
  expect(minutes.map(sessionOf).lastIndexOf('night')).toBe(clocks.indexOf('02:30'));
});

it.each([
  ['2025-03-04 10:15:00', '10:15:00'],
  ['2025-03-04T10:15:00', '10:15:00'],
  ['10:15', '10:15'],
])('reads the clock of %s', (ts, clock) => expect(frameClock(ts)).toBe(clock));

it('shows an event by what was known right after it', () => {
  const frames = ['21:00', '21:05', '09:00', '09:05'].map((ts) => ({ ts }) as GexReplayFrame);
  const indexOf = (clock: string) => frameIndexOfEvent(frames, tsTradingMin(clock));
  expect(['21:05', '21:06', '09:30'].map(indexOf)).toEqual([1, 2, 3]);
});

it('writes exposures so that too small never reads as none, and none never as 0', () => {
  expect([0.0164, -0.13, 0.00004, 0].map(perceivableGex)).toEqual(['+0.164亿', '-1.3亿', '≈0', '≈0']);
  const cells = [null, Number.NaN, 0.0004, -0.0012, 1.2].map(yiYuanSignedOrDash);
  expect(cells).toEqual(['—', '—', '≈0', '-0.001', '+1.200']);
  expect([null, 0, -0.5, 1234.5678, -0.000012345, 0.0005].map(formatBnSignedOrDash)).toEqual([
    '—',
    '0',
    '-0.5',
    '+1,234.568',
    '-0.0000123',
    '+0.0005',
  ]);
  expect([vsSpotPct(4100, 4000), vsSpotPct(3999.9, 4000)]).toEqual(['+2.50%', '0.00%']);
  expect(lots(-0.04, 4000, 300)).toBe(33);
  const row = { k: 1, call_gamma_bn: 2, put_gamma_bn: null as unknown as number };
  expect(sumLegGex([row, row])).toEqual({ callGexBn: 4, putGexBn: null });
});
