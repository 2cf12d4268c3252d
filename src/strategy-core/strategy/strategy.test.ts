import { afterEach, beforeEach, describe, expect, it, vi } from 'vitest';
import { MarketDataBuilder } from '../instruments/market-data-builder';
import type { StrategyContext } from '../instruments/strategy-context';
import { OptionPricingCalculator } from '../pricing/option-pricing-calculator';
import { createContext, createMarketData, freezeClock, JULY, JUNE } from '../test-market';
import { EquityItem } from './equity-item';
import { OptionItem } from './option-item';
import { OutputType } from './output-type';
import { Strategy } from './strategy';
import { StrategyDto, StrategyItemDto } from './strategy-dto';
import { PricingMode, QuoteType } from './strategy-item';
import { StrategyUpdateReason } from './update-reason';

let thaw: () => void;
let context: StrategyContext;
beforeEach(() => {
  thaw = freezeClock();
  context = createContext();
});
afterEach(() => thaw());

function option(symbol: string, quantity = 1, basis?: number): OptionItem {
  const item = new OptionItem(context.instruments.getOption(symbol)!, quantity);
  if (basis !== undefined) item.basis = basis;
  return item;
}

const june = (type: string, quantity?: number, basis?: number) =>
  option(`CU:250625:${type}`, quantity, basis);
const july = (type: string, quantity?: number, basis?: number) =>
  option(`CU:250725:${type}`, quantity, basis);
const future = (quantity: number) => new EquityItem(context.instruments.getEquity('CU2506')!, quantity);

describe('legs', () => {
  it('are valued by side, and at their close once closed', () => {
    const item = june('C:100', -2);
    const { bid, ask, mark } = item.quote;
    expect(item.getValueFrom(QuoteType.ToOpen)).toBeCloseTo(-20 * bid, 10);
    expect(item.getValueFrom(QuoteType.ToClose)).toBeCloseTo(-20 * ask, 10);
    expect(item.getValueFrom(QuoteType.Mark, false)).toBeCloseTo(-2 * mark, 10);
    item.close = 1.5;
    expect([item.getValueFrom(QuoteType.ToClose), item.getTheoreticalValue(500, 10)]).toEqual([-30, -30]);
    expect(() => {
      item.close = -1;
    }).toThrow('Close cannot be less than 0');
    expect(item.close).toBe(1.5);
  });

  it('take the price to open, unless a price was given', () => {
    const item = june('C:100', 1, 7);
    item.resetBasis(PricingMode.Expensive);
    expect(item.basis).toBe(7);
    item.resetBasis(PricingMode.Expensive, true);
    expect([item.basis, item.isCustomPrice]).toEqual([item.quote.ask, false]);
    item.quantity = 0;
    item.resetBasis(PricingMode.Mid);
    expect(item.basis).toBe(0);
  });

  it('cost commissions by trade and by contract', () => {
    const commissions = { perTrade: 5, perOptionContract: 1.5, roundTrip: false };
    expect([june('C:100', -4).getCommission(commissions), future(3).getCommission(commissions)]).toEqual([
      11, 5,
    ]);
  });

  it('belong to one strategy', () => {
    const item = june('C:100');
    const strategy = new Strategy(context, [item]);
    expect(() => new Strategy(context, [item])).toThrow('only be added to one strategy at a time');
    strategy.remove(item);
    expect(new Strategy(context, [item]).items).toEqual([item]);
  });
});

