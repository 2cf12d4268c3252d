import { CircleHelp, Eye, EyeOff, LockKeyhole, UserRound } from 'lucide-react';
import { type ReactNode, useId, useState } from 'react';
import { Button } from '@/ui/Button';
import { Checkbox } from '@/ui/Checkbox';
import { InputGroup, InputGroupAddon, InputGroupButton, InputGroupInput } from '@/ui/InputGroup';
import { Label } from '@/ui/Label';
import { getElectronAPI } from '../../../ground/window/desktop-bridge';
import { WEB_ORIGIN } from '../../../ground/window/web-origin';
import { CTP_ACCOUNT_MAX_LENGTH } from '../password/password-form';
import { isSimNowSiteId } from '../sites/trading-sites';
import type { CtpLoginForm, LoginFieldErrors } from './login-form';

const SIMNOW_ACCOUNT_LENGTH = 6;
const SIMNOW_ACCOUNT_MESSAGE = `请输入${SIMNOW_ACCOUNT_LENGTH}位simnow账号`;

const openHelp = () => void getElectronAPI()?.openExternalUrl(`${WEB_ORIGIN}/tarvik-help`);

interface LoginCredentialFieldsProps {
  form: CtpLoginForm;
  errors: LoginFieldErrors;
  disabled: boolean;
  autoFocusPassword: boolean;
  onEdit: (part: Partial<CtpLoginForm>) => void;
  onOpenChangePassword: () => void;
}

export function LoginCredentialFields({
  form,
  errors,
  disabled,
  autoFocusPassword,
  onEdit,
  onOpenChangePassword,
}: LoginCredentialFieldsProps) {
  const [isPasswordShown, setIsPasswordShown] = useState(false);
  const toggleLabel = isPasswordShown ? '隐藏密码' : '显示密码';
  const ids = { account: useId(), remember: useId(), password: useId() };

  return (
    // The Tab key goes from the account straight to the password.
    <div className="grid grid-cols-[minmax(0,1fr)_auto] items-start gap-x-3 gap-y-3">
      <CredentialField id={ids.account} label="资金账号" error={errors.account} icon={<UserRound />}>
        <InputGroupInput
          id={ids.account}
          name="username"
          autoComplete="username"
          inputMode="numeric"
          placeholder={isSimNowSiteId(form.siteId) ? SIMNOW_ACCOUNT_MESSAGE : '请输入资金账号'}
          autoFocus={form.account === ''}
          value={form.account}
          disabled={disabled}
          aria-invalid={errors.account !== undefined}
          onChange={(event) => onEdit({ account: event.target.value.slice(0, CTP_ACCOUNT_MAX_LENGTH) })}
        />
        <InputGroupAddon>
          <InputGroupButton size="icon-xs" title="帮助" aria-label="帮助" tabIndex={-1} onClick={openHelp}>
            <CircleHelp />
          </InputGroupButton>
        </InputGroupAddon>
      </CredentialField>

      <CredentialField id={ids.password} label="交易密码" error={errors.password} icon={<LockKeyhole />}>
        <InputGroupInput
          id={ids.password}
          name="password"
          type={isPasswordShown ? 'text' : 'password'}
          autoComplete="current-password"
          placeholder="请输入交易密码"
          autoFocus={autoFocusPassword && form.account !== ''}
          value={form.password}
          disabled={disabled}
          aria-invalid={errors.password !== undefined}
          onChange={(event) => onEdit({ password: event.target.value })}
        />
        <InputGroupAddon>
          <InputGroupButton
            size="icon-xs"
            title={toggleLabel}
            aria-label={toggleLabel}
            tabIndex={-1}
            disabled={disabled}
            onClick={() => setIsPasswordShown(!isPasswordShown)}
          >
            {isPasswordShown ? <EyeOff /> : <Eye />}
          </InputGroupButton>
        </InputGroupAddon>
      </CredentialField>
      <Label htmlFor={ids.remember} className="col-start-2 row-start-1 h-9">
        <Checkbox
          id={ids.remember}
          checked={form.rememberAccount}
          disabled={disabled}
          onCheckedChange={(checked) => onEdit({ rememberAccount: checked === true })}
        />
        保存
      </Label>
      <Button variant="link" className="h-9 px-0 text-xs" disabled={disabled} onClick={onOpenChangePassword}>
        修改密码
      </Button>
    </div>
  );
}

interface CredentialFieldProps {
  id: string;
  label: string;
  icon: ReactNode;
  error: string | undefined;
  children: ReactNode;
}

function CredentialField({ id, label, icon, error, children }: CredentialFieldProps) {
  return (
    <div className="grid gap-1">
      <InputGroup>
        <InputGroupAddon>
          <label htmlFor={id}>
            <span className="sr-only">{label}</span>
            {icon}
          </label>
        </InputGroupAddon>
        {children}
      </InputGroup>
      {error && (
        <p role="alert" className="text-2xs text-destructive">
          {error}
        </p>
      )}
    </div>
  );
}
