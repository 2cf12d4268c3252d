import type { CaptchaState } from './use-captcha';

/** Whether the service refused the answer to the picture: it gives a type, or at least speaks of a code. */
export function concernsCaptcha(message: string, errorType: string | undefined): boolean {
  return errorType?.startsWith('captcha_') || message.includes('验证码');
}

type Captcha = Pick<CaptchaState, 'handleCaptchaError' | 'resetCaptcha'>;

/** A new picture where the old one has run out; the rest of the form stays as it was typed. */
export function replaceExpiredCaptcha({ resetCaptcha }: Captcha, errorType: string | undefined): boolean {
  const hasExpired = errorType === 'captcha_expired';
  if (hasExpired) resetCaptcha();
  return hasExpired;
}

/** Takes what concerns the picture to its field. False: the message belongs to the whole form. */
export function placeCaptchaFailure(
  captcha: Captcha,
  message: string,
  errorType: string | undefined,
): boolean {
  if (!concernsCaptcha(message, errorType)) return false;
  if (replaceExpiredCaptcha(captcha, errorType)) return true;
  captcha.handleCaptchaError(errorType === 'captcha_missing' ? undefined : message);
  return true;
}
