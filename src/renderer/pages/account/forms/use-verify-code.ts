import { useState } from 'react';
import { failureMessage } from '@/components/query-state/failure-message';
import { useCountdown } from '@/components/query-state/use-countdown';
import { toast } from '@/components/toast/toast';
import { authApi, type SmsScene } from '../../../ground/session/auth-api';
import { AUTH_MESSAGES } from '../../../ground/session/auth-messages';
import { isValidPhone } from '../../../ground/session/auth-validation';
import type { CaptchaProvider } from '../captcha/use-captcha-challenge';
import { errorTypeOf } from './error-type';

export type ErrorListener = (message: string, context: { errorType: string | undefined }) => void;

export interface VerifyCodeOptions {
  phone: string;
  scene: SmsScene;
  captchaCode?: string | undefined;
  requireCaptcha?: boolean | undefined;
  onRequireCaptcha?: CaptchaProvider | undefined;
  onSent?: (() => void) | undefined;
  onError?: ErrorListener | undefined;
}

/** Sends SMS codes and keeps the time until the next one may be asked for. */
export function useVerifyCode({
  phone,
  scene,
  captchaCode = '',
  requireCaptcha = false,
  onRequireCaptcha,
  onSent,
  onError,
}: VerifyCodeOptions) {
  const [sending, setSending] = useState(false);
  const { countdown, startCountdown } = useCountdown();

  const captchaAtHand = !requireCaptcha || captchaCode !== '' || onRequireCaptcha !== undefined;
  const canSend = !sending && countdown === 0 && isValidPhone(phone) && captchaAtHand;

  const report = (message: string, errorType?: string) => {
    if (onError) onError(message, { errorType });
    else toast.error(message);
  };

  const sendCode = async ({ forceCaptcha = false } = {}) => {
    let answer = captchaCode;
    if (requireCaptcha && (forceCaptcha || !answer)) {
      if (!onRequireCaptcha) return report(AUTH_MESSAGES.CAPTCHA_REQUIRED);
      const provided = await onRequireCaptcha();
      if (!provided) return;
      answer = provided.captchaCode;
    }
    if (!canSend) {
      if (!phone) report(AUTH_MESSAGES.PHONE_REQUIRED);
      else if (!isValidPhone(phone)) report(AUTH_MESSAGES.PHONE_INVALID);
      return;
    }
    setSending(true);
    try {
      await authApi.sendSmsCode({ phone, type: scene, captchaCode: answer });
      toast(AUTH_MESSAGES.VERIFY_CODE_SENT);
      startCountdown();
      onSent?.();
    } catch (failure) {
      report(failureMessage(failure, AUTH_MESSAGES.VERIFY_CODE_SEND_FAILED), errorTypeOf(failure));
    } finally {
      setSending(false);
    }
  };

  return { sendCode, sending, countdown, canSend };
}
