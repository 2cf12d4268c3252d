import type { FormEvent } from 'react';
import { Button } from '@/ui/Button';
import { isSimNow24SiteId, SIMNOW_24_HINT } from '../sites/trading-sites';
import { LoginCredentialFields } from './LoginCredentialFields';
import { LoginProgressView } from './LoginProgressView';
import { ServerSettings } from './ServerSettings';
import { SitePicker } from './SitePicker';
import type { CtpLogin } from './use-ctp-login-machine';

interface CtpLoginFormProps {
  login: CtpLogin;
  autoFocusPassword: boolean;
}

export function CtpLoginForm({ login, autoFocusPassword }: CtpLoginFormProps) {
  const { machine, state, view, sites } = login;
  const { form, fieldErrors, status } = state;
  if (view.isLoginSubmitting) return <LoginProgressView status={status} />;

  const isBusy = view.passwordChange.isChanging;
  const submit = (event: FormEvent) => {
    event.preventDefault();
    void machine.submitLogin();
  };

  return (
    <form onSubmit={submit} className="grid gap-4">
      <SitePicker
        sites={sites}
        siteId={form.siteId}
        view={view.siteSelect}
        disabled={isBusy}
        error={fieldErrors.siteId}
        onChange={(siteId) => machine.editForm({ siteId })}
      />
      <LoginCredentialFields
        form={form}
        errors={fieldErrors}
        disabled={isBusy}
        autoFocusPassword={autoFocusPassword}
        onEdit={machine.editForm}
        onOpenChangePassword={() => machine.setIsChangePasswordOpen(true)}
      />
      {isSimNow24SiteId(form.siteId) && (
        <p className="rounded-md bg-warning-soft px-3 py-2 text-2xs text-warning">{SIMNOW_24_HINT}</p>
      )}
      {view.loginErrorMessage && (
        <p
          role="alert"
          className="rounded-md border border-destructive/35 bg-destructive-soft px-3 py-2 text-xs whitespace-pre-line text-destructive wrap-anywhere"
        >
          {view.loginErrorMessage}
        </p>
      )}
      <div className="grid gap-2">
        <Button
          type="submit"
          disabled={isBusy || view.siteSelect.status !== 'ready' || status.stage !== 'idle'}
        >
          登录
        </Button>
        <p role="status" className="min-h-4 text-center text-2xs text-muted-foreground">
          {status.type !== 'error' && status.message}
        </p>
      </div>
      <ServerSettings
        form={form}
        errors={fieldErrors}
        connectionError={view.connectionSettingsError}
        isRequired={state.siteListState === 'idle' && status.stage === 'idle' && status.message !== ''}
        disabled={isBusy}
        onEdit={machine.editForm}
        onRestore={machine.restoreEndpoint}
      />
    </form>
  );
}
