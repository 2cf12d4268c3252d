import { expect, it } from 'vitest';
import { stableWidthText } from './text-width';

it.each([
  ['12.5', true, '-88.8'],
  ['-3', true, '-8'],
  ['-3', false, '-8'],
  ['1.05万', false, '8.88万'],
])('%s is measured as a text of steady width', (text, reserveSign, measured) => {
  expect(stableWidthText(text, reserveSign)).toBe(measured);
});
