import { type FocusEvent, memo } from 'react';
import { flushSync } from 'react-dom';
import { Button } from '@/ui/Button';
import { cn } from '@/ui/cn';
import { Input } from '@/ui/Input';
import { Label } from '@/ui/Label';
import { useVerifyCode, type VerifyCodeOptions } from './use-verify-code';

interface VerifyCodeInputProps {
  id?: string;
  label?: string;
  value: string;
  onChange(code: string): void;
  onSend(): void;
  countdown: number;
  canSend: boolean;
  disabled?: boolean;
  /** Take a code from the clipboard when the field gets the focus. */
  autoFill?: boolean;
  compact?: boolean;
  className?: string;
  buttonClassName?: string;
}

const CODE_LENGTH = 6;

/** Digits count, full-width ones too. */
const readCode = (text: string) => text.normalize('NFKC').replace(/\D/g, '').slice(0, CODE_LENGTH);

async function readCodeFromClipboard(): Promise<string | undefined> {
  try {
    const text = await navigator.clipboard.readText();
    // A longer number is no code: the phone's own, for one.
    return text.match(/(?<!\d)\d{6}(?!\d)/)?.[0];
  } catch {
    return undefined;
  }
}

/** The six digits of an SMS, with the button that has them sent. */
export function VerifyCodeInput({
  id = 'verify-code',
  label = '验证码',
  value,
  onChange,
  onSend,
  countdown,
  canSend,
  disabled = false,
  autoFill = true,
  compact = false,
  className,
  buttonClassName,
}: VerifyCodeInputProps) {
  const fillFromClipboard = async ({ currentTarget: field }: FocusEvent<HTMLInputElement>) => {
    const code = field.value === '' && (await readCodeFromClipboard());
    // The user may have begun to type meanwhile.
    if (!code || field.value !== '') return;
    flushSync(() => onChange(code));
    // It may be any number of six digits: what is typed or pasted next takes its place. Selecting takes the focus.
    if (document.activeElement === field) field.select();
  };

  return (
    <div className={cn('grid gap-1.5', className)}>
      {label && <Label htmlFor={id}>{label}</Label>}
      <div className="flex items-center gap-2">
        <Input
          id={id}
          name={id}
          className={cn('flex-1', !compact && 'h-10')}
          inputMode="numeric"
          autoComplete="one-time-code"
          placeholder="请输入验证码"
          aria-label={label ? undefined : '短信验证码'}
          value={value}
          onChange={(event) => onChange(readCode(event.target.value))}
          onFocus={autoFill ? fillFromClipboard : undefined}
          disabled={disabled}
        />
        <Button
          variant="outline"
          className={cn('w-25 px-0 text-xs', !compact && 'h-10', buttonClassName)}
          onClick={onSend}
          disabled={disabled || !canSend}
        >
          {countdown > 0 ? `${countdown}秒` : '获取验证码'}
        </Button>
      </div>
    </div>
  );
}

type VerifyCodeFieldProps = VerifyCodeOptions &
  Omit<VerifyCodeInputProps, 'onSend' | 'countdown' | 'canSend'>;

function VerifyCodeFieldComponent({
  phone,
  scene,
  captchaCode,
  requireCaptcha,
  onRequireCaptcha,
  onSent,
  onError,
  ...inputProps
}: VerifyCodeFieldProps) {
  const { sendCode, countdown, canSend } = useVerifyCode({
    phone,
    scene,
    captchaCode,
    requireCaptcha,
    onRequireCaptcha,
    onSent,
    onError,
  });
  const send = () => {
    // A new code ends the one before, and a full field takes no more digits.
    inputProps.onChange('');
    void sendCode();
  };
  return <VerifyCodeInput {...inputProps} onSend={send} countdown={countdown} canSend={canSend} />;
}

/** The code input that sends its own codes. */
export const VerifyCodeField = memo(VerifyCodeFieldComponent);
