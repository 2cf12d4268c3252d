import { expect, test } from 'vitest';
import { dateTemplate } from './scales';

test.each([
  ['YYYY-MM-DD HH:mm', 'DD/MM/YYYY HH:mm'],
  ['MM-DD HH:mm', 'DD/MM HH:mm'],
  ['YYYY-MM', 'MM/YYYY'],
  ['YYYY', 'YYYY'],
  ['HH:mm', 'HH:mm'],
])('a time that reads %s otherwise reads %s with the day first', (template, expected) => {
  expect(dateTemplate(template, 'DD/MM/YYYY')).toBe(expected);
});
