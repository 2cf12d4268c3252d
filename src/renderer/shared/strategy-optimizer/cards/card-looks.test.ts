import { expect, it } from 'vitest';
import { Sentiment } from '@/strategy-core/definitions/categories';
import { calculateChanceColor } from './chance-color';
import { calculateInlineRange } from './inline-range';

it.each([
  [0, 'rgb(158, 0, 0)'],
  [0.1, 'rgb(180, 64, 0)'],
  [0.2, 'rgb(203, 128, 0)'],
  [0.5, 'rgb(165, 197, 0)'],
  [1, 'rgb(8, 110, 0)'],
])('colours a chance of %d', (chance, color) => {
  expect(calculateChanceColor(chance)).toBe(color);
});

it.each([
  ['the usual moves', { impliedMove: 80 }, 0.1],
  ['the target', { impliedMove: 20 }, 0.06],
  ['a break-even beyond it', { impliedMove: 20, breakevens: [1800] }, 0.12],
  ['a move either way', { impliedMove: 20, sentiment: Sentiment.Directional, targetPrice: 100 }, 0.06],
  ['no price', { impliedMove: 80, last: 0 }, 0.01],
])('shows as much of the price as %s asks for', (_, change, range) => {
  const { impliedMove, last, ...inputs } = { last: 2000, ...change };
  const found = calculateInlineRange({
    sentiment: Sentiment.Bullish,
    targetPrice: 2100,
    breakevens: [2050],
    series: { impliedMove },
    underlyingInstrument: { quote: { last } },
    ...inputs,
  });
  expect(found).toBeCloseTo(range);
});
