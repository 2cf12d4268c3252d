import { expect, it } from 'vitest';
import { resolveAutoXAxisInterval } from './describe-time-chart';

it('names about six of the points of a time axis', () => {
  expect([6, 7, 24, 48, 49, 60].map(resolveAutoXAxisInterval)).toEqual([0, 1, 3, 7, 7, 9]);
});
