import { type ClipboardEvent, useId } from 'react';
import { cn } from '@/ui/cn';
import { isComposing } from '@/ui/composition';
import { Input } from '@/ui/Input';
import { Label } from '@/ui/Label';
import { Spinner } from '@/ui/Spinner';
import { CAPTCHA_CODE_LENGTH } from '../../../ground/session/auth-validation';
import { cleanCaptchaCode } from './clean-captcha-code';
import type { CaptchaState } from './use-captcha';

interface CaptchaInputProps {
  value: string;
  onCodeChange(code: string): void;
  onError(message: string): void;
  onRefresh(): void;
  image: string;
  loading: boolean;
  error: string;
  disabled?: boolean;
  hideLabel?: boolean;
  compact?: boolean;
  className?: string;
}

/** The props that wire the field to a form's captcha. */
export function captchaInputProps(captcha: CaptchaState) {
  return {
    value: captcha.captchaCode,
    onCodeChange: captcha.handleCaptchaChange,
    onError: captcha.handleCaptchaError,
    onRefresh: captcha.generateCaptcha,
    image: captcha.image,
    loading: captcha.loading,
    error: captcha.error,
  };
}

export function CaptchaInput({
  value,
  onCodeChange,
  onError,
  onRefresh,
  image,
  loading,
  error,
  disabled = false,
  hideLabel = false,
  compact = false,
  className,
}: CaptchaInputProps) {
  const id = useId();
  const errorId = `${id}-error`;

  const change = (code: string) => {
    onCodeChange(code);
    if (error) onError('');
  };
  const paste = (event: ClipboardEvent) => {
    event.preventDefault();
    const code = cleanCaptchaCode(event.clipboardData.getData('text'));
    if (code) change(code);
  };

  return (
    <div className={cn('grid gap-1.5', className)}>
      <Label htmlFor={id} className={cn(hideLabel && 'sr-only')}>
        图形验证码
      </Label>
      <div className="flex items-center gap-2">
        <Input
          id={id}
          name="captcha"
          size={compact ? 'default' : undefined}
          className="flex-1 text-center tracking-[0.3em] uppercase placeholder:tracking-normal"
          placeholder="请输入验证码"
          value={value}
          // An input method goes on from what stands in the field: it is cleaned when that has come to its end.
          onChange={({ target, nativeEvent }) =>
            change(isComposing(nativeEvent as InputEvent) ? target.value : cleanCaptchaCode(target.value))
          }
          onCompositionEnd={({ currentTarget }) => change(cleanCaptchaCode(currentTarget.value))}
          onPaste={paste}
          disabled={disabled}
          maxLength={CAPTCHA_CODE_LENGTH}
          autoComplete="off"
          autoCorrect="off"
          autoCapitalize="characters"
          spellCheck={false}
          lang="en"
          enterKeyHint="done"
          data-form-type="other"
          data-lpignore="true"
          data-1p-ignore="true"
          aria-invalid={error !== ''}
          aria-describedby={error ? errorId : undefined}
        />
        <button
          type="button"
          className={cn(
            'flex shrink-0 items-center justify-center overflow-hidden rounded-md border border-input bg-muted',
            'transition-opacity hover:opacity-85 disabled:cursor-default',
            compact ? 'h-9 w-25' : 'h-11 w-30',
          )}
          onClick={onRefresh}
          disabled={disabled || loading}
          aria-label={loading ? '正在刷新验证码' : '刷新验证码'}
          title={loading ? '正在刷新验证码...' : '点击刷新验证码'}
        >
          {image ? (
            <img src={image} alt="验证码" className={cn('size-full object-cover', loading && 'opacity-40')} />
          ) : loading ? (
            <Spinner />
          ) : (
            <span className="text-2xs text-muted-foreground">点击刷新</span>
          )}
        </button>
      </div>
      {error && (
        <p id={errorId} role="status" className="text-xs text-destructive">
          {error}
        </p>
      )}
    </div>
  );
}
