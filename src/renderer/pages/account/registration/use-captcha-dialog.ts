import { useRef, useState } from 'react';
import { validateCaptchaCode } from '../../../ground/session/auth-validation';
import type { CaptchaState } from '../captcha/use-captcha';
import type { CaptchaProvider } from '../captcha/use-captcha-challenge';

type Answer = { captchaCode: string } | null;

/** A dialog that asks for the captcha when somebody needs its answer. */
export function useCaptchaDialog(captcha: CaptchaState) {
  const [open, setOpen] = useState(false);
  const [error, setError] = useState('');
  const waiting = useRef<((answer: Answer) => void) | null>(null);

  const settle = (answer: Answer): boolean => {
    const resolve = waiting.current;
    waiting.current = null;
    resolve?.(answer);
    return resolve !== null;
  };
  const showError = (message: string) => {
    setError(message);
    captcha.handleCaptchaError(message);
  };

  /** Opens the dialog and waits for its answer, or for nothing when it is closed. */
  const request: CaptchaProvider = () => {
    settle(null);
    setError('');
    captcha.resetCaptcha();
    setOpen(true);
    return new Promise((resolve) => {
      waiting.current = resolve;
    });
  };

  return {
    open,
    error,
    request,
    /** Has the user try again: the service did not take the answer. */
    reopenWith(message: string) {
      setOpen(true);
      void captcha.generateCaptcha();
      showError(message);
    },
    /** Takes the typed answer. False when nobody was waiting for it, so that the caller has to go on itself. */
    confirm(): 'refused' | 'answered' | 'nobody-waiting' {
      const problem = validateCaptchaCode(captcha.captchaCode);
      if (problem) {
        showError(problem);
        return 'refused';
      }
      showError('');
      setOpen(false);
      return settle({ captchaCode: captcha.captchaCode }) ? 'answered' : 'nobody-waiting';
    },
    cancel() {
      setOpen(false);
      setError('');
      settle(null);
      captcha.resetCaptcha();
    },
  };
}
