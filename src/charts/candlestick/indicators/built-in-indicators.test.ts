/*
 * Runs the built-in indicators end to end: each is fetched by name from the registry, given its
 * parameters through `override`, calculated on made-up bars and read back from its `result` rows.
 * `calculated` does that work, and `column` picks one key out of the rows. The tests check where
 * values begin, figures worked out by hand, markets without movement, the replacement of odd
 * parameters, and colours. One test keeps a single list of bars alive and changes it in place,
 * because a calculation goes on from its predecessor only while it gets the same array.
 */
import { expect, test } from 'vitest';
import type { Bar } from '../bar';
import type { Indicator, IndicatorRequest } from '../contract';
import { getDefaultIndicatorStyle } from '../styles/default-indicator-style';
import { eachFigures } from './indicator-figures';
import { getIndicatorClass, registerBuiltInIndicators } from './indicator-registry';

// `getIndicatorClass` finds the built-in names only once this has run, so it comes before the
// tests.
registerBuiltInIndicators();

/**
 * By default a bar opens where it closes and reaches 1 to either side; `bar(5, 6, 4, 4)` closes at
 * 5 and opens at 4.
 */
const bar = (close: number, high = close + 1, low = close - 1, open = close, volume = 10): Bar => ({
  timestamp: 0,
  open,
  high,
  low,
  close,
  volume,
});

/** Uneven enough that no window is flat. */
const bars = Array.from({ length: 60 }, (_, i) => bar(100 + ((i * 7) % 11) + i / 10));

function calculated(name: string, data: readonly Bar[] = bars, request: IndicatorRequest = {}): Indicator {
  const Class = getIndicatorClass(name);
  if (!Class) throw new Error(name);
  const indicator = new Class();
  indicator.override({ id: name, ...request });
  // `calcImp` awaits only when `calc` answers with a promise. With a plain array it runs to its
  // end at once, so `result` is filled before the next line reads it.
  void indicator.calcImp(data);
  return indicator;
}

const column = (name: string, key: string, data?: readonly Bar[], request?: IndicatorRequest) =>
  calculated(name, data, request).result.map((row) => row[key]);

// The number is the index of the first bar with a value. ROC compares with the close 12 bars back
// and so begins at bar 12; its average needs six such values, hence 12 + 5 = 17. DMA's slow
// average begins at bar 49, and ten distances are complete at bar 58.
test.each([
  ['MA', 'ma4', 59],
  ['EMA', 'ema1', 0],
  ['SMA', 'sma', 0],
  ['BOLL', 'up', 19],
  ['BRAR', 'ar', 25],
  ['BBI', 'bbi', 23],
  ['ROC', 'roc', 12],
  ['ROC', 'maRoc', 17],
  ['SAR', 'sar', 0],
  ['TRIX', 'trix', 33],
  ['TRIX', 'maTrix', 41],
  ['MACD', 'macd', 0],
  ['KDJ', 'j', 8],
  ['RSI', 'rsi3', 24],
  ['VOL', 'volume', 0],
  ['AVP', 'avp', 0],
  ['AO', 'ao', 33],
  ['BIAS', 'bias2', 11],
  ['CCI', 'cci', 13],
  ['CR', 'cr', 25],
  ['DMA', 'ama', 58],
  ['DMI', 'adxr', 24],
  ['EMV', 'emv', 26],
  ['MTM', 'maMtm', 17],
  ['OBV', 'maObv', 29],
  ['PVT', 'pvt', 0],
  ['PSY', 'psy', 11],
  ['VR', 'maVr', 30],
  ['WR', 'wr1', 9],
])('%s gives %s from bar %i on, one row a bar', (name, key, first) => {
  const values = column(name, key);
  expect(values).toHaveLength(bars.length);
  expect(values.findIndex((value) => value !== undefined)).toBe(first);
  // Once begun, a column must have no gaps: a number that is not finite is left out of its row and
  // would show up here as `undefined`.
  expect(values.slice(first).every((value) => Number.isFinite(value))).toBe(true);
});

