import { Eye, EyeOff } from 'lucide-react';
import { type FormEvent, useId, useState } from 'react';
import { Button } from '@/ui/Button';
import { Dialog, DialogContent, DialogFooter, DialogHeader, DialogTitle } from '@/ui/Dialog';
import { InputGroup, InputGroupAddon, InputGroupButton, InputGroupInput } from '@/ui/InputGroup';
import { Label } from '@/ui/Label';
import { Spinner } from '@/ui/Spinner';
import type { CtpLogin } from '../login/use-ctp-login-machine';
import {
  CTP_ACCOUNT_MAX_LENGTH,
  findPasswordFormErrors,
  type PasswordFieldErrors,
  type PasswordForm,
} from './password-form';

interface Field {
  readonly name: keyof PasswordForm;
  readonly label: string;
  readonly autoComplete: string;
  readonly placeholder: string;
}

const FIELDS: readonly Field[] = [
  { name: 'account', label: '资金账号', autoComplete: 'username', placeholder: '请输入 6 位simnow账号' },
  { name: 'oldPassword', label: '旧密码', autoComplete: 'current-password', placeholder: '请输入旧密码' },
  { name: 'newPassword', label: '新密码', autoComplete: 'new-password', placeholder: '请输入新密码' },
  {
    name: 'confirmPassword',
    label: '确认密码',
    autoComplete: 'new-password',
    placeholder: '请再次输入新密码',
  },
];

/** Changes the trading password without a login. */
export function ChangePasswordDialog({ login }: { login: CtpLogin }) {
  const { machine, state } = login;
  return (
    <Dialog open={state.isChangePasswordOpen} onOpenChange={machine.setIsChangePasswordOpen}>
      <DialogContent className="max-w-sm" onInteractOutside={(event) => event.preventDefault()}>
        <DialogHeader>
          <DialogTitle>修改交易密码</DialogTitle>
        </DialogHeader>
        <ChangePasswordForm login={login} />
      </DialogContent>
    </Dialog>
  );
}

/** Comes anew with every opening, and so with its passwords hidden. */
function ChangePasswordForm({ login: { machine, state, view } }: { login: CtpLogin }) {
  const { isChanging, errorMessage, submitLabel } = view.passwordChange;
  const [errors, setErrors] = useState<PasswordFieldErrors>({});

  const submit = (event: FormEvent) => {
    event.preventDefault();
    const found = findPasswordFormErrors(state.passwordForm);
    setErrors(found);
    if (Object.keys(found).length === 0) void machine.submitPasswordChange();
  };

  return (
    <form onSubmit={submit} className="grid gap-3">
      {FIELDS.map((field) => (
        <PasswordFormField
          key={field.name}
          {...field}
          value={state.passwordForm[field.name]}
          error={errors[field.name]}
          disabled={isChanging}
          onChange={(value) => {
            machine.editPasswordForm({ [field.name]: value });
            setErrors(({ [field.name]: _corrected, ...others }) => others);
          }}
        />
      ))}
      <p role="status" className="text-xs whitespace-pre-line text-destructive empty:hidden">
        {/* An earlier refusal is about what stood in the fields then. */}
        {Object.keys(errors).length === 0 && errorMessage}
      </p>
      <DialogFooter className="pt-1">
        <Button
          variant="outline"
          size="sm"
          disabled={isChanging}
          onClick={() => machine.setIsChangePasswordOpen(false)}
        >
          取消
        </Button>
        <Button type="submit" size="sm" disabled={isChanging}>
          {isChanging && <Spinner size="sm" className="size-3.5 border-current border-t-transparent" />}
          {submitLabel}
        </Button>
      </DialogFooter>
    </form>
  );
}

interface PasswordFormFieldProps extends Field {
  value: string;
  error: string | undefined;
  disabled: boolean;
  onChange: (value: string) => void;
}

function PasswordFormField(props: PasswordFormFieldProps) {
  const { name, label, autoComplete, placeholder, value, error, disabled, onChange } = props;
  const id = useId();
  const isAccount = name === 'account';
  const [isShown, setIsShown] = useState(isAccount);
  const toggleLabel = isShown ? '隐藏密码' : '显示密码';
  return (
    <div className="grid gap-1.5">
      <Label htmlFor={id}>{label}</Label>
      <InputGroup>
        <InputGroupInput
          id={id}
          type={isShown ? 'text' : 'password'}
          autoComplete={autoComplete}
          placeholder={placeholder}
          maxLength={isAccount ? CTP_ACCOUNT_MAX_LENGTH : undefined}
          value={value}
          disabled={disabled}
          aria-invalid={error !== undefined}
          aria-describedby={error && `${id}-error`}
          onChange={(event) => onChange(event.target.value)}
        />
        {!isAccount && (
          <InputGroupAddon>
            <InputGroupButton
              size="icon-xs"
              title={toggleLabel}
              aria-label={toggleLabel}
              disabled={disabled}
              onClick={() => setIsShown(!isShown)}
            >
              {isShown ? <EyeOff /> : <Eye />}
            </InputGroupButton>
          </InputGroupAddon>
        )}
      </InputGroup>
      {error && (
        <p id={`${id}-error`} className="text-2xs text-destructive">
          {error}
        </p>
      )}
    </div>
  );
}
