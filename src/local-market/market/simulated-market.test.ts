import { describe, expect, it } from 'vitest';
import { DAY_MS, formatTime, MINUTE_MS, parseTime, weekdayOf } from '@/shared-core/clock';
import type { Product } from './catalogue/products';
import type { Underlying } from './futures/contracts';
import type { PriceBar } from './history/price-history';
import type { OptionQuote } from './options/option-quote';
import { SimulatedMarket } from './simulated-market';

const market = new SimulatedMarket();
const at = (text: string) => parseTime(text) ?? Number.NaN;
const product = (code: string): Product => market.product(code) ?? expect.fail(`no product ${code}`);

/** Every exchange, with and without nights, a fund, a bond, tiny and huge ticks. */
const PRODUCTS = ['M', 'CU', 'AU', 'SC', 'SR', 'LC', 'EC', 'IF', 'T', '510050', '159915'].map(product);

const MOMENTS = {
  'a morning': '2026-03-18 10:08:23',
  'a break': '2026-03-18 10:20:00',
  'a lunch': '2026-03-18 12:30:00',
  'the close': '2026-03-18 15:00:00',
  'an evening': '2026-03-18 22:14:07',
  'a Friday after midnight': '2026-03-21 00:40:31',
  'a Sunday': '2026-03-22 12:00:00',
  'a holiday in mid-week': '2027-06-09 10:00:00',
  'the first seconds of a year': '2026-01-05 09:00:05',
  'the last afternoon of a year': '2026-12-31 14:11:00',
};

const total = (bars: readonly PriceBar[]) => ({
  open: bars[0]?.open,
  high: Math.max(...bars.map((bar) => bar.high)),
  low: Math.min(...bars.map((bar) => bar.low)),
  close: bars.at(-1)?.close,
  volume: bars.reduce((sum, bar) => sum + bar.volume, 0),
});

function daysOf(underlying: Underlying, now: number) {
  return market.underlyingBars(underlying, '1D', { from: now - 20 * DAY_MS, to: now }, now);
}

function minutesOf(underlying: Underlying, tradingDay: string, now: number, resolution = 1) {
  const span = { from: now - 5 * DAY_MS, to: now };
  return market
    .underlyingBars(underlying, resolution, span, now)
    .filter((bar) => bar.tradingDay === tradingDay);
}

describe.each(Object.entries(MOMENTS))('in %s', (_name, text) => {
  const now = at(text);

  it.each(PRODUCTS)('$name has one price', (item) => {
    const underlying = market.mainUnderlying(item, now);
    const quote = market.quote(underlying, now);
    const { tradingDay, open, high, low, last, volume, previousClose } = quote;
    const shown = { open, high, low, close: last, volume };

    const [before, today] = daysOf(underlying, now).slice(-2);
    expect(today).toMatchObject({ ...shown, tradingDay, previousClose, openInterest: quote.openInterest });
    expect(before?.close).toBe(previousClose);
    for (const resolution of [1, 15, 60]) {
      const bars = minutesOf(underlying, tradingDay, now, resolution);
      expect(total(bars)).toEqual(shown);
      expect(bars.at(-1)?.openInterest).toBe(quote.openInterest);
      // A trade opens or closes one position at most, give or take the rounding.
      const jumps = bars.filter((bar, i) => {
        const before = bars[i - 1]?.openInterest ?? quote.previousOpenInterest;
        return Math.abs(bar.openInterest - before) > bar.volume + 1;
      });
      expect(jumps).toEqual([]);
    }
    expect(market.lastPrice(underlying, now)).toBe(last);
    expect([quote.lowerLimit <= low, high <= quote.upperLimit]).toEqual([true, true]);
    expect(quote.bids[0]?.price).toBeLessThan(quote.asks[0]?.price ?? 0);
  });

  it.each(['M', 'IF', '510300', 'CU'].map(product))('options on $name fit together', (item) => {
    const series = market.mainSeries(item, now) ?? expect.fail('no options');
    const chain = market.chain(series, now);
    const { price, years, rate, strikes } = chain;
    expect(price).toBe(market.lastPrice(series.underlying, now));
    const { tick } = series.terms;
    const forward = item.isFund ? price * Math.exp(rate * years) : price;
    const isQuiet = !market.deviation(series, chain.tradingDay);
    const known = strikes.filter(({ call }) => call.volatility > 0);
    expect(known.length).toBeGreaterThanOrEqual(strikes.length - 2);
    for (const [i, { strike, call, put }] of known.entries()) {
      const parity = Math.exp(-rate * years) * (forward - strike);
      expect(Math.abs(call.theoretical - put.theoretical - parity)).toBeLessThan(2 * tick);
      const next = known[i + 1];
      if (next) {
        expect(next.call.theoretical).toBeLessThanOrEqual(call.theoretical);
        expect(next.put.theoretical).toBeGreaterThanOrEqual(put.theoretical);
      }
      const isCrossed = ({ bid, theoretical, ask }: OptionQuote) =>
        theoretical < bid || (ask > 0 && ask < theoretical);
      if (isQuiet) expect([call, put].filter(isCrossed)).toEqual([]);
    }
  });
});

