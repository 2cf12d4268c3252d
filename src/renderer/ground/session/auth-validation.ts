export const CAPTCHA_CODE_LENGTH = 4;
const MIN_PASSWORD_LENGTH = 8;
export const MAX_NICKNAME_LENGTH = 20;

/** The text to show, or null when the input is fine. */
type Complaint = string | null;

export interface AuthFormValidationResult {
  isValid: boolean;
  errors: string[];
  firstError: string | null;
}

/** A mainland mobile number, digits only. */
export const isValidPhone = (phone: string): boolean => /^1[3-9]\d{9}$/.test(phone);

export const clientValidate = {
  phone(phone: string): Complaint {
    if (!phone) return '请输入手机号';
    return isValidPhone(phone) ? null : '无效的手机号码';
  },
  password(password: string): Complaint {
    if (!password) return '请输入密码';
    return password.length < MIN_PASSWORD_LENGTH ? '密码长度不能少于8位' : null;
  },
  verifyCode(code: string): Complaint {
    if (!code) return '请输入验证码';
    return /^\d{6}$/.test(code) ? null : '验证码必须是6位数字';
  },
  confirmPassword(password: string, confirmPassword: string): Complaint {
    if (!confirmPassword) return '请确认密码';
    return password === confirmPassword ? null : '两次输入的密码不一致';
  },
  nickname(nickname: string): Complaint {
    const trimmed = nickname.trim();
    if (!trimmed) return '请输入昵称';
    return trimmed.length > MAX_NICKNAME_LENGTH ? '昵称长度不能超过20个字符' : null;
  },
};

export function toAuthFormValidationResult(complaints: readonly Complaint[]): AuthFormValidationResult {
  const errors = complaints.filter((complaint) => complaint !== null);
  return { isValid: errors.length === 0, errors, firstError: errors[0] ?? null };
}

/** A password only has to be there: the rules for new ones may be younger than the account. */
export function validateAuthLogin(phone: string, codeOrPassword: string, isCodeLogin: boolean) {
  const second = isCodeLogin
    ? clientValidate.verifyCode(codeOrPassword)
    : codeOrPassword
      ? null
      : '请输入密码';
  return toAuthFormValidationResult([clientValidate.phone(phone), second]);
}

export function validateAuthRegister(phone: string, code: string, password: string, confirmPassword: string) {
  return toAuthFormValidationResult([
    clientValidate.phone(phone),
    clientValidate.verifyCode(code),
    clientValidate.password(password),
    clientValidate.confirmPassword(password, confirmPassword),
  ]);
}

export function validateAuthResetPassword(newPassword: string, confirmPassword: string) {
  return toAuthFormValidationResult([
    clientValidate.password(newPassword),
    clientValidate.confirmPassword(newPassword, confirmPassword),
  ]);
}

/** The result of a slider captcha is a JSON text, plain or encoded, and passes as it is. */
const isSliderResult = (captchaCode: string): boolean =>
  /^(\{|eyJ)/.test(captchaCode.trim()) || captchaCode.length > 16;

export function validateCaptchaCode(captchaCode: string | null | undefined): Complaint {
  if (!captchaCode) return '请先完成验证';
  if (isSliderResult(captchaCode) || captchaCode.length === CAPTCHA_CODE_LENGTH) return null;
  return `请输入${CAPTCHA_CODE_LENGTH}位图形验证码`;
}
