import { describe, expect, it } from 'vitest';
import { parseTime } from '../clock';
import { buildAlignedOptionWithUnderlyingSeries } from './aligned-series';
import { formatBars, formatVolatilityBars } from './chart-bars';
import {
  filterFlatKlinePlaceholders,
  mapTushareOhlcToKlineCandles,
  mergeCurrentTradingDayBar,
  parseHistoryBars,
} from './history-bars';
import { formatLightChartKlineData, formatLightChartVolumeData } from './light-chart';
import { formatLightChartIndicatorUpdates } from './light-chart-header';
import { buildPreviewSeriesMaps } from './preview-series';
import { isValidOhlc } from './price-checks';
import { toCandlePoint, toPricePoint } from './series-points';
import {
  buildTimeSeriesSymbolCandidates,
  fetchTimeSeriesSessionSymbolInfo,
  parseExpiryToYyMm,
} from './series-symbol';
import { normalizeTradeDate, parseTradingViewTimestampMs, parseUtcTimestampSeconds } from './trade-time';

const at = (text: string) => parseTime(text) ?? Number.NaN;

describe('series rows', () => {
  const row = ['2025-01-15 09:31:00', 10, '1%', 500, 1, 2, 3, 9, 11, 8, 70, 21.5];

  it('give points without their volatility and candles without placeholders', () => {
    expect(toPricePoint(row)).toEqual(row.slice(0, -1));
    expect(toPricePoint(row.slice(0, 8))).toEqual(row.slice(0, 7));
    expect(toPricePoint(row.slice(0, 6))).toHaveLength(7);
    expect(toCandlePoint(row, 7)).toEqual({ time: row[0], open: 9, high: 11, low: 8, close: 10, volume: 70 });
    expect(toCandlePoint([row[0], 10, '', 0, 0, 0, 0, 5, 20], 4)).toBeNull();
  });

  it('of option and underlying share one axis that reaches the close', () => {
    const underlying = ['2025-01-15 14:50:00', 3000, '0%', 9, 1, 1, 1, 5, 20];
    const option = ['2025-01-15 14:55:00', ...row.slice(1)];
    const aligned = buildAlignedOptionWithUnderlyingSeries(
      { option_series: [option], underlying_series: [underlying] },
      { freq: '5m', now: at('2025-01-15 14:56') },
    );
    expect(aligned.alignedPrice.map(([time, price]) => [time.slice(11), price])).toEqual([
      ['14:50:00', null],
      ['14:55:00', 10],
      ['15:00:00', null],
    ]);
    expect(aligned.alignedUnderlying[2]).toEqual(['2025-01-15 15:00:00', null, '0%', null, null, null, null]);
    expect(aligned.alignedIv[1]).toEqual(['2025-01-15 14:55:00', 21.5]);
    expect(buildAlignedOptionWithUnderlyingSeries({}, { freq: '5m' }).alignedPrice).toEqual([]);
  });
});

describe('trade times', () => {
  it.each([
    ['20250102', 'day', '2025-01-02'],
    ['2025-01-02 21:00:00', 'day', '2025-01-02'],
    ['2025/01/02', 'day', null],
    ['202501022101', 'minute', '2025-01-02 21:01:00'],
    ['2025-01-02 21:01', 'minute', '2025-01-02 21:01'],
  ] as const)('%s as a %s is %s', (text, kind, expected) => {
    expect(normalizeTradeDate(text, kind)).toBe(expected);
  });

  it('are Shanghai time with a clock and 00:00 UTC without', () => {
    expect(parseTradingViewTimestampMs('2025-01-02 09:30')).toBe(Date.parse('2025-01-02T01:30Z'));
    expect(parseTradingViewTimestampMs('2025-01-02')).toBe(Date.parse('2025-01-02T00:00Z'));
    expect(parseUtcTimestampSeconds('2025-03-04 09:30:00')).toBe(Date.parse('2025-03-04T09:30Z') / 1000);
    expect(() => parseTradingViewTimestampMs('x')).toThrow('Invalid TradingView timestamp: x');
    expect(() => parseUtcTimestampSeconds('x')).toThrow('Invalid time format: x');
  });
});