describe('theoretical value', () => {
  it('keeps the extra days and the own underlying of later months', () => {
    const strategy = new Strategy(context, [june('C:100'), july('P:100')]);
    expect(strategy.series.map((series) => series.name)).toEqual(['CU:250625', 'CU:250725']);

    const put = OptionPricingCalculator.getTheoreticalOptionPrice(112.2, 100, 2, 1, 30, 0.25, 0.02, 0.02);
    expect(strategy.getTheoreticalPrice(110, 0)).toBeCloseTo(10 * (10 + put), 1);

    const marks = strategy.options.reduce((sum, item) => sum + 10 * item.quote.mark, 0);
    expect(strategy.getTheoreticalPrice(100, 30)).toBeCloseTo(marks, 1);
  });

  it('is at the present price what its quotes say, also when it ends within the minute', () => {
    thaw();
    thaw = freezeClock('2025-06-25T14:59:30+08:00');
    const data = createMarketData([JUNE]);
    const [series] = [data.context.i.c!.CU2506!].flat();
    Object.assign(series!, { ua: '2025-06-25 14:59:30' });
    Object.assign(series!.s['102.5']!.c!, { b: 0.01, a: 0.03 });
    ({ context } = new MarketDataBuilder(data));
    const strategy = new Strategy(context, [june('C:102.5', -1)]);
    const aMinute = 1 / (24 * 60);
    expect(strategy.getTheoreticalPrice(100, aMinute)).toBeCloseTo(-0.2, 2);
  });

  it('starts from what the legs are worth now, whichever month came first', () => {
    const legs = [july('C:100', 1), june('C:100', -1), future(1)];
    const strategy = new Strategy(context, legs);
    expect([strategy.symbol, strategy.underlying?.symbol]).toEqual(['CU2507', 'CU2506']);
    const marks = legs.reduce((sum, item) => sum + item.getValueFrom(QuoteType.Mark, true), 0);
    expect(strategy.getTheoreticalPrice(100, 30)).toBeCloseTo(marks, 1);
  });

  it('turns at the strikes, also when the month that it began with is gone', () => {
    const first = july('C:100');
    const butterfly = [june('C:95', 1, 6), june('C:100', -2, 3), june('C:105', 1, 1)];
    const strategy = new Strategy(context, [first, ...butterfly]);
    strategy.remove(first);
    const { maxProfit, maxLoss, breakevens } = strategy.stats;
    expect([strategy.symbol, maxProfit, maxLoss]).toEqual(['CU2507', 40, 10]);
    expect(breakevens.map(({ at }) => at)).toEqual([96, 104]);
  });

  it('values futures at the price itself', () => {
    const strategy = new Strategy(context, [future(2)]);
    expect(strategy.getTheoreticalAs(110, 30, OutputType.ProfitLoss)).toBeCloseTo(200, 10);
  });

  it('counts a spread by its units', () => {
    const unit = new Strategy(context, [june('C:100', 1), june('C:105', -2)]);
    const five = new Strategy(context, [june('C:100', 5), june('C:105', -4), june('C:105', -6)]);
    const value = unit.getTheoreticalContractValue(103, 10);
    expect(five.getTheoreticalContractValue(103, 10)).toBeCloseTo(value, 10);
    expect(value * 10).toBeCloseTo(unit.getTheoreticalPrice(103, 10), 10);
  });

  it('measures against basis, risk and collateral', () => {
    const credit = new Strategy(context, [june('C:100', -1, 5), june('C:110', 1, 1)]);
    const read = (type: OutputType) => credit.getTheoreticalAs(90, 0, type);
    expect(read(OutputType.ProfitLoss)).toBeCloseTo(40, 10);
    expect(read(OutputType.PercentProfitLoss)).toBeCloseTo(100, 10);
    expect(read(OutputType.PercentMaxRisk)).toBeCloseTo((100 * 40) / 60, 10);
    expect(read(OutputType.PercentCollateral)).toBeCloseTo(40, 10);
    expect(credit.getTheoreticalProfitAs(90, 0, OutputType.ContractValue)).toEqual({
      value: 0,
      percent: 100,
    });
    const condor = [june('P:90'), june('P:95', -1), june('C:105', -1), june('C:110')];
    expect(new Strategy(context, condor).getTheoreticalAs(90, 0, OutputType.PercentCollateral)).toBeNaN();
  });

  it('has cash greeks: the change of value for one percent, one point and one day', () => {
    const strategy = new Strategy(context, [july('C:100', 2), june('P:95', -1), future(1)]);
    const at = (type: OutputType) => strategy.getTheoreticalAs(100, 30, type);
    const value = (price: number, days: number) => strategy.getTheoreticalPrice(price, days);
    const now = value(100, 30);
    expect(at(OutputType.Delta)).toBeCloseTo(value(100.5, 30) - value(99.5, 30), 0);
    expect(at(OutputType.Theta)).toBeCloseTo(value(100, 29) - now, 6);
    expect(strategy.stats.netGreeks.delta).toBeCloseTo(at(OutputType.Delta), 0);
    strategy.setIvMultiplier(undefined, 1.04);
    expect(at(OutputType.Vega)).toBeCloseTo(value(100, 30) - now, 0);
  });
});

