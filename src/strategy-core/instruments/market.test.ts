import { afterEach, beforeEach, describe, expect, it, vi } from 'vitest';
import { Expiration } from '../calendar/expiration';
import { MoneynessType, SettlementStyle } from '../pricing/option-types';
import { OptionItem } from '../strategy/option-item';
import { Strategy } from '../strategy/strategy';
import { StrategyUpdateReason } from '../strategy/update-reason';
import { createContext, createMarketData, freezeClock, JULY, JUNE } from '../test-market';
import type { SeriesDto } from './market-data';
import { MarketDataBuilder } from './market-data-builder';
import { OptionQuote } from './option-quote';
import { OptionSeries } from './option-series';

let thaw: () => void;
beforeEach(() => {
  thaw = freezeClock();
});
afterEach(() => thaw());

const seriesOf = (data: ReturnType<typeof createMarketData>, symbol: string) =>
  (data.context.i.c![symbol] as SeriesDto[])[0]!;

describe('options', () => {
  it('solve their volatility from the mark and fall back on the supplied one', () => {
    const data = createMarketData();
    const strikes = seriesOf(data, 'CU2506').s;
    strikes['100']!.c = { b: 0, a: 5, iv: 31 };
    strikes['110']!.p = { b: 9, a: 9.2, iv: '25' };
    strikes['105']!.c = null;
    const { instruments } = new MarketDataBuilder(data).context;

    expect(instruments.getOption('CU:250625:P:100')?.iv).toBeCloseTo(0.25, 3);
    expect(instruments.getOption('CU:250625:C:100')?.iv).toBeCloseTo(0.31, 12);
    expect(instruments.getOption('CU:250625:P:110')?.iv).toBeCloseTo(0.25, 12);
    expect(instruments.getOption('CU:250625:C:105')?.iv).toBeNaN();
    expect(instruments.getOption('CU:250625:C:105')?.greeks.delta).toBeGreaterThan(0);
  });

  it('keep the supplied volatility while their underlying has no price', () => {
    for (const last of [null, 0]) {
      const data = createMarketData();
      Object.assign(data.context.i.i[0]!, { l: last });
      const option = new MarketDataBuilder(data).context.instruments.getOption('CU:250625:C:100');
      expect(option?.iv).toBe(0.25);
    }
  });

  it('prefer supplied greeks, but not a supplied 0', () => {
    const data = createMarketData();
    Object.assign(seriesOf(data, 'CU2506').s['100']!.c!, { de: 0, ga: 0.5 });
    const option = new MarketDataBuilder(data).context.instruments.getOption('CU:250625:C:100')!;
    expect(option.greeks.delta).toBeCloseTo(0.51, 2);
    expect(option.greeks.gamma).toBe(0.5);
  });

  it('tell their moneyness and their other side', () => {
    const { instruments } = createContext([{ ...JUNE, last: 100.2 }]);
    const at = (symbol: string) => instruments.getOption(`CU:250625:${symbol}`)!;
    expect(at('C:100').moneyness).toBe(MoneynessType.ATM);
    expect([at('C:105').moneyness, at('P:105').moneyness]).toEqual([MoneynessType.OTM, MoneynessType.ITM]);
    expect(at('C:105').getOppositeType()).toBe(at('P:105'));
    expect(String(at('C:105'))).toBe('CU2506 105C 6/25/25');
  });

  it('keep a mark that was set until bid or ask change', () => {
    const quote = OptionQuote.fromDto({ b: 10, a: 12 });
    expect(quote.mark).toBe(11);
    quote.mark = 10.5;
    expect(quote.mark).toBe(10.5);
    quote.ask = 14;
    expect(quote.mark).toBe(12);
    quote.bid = 0;
    expect(quote.mark).toBeNaN();
  });
});