describe('history', () => {
  const record = (trade_date: string, close = 10, extra = {}) => ({
    trade_date,
    open: 10,
    high: 12,
    low: 9,
    close,
    pre_close: 8,
    vol: 5,
    oi: 7,
    ...extra,
  });

  it('keeps one drawable bar for each day', () => {
    const rows = [
      record('20250103'),
      record('20250102', 11),
      record('20250102'),
      record('20250104', 13),
      record('20250230'),
      ['20250106', 10, '1%', 7, 10, 12, 9, 5],
    ];
    expect(
      formatBars(rows, '1D').map(({ time, close, changePercentage }) => [time, close, changePercentage]),
    ).toEqual([
      [Date.parse('2025-01-02'), 10, '25%'],
      [Date.parse('2025-01-03'), 10, '25%'],
      [Date.parse('2025-01-06'), 10, '1%'],
    ]);
    expect(
      formatVolatilityBars([
        ['2025-01-02 09:31', 20.123],
        ['soon', 21],
      ]),
    ).toMatchObject([{ time: at('2025-01-02 09:31'), open: 20.12, close: 20.12 }]);
    expect(isValidOhlc(0, 1, 0, 1)).toBe(false);
    expect(
      filterFlatKlinePlaceholders([
        record('20250102'),
        { ...record('20250103'), open: 9, high: 9, close: 9, vol: 0 },
      ]),
    ).toHaveLength(1);
    expect(
      mapTushareOhlcToKlineCandles([null, record('20250103'), record('20250102'), record('20250101', 0)]).map(
        (c) => c.time,
      ),
    ).toEqual(['2025-01-02', '2025-01-03']);
  });

  it('takes the running day in, but never a doubtful one', () => {
    const history = parseHistoryBars([record('20250102')], 'day');
    const days = (bar: object | null, options = {}) =>
      mergeCurrentTradingDayBar(history, bar, '20250103', options).map((b) => b.time);
    expect(days(record('20250103'))).toEqual(['2025-01-02', '2025-01-03']);
    expect(days(record('20250102'))).toEqual(['2025-01-02']);
    expect(days(record('20250102'), { overrideTradeDate: true })).toEqual(['2025-01-02', '2025-01-03']);
    expect(days({ trade_date: '20250103' })).toEqual(['2025-01-02']);
  });
});

describe('symbol information', () => {
  it('is asked for under every name in turn', async () => {
    expect(buildTimeSeriesSymbolCandidates('cu', '20250520')).toEqual(['cu20250520', 'cu2505', 'cu']);
    expect(buildTimeSeriesSymbolCandidates('cu', '2505')).toEqual(['cu2505', 'cu']);
    expect(['2505', '202505', '250520', '25052'].map(parseExpiryToYyMm)).toEqual([
      '2505',
      '2505',
      '2505',
      null,
    ]);
    const lookUp = async (symbol: string) => {
      if (symbol === 'cu2505') throw new Error('unknown');
      return { session: '0900-1015', symbol };
    };
    expect(await fetchTimeSeriesSessionSymbolInfo('cu', '2505', lookUp)).toMatchObject({ symbol: 'cu' });
    await expect(fetchTimeSeriesSessionSymbolInfo('', '2505', lookUp)).rejects.toThrow(
      '无法构建 symbolInfo 查询参数',
    );
    await expect(fetchTimeSeriesSessionSymbolInfo('cu', '2505', async () => null)).rejects.toThrow(
      '获取 symbolInfo 失败或 session 不可用',
    );
  });
});

it('draws the light chart on the exchange clock', () => {
  const bar = { time: at('2025-01-15 09:31'), open: 10, high: 12, low: 9, close: 11, volume: 5 };
  const [line] = formatLightChartKlineData([bar], false);
  expect(line).toEqual({ time: Date.parse('2025-01-15T09:31Z') / 1000, value: 11, customValues: bar });
  const daily = formatLightChartKlineData([{ ...bar, time: Date.parse('2025-01-15') }], true);
  expect(daily[0]).toMatchObject({ time: Date.parse('2025-01-15') / 1000, open: 10 });
  expect(formatLightChartVolumeData(daily, true)).toEqual([
    { time: daily[0]?.time, value: 5, color: 'var(--zent-red)' },
  ]);
  expect(formatLightChartIndicatorUpdates({ skew: null, ready_fit: 0 })).toEqual({
    skew: 0,
    isReadyFit: false,
  });
  expect(formatLightChartIndicatorUpdates({})).toBeNull();
});

it("spans a preview over today's sessions only when it has a price of today", () => {
  const item = {
    symbol: 'm:2509',
    prices: [['2025-01-15 09:01:00', 3]],
    volatilities: [['2025-01-15 09:01:00', 20]],
    intervals: [{ start: '2025-01-15 09:00', end: '2025-01-15 09:02' }],
  };
  const values = (today: string) =>
    buildPreviewSeriesMaps([item], today)
      .priceSeriesMap.get('M:202509')
      ?.map((p) => p.value);
  expect(values('2025-01-15')).toEqual([null, 3, null]);
  expect(values('2025-01-16')).toEqual([3]);

  // The evening belongs to the day that ends tomorrow.
  item.intervals.push({ start: '2025-01-16 09:00', end: '2025-01-16 09:01' });
  expect(values('2025-01-16')).toEqual([null, 3, null, null, null]);
  expect(values('2025-01-17')).toEqual([3]);
});
