/*
 * Renders the login form for a password or an SMS code, with one phone field shared by both ways.
 * The hook holds the values, the error and the rules for submitting; the form passes each change
 * to it and draws what it returns. Which fields are shown hangs on `byCode`, which the link at the
 * bottom switches. The caller supplies the session callbacks through the options and handles the
 * ways to registration and to a forgotten password itself.
 */
import type { FormEvent } from 'react';
import { Button } from '@/ui/Button';
import { Checkbox } from '@/ui/Checkbox';
import { Label } from '@/ui/Label';
import { CaptchaInput, captchaInputProps } from '../captcha/CaptchaInput';
import { PasswordInput } from '../fields/PasswordInput';
import { PhoneInput } from '../fields/PhoneInput';
import { FormError } from '../forms/FormError';
import { VerifyCodeField } from '../forms/VerifyCodeField';
import { LinkRow, TextLink } from './LinkRow';
import { PhoneLoginTip } from './PhoneLoginTip';
import { type DesktopLoginOptions, useDesktopLogin } from './use-desktop-login';

export interface DesktopLoginFormProps extends DesktopLoginOptions {
  /**
   * The key under which the tip remembers that it was dismissed.
   */
  storageKeys: { tipDismissedKey: string };
  /**
   * Gets the phone as typed so far, which may be empty or incomplete; offered only in password
   * mode.
   */
  onForgotPassword(phone: string): void;
  onRegister(): void;
  showPhoneLoginTip?: boolean;
}

export function DesktopLoginForm({
  storageKeys,
  onForgotPassword,
  onRegister,
  showPhoneLoginTip = true,
  ...options
}: DesktopLoginFormProps) {
  // Everything that is not about the form's looks or its links goes to the hook unchanged.
  const login = useDesktopLogin(options);
  const { byCode, phone, captcha, loading } = login;
  const submit = (event: FormEvent) => {
    // Without this the browser would submit the form itself and load the page anew.
    event.preventDefault();
    // Both the button and the Enter key end up here. A disabled submit button blocks Enter as
    // well, so `canSubmit` guards both.
    login.submit();
  };

  // The input fields are locked while a sign-in runs, but the box for remembering the password is
  // not: unticking it must still count before the answer arrives. `noValidate` keeps the browser's
  // own messages away, leaving errors to `FormError`.
  return (
    <form onSubmit={submit} className="grid gap-2.5" noValidate>
      {showPhoneLoginTip && <PhoneLoginTip storageKey={storageKeys.tipDismissedKey} />}

      <Label htmlFor="phone" className="sr-only">
        手机号
      </Label>
      <PhoneInput
        id="phone"
        name="username"
        autoComplete="username"
        placeholder="请输入手机号"
        value={phone}
        onChange={login.changePhone}
        disabled={loading}
      />

      {byCode ? (
        <>
          <CaptchaInput
            {...captchaInputProps(captcha)}
            onCodeChange={login.changeCaptcha}
            hideLabel
            compact
            disabled={loading}
          />
          <VerifyCodeField
            id="code"
            label=""
            compact
            scene="login"
            value={login.code}
            onChange={login.changeCode}
            phone={phone}
            requireCaptcha
            captchaCode={captcha.captchaCode}
            onSent={login.codeSent}
            onError={login.codeFailed}
            disabled={loading}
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
            value={login.password}
            onChange={(event) => login.changePassword(event.target.value)}
            disabled={loading}
            toggleDisabled={loading}
          />
          <Label className="justify-self-end">
            <Checkbox
              checked={login.rememberPassword}
              onCheckedChange={(checked) => login.changeRememberPassword(checked === true)}
            />
            记住密码
          </Label>
        </>
      )}

      <Button type="submit" disabled={!login.canSubmit}>
        {loading ? '登录中...' : '登录'}
      </Button>
      <FormError message={login.error} className="-my-0.5" />

      <LinkRow>
        {!byCode && <TextLink onClick={() => onForgotPassword(phone)}>忘记密码</TextLink>}
        <TextLink onClick={login.switchMethod}>{byCode ? '密码登录' : '短信验证码登录'}</TextLink>
        <TextLink onClick={onRegister}>注册账号</TextLink>
      </LinkRow>
    </form>
  );
}
