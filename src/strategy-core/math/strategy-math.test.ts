import { describe, expect, it } from 'vitest';
import { bisect } from './bisection-solver';
import { cbnd, cnd, gcd, getApproaching, percentDifference, percentOf, stdpdf } from './strategy-math';

describe('normal distributions', () => {
  it('agree with the tables of Abramowitz and Stegun within the error of their formula 26.2.17', () => {
    const table = [
      [0, 0.5],
      [0.5, 0.6914624613],
      [1, 0.8413447461],
      [1.96, 0.9750021049],
      [3, 0.998650102],
    ] as const;
    for (const [x, p] of table) {
      expect(Math.abs(cnd(x) - p)).toBeLessThan(7.5e-8);
      expect(cnd(-x) + cnd(x)).toBeCloseTo(1, 8);
    }
    expect(cnd(0)).toBeCloseTo(0.5000000005, 10);
    expect([cnd(Infinity), cnd(-Infinity), cnd(-40)]).toEqual([1, 0, 0]);
    expect(stdpdf(0)).toBeCloseTo(0.3989422804, 10);
  });

  it('meet at the known quadrant: P(X ≤ 0, Y ≤ 0) = 1/4 + asin ρ / 2π', () => {
    for (const rho of [-0.786, -0.3, 0, 0.5, 0.786]) {
      expect(cbnd(0, 0, rho)).toBeCloseTo(0.25 + Math.asin(rho) / (2 * Math.PI), 5);
    }
    expect(cbnd(1.2, 12, 0.786)).toBeCloseTo(cnd(1.2), 6);
  });
});

describe('bisect', () => {
  it('ends on the middle of the last interval', () => {
    expect(bisect((x) => x - 3, 0, 10)).toBe(2.9998779296875);
    expect(bisect((x) => 3 - x, 0, 10)).toBe(2.9998779296875);
    expect(bisect(() => 1, 0, 8, 0.5)).toBe(7.75);
  });

  it('refuses impossible arguments', () => {
    expect(() => bisect((x) => x, 0, 1, 0)).toThrow();
    expect(() => bisect((x) => x, 2, 1)).toThrow('Left must be less than right');
  });
});

describe('small helpers', () => {
  it.each([
    [[-3], -3],
    [[6, -4], 2],
    [[2.5, 1], 0.5],
    [[10, 5, 20], 5],
  ])('gcd of %j is %d', (values, divisor) => {
    expect(gcd(values)).toBe(divisor);
  });

  it('measure percentages against the absolute base', () => {
    expect([
      percentDifference(0, 5),
      percentDifference(0.3 - 0.2 - 0.1, 5),
      percentDifference(-50, -25),
      percentOf(5, -20),
      percentOf(5, 0),
    ]).toEqual([0, 0, 50, 25, 0]);
  });

  it('tell a function that runs away from one that settles', () => {
    expect(getApproaching((x) => x, 1000, 1)).toBe(Infinity);
    expect(getApproaching((x) => -x, Infinity, 1)).toBe(-Infinity);
    expect(getApproaching(() => 7, 1000, 1)).toBe(7);
    expect(getApproaching((x) => 100 - 1e6 / x ** 2, 1e5, 1)).toBeCloseTo(100, 3);
  });
});
