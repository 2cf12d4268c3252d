import { expect, it } from 'vitest';
import { cleanCaptchaCode } from './clean-captcha-code';

it.each([
  ['k7 q-x', 'K7QX'],
  ['ａＢ１２', 'AB12'],
  ['abcde', 'ABCD'],
  ['验证', ''],
])('reads %s as %s', (typed, code) => {
  expect(cleanCaptchaCode(typed)).toBe(code);
});
