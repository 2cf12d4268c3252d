import { Eye, EyeOff } from 'lucide-react';
import { useState } from 'react';
import { cn } from '@/ui/cn';
import { Input, type InputProps } from '@/ui/Input';

interface PasswordInputProps extends Omit<InputProps, 'type'> {
  toggleDisabled?: boolean;
}

/** A password with the eye that shows it. */
export function PasswordInput({ className, toggleDisabled, ...props }: PasswordInputProps) {
  const [shown, setShown] = useState(false);
  const Icon = shown ? EyeOff : Eye;
  return (
    <div className="relative">
      <Input {...props} type={shown ? 'text' : 'password'} className={cn('pr-9', className)} />
      <button
        type="button"
        tabIndex={-1}
        title={shown ? '隐藏密码' : '显示密码'}
        aria-label={shown ? '隐藏密码' : '显示密码'}
        disabled={toggleDisabled}
        onClick={() => setShown(!shown)}
        className="absolute inset-y-0 right-0 flex w-9 items-center justify-center text-muted-foreground transition-colors hover:text-foreground disabled:opacity-50"
      >
        <Icon className="size-4" />
      </button>
    </div>
  );
}
