import { expect, it } from 'vitest';
import { symbolKey } from './chart-symbol';

it('knows a fund by one name, also when the next month of its options is shown', () => {
  expect(['510050', '5100502703', '510050202706'].map(symbolKey)).toEqual(Array(3).fill('510050'));
  expect(['m2703', '5100502703C3.1'].map(symbolKey)).toEqual(['M202703', '510050202703C3.1']);
});
