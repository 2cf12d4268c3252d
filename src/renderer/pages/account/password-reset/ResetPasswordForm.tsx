import { LockKeyhole } from 'lucide-react';
import { type FormEvent, useState } from 'react';
import { isFateUnknown } from '@/http/client/api-error';
import { Button } from '@/ui/Button';
import { useLifetime } from '@/ui/use-lifetime';
import { authApi } from '../../../ground/session/auth-api';
import { AUTH_MESSAGES, DEFAULT_ERROR_MESSAGES } from '../../../ground/session/auth-messages';
import { clientValidate, validateAuthResetPassword } from '../../../ground/session/auth-validation';
import { getElectronAPI } from '../../../ground/window/desktop-bridge';
import { replaceExpiredCaptcha } from '../captcha/captcha-failure';
import { useCaptchaChallenge } from '../captcha/use-captcha-challenge';
import { PasswordField } from '../fields/PasswordField';
import { PhoneField } from '../fields/PhoneField';
import { FormError } from '../forms/FormError';
import type { FormReply } from '../forms/use-auth-form';
import { useTwoStepForm } from '../forms/use-two-step-form';
import { VerifyCodeField } from '../forms/VerifyCodeField';
import { type PhoneProof, type PhoneVerified, verifyPhone } from '../forms/verify-phone';
import { replaceKeptPassword } from '../login/credentials';

interface ResetPasswordFormProps {
  onSuccess(): void;
  onCancel(): void;
  initialPhone?: string;
}

/** Proves the phone by an SMS code, then sets a new password. */
export function ResetPasswordForm({ onSuccess, onCancel, initialPhone = '' }: ResetPasswordFormProps) {
  const [phone, setPhone] = useState(initialPhone);
  const [code, setCode] = useState('');
  const [newPassword, setNewPassword] = useState('');
  const [confirmPassword, setConfirmPassword] = useState('');
  const [codeError, setCodeError] = useState<string | null>(null);
  const signal = useLifetime();

  const { step, verifyToken, step1Form, step2Form, goToStep1 } = useTwoStepForm<
    PhoneProof,
    PhoneVerified,
    void,
    FormReply
  >({
    step1: {
      validate: (proof) => clientValidate.phone(proof.phone) ?? clientValidate.verifyCode(proof.code),
      validationErrorDisplay: 'inline',
      defaultErrorMessage: DEFAULT_ERROR_MESSAGES.VERIFY_CODE,
      onSubmit: (proof) => verifyPhone('reset', proof),
    },
    step2: {
      validate: () => validateAuthResetPassword(newPassword, confirmPassword).firstError,
      validationErrorDisplay: 'inline',
      defaultErrorMessage: DEFAULT_ERROR_MESSAGES.RESET_PASSWORD,
      successMessage: AUTH_MESSAGES.RESET_PASSWORD_SUCCESS,
      async onSubmit() {
        try {
          await authApi.resetPassword({ phone, verifyToken: verifyToken ?? '', newPassword });
        } catch (failure) {
          if (!isFateUnknown(failure)) throw failure;
          // Only a sign-in can tell which password holds.
          await replaceKeptPassword(getElectronAPI(), phone);
          return { success: false, message: AUTH_MESSAGES.PASSWORD_UNKNOWN };
        }
        await replaceKeptPassword(getElectronAPI(), phone);
        return { success: true };
      },
      onSuccess() {
        // Closed meanwhile: its user has gone on, maybe with a sign-in.
        if (!signal.aborted) onSuccess();
      },
    },
    extractVerifyToken: (reply) => reply.verifyToken,
  });
  const { captcha } = step1Form;

  const clearStep1Errors = () => {
    step1Form.clearError();
    setCodeError(null);
  };
  const challenge = useCaptchaChallenge(captcha, { disabled: step1Form.loading, onAnswer: clearStep1Errors });
  const submit = (event: FormEvent) => {
    event.preventDefault();
    if (step === 1) {
      setCodeError(null);
      if (phone && code) void step1Form.handleSubmit({ phone, code, captchaCode: captcha.captchaCode });
    } else if (verifyToken && newPassword && confirmPassword) {
      void step2Form.handleSubmit();
    }
  };

  return (
    <form onSubmit={submit} className="grid gap-3" noValidate>
      <div className="flex items-center gap-3">
        <span className="flex size-9 shrink-0 items-center justify-center rounded-full bg-primary-soft text-primary-ink">
          <LockKeyhole className="size-4.5" />
        </span>
        <div>
          <h2 className="text-base font-semibold">重置密码</h2>
          <p className="text-muted-foreground">{step === 1 ? '请验证您的手机号' : '请设置新密码'}</p>
        </div>
      </div>

      {step === 1 ? (
        <>
          <PhoneField
            id="reset-phone"
            value={phone}
            onChange={(text) => {
              setPhone(text);
              clearStep1Errors();
              captcha.handleCaptchaError();
            }}
            disabled={step1Form.loading}
          />
          {challenge.field}
          <VerifyCodeField
            id="reset-code"
            compact
            scene="reset"
            phone={phone}
            value={code}
            onChange={(text) => {
              setCode(text);
              clearStep1Errors();
            }}
            requireCaptcha
            captchaCode={captcha.captchaCode}
            onRequireCaptcha={challenge.request}
            onError={(message, { errorType }) => {
              step1Form.clearError();
              setCodeError(message);
              replaceExpiredCaptcha(captcha, errorType);
            }}
            disabled={step1Form.loading}
          />
          <FormError message={step1Form.error ?? codeError} />
          <div className="grid grid-cols-2 gap-2">
            <Button variant="outline" onClick={onCancel}>
              返回
            </Button>
            <Button type="submit" disabled={step1Form.loading || !phone || code.length !== 6}>
              {step1Form.loading ? '验证中...' : '下一步'}
            </Button>
          </div>
        </>
      ) : (
        <>
          <PasswordField
            id="new-password"
            label="新密码"
            placeholder="请设置新密码，至少8位"
            autoComplete="new-password"
            showStrengthHint
            value={newPassword}
            onChange={(text) => {
              setNewPassword(text);
              step2Form.clearError();
            }}
            disabled={step2Form.loading}
          />
          <PasswordField
            id="confirm-password"
            label="确认密码"
            placeholder="请再次输入密码"
            autoComplete="new-password"
            errorMessage={clientValidate.confirmPassword(newPassword, confirmPassword) ?? undefined}
            value={confirmPassword}
            onChange={(text) => {
              setConfirmPassword(text);
              step2Form.clearError();
            }}
            disabled={step2Form.loading}
          />
          <FormError message={step2Form.error} />
          <div className="grid grid-cols-2 gap-2">
            <Button variant="outline" onClick={goToStep1} disabled={step2Form.loading}>
              返回
            </Button>
            <Button type="submit" disabled={step2Form.loading || !newPassword || !confirmPassword}>
              {step2Form.loading ? '提交中...' : '确认提交'}
            </Button>
          </div>
        </>
      )}
    </form>
  );
}
