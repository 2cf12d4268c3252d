import { Info, X } from 'lucide-react';
import { type FormEvent, useEffect, useRef, useState } from 'react';
import type { AuthTokenPersistence } from '@/bridge';
import { Button, Checkbox, Input, Label } from '@/ui';
import { CaptchaInput, captchaInputProps, useCaptcha } from '../captcha';
import { PasswordInput } from '../fields';
import { type ErrorListener, FormError, type FormReply, useAuthForm, VerifyCodeField } from '../forms';
import { type AuthUser, authApi, DEFAULT_ERROR_MESSAGES, validateAuthLogin } from '../session';
import { type CredentialsApi, readCredentials, rememberPhone, saveCredentials } from './credentials';
import { LinkRow, TextLink } from './LinkRow';
import { dismissTip, isTipDismissed } from './login-tip';

type LoginMethod = 'password' | 'code';

interface SignInReply extends FormReply {
  clientToken?: string | undefined;
  user?: AuthUser | null | undefined;
}

export interface DesktopLoginFormProps {
  storageKeys: { tipDismissedKey: string };
  apiClientType: string;
  credentialsApi: CredentialsApi | null;
  persistAuthToken(token: string | undefined, persistence: AuthTokenPersistence): void;
  onAuthenticated(user: AuthUser | null): void;
  onLoginSucceeded(login: { method: LoginMethod; duration_ms: number | undefined }): void;
  onSuccess(): void;
  onError?(message: string, context: { method: LoginMethod; errorType: string | undefined }): void;
  onForgotPassword(phone: string): void;
  onRegister(): void;
  showPhoneLoginTip?: boolean;
}

