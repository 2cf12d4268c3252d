import { expect, it, vi } from 'vitest';
import type {
  CalendarSpreadRow,
  IntercommodityPair,
  IntercommoditySpreadRow,
  SpreadMeta,
} from '@/http/spreads/spreads-contract';
import { ALL_CALENDAR_SPREADS } from './calendar/CalendarFilters';
import { type CalendarFilter, groupCalendarSpreads } from './calendar/calendar-groups';
import { buildIntradayRows } from './detail/intraday-rows';
import { pairReading } from './detail/pair-reading';
import { freshnessOf, localTime, minuteTime } from './freshness/freshness';
import { filterPairSpreads, groupPairSpreads, type PairFilter } from './pairs/pair-groups';

const NOW = Date.parse('2026-03-18T10:35:00+08:00');

const calendarRow = (symbol: string, near: number, far: number, percentile: number) =>
  ({
    family_id: `${symbol}:${near}-${far}`,
    family: { near_month: near, far_month: far, year_offset: far > near ? 0 : 1, label: `${near}-${far}` },
    product_id: symbol,
    name: symbol === 'P' ? '棕榈油' : symbol === 'M' ? '豆粕' : '沪铜',
    symbol,
    exchange: symbol === 'CU' ? 'SHFE' : 'DCE',
    sector: symbol === 'CU' ? '有色金属' : '油脂油料',
    near_contract: `${symbol}260${near}`,
    far_contract: null,
    state: 'ok',
    percentile,
    recent_percentile: 50,
  }) as CalendarSpreadRow;

const rows = [
  calendarRow('P', 9, 1, 95),
  calendarRow('P', 5, 9, 50),
  calendarRow('M', 5, 9, 12),
  calendarRow('CU', 5, 6, 4),
];

it.each<[string, Partial<CalendarFilter>, string[][]]>([
  ['sectors in their order, extremes first', {}, [['CU:5-6'], ['P:5-9', 'P:9-1'], ['M:5-9']]],
  [
    'names, where the extremes of all years do not count',
    { recent: true },
    [['CU:5-6'], ['M:5-9'], ['P:5-9', 'P:9-1']],
  ],
  ['every word of a search', { search: ' 2609  p ' }, [['P:9-1']]],
  ['a month on either side', { month: '01' }, [['P:9-1']]],
  ['one exchange', { exchange: 'SHFE' }, [['CU:5-6']]],
  ['what is watched', { watchOnly: true }, [['M:5-9']]],
])('groups spreads by %s', (_name, change, expected) => {
  const filter = { ...ALL_CALENDAR_SPREADS, watchOnly: false, ...change };
  const sectors = groupCalendarSpreads(rows, filter, new Set(['M:5-9']));
  const lists = sectors.flatMap(({ products }) => products);
  expect(lists.map((list) => list.map(({ family_id: id }) => id))).toEqual(expected);
  expect(sectors.reduce((sum, { count }) => sum + count, 0)).toBe(expected.flat().length);
});

it('finds a month at every exchange, however it writes its contracts', () => {
  vi.useFakeTimers({ toFake: ['Date'], now: NOW });
  const sugar = { ...calendarRow('SR', 5, 9, 50), near_contract: 'SR605', far_contract: 'SR609' };
  const countOf = (search: string) =>
    groupCalendarSpreads(
      [sugar, ...rows],
      { ...ALL_CALENDAR_SPREADS, watchOnly: false, search },
      new Set(),
    ).reduce((sum, { count }) => sum + count, 0);
  expect(['2605', 'sr2609', 'sr605', 'sr2607'].map(countOf)).toEqual([4, 1, 1, 0]);
  vi.useRealTimers();
});

const pairOf = (a: string, b: string, sector: string): IntercommodityPair => ({
  id: `${a}-${b}`,
  product_a: { name: a, symbol: a, exchange: 'DCE' },
  product_b: { name: b, symbol: b, exchange: 'DCE' },
  unit: '元/吨',
  sector,
  description: '',
});
const pairs = [pairOf('Y', 'P', '油脂油料'), pairOf('L', 'PP', ''), pairOf('M', 'RM', '油脂油料')];
const pairRow = (pair_id: string, month: number, percentile: number | null) =>
  ({
    pair_id,
    family_id: `${pair_id}:${month}`,
    actual_delivery_month: month,
    delivery_month: month % 100,
    state: percentile === null ? 'insufficient_history' : 'ok',
    percentile,
  }) as IntercommoditySpreadRow;
