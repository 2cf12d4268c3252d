import { memo, useState } from 'react';
import { cn } from '@/ui/cn';
import { Label } from '@/ui/Label';
import { afterPress } from './after-press';
import { PasswordInput } from './PasswordInput';

interface PasswordFieldProps {
  id?: string;
  label?: string;
  value: string;
  onChange(password: string): void;
  placeholder?: string;
  disabled?: boolean;
  hideLabel?: boolean;
  autoComplete?: string;
  errorMessage?: string | undefined;
  showStrengthHint?: boolean;
  className?: string;
  inputClassName?: string;
}

const MIN_LENGTH = 8;

function PasswordFieldComponent({
  id = 'password',
  label = '密码',
  value,
  onChange,
  placeholder = '请输入密码',
  disabled,
  hideLabel = false,
  autoComplete = 'current-password',
  errorMessage,
  showStrengthHint = false,
  className,
  inputClassName,
}: PasswordFieldProps) {
  const [touched, setTouched] = useState(false);
  const tooShort = touched && showStrengthHint && value !== '' && value.length < MIN_LENGTH;
  const error = touched && errorMessage;

  return (
    <div className={cn('grid gap-1.5', className)}>
      <Label htmlFor={id} className={cn(hideLabel && 'sr-only')}>
        {label}
      </Label>
      <PasswordInput
        id={id}
        name={id}
        autoComplete={autoComplete}
        className={inputClassName}
        placeholder={placeholder}
        value={value}
        onChange={(event) => {
          setTouched(false);
          onChange(event.target.value);
        }}
        onBlur={() => afterPress(() => setTouched(true))}
        disabled={disabled}
        aria-invalid={Boolean(error)}
      />
      {tooShort && <p className="text-xs text-muted-foreground">密码长度至少8位</p>}
      {error && (
        <p role="status" className="text-xs text-destructive">
          {errorMessage}
        </p>
      )}
    </div>
  );
}

export const PasswordField = memo(PasswordFieldComponent);
PasswordField.displayName = 'PasswordField';
