import { CAPTCHA_CODE_LENGTH } from '../../../ground/session/auth-validation';

/** What counts of a typed or pasted answer: full-width characters become plain ones, the rest is dropped. */
export function cleanCaptchaCode(text: string): string {
  return text
    .normalize('NFKC')
    .replace(/[^A-Za-z0-9]/g, '')
    .slice(0, CAPTCHA_CODE_LENGTH)
    .toUpperCase();
}