describe('changes', () => {
  it('of one batch are reported once, also when it fails', () => {
    const strategy = new Strategy(context, [june('C:100'), june('C:105', -1)], true);
    const heard = vi.fn();
    context.strategyUpdated.addListener(({ reason }) => heard(reason));
    expect(strategy.definition.slug).toBe('bull-call-spread');
    expect(() =>
      strategy.batch(() => {
        strategy.items[0]!.quantity = 2;
        strategy.items[1]!.basis = 1;
        expect(() => strategy.beginBatch()).toThrow('Already in a batch operation');
        throw new Error('stop');
      }),
    ).toThrow('stop');
    expect(heard.mock.calls).toEqual([[StrategyUpdateReason.Quantity | StrategyUpdateReason.Basis]]);
    expect(strategy.definition.slug).toBe('custom');
    expect(() => strategy.endBatch()).toThrow('Not in a batch operation');
  });

  it('of a leg reach every collection that it is in', () => {
    const strategy = new Strategy(context, [june('C:100'), july('C:105')]);
    expect([strategy.strikes, strategy.latestSeries?.name]).toEqual([[100, 105], 'CU:250725']);
    strategy.items[1]!.close = 1;
    expect([strategy.strikes, strategy.latestSeries?.name]).toEqual([[100], 'CU:250625']);
    strategy.items[0]!.enabled = false;
    expect([strategy.strikes, strategy.series]).toEqual([[], []]);
    expect(strategy.earliestSeries?.name).toBe('CU:250625');
  });

  it('of volatility hold for one month or for all', () => {
    const strategy = new Strategy(context, [june('C:100'), july('C:105')]);
    const series = strategy.earliestSeries!;
    strategy.setIvMultiplier(undefined, 1.5);
    strategy.setIvMultiplier(series, 2);
    expect(strategy.options.map((item) => (item.iv / item.instrument.iv).toFixed(2))).toEqual([
      '2.00',
      '1.50',
    ]);
    strategy.setIvMultiplier(series, 1);
    expect(strategy.getIvMultiplier(series)).toBe(1.5);
    strategy.setIvMultiplier(undefined, -2);
    expect(strategy.getIvMultiplier()).toBe(0);
    strategy.clearIvMultipliers();
    expect(strategy.hasIvMultiplier()).toBe(false);
  });

  it('of the market move the values of a tracked strategy', () => {
    const strategy = new Strategy(context, [june('C:100', 1, 2)], true);
    const before = strategy.stats.currentValue;
    new MarketDataBuilder(createMarketData([{ ...JUNE, last: 105 }, JULY]), context);
    expect(strategy.stats.currentValue).toBeGreaterThan(before);
    expect(strategy.stats.basis).toBe(20);
  });
});

describe('records', () => {
  const record = (...items: StrategyItemDto[]) => new StrategyDto('CU2506', items);

  it('become legs of every kind', () => {
    const closed = new StrategyItemDto('CU:250625:C:100', 2.5, -3);
    closed.close = 1;
    const dto = record(closed, new StrategyItemDto('CU2506', undefined, 1), new StrategyItemDto('US$', 1, 1));
    dto.isCashSecured = true;
    const strategy = Strategy.fromDto(context, dto);
    expect(strategy.items.map((item) => [item.symbol, item.quantity, item.basis, item.close])).toEqual([
      ['CU:250625:C:100', -3, 2.5, 1],
      ['CU2506', 1, 100, undefined],
      ['US$', 1, 1, undefined],
    ]);
    expect([strategy.isCashSecured, strategy.stats.realizedGain.value]).toEqual([true, 45]);
  });

  it('are refused when a leg is not in the market', () => {
    const dto = record(new StrategyItemDto('CU:250625:C:1', 1, 1));
    expect(() => Strategy.fromDto(context, dto)).toThrow('Symbol CU:250625:C:1 not found in context');
  });

  it('close what has expired at its last quote, or else at what it is worth', () => {
    thaw();
    thaw = freezeClock('2025-06-26T09:00:00+08:00');
    const data = createMarketData([{ ...JUNE, last: 104 }, JULY]);
    const [series] = [data.context.i.c!.CU2506!].flat();
    series!.s['100']!.c = null;
    series!.s['95']!.c = { b: 0, a: 0 };
    series!.s['90']!.c = { b: 13, a: 13.4 };
    context = new MarketDataBuilder(data).context;
    const symbols = ['C:100', 'C:95', 'C:90', 'P:100'].map((type) => `CU:250625:${type}`);
    const strategy = Strategy.fromDto(context, record(...symbols.map((s) => new StrategyItemDto(s, 1, 1))));
    const closes = strategy.items.map((item) => item.close!);
    expect(closes.slice(0, 3)).toEqual([4, 9, 13.2]);
    expect(closes[3]).toBeLessThan(2);
  });
});
