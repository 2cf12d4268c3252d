import { memo } from 'react';
import { Button, cn, Input, Label } from '@/ui';
import { useVerifyCode, type VerifyCodeOptions } from './use-verify-code';

interface VerifyCodeFieldProps extends VerifyCodeOptions {
  id?: string;
  label?: string;
  value: string;
  onChange(code: string): void;
  disabled?: boolean;
  /** Take a code from the clipboard when the field gets the focus. */
  autoFill?: boolean;
  compact?: boolean;
  className?: string;
  buttonClassName?: string;
}

const CODE_LENGTH = 6;

async function readCodeFromClipboard(): Promise<string | undefined> {
  try {
    const text = await navigator.clipboard.readText();
    return text.match(/\d{6}/)?.[0];
  } catch {
    return undefined;
  }
}

function VerifyCodeFieldComponent({
  id = 'verify-code',
  label = '验证码',
  value,
  onChange,
  disabled = false,
  autoFill = true,
  compact = false,
  className,
  buttonClassName,
  ...sendOptions
}: VerifyCodeFieldProps) {
  const { sendCode, countdown, canSend } = useVerifyCode(sendOptions);

  const fillFromClipboard = async () => {
    const code = await readCodeFromClipboard();
    if (code) onChange(code);
  };

  return (
    <div className={cn('grid gap-1.5', className)}>
      <Label htmlFor={id} className={cn(!label && 'sr-only')}>
        {label}
      </Label>
      <div className="flex items-center gap-2">
        <Input
          id={id}
          name={id}
          className={cn('flex-1', !compact && 'h-10')}
          inputMode="numeric"
          autoComplete="one-time-code"
          placeholder="请输入验证码"
          aria-label={label || '短信验证码'}
          value={value}
          onChange={(event) => onChange(event.target.value.replace(/\D/g, '').slice(0, CODE_LENGTH))}
          onFocus={autoFill ? fillFromClipboard : undefined}
          disabled={disabled}
        />
        <Button
          variant="outline"
          className={cn('w-25 px-0 text-xs', !compact && 'h-10', buttonClassName)}
          onClick={() => sendCode()}
          disabled={disabled || !canSend}
        >
          {countdown > 0 ? `${countdown}秒` : '获取验证码'}
        </Button>
      </div>
    </div>
  );
}

/** The six digits of an SMS, with the button that has them sent. */
export const VerifyCodeField = memo(VerifyCodeFieldComponent);
