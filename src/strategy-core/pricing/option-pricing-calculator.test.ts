import { describe, expect, it } from 'vitest';
import { bisect } from '../math/bisection-solver';
import { EuropeanOptionPricingModel } from './european-option-pricing-model';
import { getOptionGreeks, getRho, getTheta } from './option-greeks';
import { OptionPricingCalculator as calculator } from './option-pricing-calculator';
import { ExerciseStyle, InstrumentType, OptionType } from './option-types';

const { Call, Put } = OptionType;
const { American, European } = ExerciseStyle;

describe('implied volatility', () => {
  it('finds the volatility that an option was priced at', () => {
    const price = calculator.getTheoreticalOptionPrice(100, 105, Call, European, 30, 0.25, 0.02, 0);
    expect(calculator.getIv(Call, European, price, 100, 105, 30 / 365, 0.02, 0)).toBeCloseTo(0.2500153, 7);

    for (const style of [American, European]) {
      for (const type of [Call, Put]) {
        for (const [strike, volatility] of [
          [90, 0.35],
          [100, 0.08],
          [115, 1.2],
        ] as const) {
          const value = calculator.getTheoreticalOptionPrice(
            100,
            strike,
            type,
            style,
            45,
            volatility,
            0.02,
            0.02,
          );
          const found = calculator.getIv(type, style, value, 100, strike, 45 / 365, 0.02, 0.02);
          expect(Math.abs(found - volatility)).toBeLessThan(0.0001);
        }
      }
    }
  });

  it('ends on the value that halving the whole range ends on', () => {
    for (const style of [American, European]) {
      for (const strike of [60, 88, 97.5, 100, 113, 160]) {
        for (const price of [0, 0.01, 0.4, 3, 12.5, 40.02, 99]) {
          for (const type of [Call, Put]) {
            const found = calculator.getIv(type, style, price, 100, strike, 0.1, 0.02, 0.02);
            const error = (percent: number) =>
              calculator.getModel(style).getPrice(type, 100, strike, 0.1, 0.02, percent / 100, 0.02) - price;
            if (!Number.isNaN(found)) expect(found).toBe(bisect(error, 0, 2000, 0.01, 30) / 100);
          }
        }
      }
    }
  });

  it('has no answer for a price that no volatility gives', () => {
    expect(calculator.getIv(Call, European, 5, 100, 90, 0, 0.02, 0)).toBe(0);
    expect(calculator.getIv(Call, European, 9.9, 100, 90, 0.1, 0.02, 0)).toBeNaN();
    expect(calculator.getIv(Put, American, 9.9, 90, 100, 0.1, 0.02, 0.02)).toBeNaN();
    expect(calculator.getIv(Call, European, 1e6, 100, 90, 0.1, 0.02, 0)).toBeCloseTo(19.9999237, 7);
  });
});

it('weighs the chance of a target without drift', () => {
  expect(calculator.chanceOfTarget(100, 110, 30, 0.2).below).toBeCloseTo(0.95177, 5);
  expect(calculator.chanceOfTarget(100, -1, 30, 0.2)).toEqual({ above: 1, below: 0 });
  expect(calculator.chanceOfTarget(100, 90, 0, 0.2)).toEqual({ above: 1, below: 0 });
  expect(calculator.chanceOfTarget(100, 100, 0, 0.2)).toEqual({ above: 0.5, below: 0.5 });
});

it('reads the strike spacing around the price', () => {
  const strikes = [90, 95, 100, 110, 120];
  expect(calculator.getStrikeInterval(108, strikes)).toBe(10);
  expect(calculator.getStrikeInterval(101, strikes)).toBe(5);
  expect(calculator.getStrikeInterval(101, [90, 110])).toBe(1);
  expect(() => calculator.getStrikeInterval(95, [100, 90, 110])).toThrow('Strikes must be sorted');
});

it('carries futures at the rate and everything else at nothing', () => {
  expect(calculator.getDividend({ profile: { type: InstrumentType.Future } }, 0.02)).toBe(0.02);
  expect(calculator.getDividend({ profile: { type: InstrumentType.Fund } }, 0.02)).toBe(0);
});

it('gives the intrinsic value where there is nothing left to price', () => {
  expect(calculator.getTheoreticalOptionPrice(110, 100, Call, European, 0, 0.2, 0.02, 0)).toBe(10);
  expect(calculator.getTheoreticalOptionPrice(0, 100, Put, American, 30, 0.2, 0.02, 0)).toBe(100);
});

describe('greeks', () => {
  const greeks = (type: OptionType, spot: number, dte: number, rate = 0.05) => {
    return getOptionGreeks(type, European, spot, 50, dte, 0.2, rate, 0);
  };

  it('agree with Hull, chapter 19 (S=49, K=50, r=5 %, 20 weeks, 20 %)', () => {
    const { delta, theta, rho } = greeks(Call, 49, 140);
    expect(delta).toBeCloseTo(0.522, 2);
    expect(theta * 365).toBeCloseTo(-4.31, 1);
    expect(rho).toBeCloseTo(0.0891, 3);
  });

  it('are the same all at once as one by one', () => {
    for (const style of [American, European]) {
      for (const [type, strike, dte, dividend] of [
        [Call, 95, 0.5, 0.05],
        [Put, 100, 1, 0],
        [Call, 104, 30, 0.05],
        [Put, 120, 400, 0.02],
      ] as const) {
        const price = calculator.getTheoreticalOptionPrice(
          100,
          strike,
          type,
          style,
          dte,
          0.3,
          0.05,
          dividend,
        );
        const all = getOptionGreeks(type, style, 100, strike, dte, 0.3, 0.05, dividend);
        const model = EuropeanOptionPricingModel.sensitivities(
          type,
          100,
          strike,
          dte / 365,
          0.05,
          0.3,
          dividend,
        );
        const single = {
          price,
          ...model,
          theta: getTheta(type, style, 100, strike, dte, 0.3, 0.05, dividend, price),
          rho: getRho(type, style, 100, strike, dte, 0.3, 0.05, dividend),
        };
        for (const name of ['price', 'delta', 'gamma', 'vega', 'theta', 'rho'] as const) {
          expect(all[name]).toBeCloseTo(single[name], 10);
        }
      }
    }
  });

  it('fall to the intrinsic value over the last hours', () => {
    const price = calculator.getTheoreticalOptionPrice(51, 50, Call, European, 0.5, 0.2, 0.05, 0);
    expect(greeks(Call, 51, 0.5).theta).toBeCloseTo((1 - price) / 0.5, 12);
    expect(greeks(Put, 49, 0)).toEqual({ price: 1, delta: -1, gamma: 0, theta: 0, vega: 0, rho: 0 });
    expect(greeks(Call, 49, 0).delta).toBe(0);
  });
});
