import { expect, it } from 'vitest';
import { parseAnswer } from './parse-answer';

it.each([
  ['{"price":1.7976931348623157e+308,"oi":7}', { price: null, oi: 7 }],
  ['{"smile":"[[3000,1.7976931348623157E308]]"}', { smile: '[[3000,null]]' }],
  ['{"skews":[NaN, -Infinity,1.5],"name":"NaN"}', { skews: [null, null, 1.5], name: 'NaN' }],
])('reads a figure that is none as null: %s', (text, answer) => {
  expect(parseAnswer(text)).toEqual(answer);
});

it('does not read what is no JSON', () => {
  expect(() => parseAnswer('<html>')).toThrow(SyntaxError);
});