describe('an option', () => {
  const now = at('2026-03-18 14:20:41');
  const series = market.mainSeries(product('M'), now) ?? expect.fail('no options');
  const strikes = market.strikes(series, now);
  const strike = strikes[Math.floor(strikes.length / 2)] ?? 0;

  it.each(['C', 'P'] as const)('(%s) has one price', (right) => {
    const option = market.option(series, right, strike, now) ?? expect.fail('no option');
    const bars = (resolution: number | '1D') =>
      market.optionBars(series, right, strike, resolution, { from: now - 3 * DAY_MS, to: now }, now);
    const [before, today] = bars('1D').slice(-2);
    const { last, volume, openInterest, previousClose } = option;
    expect(today).toMatchObject({ close: last, volume, openInterest, previousClose });
    expect(before?.close).toBe(previousClose);
    const minutes = bars(5).filter((bar) => bar.tradingDay === today?.tradingDay);
    const { open, high, low, close } = today ?? expect.fail('no bar');
    expect(total(minutes)).toEqual({ open, high, low, close, volume });
  });

  it('never leaves the bar of its minute', () => {
    const start = at('2026-03-18 13:37:00');
    const prices: number[] = [];
    const pick = (moment: number): OptionQuote | undefined => market.option(series, 'P', strike, moment);
    for (let ms = 0; ms < MINUTE_MS; ms += 500) prices.push(pick(start + ms)?.last ?? 0);
    const [bar] = market.optionBars(series, 'P', strike, 1, { from: start, to: start + 1 }, now);
    expect(Math.max(...prices)).toBeLessThanOrEqual(bar?.high ?? 0);
    expect(Math.min(...prices)).toBeGreaterThanOrEqual(bar?.low ?? 0);
    expect(prices.at(-1)).toBe(bar?.close);
  });
});

it('ends every minute watched live as the bar that history shows', () => {
  for (const item of [product('RB'), product('IF'), product('BC')]) {
    const start = at('2026-03-18 13:41:00');
    const underlying = market.mainUnderlying(item, start);
    const prices = Array.from({ length: 120 }, (_, step) => market.lastPrice(underlying, start + 500 * step));
    const later = start + DAY_MS;
    const [bar] = market.underlyingBars(underlying, 1, { from: start, to: start + 1 }, later);
    // A minute that begins without a trade still shows the price before it.
    const traded = prices.slice(prices.indexOf(bar?.open ?? 0));
    expect([Math.max(...traded), Math.min(...traded), prices.at(-1)]).toEqual([
      bar?.high,
      bar?.low,
      bar?.close,
    ]);
  }
});