describe('series', () => {
  it('settle at either end of the session', () => {
    const { schedule } = [...createContext().instruments.getChain('CU2506')!.series][0]!;
    const expiration = Expiration.of('250625');
    const read = (style: SettlementStyle) =>
      [OptionSeries.getSettlementDateTime, OptionSeries.getLastTradeDateTime].map((get) =>
        get(expiration, schedule, style).toFormat('MM-dd HH:mm'),
      );
    expect(read(SettlementStyle.Close)).toEqual(['06-25 15:00', '06-25 15:00']);
    expect(read(SettlementStyle.Open)).toEqual(['06-25 09:00', '06-24 15:00']);
  });

  it('count fractional days from now and from their update', () => {
    for (const [ua, dteFromUpdate] of [
      ['2025-05-26T03:00:00+08:00', 30.5],
      ['2025-05-26 03:00:00', 30.5],
      ['26.05.2025', 30],
      [1748199600 as never, 30],
    ] as const) {
      const data = createMarketData();
      seriesOf(data, 'CU2506').ua = ua;
      const { instruments } = new MarketDataBuilder(data).context;
      const [series] = instruments.getChain('CU2506')!.series;
      expect([series!.dte, series!.dteFromUpdate, series!.expired]).toEqual([30, dteFromUpdate, false]);
      expect(instruments.getOption('CU:250625:C:100')?.iv).toBeCloseTo(0.25, 2);
    }
  });

  it('mature as they expire, unless they say otherwise', () => {
    for (const [mat, maturity] of [
      [null, '250625'],
      [undefined, '250625'],
      ['20250630', '250630'],
    ] as const) {
      const data = createMarketData();
      seriesOf(data, 'CU2506').mat = mat;
      const [series] = new MarketDataBuilder(data).context.instruments.getChain('CU2506')!.series;
      expect(series!.maturity.string).toBe(maturity);
    }
  });

  it('keep strikes in order, however they arrive', () => {
    const [series] = createContext([{ ...JUNE, strikes: [3, 2.95, 3.1] }]).instruments.getChain(
      'CU2506',
    )!.series;
    series!.addStrikeQuote(3.05, 0.1, 0.1);
    expect([...series!.strikes.keys()]).toEqual([2.95, 3, 3.05, 3.1]);
    expect(() => series!.addStrikeQuote(3, 1, 1)).toThrow('3 has already been added to this series');
    expect([series!.getNearestStrike(3.075, 3.06), series!.getNearestStrike(9, 10)]).toEqual([3.1, 0]);
  });

  it('expect a move of price × volatility × √time', () => {
    const [series] = createContext([{ ...JUNE, last: 4000, strikes: [4000] }]).instruments.getChain(
      'CU2506',
    )!.series;
    series!.strikes.get(4000)!.call.iv = 0.2;
    series!.strikes.get(4000)!.put.iv = 0.2;
    for (const option of series!.getOptions()) option.invalidated = false;
    expect(series!.getImpliedMove(36.5)).toBeCloseTo(252.98, 2);
  });

  it('are found across the chains of all months', () => {
    const chain = createContext().instruments.getChain('CU2506')!;
    expect(chain.getNearestSeries(50)?.name).toBe('CU:250725');
    expect(chain.getNearestSeries(30, 31)?.name).toBe('CU:250725');
    expect(chain.getNearestSeries(30, 100)).toBeUndefined();
  });

  it('are read from option symbols', () => {
    expect(OptionSeries.parseName('.ABC250620C100')).toBe('ABC250620');
    expect(OptionSeries.parseExpiration('.ABC250620C100')?.string).toBe('250620');
    expect(OptionSeries.parseExpiration('./ESM5')).toBeUndefined();
    expect(() => OptionSeries.parseName('XYZ')).toThrow('Could not parse series from XYZ');
  });
});

