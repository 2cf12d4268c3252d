import { expect, it } from 'vitest';
import { shanghaiTime } from '@/shared-core/clock';
import type { ChartBar } from '../../../shared/candles/loader/bars-feed';
import { sortEventsNewestFirst } from '../records/gex-event';
import { fmtArrival, stampEvents } from './arrivals';
import { anchoredEventCopy } from './event-copy';
import { evidenceRowsOf, focusedEvent } from './evidence-rows';

const event = (kind: string, ts: string, level?: number | null) => ({ kind, ts, sym: 'M', level });
/** A bar for each minute from 10:01 on. */
const barsTo = (closes: number[]): ChartBar[] =>
  closes.map((close, index) => ({
    time: shanghaiTime(2026, 3, 18, 10, index + 1),
    open: close,
    high: close,
    low: close,
    close,
  }));

it.each([
  ['break_up', undefined, '上穿 关卡'],
  ['flip_up', null, '上穿 Gamma翻转'],
  ['accel_break_dn', 5200, '下穿 关卡 5200（估算负GEX）'],
  ['reject_put', 3.4, '触及 Put墙 3.4 后反弹'],
  ['never_seen', 5, 'never_seen'],
])('names a %s at %s', (kind, level, title) => {
  expect(anchoredEventCopy(event(kind, '10:00', level), null)).toMatchObject({ title, conclusion: null });
});

it('sets an event against the close some minutes later, and against the price before that is known', () => {
  const conclude = (spot: number, closes: number[], kind = 'break_up') =>
    anchoredEventCopy(event(kind, '10:02', 1000), { spot, sessionBars: barsTo(closes) }).conclusion;
  // From the bar after 10:02 on five more.
  const closes = [1, 2, 3, 4, 5, 6, 7, 998.5, 9];
  expect(conclude(1, closes)).toBe('事后参考收盘 998.5，位于 关卡 1000 附近（±0.15%）');
  expect(conclude(1, [1, 2, 1001.6])).toBe('事后参考收盘 1001.6，位于 关卡 1000 上方');
  expect(conclude(900, [1, 2])).toBe('当前参考价 900，位于 关卡 1000 下方');
  expect(conclude(900, [], 'iv_low')).toBe('当前参考价 900');
});

it('groups the list by session and nearness', () => {
  const events = ['14:00', '10:30', '10:05', '10:00', '10:00', '22:00'].map((ts) => event('break_up', ts));
  expect(sortEventsNewestFirst(events.toReversed()).map(({ ts }) => ts)).toEqual(events.map(({ ts }) => ts));
  const rows = evidenceRowsOf([...events, event('iv_low', '21:30')], false);
  expect(rows.map(({ session, gap, isSameMinute }) => [session, gap, isSameMinute])).toEqual([
    ['日盘', null, false],
    [null, null, false],
    [null, null, false],
    [null, 5, false],
    [null, null, true],
    ['夜盘', null, false],
  ]);
  expect(focusedEvent(rows, 'gone', '10:07')?.ts).toBe('10:05');
  expect(focusedEvent(rows, null, null)?.ts).toBe('14:00');
});

it('tells of events that have come since the list was opened, once', () => {
  const at = (seconds: number, minute: number) => ({
    now: seconds * 1000,
    openedAt: 0,
    tradingMinute: minute,
  });
  const early = event('break_up', '21:01');
  const late = event('break_up', '21:05');
  const old = event('break_down', '21:00');
  const first = stampEvents(new Map(), [early], at(20, 2));
  const second = stampEvents(first, [early, late, old], at(400, 11));
  expect([...second.values()]).toEqual([0, 400_000, 0]);
  expect(stampEvents(second, [late], at(500, 12))).toBe(second);
  const texts = [0, 80, 300].map((later) => fmtArrival(400_000, (400 + later) * 1000));
  expect(texts).toEqual(['刚刚确认', '刚刚确认', '5分前确认']);
  expect(fmtArrival(0, 1)).toBeNull();
});