it('moves the same goods together, and delivery months apart', () => {
  const now = at('2026-12-30 16:00');
  const monthOf = (code: string, exp: string) =>
    market.underlying(product(code), exp) ?? expect.fail(`no ${code} of ${exp}`);
  const movesOf = (underlying: Underlying) =>
    market
      .underlyingBars(underlying, '1D', { from: now - 150 * DAY_MS, to: now }, now)
      .map(({ close, previousClose }) => Math.log(close / previousClose));
  const correlation = (one: Underlying, other: Underlying) => {
    const [a, b] = [movesOf(one), movesOf(other)];
    const dot = (x: number[], y: number[]) => x.reduce((sum, value, i) => sum + value * (y[i] ?? 0), 0);
    return dot(a, b) / Math.sqrt(dot(a, a) * dot(b, b));
  };
  expect(correlation(monthOf('CU', '202703'), monthOf('BC', '202703'))).toBeGreaterThan(0.9);
  expect(correlation(monthOf('AU', '202704'), monthOf('GC', '202704'))).toBeGreaterThan(0.9);
  expect(correlation(monthOf('LH', '202703'), monthOf('LH', '202705'))).toBeLessThan(0.95);

  const [near, far] = ['202705', '202709'].map((exp) => minutesOf(monthOf('M', exp), '20261230', now));
  const spreads = new Set(near?.map(({ close }, i) => close - (far?.[i]?.close ?? 0)));
  expect(spreads.size).toBeGreaterThan(6);
});

it('tells every program the same, whatever it asked before', () => {
  const other = new SimulatedMarket();
  const now = at('2026-06-03 13:45:12');
  for (const item of [...PRODUCTS].reverse()) {
    const underlying = other.mainUnderlying(item, now);
    expect(other.quote(underlying, now)).toEqual(market.quote(market.mainUnderlying(item, now), now));
    const series = other.mainSeries(item, now);
    if (series) expect(other.chain(series, now)).toEqual(market.chain(series, now));
  }
  expect(new SimulatedMarket('another').lastPrice(market.mainUnderlying(product('M'), now), now)).not.toBe(
    market.lastPrice(market.mainUnderlying(product('M'), now), now),
  );
});

describe('the calendar', () => {
  it.each([
    ['2026-03-18 20:59', '20260318', '20260318'],
    ['2026-03-18 21:00', '20260319', '20260318'],
    ['2026-03-21 01:00', '20260323', '20260320'],
    ['2027-06-08 21:30', '20270608', '20270608'],
    ['2027-06-10 09:00', '20270610', '20270609'],
  ])('puts %s on the day %s', (text, withNight) => {
    expect(market.tradingDayAt(at(text), product('AU'))).toBe(withNight);
  });

  it('closes on weekdays only, and shows no bars then', () => {
    const weekdays = market.holidays.map((day) =>
      weekdayOf(parseTime(`${day.slice(0, 4)}-${day.slice(4, 6)}-${day.slice(6)}`) ?? 0),
    );
    expect(weekdays.filter((day) => day === 0 || day === 6)).toEqual([]);
    const now = at('2026-10-12 12:00');
    const bars = market.underlyingBars(
      market.mainUnderlying(product('CU'), now),
      1,
      { from: at('2026-09-30 14:58'), to: at('2026-10-08 09:01:30') },
      now,
    );
    expect(bars.map((bar) => formatTime(bar.time, 'MM-DD HH:mm'))).toEqual([
      '09-30 14:59',
      '09-30 15:00',
      '10-08 09:01',
      '10-08 09:02',
    ]);
  });

  it.each([
    ['I', '20250521'],
    ['TA', '20250513'],
    ['CU', '20250526'],
    ['SC', '20250514'],
    ['IF', '20250620'],
    ['510050', '20250625'],
  ])('ends the options of June 2025 on %s when their exchange did', (code, day) => {
    expect(market.seriesOf(product(code), '202506')?.expDate).toBe(day);
  });

  it('lists months whose options end before their futures, under codes of their own', () => {
    const now = at('2026-12-31 14:00');
    const codes: string[] = [];
    for (const item of market.products) {
      codes.push(...market.underlyings(item, now).map(({ code }) => code));
      for (const series of market.series(item, now)) {
        expect(series.lastDay).toBeLessThanOrEqual(series.underlying.lastDay);
        codes.push(...market.optionPrices(series, now).map(({ code }) => code));
      }
    }
    expect(new Set(codes).size).toBe(codes.length);
    expect(codes).toEqual(
      expect.arrayContaining(['m2705', 'SR705', 'IF2701', 'IO2701-C-5000', 'm2705-C-2700']),
    );
  });
});

