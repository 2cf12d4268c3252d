import { useState } from 'react';
import { ComposedInput } from '@/ui/ComposedInput';
import { cn } from '@/ui/cn';
import { fieldSurface } from '@/ui/surface';

export const TEMPLATE_CODE_LENGTH = 4;
const SLOTS = Array.from({ length: TEMPLATE_CODE_LENGTH }, (_, slot) => slot);

interface Props {
  value: string;
  onChange: (code: string) => void;
  disabled?: boolean;
  autoFocus?: boolean;
}

/** One box for each character. The field that takes them lies unseen above the boxes. */
export function TemplateCodeInput({ value, onChange, disabled, autoFocus }: Props) {
  const [hasFocus, setHasFocus] = useState(false);
  const next = Math.min(value.length, TEMPLATE_CODE_LENGTH - 1);
  return (
    <div className={cn('relative mx-auto flex w-fit gap-2', disabled && 'opacity-50')}>
      {SLOTS.map((slot) => (
        <span
          key={slot}
          aria-hidden="true"
          className={cn(
            fieldSurface,
            'flex h-12 w-11 items-center justify-center rounded-md text-xl font-semibold',
            hasFocus && slot === next && 'outline-2 outline-offset-[-1px] outline-ring',
          )}
        >
          {value[slot] ??
            (hasFocus && slot === next && <span className="h-5 w-px animate-pulse bg-foreground" />)}
        </span>
      ))}
      <ComposedInput
        aria-label="4 位模板邀请码"
        className="absolute inset-0 size-full cursor-text opacity-0"
        maxLength={TEMPLATE_CODE_LENGTH}
        value={value}
        disabled={disabled}
        autoFocus={autoFocus}
        onFocus={() => setHasFocus(true)}
        onBlur={() => setHasFocus(false)}
        onChange={({ target }) => {
          if (/^[a-zA-Z0-9]*$/.test(target.value)) onChange(target.value.toUpperCase());
        }}
      />
    </div>
  );
}
