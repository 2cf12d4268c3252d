import { describe, expect, it } from 'vitest';
import {
  clientValidate,
  validateAuthLogin,
  validateAuthRegister,
  validateCaptchaCode,
} from './auth-validation';

const PHONE = '13800138000';

describe('account forms', () => {
  it.each([
    ['phone', clientValidate.phone(PHONE), null],
    ['phone: empty', clientValidate.phone(''), '请输入手机号'],
    ['phone: second digit', clientValidate.phone('12800138000'), '无效的手机号码'],
    ['phone: blanks', clientValidate.phone(` ${PHONE}`), '无效的手机号码'],
    ['phone: line feed', clientValidate.phone(`${PHONE}\n`), '无效的手机号码'],
    ['code: letter', clientValidate.verifyCode('12345a'), '验证码必须是6位数字'],
    ['nickname: blanks around', clientValidate.nickname(` ${'名'.repeat(20)} `), null],
    ['nickname: blanks only', clientValidate.nickname('  '), '请输入昵称'],
    ['captcha: none', validateCaptchaCode(''), '请先完成验证'],
    ['captcha: short', validateCaptchaCode('abc'), '请输入4位图形验证码'],
    ['captcha: blank counts', validateCaptchaCode(' abc'), null],
    ['captcha: slider', validateCaptchaCode(' {"a":1}'), null],
    ['captcha: slider, encoded', validateCaptchaCode('eyJhIjox'), null],
  ])('%s', (_, complaint, expected) => expect(complaint).toBe(expected));

  it('ask more of a new password than of an old one', () => {
    expect(validateAuthLogin(PHONE, 'short', false).isValid).toBe(true);
    expect(validateAuthRegister(PHONE, '123456', 'short', 'other').errors).toEqual([
      '密码长度不能少于8位',
      '两次输入的密码不一致',
    ]);
    expect(validateAuthRegister('', '', '', '')).toMatchObject({
      firstError: '请输入手机号',
      isValid: false,
    });
  });
});
