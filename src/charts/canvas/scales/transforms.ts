import type { PriceRange, PriceScaleMode } from '../contract';

export type Transform = {
  fromPrice(price: number, base: number): number;
  toPrice(value: number, base: number): number;
  /** Shown before there is any value. */
  initial: PriceRange;
  needsBase: boolean;
  /** The axis shows the transformed value, not the price. */
  isDisplayed: boolean;
};

const same = (value: number) => value;

export const TRANSFORMS: Record<PriceScaleMode, Transform> = {
  linear: {
    fromPrice: same,
    toPrice: same,
    initial: { min: 0, max: 1 },
    needsBase: false,
    isDisplayed: false,
  },
  logarithmic: {
    fromPrice(price) {
      if (price <= 0) throw new RangeError('Logarithmic price scale only accepts positive prices');
      return Math.log10(price);
    },
    toPrice: (value) => 10 ** value,
    initial: { min: 0, max: 1 },
    needsBase: false,
    isDisplayed: false,
  },
  percentage: {
    fromPrice: (price, base) => (price / base - 1) * 100,
    toPrice: (value, base) => base * (1 + value / 100),
    initial: { min: 0, max: 1 },
    needsBase: true,
    isDisplayed: true,
  },
  'indexed-to-100': {
    fromPrice: (price, base) => (price / base) * 100,
    toPrice: (value, base) => (base * value) / 100,
    initial: { min: 100, max: 101 },
    needsBase: true,
    isDisplayed: true,
  },
};
