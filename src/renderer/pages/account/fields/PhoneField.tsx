import { memo, useId, useState } from 'react';
import { cn } from '@/ui/cn';
import { Label } from '@/ui/Label';
import { isValidPhone } from '../../../ground/session/auth-validation';
import { afterPress } from './after-press';
import { PhoneInput } from './PhoneInput';

interface PhoneFieldProps {
  id?: string;
  label?: string;
  value: string;
  onChange(phone: string): void;
  onBlur?(): void;
  disabled?: boolean;
  hideLabel?: boolean;
  autoComplete?: string;
  className?: string;
  inputClassName?: string;
}

function PhoneFieldComponent({
  id = 'phone',
  label = '手机号',
  value,
  onChange,
  onBlur,
  disabled,
  hideLabel = false,
  autoComplete = 'tel',
  className,
  inputClassName,
}: PhoneFieldProps) {
  const errorId = useId();
  const [touched, setTouched] = useState(false);
  const invalid = touched && value !== '' && !isValidPhone(value);
  // Password managers keep an account's phone as its user name.
  const isAccountPhone = id === 'phone';

  return (
    <div className={cn('grid gap-1.5', className)}>
      <Label htmlFor={id} className={cn(hideLabel && 'sr-only')}>
        {label}
      </Label>
      <PhoneInput
        id={id}
        name={isAccountPhone ? 'username' : id}
        autoComplete={isAccountPhone ? 'username' : autoComplete}
        className={inputClassName}
        placeholder="请输入11位手机号（无需+86）"
        value={value}
        onChange={(phone) => {
          setTouched(false);
          onChange(phone);
        }}
        onBlur={() => {
          afterPress(() => setTouched(true));
          onBlur?.();
        }}
        disabled={disabled}
        aria-invalid={invalid}
        aria-describedby={invalid ? errorId : undefined}
      />
      {invalid && (
        <p id={errorId} role="status" className="text-xs text-destructive">
          请输入正确的11位手机号
        </p>
      )}
    </div>
  );
}

/** A mainland mobile number; says what is wrong with it once the user has left the field. */
export const PhoneField = memo(PhoneFieldComponent);
PhoneField.displayName = 'PhoneField';
