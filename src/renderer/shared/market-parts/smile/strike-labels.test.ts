import { expect, test } from 'vitest';
import { strikeLabels } from './strike-labels';

const every = (step: number, from: number, to: number) =>
  Array.from({ length: Math.round((to - from) / step) + 1 }, (_, index) => from + index * step);

test.each([
  [every(50, 2850, 3850), 6, [3000, 3200, 3400, 3600, 3800]],
  [every(8, 728, 928), 6, [760, 800, 840, 880, 920]],
  [[4.9, 5, 5.25, 5.5, 5.75, 6], 12, [4.9, 5, 5.25, 5.5, 5.75, 6]],
  [[4.9, 5, 5.25, 5.5, 5.75, 6], 5, [5, 5.25, 5.5, 5.75, 6]],
  [[3000], 6, undefined],
])('labels round strikes', (strikes, most, expected) => {
  expect(strikeLabels(strikes, most).customValues).toEqual(expected);
});
