import { expect, it } from 'vitest';
import { OptimizationCandidate } from './optimizer-records';

const candidate = (roi: number, chance: number) =>
  Object.assign(new OptimizationCandidate(), { roi, chance });

it('places candidates between the worst and the best', () => {
  const [min, own, max] = [candidate(10, 0.3), candidate(30, 0.3), candidate(50, 0.3)] as const;
  own.normalize(max, min);
  expect([own.normalizedRoi, own.normalizedChance]).toEqual([0.5, 1]);
  min.normalize(max, min);
  expect(min.normalizedRoi).toBe(0);
});
