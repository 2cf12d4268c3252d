import { useCallback, useState } from 'react';
import { failureMessage } from '@/components/query-state/failure-message';
import { toast } from '@/components/toast/toast';
import type { ChangeOutcome } from '@/http/client/settle-change';
import { useLifetime } from '@/ui/use-lifetime';
import { AUTH_MESSAGES } from '../../../ground/session/auth-messages';
import { validateCaptchaCode } from '../../../ground/session/auth-validation';
import { placeCaptchaFailure } from '../captcha/captcha-failure';
import { type CaptchaState, useCaptcha } from '../captcha/use-captcha';
import { errorTypeOf } from './error-type';

export interface FormReply {
  success: boolean;
  message?: string | undefined;
  errorType?: string | undefined;
}

export interface AuthFormOptions<Data, Reply extends FormReply> {
  /** What it changes at the service may have to be looked for: the form says so, for as long as it is there. */
  onSubmit(data: Data, place: Pick<ChangeOutcome<Reply>, 'signal' | 'onUnknown'>): Promise<Reply>;
  onSuccess?: ((reply: Reply) => void | Promise<void>) | undefined;
  onError?: ((message: string, context: { errorType: string | undefined }) => void) | undefined;
  /** The submission carries a captcha answer, which is checked before anything is sent. */
  requireCaptcha?: boolean | undefined;
  /** A captcha that the caller shows itself, in place of the form's own. */
  externalCaptcha?: CaptchaState | undefined;
  successMessage?: string | null | undefined;
  defaultErrorMessage?: string | undefined;
  validate?: ((data: Data) => string | null | undefined) | undefined;
  validationErrorDisplay?: 'toast' | 'inline' | undefined;
}

export interface AuthForm<Data> {
  loading: boolean;
  error: string | null;
  captcha: CaptchaState;
  handleSubmit(data: Data): Promise<void>;
  reset(): void;
  clearError(): void;
}

/** One form's way from the press of its button to a success or to an error in the right place. */
export function useAuthForm<Data, Reply extends FormReply>({
  onSubmit,
  onSuccess,
  onError,
  requireCaptcha = true,
  externalCaptcha,
  successMessage,
  defaultErrorMessage = AUTH_MESSAGES.OPERATION_FAILED,
  validate,
  validationErrorDisplay = 'toast',
}: AuthFormOptions<Data, Reply>): AuthForm<Data> {
  const [loading, setLoading] = useState(false);
  const [error, setError] = useState<string | null>(null);
  const ownCaptcha = useCaptcha({ autoGenerate: requireCaptcha && !externalCaptcha });
  const captcha = externalCaptcha ?? ownCaptcha;
  const hasCaptcha = requireCaptcha || externalCaptcha !== undefined;
  const signal = useLifetime();

  const reportInvalid = (message: string, errorType: string) => {
    onError?.(message, { errorType });
    if (validationErrorDisplay === 'inline') setError(message);
    else toast.error(message);
  };

  const routeFailure = (given: string | undefined, errorType: string | undefined) => {
    const message = given || defaultErrorMessage;
    onError?.(message, { errorType });
    const placed = hasCaptcha && placeCaptchaFailure(captcha, message, errorType);
    setError(placed ? null : message);
  };

  const handleSubmit = async (data: Data) => {
    const invalid = validate?.(data);
    if (invalid) return reportInvalid(invalid, 'validation_failed');
    const captchaProblem = requireCaptcha ? validateCaptchaCode(captcha.captchaCode) : null;
    if (captchaProblem) return reportInvalid(captchaProblem, 'captcha_missing');

    setError(null);
    setLoading(true);
    try {
      const reply = await onSubmit(data, {
        signal,
        onUnknown: () => setError(AUTH_MESSAGES.OUTCOME_UNKNOWN),
      });
      if (reply.success) {
        setError(null);
        if (successMessage) toast(successMessage);
        await onSuccess?.(reply);
      } else {
        routeFailure(reply.message, reply.errorType);
      }
    } catch (failure) {
      routeFailure(failureMessage(failure, defaultErrorMessage), errorTypeOf(failure));
    } finally {
      setLoading(false);
    }
  };

  const clearError = useCallback(() => setError(null), []);
  const { resetCaptcha } = captcha;
  const reset = useCallback(() => {
    setLoading(false);
    setError(null);
    if (hasCaptcha) resetCaptcha();
  }, [hasCaptcha, resetCaptcha]);

  return { loading, error, captcha, handleSubmit, reset, clearError };
}
