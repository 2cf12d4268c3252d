import { type FormEvent, useCallback, useState } from 'react';
import { toast } from '@/components';
import { Button, cn } from '@/ui';
import { useCaptcha } from '../captcha';
import { failureMessage } from '../failure-message';
import { PasswordField, PhoneField } from '../fields';
import { FormError, type FormReply, useAuthForm, useVerifyCode, VerifyCodeInput } from '../forms';
import {
  AUTH_SUCCESS_MESSAGES,
  authApi,
  clientValidate,
  DEFAULT_ERROR_MESSAGES,
  invitationsApi,
  type SignedIn,
  validateAuthRegister,
} from '../session';
import { CaptchaDialog } from './CaptchaDialog';
import { InvitationCodeField } from './InvitationCodeField';
import { useCaptchaDialog } from './use-captcha-dialog';
import type { InvitationMeta, InvitationStatus } from './use-invitation-check';

export interface RegistrationContext {
  hasInvitationCode: boolean;
  inviterId: number | string | undefined;
  userId?: number | undefined;
}

type FailureContext = RegistrationContext & {
  stage?: 'profile' | 'sms' | undefined;
  errorType?: string | undefined;
};

interface RegisterFormProps {
  density?: 'compact' | 'comfortable';
  clientType: string;
  onPersistSession(reply: SignedIn): void;
  onSuccess(context: RegistrationContext): void;
  onStart?(context: RegistrationContext): void;
  onError?(message: string, context: FailureContext): void;
}

/** Failures of a captcha answer belong where the next one is typed. */
const concernsCaptcha = (message: string, errorType: string | undefined) =>
  errorType?.startsWith('captcha_') || message.includes('验证码');

export function RegisterForm({
  density = 'comfortable',
  clientType,
  onPersistSession,
  onSuccess,
  onStart,
  onError,
}: RegisterFormProps) {
  const [phone, setPhone] = useState('');
  const [password, setPassword] = useState('');
  const [confirmPassword, setConfirmPassword] = useState('');
  const [invitationCode, setInvitationCode] = useState('');
  const [invitation, setInvitation] = useState<InvitationMeta>({});
  const [code, setCode] = useState('');
  const [smsSent, setSmsSent] = useState(false);
  const [checking, setChecking] = useState(false);
  const captcha = useCaptcha({ autoGenerate: false });
  const dialog = useCaptchaDialog(captcha);

  const cleanInvitationCode = invitationCode.trim();
  const context: RegistrationContext = {
    hasInvitationCode: cleanInvitationCode !== '',
    inviterId: invitation.inviterId,
  };

  const { sendCode, sending, countdown, canSend } = useVerifyCode({
    phone,
    scene: 'register',
    captchaCode: captcha.captchaCode,
    requireCaptcha: true,
    onRequireCaptcha: dialog.request,
    onSent: () => setSmsSent(true),
    onError(text, { errorType }) {
      const message = text.trim();
      onError?.(message, { ...context, stage: 'sms', errorType });
      if (dialog.open || concernsCaptcha(message, errorType)) dialog.reopenWith(message);
      else toast.error(message);
    },
  });

  const form = useAuthForm<void, FormReply & SignedIn>({
    requireCaptcha: false,
    validate: () => validateAuthRegister(phone, code, password, confirmPassword).firstError,
    validationErrorDisplay: 'inline',
    defaultErrorMessage: DEFAULT_ERROR_MESSAGES.REGISTER,
    successMessage: AUTH_SUCCESS_MESSAGES.REGISTER,
    async onSubmit() {
      const reply = await authApi.register({
        phone,
        password,
        code,
        captchaCode: captcha.captchaCode,
        ...(cleanInvitationCode && { invitation_code: cleanInvitationCode }),
        clientType,
      });
      return { success: true, ...reply };
    },
    onSuccess(reply) {
      onPersistSession(reply);
      onSuccess({ ...context, userId: reply.user?.id });
    },
    onError: (message, { errorType }) => onError?.(message, { ...context, errorType }),
  });

  const reportProfileProblem = (message: string) => {
    onError?.(message, { ...context, stage: 'profile' });
    toast.error(message);
  };
  /** Checks what was entered, then proves the phone: always with a fresh captcha. */
  const handleContinue = async () => {
    if (smsSent) return;
    onStart?.(context);
    const problem =
      clientValidate.phone(phone) ??
      clientValidate.password(password) ??
      clientValidate.confirmPassword(password, confirmPassword);
    if (problem) return reportProfileProblem(problem);
    setChecking(true);
    try {
      await authApi.checkRegisterPhone({ phone });
    } catch (failure) {
      return reportProfileProblem(failureMessage(failure, '手机号校验失败，请稍后重试'));
    } finally {
      setChecking(false);
    }
    await sendCode({ forceCaptcha: true });
  };
  const submit = (event: FormEvent) => {
    event.preventDefault();
    if (!smsSent) return void handleContinue();
    if (phone && code && password && confirmPassword) void form.handleSubmit();
  };

  const changePhone = useCallback((text: string) => {
    // A code counts only for the number that it was sent to.
    setPhone(text);
    setSmsSent(false);
    setCode('');
  }, []);
  const keepInvitation = useCallback(
    (_status: InvitationStatus, meta: InvitationMeta) => setInvitation(meta),
    [],
  );

  const compact = density === 'compact';
  const busy = form.loading || checking || sending;
  const sendLabel = countdown > 0 ? `${countdown}秒后可重新获取验证码` : '获取短信验证码';
  const submitLabel = form.loading ? '注册中...' : smsSent ? '注册' : sendLabel;
  return (
    <>
      <form onSubmit={submit} className={cn('grid', compact ? 'gap-2.5' : 'gap-4')} noValidate>
        <PhoneField hideLabel={compact} value={phone} onChange={changePhone} disabled={busy} />
        <PasswordField
          id="register-password"
          hideLabel={compact}
          placeholder="请设置密码，至少8位"
          autoComplete="new-password"
          value={password}
          onChange={setPassword}
          disabled={busy}
        />
        <PasswordField
          id="register-confirm-password"
          label="确认密码"
          hideLabel={compact}
          placeholder="请再次输入密码"
          autoComplete="new-password"
          value={confirmPassword}
          onChange={setConfirmPassword}
          disabled={busy}
        />
        <InvitationCodeField
          hideLabel={compact}
          value={invitationCode}
          onChange={setInvitationCode}
          onStatusChange={keepInvitation}
          validateInvitationApi={invitationsApi.validate}
          disabled={busy}
        />
        {smsSent && (
          <VerifyCodeInput
            id="register-code"
            label={compact ? '' : '短信验证码'}
            compact={compact}
            value={code}
            onChange={setCode}
            onSend={() => sendCode({ forceCaptcha: true })}
            countdown={countdown}
            canSend={canSend}
            disabled={busy}
          />
        )}
        <Button
          type="submit"
          disabled={busy || !phone || !password || !confirmPassword || (smsSent ? !code : countdown > 0)}
        >
          {submitLabel}
        </Button>
        <FormError message={form.error} className="-my-1" />
      </form>
      <CaptchaDialog
        open={dialog.open}
        captcha={captcha}
        onCancel={() => {
          dialog.cancel();
          // The registration repeats the captcha answer of the code that was sent, and that one is gone.
          setSmsSent(false);
        }}
        onConfirm={() => {
          if (dialog.confirm() === 'nobody-waiting') void sendCode();
        }}
      />
    </>
  );
}
