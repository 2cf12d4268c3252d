import { expect, test } from 'vitest';
import { isPathText } from './icon-path';

test.each([
  ['M0 0 10 0 10 10 Z', true],
  ['m5 5 l2 0 l0 2', true],
  ['M0,0,L10,10', true],
  ['M1 1 L5 1 Z l1 0', true],
  ['M0 0 A0 5 0 0 1 10 10', true],
  ['M1.5.5-3 4e1', true],
  ['M0 0 A5 5 0 2 1 10 10', false],
  ['M0 0 X1 1', false],
  ['M0 0 L1', false],
  ['5 5', false],
  ['M0 0 Z 1 1', false],
  ['M0 0 # L1 1', false],
  ['', false],
])('path text "%s": %s', (text, isPath) => {
  expect(isPathText(text)).toBe(isPath);
});
