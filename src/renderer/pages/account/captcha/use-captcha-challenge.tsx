import { type ReactNode, useRef } from 'react';
import { toast } from '@/components/toast/toast';
import { AliyunCaptchaField, type AliyunCaptchaHandle, OPEN_DELAY_MS } from './AliyunCaptchaField';
import { isAliyunCaptchaEnabled } from './aliyun-captcha';
import { CaptchaInput, captchaInputProps } from './CaptchaInput';
import type { CaptchaState } from './use-captcha';

/** Shows a form's captcha and gives its answer, or nothing when the user gave up. */
export type CaptchaProvider = () => Promise<{ captchaCode: string } | null | undefined>;

/** Shorter ones are typed answers. */
const MIN_TOKEN_LENGTH = 17;

interface ChallengeOptions {
  disabled: boolean;
  onAnswer?: () => void;
}

/** The captcha of a form that sends an SMS: a picture to read, or the vendor's popup when a code is asked for. */
export function useCaptchaChallenge(
  captcha: CaptchaState,
  { disabled, onAnswer }: ChallengeOptions,
): { field: ReactNode; request: CaptchaProvider | undefined } {
  const popup = useRef<AliyunCaptchaHandle>(null);
  const waiting = useRef<((answer: { captchaCode: string } | null) => void) | null>(null);

  const answer = (code: string) => {
    captcha.handleCaptchaChange(code);
    onAnswer?.();
  };
  if (!isAliyunCaptchaEnabled()) {
    const field = (
      <CaptchaInput {...captchaInputProps(captcha)} onCodeChange={answer} compact disabled={disabled} />
    );
    return { field, request: undefined };
  }

  const settle = (result: { captchaCode: string } | null) => {
    waiting.current?.(result);
    waiting.current = null;
  };
  const field = (
    <AliyunCaptchaField
      ref={popup}
      value={captcha.captchaCode}
      disabled={disabled}
      onSolved={(token) => {
        answer(token);
        if (token.length >= MIN_TOKEN_LENGTH) settle({ captchaCode: token });
      }}
      onError={(message) => {
        toast.error(message);
        captcha.handleCaptchaError(message);
        settle(null);
      }}
      onFail={(message) => toast.error(message)}
      onDismiss={() => settle(null)}
    />
  );
  const request: CaptchaProvider = () => {
    settle(null);
    captcha.resetCaptcha();
    requestAnimationFrame(() => setTimeout(() => popup.current?.open(), OPEN_DELAY_MS));
    return new Promise((resolve) => {
      waiting.current = resolve;
    });
  };
  return { field, request };
}
