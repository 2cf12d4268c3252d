import { useEffect, useRef, useState } from 'react';
import type { AuthTokenPersistence } from '@/bridge';
import { useLatest } from '@/ui/use-latest';
import { authApi } from '../../../ground/session/auth-api';
import { DEFAULT_ERROR_MESSAGES } from '../../../ground/session/auth-messages';
import type { AuthUser } from '../../../ground/session/auth-store';
import { validateAuthLogin } from '../../../ground/session/auth-validation';
import { concernsCaptcha, replaceExpiredCaptcha } from '../captcha/captcha-failure';
import { useCaptcha } from '../captcha/use-captcha';
import { type FormReply, useAuthForm } from '../forms/use-auth-form';
import type { ErrorListener } from '../forms/use-verify-code';
import {
  type CredentialsApi,
  readCredentials,
  rememberCodeSignIn,
  rememberPhone,
  saveCredentials,
} from './credentials';

export type LoginMethod = 'password' | 'code';

export interface DesktopLoginOptions {
  apiClientType: string;
  credentialsApi: CredentialsApi | null;
  persistAuthToken(token: string | undefined, persistence: AuthTokenPersistence): void;
  onAuthenticated(user: AuthUser | null): void;
  onLoginSucceeded(login: { method: LoginMethod; duration_ms: number | undefined }): void;
  onSuccess(): void;
  /** A sign-in has been sent, or is answered or called off. Must stay the same function. */
  onBusyChange?(isBusy: boolean): void;
  /** Stands there from the beginning, in place of a kept one. */
  initialPhone?: string;
  onError?(message: string, context: { method: LoginMethod; errorType: string | undefined }): void;
}

interface SignInReply extends FormReply {
  clientToken?: string | undefined;
  user?: AuthUser | null | undefined;
}

/** What is typed into the login form and what becomes of it. */
export function useDesktopLogin({
  apiClientType: clientType,
  credentialsApi,
  persistAuthToken,
  onAuthenticated,
  onLoginSucceeded,
  onSuccess,
  onError,
  onBusyChange,
  initialPhone = '',
}: DesktopLoginOptions) {
  const [method, setMethod] = useState<LoginMethod>('password');
  const [phone, setPhone] = useState(initialPhone);
  const [password, setPassword] = useState('');
  const [code, setCode] = useState('');
  const [rememberPassword, setRememberPassword] = useState(false);
  /** The box can be unticked while the service is still answering. */
  const keepsPassword = useLatest(rememberPassword);
  /** A failure outside the form's own error: sending a code, or a captcha whose field is not on screen. */
  const [notice, setNotice] = useState<string | null>(null);
  const startedAt = useRef<number | undefined>(undefined);
  /** What was kept may arrive late: it never takes the place of what the user has typed meanwhile. */
  const typed = useRef(initialPhone !== '');
  /** The kept password that was filled in, with its phone. */
  const filledIn = useRef<{ phone: string; password: string } | undefined>(undefined);
  const captcha = useCaptcha();
  const byCode = method === 'code';
  const secret = byCode ? code : password;

  useEffect(() => {
    let current = true;
    void readCredentials(credentialsApi).then((kept) => {
      if (!current || !kept) return;
      setRememberPassword(kept.rememberPassword);
      if (typed.current) return;
      if (kept.rememberPhone && kept.phone) setPhone(kept.phone);
      if (!kept.rememberPassword || !kept.password) return;
      setPassword(kept.password);
      filledIn.current = kept;
    });
    return () => {
      current = false;
    };
  }, [credentialsApi]);

  const form = useAuthForm<void, SignInReply>({
    requireCaptcha: byCode,
    externalCaptcha: captcha,
    validationErrorDisplay: 'inline',
    defaultErrorMessage: DEFAULT_ERROR_MESSAGES.LOGIN,
    validate: () => validateAuthLogin(phone, secret, byCode).firstError,
    async onSubmit(_data, { signal }) {
      startedAt.current = performance.now();
      const reply = byCode
        ? await authApi.loginWithSms({ phone, code, captchaCode: captcha.captchaCode, clientType }, signal)
        : await authApi.loginWithPassword({ phone, password, captchaCode: 'false', clientType }, signal);
      return { success: true, ...reply };
    },
    onSuccess({ clientToken, user }) {
      const started = startedAt.current;
      startedAt.current = undefined;
      onLoginSucceeded({
        method,
        duration_ms: started === undefined ? undefined : Math.round(performance.now() - started),
      });
      persistAuthToken(clientToken, 'persistent');
      onAuthenticated(user ?? null);
      if (byCode) void rememberCodeSignIn(credentialsApi, phone);
      else {
        void saveCredentials(credentialsApi, {
          phone,
          password: keepsPassword.current ? password : '',
          rememberPhone: true,
          rememberPassword: keepsPassword.current,
        });
      }
      onSuccess();
    },
    onError(message, { errorType }) {
      startedAt.current = undefined;
      // With the password method no captcha field is there to show what the service says about a captcha.
      if (!byCode && concernsCaptcha(message, errorType)) setNotice(message);
      onError?.(message, { method, errorType });
    },
  });

  const { loading } = form;
  useEffect(() => {
    if (!loading) return;
    onBusyChange?.(true);
    return () => onBusyChange?.(false);
  }, [loading, onBusyChange]);

  const clearErrors = () => {
    form.clearError();
    setNotice(null);
  };
  /** What was complained about no longer stands there. */
  const edit = (change: (text: string) => void) => (text: string) => {
    typed.current = true;
    change(text);
    clearErrors();
  };

  return {
    byCode,
    phone,
    password,
    code,
    rememberPassword,
    captcha,
    loading,
    error: form.error ?? notice,
    canSubmit: !loading && phone !== '' && secret !== '',
    changePhone(text: string) {
      edit(setPhone)(text);
      captcha.handleCaptchaError();
      // It counts for no other phone, and is back with its own.
      const kept = filledIn.current;
      if (text === kept?.phone) setPassword(password || kept.password);
      else if (password === kept?.password) setPassword('');
    },
    changePassword: edit(setPassword),
    changeCode: edit(setCode),
    changeCaptcha: edit(captcha.handleCaptchaChange),
    changeRememberPassword(remember: boolean) {
      setRememberPassword(remember);
      // Whoever unticks the box wants the password gone now, not at the next sign-in.
      if (remember) return;
      const forgotten = { phone, password: '', rememberPhone: true, rememberPassword: false };
      void saveCredentials(credentialsApi, forgotten);
    },
    switchMethod() {
      setMethod(byCode ? 'password' : 'code');
      clearErrors();
      captcha.resetCaptcha();
    },
    codeSent() {
      clearErrors();
      void rememberPhone(credentialsApi, phone);
    },
    codeFailed: ((message, { errorType }) => {
      form.clearError();
      setNotice(message);
      replaceExpiredCaptcha(captcha, errorType);
    }) satisfies ErrorListener,
    submit() {
      if (!phone || !secret) return;
      setNotice(null);
      void form.handleSubmit();
    },
  };
}