test('known figures', () => {
  const closes = [10, 12, 14, 13].map((close) => bar(close));
  // The closes 10, 12 and 14 have the mean 12 and the squared distances 4, 0 and 4, so the
  // deviation is the root of 8 / 3.
  const [, , third] = calculated('BOLL', closes, { calcParams: [3, 2] }).result;
  expect(third?.mid).toBe(12);
  expect(third?.up).toBeCloseTo(12 + 2 * Math.sqrt(8 / 3), 9);
  const single = calculated('BOLL', closes, { calcParams: [1, 2] }).result.at(-1);
  expect(single).toEqual({ up: 13, mid: 13, dn: 13 });

  const stops = [bar(9, 10, 8), bar(10, 11, 9), bar(11, 12, 10)];
  expect(column('SAR', 'sar', stops)).toEqual([8, 8, 8.24]);

  expect(column('BBI', 'bbi', closes, { calcParams: [] })).toEqual([0, 0, 0, 0]);
  // An average over one value is that value, so both keys must agree.
  const roc = calculated('ROC', bars, { calcParams: [12, 1] }).result;
  expect(roc.at(-1)?.maRoc).toBeCloseTo(roc.at(-1)?.roc ?? 0, 9);

  // A third of the way from 50 to 100, twice.
  const rising = [bar(5, 6, 4), bar(8, 8, 5)];
  // The first bar has no full window of two. At the second the range is 4 to 8 and the close 8,
  // which is place 100: k = 50 + 50 / 3, and d = 50 + 16.667 / 3.
  const [kdj] = calculated('KDJ', rising, { calcParams: [2, 3, 3] }).result.slice(1);
  expect(kdj?.k).toBeCloseTo(66.667, 3);
  expect(kdj?.d).toBeCloseTo(55.556, 3);
});

test('a market that stands still divides by nothing', () => {
  // Five moving bars come first, so that smoothed values have something to carry into the 75 flat
  // ones.
  const still = Array.from({ length: 80 }, (_, i) => (i < 5 ? bar(3.3 + i / 10) : bar(3.7, 3.7, 3.7)));
  for (const name of ['BRAR', 'CCI', 'CR', 'DMI', 'EMV', 'KDJ', 'WR', 'VR', 'BOLL', 'TRIX']) {
    const last = Object.values(calculated(name, still).result.at(-1) ?? {});
    // `every` holds for an empty list, so a row that lost all its keys would pass the next check
    // unnoticed.
    expect(last.length, name).toBeGreaterThan(0);
    expect(
      last.every((value) => Math.abs(value ?? 0) <= 101),
      name,
    ).toBe(true);
  }
});

test('a tick, a new bar and other parameters end in what a first calculation gives', () => {
  const rounded = ({ result }: Indicator) =>
    result.map((row) => Object.entries(row).map(([key, value]) => `${key} ${value?.toFixed(8)}`));
  for (const name of ['MA', 'EMA', 'SMA', 'BOLL', 'SAR', 'BBI', 'MACD', 'KDJ', 'RSI', 'VOL']) {
    const live = bars.slice(0, 40);
    const indicator = calculated(name, live);
    const check = () => {
      void indicator.calcImp(live);
      const request = { calcParams: indicator.calcParams };
      // The copied list and the new indicator have nothing to go on from, so this side is worked
      // out from the first bar.
      expect(rounded(indicator), name).toEqual(rounded(calculated(name, [...live], request)));
    };
    // The last bar changes, then becomes the one before last, as in a chart's own list.
    for (const close of [120, 90, 104]) {
      // Trace of the first round: the tick recalculates bar 39 alone; after the push, work starts
      // at 39 again and covers 39 to 41.
      live[live.length - 1] = bar(close, 125, 85);
      check();
      live.push(bar(close + 1), bar(close - 1));
      check();
    }
    // Other parameters make the kept columns useless, so the calculation must start over.
    indicator.override({ calcParams: [3, 4, 5] });
    check();
    // The list is the same array but shorter and with another first bar, which also has to end in
    // a fresh start.
    live.splice(0, 20);
    check();
  }
});

test('parameters that are missing or make no sense are replaced', () => {
  expect(column('MACD', 'dif', bars, { calcParams: [] })).toEqual(column('MACD', 'dif'));
  // 5.6 counts as 6, the first default period of RSI.
  expect(column('RSI', 'rsi1', bars, { calcParams: [5.6] })).toEqual(column('RSI', 'rsi1', bars));
  // 0.2 becomes a period of one bar, whose average is the close itself.
  expect(column('MA', 'ma1', bars, { calcParams: [0.2] })).toEqual(bars.map(({ close }) => close));
});

test('a volume bar takes the colour of its candle, a stop that of its side', () => {
  const styles = getDefaultIndicatorStyle();
  const colorsOf = (name: string, data: Bar[], own?: IndicatorRequest) => {
    const indicator = calculated(name, data, own);
    return data.map((_, i) => {
      let color: string | undefined;
      // Each figure overwrites the colour, so that of the last one is returned.
      eachFigures(indicator, i, { bar: 8, gapBar: 6, halfGapBar: 3 }, styles, (_figure, drawn) => {
        color = drawn.color;
      });
      return color;
    });
  };
  const { upColor, downColor, noChangeColor } = styles.bars[0]!;
  const candles = [bar(5, 6, 4, 4), bar(5, 6, 4, 6), bar(5)];
  expect(colorsOf('VOL', candles)).toEqual([upColor, downColor, noChangeColor]);
  expect(colorsOf('VOL', candles, { styles: { bars: [{ upColor: 'red' }] } })[0]).toBe('red');
  expect(colorsOf('SAR', [bar(9, 10, 8)])).toEqual([upColor]);
});