export function DesktopLoginForm({
  storageKeys,
  apiClientType,
  credentialsApi,
  persistAuthToken,
  onAuthenticated,
  onLoginSucceeded,
  onSuccess,
  onError,
  onForgotPassword,
  onRegister,
  showPhoneLoginTip = true,
}: DesktopLoginFormProps) {
  const [method, setMethod] = useState<LoginMethod>('password');
  const [phone, setPhone] = useState('');
  const [password, setPassword] = useState('');
  const [code, setCode] = useState('');
  const [rememberPassword, setRememberPassword] = useState(false);
  const [tipDismissed, setTipDismissed] = useState(() => isTipDismissed(storageKeys.tipDismissedKey));
  /** A failure outside the form's own error: sending a code, or a captcha whose field is not on screen. */
  const [notice, setNotice] = useState<string | null>(null);
  const startedAt = useRef<number | undefined>(undefined);
  const captcha = useCaptcha();
  const byCode = method === 'code';

  useEffect(() => {
    let current = true;
    void readCredentials(credentialsApi).then((kept) => {
      if (!current || !kept) return;
      if (kept.rememberPhone && kept.phone) setPhone(kept.phone);
      setRememberPassword(kept.rememberPassword);
      if (kept.rememberPassword && kept.password) setPassword(kept.password);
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
    validate: () => validateAuthLogin(phone, byCode ? code : password, byCode).firstError,
    async onSubmit() {
      startedAt.current = performance.now();
      const reply = byCode
        ? await authApi.loginWithSms({
            phone,
            code,
            captchaCode: captcha.captchaCode,
            clientType: apiClientType,
          })
        : await authApi.loginWithPassword({
            phone,
            password,
            captchaCode: 'false',
            clientType: apiClientType,
          });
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
      void saveCredentials(credentialsApi, {
        phone,
        password: rememberPassword ? password : '',
        rememberPhone: true,
        rememberPassword,
      });
      onSuccess();
    },
    onError(message, { errorType }) {
      startedAt.current = undefined;
      // With the password method no captcha field is there to show what the service says about a captcha.
      if (!byCode && (errorType?.startsWith('captcha_') || message.includes('验证码'))) setNotice(message);
      onError?.(message, { method, errorType });
    },
  });

  const clearErrors = () => {
    form.clearError();
    setNotice(null);
  };
  const submit = (event: FormEvent) => {
    event.preventDefault();
    if (!phone || !(byCode ? code : password)) return;
    setNotice(null);
    void form.handleSubmit();
  };
  const switchMethod = () => {
    setMethod(byCode ? 'password' : 'code');
    clearErrors();
    captcha.resetCaptcha();
  };
  const changeRememberPassword = (remember: boolean) => {
    setRememberPassword(remember);
    if (remember) return;
    void saveCredentials(credentialsApi, {
      phone,
      password: '',
      rememberPhone: true,
      rememberPassword: false,
    });
  };
  const codeError: ErrorListener = (message) => {
    form.clearError();
    setNotice(message);
  };

  return (
    <form onSubmit={submit} className="grid gap-2.5" noValidate>
      {showPhoneLoginTip && !tipDismissed && (
        <div className="flex items-center gap-2 rounded-md bg-primary-soft py-1.5 pr-1.5 pl-2.5 text-primary-ink">
          <Info className="size-3.5 shrink-0" />
          <span className="flex-1">请使用 Quorvane 手机号登录</span>
          <button
            type="button"
            aria-label="关闭提示"
            className="flex size-5 items-center justify-center rounded-sm hover:bg-primary/15"
            onClick={() => {
              dismissTip(storageKeys.tipDismissedKey);
              setTipDismissed(true);
            }}
          >
            <X className="size-3.5" />
          </button>
        </div>
      )}

      <Label htmlFor="phone" className="sr-only">
        手机号
      </Label>
      <Input
        id="phone"
        type="tel"
        name="username"
        autoComplete="username"
        placeholder="请输入手机号"
        maxLength={11}
        value={phone}
        onChange={(event) => {
          setPhone(event.target.value);
          clearErrors();
          captcha.handleCaptchaError();
        }}
        disabled={form.loading}
      />

      {byCode ? (
        <>
          <CaptchaInput
            {...captchaInputProps(captcha)}
            onCodeChange={(answer) => {
              captcha.handleCaptchaChange(answer);
              clearErrors();
            }}
            hideLabel
            compact
            disabled={form.loading}
          />
          <VerifyCodeField
            id="code"
            label=""
            compact
            scene="login"
            value={code}
            onChange={(text) => {
              setCode(text);
              clearErrors();
            }}
            phone={phone}
            requireCaptcha
            captchaCode={captcha.captchaCode}
            onSent={() => {
              clearErrors();
              void rememberPhone(credentialsApi, phone);
            }}
            onError={codeError}
            disabled={form.loading}
          />
        </>
      ) : (
        <>
          <Label htmlFor="password" className="sr-only">
            密码
          </Label>
          <PasswordInput
            id="password"
            name="password"
            autoComplete="current-password"
            placeholder="请输入密码"
            value={password}
            onChange={(event) => {
              setPassword(event.target.value);
              clearErrors();
            }}
            disabled={form.loading}
            toggleDisabled={form.loading}
          />
          <Label className="justify-self-end">
            <Checkbox
              checked={rememberPassword}
              onCheckedChange={(checked) => changeRememberPassword(checked === true)}
            />
            记住密码
          </Label>
        </>
      )}

      <Button type="submit" disabled={form.loading || !phone || !(byCode ? code : password)}>
        {form.loading ? '登录中...' : '登录'}
      </Button>

      <FormError message={form.error ?? notice} className="-my-0.5" />

      <LinkRow>
        {!byCode && onForgotPassword && <TextLink onClick={() => onForgotPassword(phone)}>忘记密码</TextLink>}
        <TextLink onClick={switchMethod}>{byCode ? '密码登录' : '短信验证码登录'}</TextLink>
        <TextLink onClick={onRegister}>注册账号</TextLink>
      </LinkRow>
    </form>
  );
}
