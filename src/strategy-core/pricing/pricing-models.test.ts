import { describe, expect, it } from 'vitest';
import { AmericanOptionPricingModel } from './american-option-pricing-model';
import { EuropeanOptionPricingModel } from './european-option-pricing-model';
import { OptionType } from './option-types';

const { Call, Put } = OptionType;
const european = new EuropeanOptionPricingModel();
const bs1993 = new AmericanOptionPricingModel(0);
const bs2002 = new AmericanOptionPricingModel(2002);

describe('European options', () => {
  it.each([
    // Hull, Options, Futures, and Other Derivatives, example 15.6
    ['Hull', Call, 42, 40, 0.5, 0.1, 0.2, 0, 4.76, 2],
    ['Hull', Put, 42, 40, 0.5, 0.1, 0.2, 0, 0.81, 2],
    // Haug, The Complete Guide to Option Pricing Formulas, chapter 1: stock, dividend yield, futures (Black 1976)
    ['Haug', Call, 60, 65, 0.25, 0.08, 0.3, 0, 2.1334, 4],
    ['Haug', Put, 100, 95, 0.5, 0.1, 0.2, 0.05, 2.4648, 4],
    ['Haug', Call, 19, 19, 0.75, 0.1, 0.28, 0.1, 1.7011, 4],
    ['Haug', Put, 19, 19, 0.75, 0.1, 0.28, 0.1, 1.7011, 4],
  ] as const)('%s: type %d at S=%d, K=%d', (_, type, S, K, T, r, sigma, q, value, digits) => {
    expect(european.getPrice(type, S, K, T, r, sigma, q)).toBeCloseTo(value, digits);
  });

  it('keep put–call parity', () => {
    for (const [S, q] of [
      [80, 0],
      [100, 0.03],
      [130, 0.05],
    ] as const) {
      const [call, put] = [Call, Put].map((type) => european.getPrice(type, S, 100, 0.7, 0.03, 0.35, q));
      expect(call! - put!).toBeCloseTo(S * Math.exp(-q * 0.7) - 100 * Math.exp(-0.03 * 0.7), 4);
    }
  });

  it('end in the intrinsic value: undiscounted at expiry, discounted without volatility', () => {
    expect(european.getPrice(Call, 110, 100, 0, 0.05, 0.2, 0)).toBe(10);
    expect(european.getPrice(Put, 110, 100, -1, 0.05, 0.2, 0)).toBe(0);
    expect(european.getPrice(Call, 110, 100, 1, 0.05, 0, 0)).toBeCloseTo(110 - 100 * Math.exp(-0.05), 12);
  });

  it('have the greeks of Hull, chapter 19 (S=49, K=50, r=5 %, 20 weeks, 20 %)', () => {
    const at = [Call, 49, 50, 20 / 52, 0.05, 0.2, 0] as const;
    expect(EuropeanOptionPricingModel.delta(...at)).toBeCloseTo(0.522, 3);
    expect(EuropeanOptionPricingModel.gamma(...at)).toBeCloseTo(0.066, 3);
    expect(EuropeanOptionPricingModel.vega(...at)).toBeCloseTo(0.121, 3);
  });
});

describe('American options', () => {
  it('reproduce the example of Haug, chapter 3 (Bjerksund and Stensland 1993)', () => {
    expect(bs1993.getPrice(Call, 42, 40, 0.75, 0.04, 0.35, 0.08)).toBeCloseTo(5.2704, 4);
  });

  // Longstaff and Schwartz, Valuing American Options by Simulation (2001), table 1: finite differences, K=40, r=6 %.
  it.each([
    [36, 0.2, 1, 4.478],
    [36, 0.4, 2, 8.508],
    [40, 0.2, 1, 2.314],
    [40, 0.4, 2, 6.92],
    [44, 0.2, 1, 1.11],
    [44, 0.4, 2, 5.647],
  ])('stay close below the exact put at S=%d, %d for %d years', (S, sigma, T, exact) => {
    for (const [model, gap] of [
      [bs1993, 0.025],
      [bs2002, 0.01],
    ] as const) {
      const price = model.getPrice(Put, S, 40, T, 0.06, sigma, 0);
      expect(price).toBeLessThan(exact + 0.001);
      expect(price).toBeGreaterThan(exact * (1 - gap));
    }
  });

  it('mirror calls and puts on futures', () => {
    for (const model of [bs1993, bs2002]) {
      const call = model.getPrice(Call, 110, 100, 0.5, 0.02, 0.3, 0.02);
      expect(model.getPrice(Put, 100, 110, 0.5, 0.02, 0.3, 0.02)).toBeCloseTo(call, 10);
    }
  });

  it('are exercised at once beyond the boundary and without volatility', () => {
    expect(bs1993.getPrice(Call, 300, 100, 0.1, 0.02, 0.2, 0.02)).toBe(200);
    expect(bs2002.getPrice(Put, 30, 100, 0.1, 0.02, 0.2, 0.02)).toBe(70);
    expect(bs1993.getPrice(Put, 90, 100, 1, 0.02, 0.005, 0)).toBe(10);
  });

  it('are never worth less than exercising them, however low the volatility', () => {
    for (const model of [bs1993, bs2002]) {
      for (const sigma of [0.006, 0.01, 0.015, 0.03]) {
        expect(model.getPrice(Call, 130, 100, 0.5, 0.02, sigma, 0.02)).toBeCloseTo(30, 6);
        expect(model.getPrice(Put, 70, 100, 0.5, 0.02, sigma, 0)).toBeCloseTo(30, 6);
        expect(model.getPrice(Call, 70, 100, 0.5, 0.02, sigma, 0.02)).toBeCloseTo(0, 6);
      }
    }
  });

  it('have a value when money costs nothing', () => {
    for (const model of [bs1993, bs2002]) {
      for (const type of [Call, Put]) {
        const price = model.getPrice(type, 100, 100, 0.1, 0, 0.25, 0);
        expect(price).toBeCloseTo(european.getPrice(type, 100, 100, 0.1, 0, 0.25, 0), 2);
      }
    }
  });
});