describe('what traders must be ready for', () => {
  const now = at('2026-03-18 14:20:41');
  const listed = market.products.filter(({ isOverseas }) => !isOverseas);

  it('contracts at a price limit have one side only, and so have their options', () => {
    const ends = listed
      .flatMap((item) => market.underlyings(item, now))
      .map((underlying) => ({ underlying, quote: market.quote(underlying, now) }))
      .filter(({ quote: { bids, asks } }) => bids.length === 0 || asks.length === 0);
    expect(
      ends.map(({ quote: { last, upperLimit, asks } }) => asks.length === 0 && last === upperLimit),
    ).toEqual(expect.arrayContaining([true, false]));
    for (const { underlying, quote } of ends) {
      const series = market.series(underlying.product, now).find((month) => month.underlying === underlying);
      if (!series) continue;
      const isUp = quote.asks.length === 0;
      const { call, put } = market.chain(series, now).strikes[5] ?? expect.fail('no options');
      expect([call.ask, put.bid].map((price) => price === 0)).toEqual([isUp, isUp]);
      expect([call.bid, put.ask].map((price) => price === 0)).toEqual([!isUp, !isUp]);
    }
  });

  it('months without trade keep their volatility, or have none yet', () => {
    const months = listed.flatMap((item) => market.series(item, now));
    const later = now + 3 * MINUTE_MS;
    const fits = new Set(months.map((series) => market.fit(series, now)));
    expect(fits).toEqual(new Set(['ready', 'standing', 'none']));
    for (const series of months) {
      const isReady = market.fit(series, now) === 'ready';
      const [before, after] = [now, later].map((time) => market.indicators(series, time).atm);
      expect(before === after, series.id).toBe(!isReady);
    }
    // A month that ends today has been still since noon.
    const ending = market.seriesOf(product('M'), '202603') ?? expect.fail('no month');
    expect([at('2026-02-25 11:00'), at('2026-02-25 14:00')].map((time) => market.fit(ending, time))).toEqual([
      'ready',
      'standing',
    ]);
  });
});

it('spreads a contract over its holders, day after day', () => {
  const underlying = market.mainUnderlying(product('M'), at('2026-03-18 16:00'));
  const [before, today] = ['20260317', '20260318'].map((day) => market.seats(underlying, day));
  const interest = market.quote(underlying, at('2026-03-18 16:00')).openInterest;
  expect(today?.reduce((sum, seat) => sum + seat.long, 0)).toBeLessThan(interest);
  expect(today?.map((seat) => seat.short - seat.shortChange)).toEqual(before?.map((seat) => seat.short));
});

it('tells of trades that were made, and of quotes that contradict each other', () => {
  const now = at('2026-03-18 14:05');
  const trades = market.notableTrades({ from: now - 10 * MINUTE_MS, to: now });
  expect(trades.length).toBeGreaterThan(20);
  for (const { series, right, strike, lots } of trades) {
    expect(market.option(series, right, strike, now)?.volume).toBeGreaterThanOrEqual(lots);
  }

  const deviations = market.products
    .flatMap((item) => market.series(item, now))
    .map((series) => market.deviation(series, '20260318'))
    .filter((deviation) => deviation !== null);
  expect(deviations.length).toBeGreaterThan(10);
  for (const { series, legs, from, kind } of deviations) {
    const time = from + 30_000;
    const price = market.lastPrice(series.underlying, time);
    const gain = legs.reduce(
      (sum, { right, strike, side, quantity }) => {
        const quote = market.option(series, right, strike, time) ?? expect.fail('no option');
        return sum + quantity * (side === 'bid' ? quote.bid : -quote.ask);
      },
      kind === 'single_leg_intrinsic' ? Math.abs(price - (legs[0]?.strike ?? 0)) : 0,
    );
    expect(gain).toBeGreaterThan(0);
  }
});
