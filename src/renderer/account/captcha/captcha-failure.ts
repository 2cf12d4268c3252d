import type { CaptchaState } from './use-captcha';

/** A code that came to the phone has a field of its own. */
const SMS_CODE = /短信|手机/;

/** Whether the service refused the answer to the picture: it gives a type, or at least speaks of a code. */
export function concernsCaptcha(message: string, errorType: string | undefined): boolean {
  return errorType?.startsWith('captcha_') || (message.includes('验证码') && !SMS_CODE.test(message));
}

/**
 * Says beside the picture that its answer was refused, and replaces a picture that has run out. False: the message
 * still has to be shown, for it belongs to the whole form.
 */
export function placeCaptchaFailure(
  captcha: Pick<CaptchaState, 'handleCaptchaError' | 'resetCaptcha'>,
  message: string,
  errorType: string | undefined,
): boolean {
  if (!concernsCaptcha(message, errorType)) return false;
  if (errorType === 'captcha_expired') {
    captcha.resetCaptcha();
    return false;
  }
  if (errorType === 'captcha_missing') {
    captcha.handleCaptchaError();
    return false;
  }
  captcha.handleCaptchaError(message);
  return true;
}