const pairRows = [
  pairRow('Y-P', 202701, null),
  pairRow('Y-P', 202605, null),
  pairRow('L-PP', 202605, 60),
  pairRow('M-RM', 202605, 80),
  pairRow('gone', 202605, 80),
];

it.each<[Partial<PairFilter>, string[]]>([
  [{}, ['油脂油料 M-RM 1/1', '油脂油料 Y-P 2/2', '其他关系 L-PP 1/1']],
  [{ search: '2026.05 y' }, ['油脂油料 Y-P 1/2']],
  [{ search: '202701' }, ['油脂油料 Y-P 1/2']],
  [{ year: '2027', month: '1' }, ['油脂油料 Y-P 1/2']],
  [{ sector: '其他关系' }, ['其他关系 L-PP 1/1']],
])('groups spreads of two products by %o', (change, expected) => {
  const filter: PairFilter = {
    ...ALL_CALENDAR_SPREADS,
    pair: 'all',
    year: 'all',
    ...change,
  };
  const filtered = filterPairSpreads(pairRows, new Map(pairs.map((pair) => [pair.id, pair])), filter);
  const groups = groupPairSpreads(filtered, pairRows, pairs, filter).flatMap((sector) =>
    sector.pairs.map(({ pair, items, total }) => `${sector.name} ${pair.id} ${items.length}/${total}`),
  );
  expect(groups).toEqual(expected);
});

type Live = NonNullable<SpreadMeta['live']>;

it.each<[Partial<Live> | null, string, string, boolean]>([
  [
    { status: 'live', source_received_at: '2026-03-18T10:33:20+08:00', lag_seconds: 20 },
    '',
    '正在更新',
    false,
  ],
  [{ status: 'live', source_received_at: '2026-03-18 10:31:40+08:00' }, '', '更新延迟', true],
  [{ status: 'delayed', source_received_at: '2026-03-18T10:20:00+08:00' }, '', '更新中断', true],
  [{ status: 'live', lag_seconds: 400 }, '', '更新延迟', true],
  [{ status: 'closed', lag_seconds: 9000 }, '', '休市', false],
  [{ status: 'live' }, '请求超时', '页面读取中断', true],
  [null, '', '历史数据', false],
])('tells how fresh %o is', (live, error, text, isAlert) => {
  expect(freshnessOf({ live } as SpreadMeta, error, NOW)).toMatchObject({ text, isAlert });
});

it('has words for what it does not know yet', () => {
  expect(freshnessOf(undefined, '', NOW).text).toBe('正在读取');
  expect([localTime(null), minuteTime(null)]).toEqual(['—', '尚无完成分钟']);
  expect(minuteTime('2026-03-18T02:35:00Z')).toBe('2026-03-18 10:35');
});

it('interrupts the line of the day where minutes are missing', () => {
  const at = (time: string) => ({ sample_ts: `2026-03-18T${time}+08:00`, spread: 1 }) as never;
  const minutes = ['10:00:00', '10:01:00', '10:02:01', '10:05:00'].map(at);
  const shown = buildIntradayRows(
    minutes,
    (time) => time.slice(11, 16),
    () => '',
  ).map(({ time, spread }) => [time, spread]);
  expect(shown).toEqual([
    ['10:00', 1],
    ['10:01', 1],
    ['10:02 前缺口', null],
    ['10:02', 1],
    ['10:05 前缺口', null],
    ['10:05', 1],
  ]);
});

it('says in a sentence what two products cost against one another', () => {
  const [pair] = pairs;
  expect([null, 0, -120].map((spread) => pairReading(pair!, spread))).toEqual([
    '等待两个同月合约的可用价格',
    'Y与P报价相同',
    'Y比P每吨低 120 元',
  ]);
  expect(pairReading({ ...pair!, unit: '点' }, 0.5)).toBe('Y比P报价高 0.5 点');
});