describe('refresh', () => {
  it('keeps the instruments and brings their quotes up to date', () => {
    const context = createContext();
    const option = context.instruments.getOption('CU:250625:C:100')!;
    const before = option.iv;
    new MarketDataBuilder(createMarketData([{ ...JUNE, volatility: 0.4 }, JULY]), context);
    expect(context.instruments.getOption('CU:250625:C:100')).toBe(option);
    expect([before, option.iv].map((iv) => iv.toFixed(2))).toEqual(['0.25', '0.40']);
  });

  it('follows strikes and months that come and go', () => {
    const context = createContext([{ ...JUNE, strikes: [95, 100] }, JULY]);
    const { instruments } = context;
    const data = createMarketData([
      { ...JUNE, strikes: [100, 105] },
      { symbol: 'CU2508', exp: '250825', last: 103 },
    ]);
    new MarketDataBuilder(data, context);

    const june = instruments.getChain('CU2506')!;
    expect([...june.series].flatMap((series) => [...series.strikes.keys()])).toEqual([100, 105]);
    expect(instruments.getOption('CU:250625:P:105')?.iv).toBeCloseTo(0.25, 3);
    expect([instruments.hasSymbol('CU:250625:C:95'), instruments.hasChain('CU2507')]).toEqual([false, false]);
    expect(june.getNearestSeries(90)?.name).toBe('CU:250825');
    expect(instruments.getChain('CU2508')?.underlying?.quote.last).toBe(103);
    expect(instruments.hasSymbol('US$')).toBe(true);
  });

  it('carries a chain over whose only month is replaced', () => {
    const context = createContext([JUNE]);
    new MarketDataBuilder(createMarketData([{ ...JUNE, exp: '250725' }]), context);
    const chain = context.instruments.getChain('CU2506')!;
    expect([...chain.series].map((series) => series.name)).toEqual(['CU:250725']);
    expect(chain.underlying?.profile.chain).toBe(chain);
    expect(context.instruments.getOption('CU:250725:C:100')?.iv).toBeGreaterThan(0);
  });

  it('leaves the context alone when the data cannot be read', () => {
    const context = createContext();
    const data = createMarketData();
    data.context.r = { ON: 0.01 };
    expect(() => new MarketDataBuilder(data, context)).toThrow('Unsupported rate period format: ON');
    expect(context.instruments.getOption('CU:250625:C:100')?.iv).toBeCloseTo(0.25, 3);
  });

  it('tells each tracked strategy with options once', () => {
    const context = createContext();
    const option = context.instruments.getOption('CU:250625:C:100')!;
    const strategy = new Strategy(context, [new OptionItem(option)], true);
    const heard = vi.fn();
    context.strategyUpdated.addListener(heard);
    new MarketDataBuilder(createMarketData(), context);
    expect(heard.mock.calls).toEqual([[{ strategy, reason: StrategyUpdateReason.Rates }]]);
    context.updateQuote(option, new OptionQuote());
    expect(heard).toHaveBeenCalledTimes(2);
    context.strategyUpdated.removeListener(() => {});
    context.untrackStrategy(strategy);
    context.updateQuote(option, new OptionQuote());
    expect(heard).toHaveBeenCalledTimes(2);
  });
});

it('refuses symbols of another kind and chains without an underlying', () => {
  const { instruments } = createContext();
  expect(() => instruments.getOption('CU2506')).toThrow('Symbol not an option instrument');
  expect(() => instruments.getEquity('CU:250625:C:100')).toThrow('Symbol not an equity instrument');
  expect(instruments.getOption('nothing')).toBeUndefined();

  const data = createMarketData();
  data.context.i.c = { CU: data.context.i.c!.CU2506! };
  expect(() => new MarketDataBuilder(data)).toThrow('Underlying CU of an option chain not found');
});

it('knows the contract and the live prices of an underlying', () => {
  const data = createMarketData();
  Object.assign(data.context.i.i[0]!, { l: '100.5', a: 101, cc: 'cu2506' });
  const { quote } = new MarketDataBuilder(data).context.instruments.getEquity('CU2506')!;
  expect(quote).toMatchObject({ last: 100.5, bid: Number.NaN, ask: 101, contract_code: 'cu2506' });
});

it('reads the codes of funds and their options, which are all digits, also when they come as numbers', () => {
  const text = JSON.stringify(createMarketData([{ ...JUNE, strikes: [100] }]));
  const { context } = new MarketDataBuilder(JSON.parse(text.replace(/"cc":"[^"]*"/g, '"cc":10006543')));
  const codes = [...context.instruments].slice(1).map(({ quote }) => quote);
  expect(codes).toMatchObject(Array(3).fill({ contract_code: '10006543' }));
});

it('prices nothing outside a market', () => {
  const { instruments } = createContext();
  const option = instruments.getOption('CU:250625:C:100')!;
  instruments.removeSymbol('CU2506');
  option.invalidate();
  expect(() => option.iv).toThrow('must be attached to a context');
});
