import { type FormEvent, useCallback } from 'react';
import { Button } from '@/ui/Button';
import { cn } from '@/ui/cn';
import { invitationsApi } from '../../../ground/session/invitations-api';
import { PasswordField } from '../fields/PasswordField';
import { PhoneField } from '../fields/PhoneField';
import { FormError } from '../forms/FormError';
import { VerifyCodeInput } from '../forms/VerifyCodeField';
import { CaptchaDialog } from './CaptchaDialog';
import { InvitationCodeField } from './InvitationCodeField';
import type { InvitationMeta, InvitationStatus } from './use-invitation-check';
import { type RegistrationOptions, useRegistration } from './use-registration';

interface RegisterFormProps extends RegistrationOptions {
  density?: 'compact' | 'comfortable';
}

export function RegisterForm({ density = 'comfortable', ...options }: RegisterFormProps) {
  const registration = useRegistration(options);
  const { entries, smsSent, busy, countdown, change, keepInvitation } = registration;
  const compact = density === 'compact';
  const reportInvitation = useCallback(
    (_status: InvitationStatus, meta: InvitationMeta) => keepInvitation(meta),
    [keepInvitation],
  );

  const submit = (event: FormEvent) => {
    event.preventDefault();
    registration.submit();
  };
  const isComplete = Boolean(entries.phone && entries.password && entries.confirmPassword);
  const mayGoOn = smsSent ? entries.code !== '' : countdown === 0;
  const sendLabel = countdown > 0 ? `${countdown}秒后可重新获取验证码` : '获取短信验证码';
  const submitLabel = registration.registering ? '注册中...' : '注册';

  return (
    <>
      <form onSubmit={submit} className={cn('grid', compact ? 'gap-2.5' : 'gap-4')} noValidate>
        <PhoneField
          hideLabel={compact}
          value={entries.phone}
          onChange={(text) => change('phone', text)}
          disabled={busy}
        />
        <PasswordField
          id="register-password"
          hideLabel={compact}
          placeholder="请设置密码，至少8位"
          autoComplete="new-password"
          value={entries.password}
          onChange={(text) => change('password', text)}
          disabled={busy}
        />
        <PasswordField
          id="register-confirm-password"
          label="确认密码"
          hideLabel={compact}
          placeholder="请再次输入密码"
          autoComplete="new-password"
          value={entries.confirmPassword}
          onChange={(text) => change('confirmPassword', text)}
          disabled={busy}
        />
        <InvitationCodeField
          hideLabel={compact}
          value={entries.invitationCode}
          onChange={(text) => change('invitationCode', text)}
          onStatusChange={reportInvitation}
          validateInvitationApi={invitationsApi.validate}
          disabled={busy}
        />
        {smsSent && (
          <VerifyCodeInput
            id="register-code"
            label={compact ? '' : '短信验证码'}
            compact={compact}
            value={entries.code}
            onChange={(text) => change('code', text)}
            onSend={registration.sendAgain}
            countdown={countdown}
            canSend={registration.canSend}
            disabled={busy}
          />
        )}
        <Button type="submit" disabled={busy || !isComplete || !mayGoOn}>
          {smsSent ? submitLabel : sendLabel}
        </Button>
        <FormError message={registration.error} className="-my-1" />
      </form>
      <CaptchaDialog {...registration.captchaDialog} />
    </>
  );
}
