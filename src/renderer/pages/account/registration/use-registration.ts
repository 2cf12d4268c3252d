import { useState } from 'react';
import { failureMessage } from '@/components/query-state/failure-message';
import { toast } from '@/components/toast/toast';
import { missingIfRefused } from '@/http/client/api-error';
import { settleChange } from '@/http/client/settle-change';
import { authApi, type SignedIn } from '../../../ground/session/auth-api';
import { AUTH_SUCCESS_MESSAGES, DEFAULT_ERROR_MESSAGES } from '../../../ground/session/auth-messages';
import { clientValidate, validateAuthRegister } from '../../../ground/session/auth-validation';
import { concernsCaptcha } from '../captcha/captcha-failure';
import { useCaptcha } from '../captcha/use-captcha';
import { isPhoneFree } from '../forms/is-phone-free';
import { type FormReply, useAuthForm } from '../forms/use-auth-form';
import { useVerifyCode } from '../forms/use-verify-code';
import { useCaptchaDialog } from './use-captcha-dialog';
import type { InvitationMeta } from './use-invitation-check';

export interface RegistrationContext {
  hasInvitationCode: boolean;
  inviterId: number | string | undefined;
  userId?: number | undefined;
}

type FailureContext = RegistrationContext & {
  stage?: 'profile' | 'sms' | undefined;
  errorType?: string | undefined;
};

export interface RegistrationOptions {
  clientType: string;
  onPersistSession(reply: SignedIn): void;
  onSuccess(context: RegistrationContext): void;
  onStart?(context: RegistrationContext): void;
  onError?(message: string, context: FailureContext): void;
}

const EMPTY_ENTRIES = { phone: '', password: '', confirmPassword: '', invitationCode: '', code: '' };
export type RegistrationEntries = typeof EMPTY_ENTRIES;

/** A registration: what is entered is checked, the phone proved by an SMS code, then the account opened. */
export function useRegistration({
  clientType,
  onPersistSession,
  onSuccess,
  onStart,
  onError,
}: RegistrationOptions) {
  const [entries, setEntries] = useState(EMPTY_ENTRIES);
  const [invitation, setInvitation] = useState<InvitationMeta>({});
  const [smsSent, setSmsSent] = useState(false);
  const [checking, setChecking] = useState(false);
  const captcha = useCaptcha({ autoGenerate: false });
  const dialog = useCaptchaDialog(captcha);

  const { phone, password, confirmPassword, code } = entries;
  const invitationCode = entries.invitationCode.trim();
  const context: RegistrationContext = {
    hasInvitationCode: invitationCode !== '',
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
      if (concernsCaptcha(message, errorType)) dialog.reopenWith(message);
      else toast.error(message);
    },
  });

  const form = useAuthForm<void, FormReply & SignedIn>({
    requireCaptcha: false,
    validate: () => validateAuthRegister(phone, code, password, confirmPassword).firstError,
    validationErrorDisplay: 'inline',
    defaultErrorMessage: DEFAULT_ERROR_MESSAGES.REGISTER,
    successMessage: AUTH_SUCCESS_MESSAGES.REGISTER,
    async onSubmit(_data, place) {
      const account = {
        phone,
        password,
        code,
        captchaCode: captcha.captchaCode,
        ...(invitationCode && { invitation_code: invitationCode }),
        clientType,
      };
      const reply = await settleChange(() => authApi.register(account, place.signal), {
        ...place,
        mayBeRepeated: true,
        // The phone was free before: an account that lets its password in is the new one.
        look: async () => {
          if (await isPhoneFree(phone)) return undefined;
          const signIn = { phone, password, captchaCode: 'false', clientType };
          return authApi.loginWithPassword(signIn, place.signal).catch(missingIfRefused);
        },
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
  /** Checks what was entered, then has the code sent: always with a fresh captcha. */
  const provePhone = async () => {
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

  return {
    entries,
    smsSent,
    registering: form.loading,
    busy: form.loading || checking || sending,
    error: form.error,
    countdown,
    canSend,
    keepInvitation: setInvitation,
    change(field: keyof RegistrationEntries, text: string) {
      // A code counts only for the number that it was sent to.
      setEntries((current) => ({ ...current, ...(field === 'phone' && { code: '' }), [field]: text }));
      if (field === 'phone') setSmsSent(false);
    },
    sendAgain() {
      setEntries((current) => ({ ...current, code: '' }));
      void sendCode({ forceCaptcha: true });
    },
    submit() {
      if (!smsSent) void provePhone();
      else if (phone && code && password && confirmPassword) void form.handleSubmit();
    },
    captchaDialog: {
      open: dialog.open,
      captcha,
      onConfirm() {
        if (dialog.confirm() === 'nobody-waiting') void sendCode();
      },
      onCancel() {
        dialog.cancel();
        // The registration repeats the captcha answer of the code that was sent, and that one is gone.
        setSmsSent(false);
      },
    },
  };
}
