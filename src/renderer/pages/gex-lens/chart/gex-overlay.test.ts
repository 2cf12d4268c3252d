import { expect, it } from 'vitest';
import { placeLevelLabel } from './gex-overlay';

const room = { top: 26, bottom: 200 };
const label = { left: 8, right: 120 };
const taken = (top: number, left = 0) => [{ left, right: left + 100, top }];

it.each([
  ['on its own side', 100, 'above', [], 85],
  ['below its line where the readout stands above it', 30, 'above', [], 32],
  ['below the readout where that covers the line', 5, 'above', [], 33],
  ['above its line at the lower edge', 195, 'below', [], 180],
  ['behind a name that is there already', 30, 'below', taken(32), 45],
  ['beside one that leaves it room', 30, 'below', taken(32, 130), 32],
] as const)('names a level %s', (_name, line, side, others, top) => {
  expect(placeLevelLabel(label, line, side, room, others)).toBe(top);
});
